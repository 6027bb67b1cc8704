/*
 * Sends requests to a LocalServer that answers with the request itself, so that a test can read in
 * the reply what went over the wire. Http::Send only starts a request, and the reply comes through
 * the callback while Http::Deliver is being called. Failures come as a State in the reply and not
 * as exceptions.
 */
#include "engine/net/Http.h"
#include "tests/engine/net/LocalServer.h"

#include <gmock/gmock.h>

#include <chrono>
#include <optional>
#include <thread>

using testing::AllOf;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Answers each request with the request itself, or with silence when it asks for that.
LocalServer::Answer Echo(const std::string& request)
{
    return {request, request.find("/missing") != request.npos ? "404 No" : "200 OK",
            request.find("/silence") != request.npos};
}

HttpReply Ask(HttpRequest request)
{
    std::optional<HttpReply> answer;
    Http::Send(std::move(request), [&](const HttpReply& reply) { answer = reply; });
    // Up to 2000 turns of 5 milliseconds, about 10 seconds. If no reply has come by then, value()
    // throws and the test fails instead of hanging.
    for (int i = 0; i < 2000 && !answer; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Http::Deliver();
    }
    return answer.value();
}

} // namespace

TEST(Http, SendsAndReceives)
{
    LocalServer server(&Echo);
    // A form goes out as POST with its fields in the given order. Spaces become %20, "&" becomes
    // %26, and an empty value keeps its name. A body given as text, below, is sent as it is.
    auto posted = Ask({.Url = server.Url + "form",
                       .Headers = {{"Accept", "application/json"}},
                       .Form = {{"z", "1 & 2"}, {"a", "雾"}, {"m", ""}}});
    EXPECT_EQ(posted.State, EHttpState::Finished);
    EXPECT_THAT(posted.Body, AllOf(StartsWith("POST /form "), HasSubstr("\r\nAccept: application/json\r\n"),
                                   HasSubstr("\r\n\r\nz=1%20%26%202&a=%E9%9B%BE&m=")));
    EXPECT_THAT(Ask({.Url = server.Url, .Body = "a=b c"}).Body, HasSubstr("\r\n\r\na=b c"));
    auto missing = Ask({.Url = server.Url + "missing"});
    EXPECT_THAT(missing.Body, StartsWith("GET /missing "));
    // A 404 is still a reply, with status and body.
    EXPECT_EQ(missing.Status, 404);

    EXPECT_EQ(Ask({.Url = server.Url + "silence", .Timeout = 0.1}).State, EHttpState::TimedOut);
    EXPECT_EQ(Ask({.Url = "file:///etc/passwd"}).State, EHttpState::Error);
    EXPECT_EQ(Ask({.Url = "http://127.0.0.1:1/"}).State, EHttpState::Error);

    Http::Send({.Url = server.Url + "silence"}, [](const HttpReply&) { FAIL() << "closed before"; });
    // Gives the request time to be on its way. Close must then not wait for a server that stays
    // silent, and the Deliver after it must not call the callback.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    auto start = std::chrono::steady_clock::now();
    Http::Close();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(500));
    Http::Deliver();
}
