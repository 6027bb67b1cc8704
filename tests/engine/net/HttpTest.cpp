#include "engine/base/Text.h"
#include "engine/net/Http.h"

#include <gmock/gmock.h>

#include <chrono>
#include <optional>
#include <thread>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

using testing::AllOf;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Answers each request with the request itself, or with silence when it asks for that.
class EchoServer
{
public:
    EchoServer()
    {
        _socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_socket, 8);
        Url = Format("http://127.0.0.1:{0}/", ntohs(address.sin_port) + 0);
        _thread = std::thread([this] { Serve(); });
    }
    ~EchoServer()
    {
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    std::string Url;

private:
    void Serve()
    {
        std::vector<int> silent;
        for (int caller; (caller = accept(_socket, nullptr, nullptr)) >= 0;) {
            std::string request;
            char buffer[4096];
            while (!IsWhole(request)) {
                auto got = recv(caller, buffer, sizeof buffer, 0);
                if (got <= 0)
                    break;
                request.append(buffer, got);
            }
            if (request.find("/silence") != request.npos) {
                silent.push_back(caller);
                continue;
            }
            auto reply =
                Format("HTTP/1.1 {0}\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}",
                       request.find("/missing") != request.npos ? "404 No" : "200 OK", request.size(), request);
            send(caller, reply.data(), reply.size(), MSG_NOSIGNAL);
            close(caller);
        }
        for (int caller : silent)
            close(caller);
    }

    static bool IsWhole(const std::string& request)
    {
        auto end = request.find("\r\n\r\n");
        auto length = request.find("Content-Length: ");
        if (end == request.npos)
            return false;
        return length == request.npos || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
    }

    int _socket;
    std::thread _thread;
};

HttpReply Ask(HttpRequest request)
{
    std::optional<HttpReply> answer;
    Http::Send(std::move(request), [&](const HttpReply& reply) { answer = reply; });
    for (int i = 0; i < 2000 && !answer; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Http::Deliver();
    }
    return answer.value();
}

} // namespace

TEST(Http, SendsAndReceives)
{
    EchoServer server;
    auto posted = Ask({.Url = server.Url + "form",
                       .Headers = {{"Accept", "application/json"}},
                       .Form = {{"z", "1 & 2"}, {"a", "雾"}, {"m", ""}}});
    EXPECT_EQ(posted.State, EHttpState::Finished);
    EXPECT_THAT(posted.Body, AllOf(StartsWith("POST /form "), HasSubstr("\r\nAccept: application/json\r\n"),
                                   HasSubstr("\r\n\r\nz=1%20%26%202&a=%E9%9B%BE&m=")));
    EXPECT_THAT(Ask({.Url = server.Url, .Body = "a=b c"}).Body, HasSubstr("\r\n\r\na=b c"));
    auto missing = Ask({.Url = server.Url + "missing"});
    EXPECT_THAT(missing.Body, StartsWith("GET /missing "));
    EXPECT_EQ(missing.Status, 404);

    EXPECT_EQ(Ask({.Url = server.Url + "silence", .Timeout = 0.1}).State, EHttpState::TimedOut);
    EXPECT_EQ(Ask({.Url = "file:///etc/passwd"}).State, EHttpState::Error);
    EXPECT_EQ(Ask({.Url = "http://127.0.0.1:1/"}).State, EHttpState::Error);

    Http::Send({.Url = server.Url + "silence"}, [](const HttpReply&) { FAIL() << "closed before"; });
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    auto start = std::chrono::steady_clock::now();
    Http::Close();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(500));
    Http::Deliver();
}
