/*
 * Listens on a free port of this machine and answers HTTP requests from one thread of its own, one
 * caller after the other. The constructor is done once Url can be used. Each request is read
 * whole, handed to the function given by the test, and answered before the connection is closed.
 * The destructor wakes the thread, waits for it and then lets go of the socket, so whatever the
 * function uses must live longer than the server.
 */
#pragma once

#include "engine/base/Text.h"

#include <functional>
#include <string>
#include <thread>
#include <vector>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// A server on this machine, for as long as a test needs it. What it answers to a request is the test's business; it is
// asked on another thread.
class LocalServer
{
public:
    struct Answer
    {
        std::string Body, Status = "200 OK";
        // Leaves the caller connected without a single byte, to try out timeouts.
        bool IsSilent = false;
    };

    explicit LocalServer(std::function<Answer(const std::string& request)> answer) : _answer(std::move(answer))
    {
        _socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // The port is still zero, so bind takes any free one and getsockname tells which it was.
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_socket, 8);
        Url = Format("http://127.0.0.1:{0}/", ntohs(address.sin_port) + 0);
        // Comes last, as the thread uses the members set before it.
        _thread = std::thread([this] { Serve(); });
    }
    ~LocalServer()
    {
        // Makes the waiting accept fail, which ends Serve. The socket is closed after the join, or
        // its number could be given to something else while the thread still uses it.
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    std::string Url;

private:
    void Serve()
    {
        // Kept open until the server ends, since closing them would be an answer too.
        std::vector<int> silent;
        for (int caller; (caller = accept(_socket, nullptr, nullptr)) >= 0;) {
            std::string request;
            char buffer[4096];
            // A request may arrive in pieces. When the caller hangs up early, what has come so far
            // is taken.
            while (!IsWhole(request)) {
                auto got = recv(caller, buffer, sizeof buffer, 0);
                if (got <= 0)
                    break;
                request.append(buffer, got);
            }
            const auto answer = _answer(request);
            if (answer.IsSilent) {
                silent.push_back(caller);
                continue;
            }
            auto reply = Format("HTTP/1.1 {0}\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}", answer.Status,
                                answer.Body.size(), answer.Body);
            // The caller may be gone after a timeout, and without this flag sending to it could
            // end the test program by a signal.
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
        // Without a length the head is all there is. Otherwise, with the blank line at 60 and a
        // length of 12, it takes 60 + 4 + 12 = 76 bytes. Sixteen is the length of "Content-Length:
        // ".
        return length == request.npos || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
    }

    std::function<Answer(const std::string& request)> _answer;
    int _socket;
    std::thread _thread;
};
