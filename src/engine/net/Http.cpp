/*
 * Sends requests one at a time on a worker thread and hands the answers back on the thread that
 * calls Deliver. Send queues a request and wakes the worker; Exchange carries it out with curl and
 * queues the reply; Deliver pairs replies with the waiting functions and calls them. A multi
 * handle serves even a single transfer because curl_multi_wakeup can interrupt its poll, for a new
 * request as well as for the end. The first Send starts the worker, and Close joins it.
 */
#include "engine/net/Http.h"

#include "engine/base/Log.h"

#include <curl/curl.h>

#include <atomic>
#include <csignal>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace {

// 64 MiB, counted over the whole body.
constexpr size_t LargestReply = 64 << 20;
constexpr int IdleMilliseconds = 3'600'000; // a request or the end wakes it
constexpr int WaitMilliseconds = 1000;

using Done = std::function<void(const HttpReply&)>;
using Easy = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;
using Multi = std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)>;
using HeaderList = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

size_t Receive(char* data, size_t, size_t size, void* body)
{
    auto& text = *static_cast<std::string*>(body);
    // Taking fewer bytes than were offered makes curl break off the transfer, so a reply that is
    // too large arrives as Error.
    if (text.size() + size > LargestReply)
        return 0;
    text.append(data, size);
    return size;
}

std::string Escaped(CURL* curl, const std::string& text)
{
    std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(curl, text.data(), text.size()), curl_free);
    return escaped ? escaped.get() : "";
}

std::string FormText(CURL* curl, const HttpRequest& request)
{
    std::string text;
    // The pairs "a b", "1" and "c", "d&e" become a%20b=1&c=d%26e.
    for (auto& [name, value] : request.Form)
        text += (text.empty() ? "" : "&") + Escaped(curl, name) + "=" + Escaped(curl, value);
    return text;
}

class Sender
{
public:
    Sender()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        // Must exist before the worker starts, which polls it at once.
        _multi.reset(curl_multi_init());
        _worker = std::thread([this] { Work(); });
    }
    ~Sender()
    {
        // Set before the wakeup, so the woken worker sees it. The join must come before the
        // members it uses are destroyed.
        _closing = true;
        curl_multi_wakeup(_multi.get());
        _worker.join();
    }

    void Send(HttpRequest request, Done done)
    {
        // Needs no lock, since only the calling thread touches _waiting. Send and TakeAnswers must
        // therefore be called from the same thread.
        _waiting.push_back(std::move(done));
        {
            std::lock_guard lock(_mutex);
            _requests.push_back(std::move(request));
        }
        // A wakeup that comes while nobody polls ends the next poll at once, so a request queued
        // just before the worker goes idle isn't left lying.
        curl_multi_wakeup(_multi.get());
    }

    // Answers come in the order of their requests.
    std::vector<std::pair<Done, HttpReply>> TakeAnswers()
    {
        std::vector<std::pair<Done, HttpReply>> answers;
        std::lock_guard lock(_mutex);
        for (auto& reply : _replies) {
            // The worker takes requests in order and finishes one before the next, so the oldest
            // function belongs to the oldest reply.
            answers.emplace_back(std::move(_waiting.front()), std::move(reply));
            _waiting.pop_front();
        }
        _replies.clear();
        return answers;
    }

private:
    void Work()
    {
        // A server that hangs up in the middle would otherwise end the game.
        sigset_t brokenPipe;
        sigemptyset(&brokenPipe);
        sigaddset(&brokenPipe, SIGPIPE);
        // Holds for this thread only. With CURLOPT_NOSIGNAL, curl leaves this signal to its
        // caller.
        pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
        while (!_closing) {
            HttpRequest request;
            if (!TakeRequest(request)) {
                curl_multi_poll(_multi.get(), nullptr, 0, IdleMilliseconds, nullptr);
                continue;
            }
            auto reply = Exchange(request);
            // Locked only after the exchange, so Send and Deliver never wait for the net.
            std::lock_guard lock(_mutex);
            _replies.push_back(std::move(reply));
        }
    }

    bool TakeRequest(HttpRequest& request)
    {
        std::lock_guard lock(_mutex);
        if (_requests.empty())
            return false;
        request = std::move(_requests.front());
        _requests.pop_front();
        return true;
    }

    HttpReply Exchange(const HttpRequest& request)
    {
        HttpReply reply;
        Easy easy(curl_easy_init(), curl_easy_cleanup);
        auto* curl = easy.get();
        HeaderList headers(nullptr, curl_slist_free_all);
        for (auto& [name, value] : request.Headers)
            headers.reset(curl_slist_append(headers.release(), (name + ": " + value).c_str()));
        // A form wins over a body. The text has to outlive the transfer, because
        // CURLOPT_POSTFIELDS doesn't copy it.
        auto body = request.Form.empty() ? request.Body : FormText(curl, request);

        curl_easy_setopt(curl, CURLOPT_URL, request.Url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        // Redirects are followed, so they get the same limit as the first address.
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
        // Covers the transfer with its redirects: 30 becomes 30000. Curl takes 0 as no limit.
        curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.Timeout * 1000));
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // a name server that is silent must not hold up the end
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply.Body);
        if (!body.empty()) {
            // With the size given, a body may contain zero bytes. Setting the fields is also what
            // turns the request into a POST.
            curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
            curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body.c_str());
        }

        curl_multi_add_handle(_multi.get(), curl);
        auto result = Run();
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        // The easy handle must leave the multi handle before it is cleaned up on return.
        curl_multi_remove_handle(_multi.get(), curl);
        reply.Status = static_cast<int>(status);
        // Tells only whether the exchange came through: a 404 is Finished too, and Status has the
        // number.
        reply.State = result == CURLE_OK                   ? EHttpState::Finished
                      : result == CURLE_OPERATION_TIMEDOUT ? EHttpState::TimedOut
                                                           : EHttpState::Error;
        return reply;
    }

    CURLcode Run()
    {
        while (!_closing) {
            int running = 0, left = 0;
            if (curl_multi_perform(_multi.get(), &running) != CURLM_OK)
                return CURLE_FAILED_INIT;
            // Only one transfer is ever in the handle, so the first message is its result.
            if (auto* message = curl_multi_info_read(_multi.get(), &left))
                return message->data.result;
            // Returns early when the socket is ready or on a wakeup. One caused by another Send
            // merely leads to one more round.
            curl_multi_poll(_multi.get(), nullptr, 0, WaitMilliseconds, nullptr);
        }
        return CURLE_ABORTED_BY_CALLBACK;
    }

    Multi _multi{nullptr, curl_multi_cleanup};
    std::atomic<bool> _closing = false;
    // What the callers gave stays on the main thread, where their handles belong.
    std::deque<Done> _waiting;

    std::mutex _mutex; // guards what follows
    std::deque<HttpRequest> _requests;
    std::vector<HttpReply> _replies;
    std::thread _worker;
};

std::unique_ptr<Sender> sender;

} // namespace

namespace Http {

void Send(HttpRequest request, Done done)
{
    if (!sender)
        sender = std::make_unique<Sender>();
    sender->Send(std::move(request), std::move(done));
}

void Deliver()
{
    if (!sender)
        return;
    // The answers are already taken out and the lock is released, so a function may call Send or
    // Close. One that throws doesn't keep the others from theirs.
    for (auto& [done, reply] : sender->TakeAnswers()) {
        try {
            done(reply);
        } catch (...) {
            Log::CurrentException("an answer from the net");
        }
    }
}

// Waits for the worker and drops the functions still waiting. A later Send starts anew.
void Close() { sender.reset(); }

} // namespace Http
