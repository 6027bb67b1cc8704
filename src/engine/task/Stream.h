#pragma once

#include "engine/task/Task.h"

#include <memory>
#include <variant>

// Values that come when they come.
template <class T>
class Stream : public Object
{
public:
    Event<const T&> Next;
    Event<std::exception_ptr> Failed;
};

// The stream's next value, or its next failure. A stream that ends without either never completes the task.
template <class T>
Task<T> First(Ref<Stream<T>> stream)
{
    auto result = std::make_shared<std::variant<std::monostate, T, std::exception_ptr>>();
    auto next = stream->Next.Add([result](const T& value) {
        if (result->index() == 0)
            result->template emplace<1>(value);
    });
    auto failed = stream->Failed.Add([result](std::exception_ptr failure) {
        if (result->index() == 0)
            result->template emplace<2>(std::move(failure));
    });
    struct Guard
    {
        Ref<Stream<T>> Stream;
        uint32_t Next, Failed;
        ~Guard()
        {
            Stream.Raw()->Next.Remove(Next);
            Stream.Raw()->Failed.Remove(Failed);
        }
    } guard{stream, next, failed};
    co_await Until([result] { return result->index() != 0; });
    if (result->index() == 2)
        std::rethrow_exception(std::get<2>(*result));
    co_return std::move(std::get<1>(*result));
}
