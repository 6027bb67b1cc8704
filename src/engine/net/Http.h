#pragma once

#include <boost/describe/enum.hpp>

#include <functional>
#include <string>
#include <utility>
#include <vector>

enum class EHttpState { Finished, Error, TimedOut };
BOOST_DESCRIBE_ENUM(EHttpState, Finished, Error, TimedOut)

struct HttpRequest
{
    std::string Url; // http or https
    std::vector<std::pair<std::string, std::string>> Headers = {};
    // Sent by POST in this order. Without a form and a body the request is a GET.
    std::vector<std::pair<std::string, std::string>> Form = {};
    // Sent by POST as it stands.
    std::string Body = {};
    double Timeout = 30; // seconds, for everything together
};

struct HttpReply
{
    EHttpState State = EHttpState::Error;
    int Status = 0; // as the server put it: 200, 404
    std::string Body;
};

// One request after the other, on a worker. The frame calls Deliver, and that is where the answers arrive.
namespace Http {

void Send(HttpRequest request, std::function<void(const HttpReply&)> done);
void Deliver();
// Breaks off what is under way; nobody hears of it any more.
void Close();

} // namespace Http
