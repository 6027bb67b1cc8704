#pragma once

#include "engine/base/Event.h"
#include "engine/task/Span.h"

#include <coroutine>
#include <exception>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>

// A task is a coroutine that starts at once, runs on its caller's stack to its first real wait, and goes on without
// losing a frame when what it awaits is already done.
//
//     Task<> LampItem::Use(Weak<BattleRole> user)
//     {
//         co_await Seconds(0.5f);
//         ...
//     }
//
// A task that nobody awaits runs on; should it fail, the failure goes to Tasks::Unobserved(). The object whose member
// function it runs stays alive meanwhile. Parameters are values and handles: references, raw pointers and views would
// dangle after the first wait, and the compiler refuses them.
template <class T = void>
class Task;

// Unwinds a task whose life is over. Nobody catches it, and nothing is logged.
struct TaskEnded
{
};

class TaskHandle;

// What every running task keeps beside its locals.
class TaskFrame
{
public:
    TaskFrame();
    ~TaskFrame();
    TaskFrame(const TaskFrame&) = delete;

    // Whether its object was destroyed or its span is over.
    bool IsOver() const
    {
        return _ownsTasks ? _self.Raw()->IsDestroyed() || _self.Raw()->Life() != _life : _span && _span.Raw()->IsOver();
    }
    void ThrowIfOver() const
    {
        if (IsOver())
            throw TaskEnded{};
    }

    static TaskFrame* Running() { return _running; }

    // Leaves the spans that are over. Whoever awaits this task later leaves them with it.
    void Outlive();

    // Control comes back to this task, or goes back to whoever called it.
    void Enter() { _running = this; }
    void Leave() { _running = std::exchange(_starter, nullptr); }

protected:
    template <class Self>
    void Pin(Self& self)
    {
        if constexpr (std::derived_from<Self, Object>) {
            _self = Ref<Object>(&self);
            _ownsTasks = Self::OwnsItsTasks;
            _life = self.Life();
        }
    }
    void Fail();
    // Where control goes after the last line.
    std::coroutine_handle<> Finish();
    void Rethrow()
    {
        if (_failure)
            std::rethrow_exception(std::exchange(_failure, nullptr));
    }
    std::coroutine_handle<> _me;

private:
    friend class Span;
    friend class TaskHandle;
    friend class Tasks;

    inline static TaskFrame* _running = nullptr;

    TaskFrame* _starter = nullptr; // below us on the stack, until our first wait
    TaskFrame* _awaiter = nullptr;
    TaskHandle* _handle = nullptr;
    TaskFrame* _next = nullptr; // all tasks that live, so that closing the program can free them
    TaskFrame* _previous = nullptr;
    Ref<Object> _self;
    Ref<Span> _span;
    std::exception_ptr _failure;
    uint32_t _life = 0;
    bool _ownsTasks = false;
    bool _hasOutlived = false;
};

// The part of Task<T> that does not depend on T.
class TaskHandle
{
public:
    bool IsDone() const { return !_frame || _frame->_me.done(); }

protected:
    TaskHandle() = default;
    explicit TaskHandle(TaskFrame* frame) : _frame(frame) { frame->_handle = this; }
    TaskHandle(TaskHandle&& other) noexcept { *this = std::move(other); }
    TaskHandle& operator=(TaskHandle&& other) noexcept
    {
        if (this == &other)
            return *this;
        LetGo();
        _frame = std::exchange(other._frame, nullptr);
        if (_frame)
            _frame->_handle = this;
        return *this;
    }
    ~TaskHandle() { LetGo(); }

    void AwaitedBy(TaskFrame& awaiter);
    // For a task that was done before anybody awaited it.
    void TakeAlong(TaskFrame* awaiter) const
    {
        if (_frame && _frame->_hasOutlived)
            awaiter->Outlive();
    }
    void LetGo();
    void Free();

    TaskFrame* _frame = nullptr;

private:
    friend class TaskFrame;
    friend class Tasks;
};

// The wait for anything but a task: for a frame, for seconds, for a condition. It lives in the frame of whoever waits.
class Wait
{
public:
    enum EPhase { InFrame, AtEndOfFrame, InFixedStep, PhaseCount };

    explicit Wait(EPhase phase) : _phase(phase) {}
    virtual ~Wait() = default;
    virtual bool IsDue() = 0;

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> task);
    void await_resume()
    {
        if (!_task)
            return; // what it waits for was there already
        _task->Enter();
        if (_failure)
            std::rethrow_exception(_failure);
        _task->ThrowIfOver();
    }

private:
    friend class Tasks;

    EPhase _phase;
    TaskFrame* _task = nullptr;
    std::coroutine_handle<> _resume;
    std::exception_ptr _failure;
};

class Tasks
{
public:
    // Goes on with all who wait for this phase and whose wait is over, in the order in which they began to wait. A wait
    // that begins meanwhile is looked at the next time.
    static void Resume(Wait::EPhase phase);
    // Frees every task that still waits, without running it. For the end of the program.
    static void Close();
    // The failures of tasks that nobody awaited.
    static Event<std::exception_ptr>& Unobserved();
    static size_t CountLiving();

private:
    friend class TaskFrame;
    friend class Wait;
    static TaskFrame* _living;
};

class FrameWait final : public Wait
{
public:
    explicit FrameWait(EPhase phase);
    bool IsDue() override;

private:
    uint64_t _from;
};

class SecondsWait final : public Wait
{
public:
    explicit SecondsWait(float seconds);
    bool IsDue() override;

private:
    double _until;
};

template <class F>
class ConditionWait final : public Wait
{
public:
    ConditionWait(F condition, EPhase phase) : Wait(phase), _condition(std::move(condition)) {}
    bool await_ready() { return _condition(); }
    bool IsDue() override { return _condition(); }

private:
    F _condition;
};

inline FrameWait NextFrame() { return FrameWait(Wait::InFrame); }
// When this frame's picture is complete; within that phase, the next frame's.
inline FrameWait EndOfFrame() { return FrameWait(Wait::AtEndOfFrame); }
inline FrameWait NextFixedStep() { return FrameWait(Wait::InFixedStep); }
// Of scaled time: a time scale of 0 stops it. Never less than until the next task phase.
inline SecondsWait Seconds(float seconds) { return SecondsWait(seconds); }
// Until the condition holds; looked at once a frame, and costs nothing if it holds already.
template <class F>
ConditionWait<F> Until(F condition, Wait::EPhase phase = Wait::InFrame)
{
    return {std::move(condition), phase};
}

namespace detail {

template <class T>
constexpr bool IsView = false;
template <class C, class T>
constexpr bool IsView<std::basic_string_view<C, T>> = true;
template <class T, size_t N>
constexpr bool IsView<std::span<T, N>> = true;
template <class T>
constexpr bool IsView<std::initializer_list<T>> = true;

template <class T>
constexpr bool SurvivesWait = !std::is_reference_v<T> && !IsView<std::remove_cv_t<T>> &&
                              (!std::is_pointer_v<T> || std::is_function_v<std::remove_pointer_t<T>>);

// The first one may be the object of a member function, which the task keeps alive, or a lambda.
template <class T>
constexpr bool IsSelf = std::is_lvalue_reference_v<T> && std::is_class_v<std::remove_reference_t<T>>;

// Tasks live in objects, which they keep alive. A lambda may be one too, as long as it captures nothing.
template <class Self>
constexpr bool IsLambda = !requires { sizeof(Self); };
template <class Self>
struct TaskHolder : std::bool_constant<std::derived_from<Self, Object> || std::is_empty_v<Self>>
{
};

template <class T>
class Promise;

class PromiseBase : public TaskFrame
{
public:
    struct LastStep
    {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept { return Frame.Finish(); }
        void await_resume() noexcept {}
        PromiseBase& Frame;
    };

    std::suspend_never initial_suspend() noexcept { return {}; }
    LastStep final_suspend() noexcept { return {*this}; }
    void unhandled_exception() { Fail(); }

    friend LastStep;
};

template <class T>
class Promise : public PromiseBase
{
public:
    Promise() { _me = std::coroutine_handle<Promise>::from_promise(*this); }
    template <class Self, class... R>
    Promise(Self& self, R&...) : Promise()
    {
        Pin(self);
    }
    Task<T> get_return_object() { return Task<T>(this); }
    template <class U>
    void return_value(U&& value)
    {
        _value.emplace(std::forward<U>(value));
    }
    // A task whose life ended has no answer: its awaiter gets an empty one.
    T Result()
    {
        Rethrow();
        return _value ? std::move(*_value) : T{};
    }

private:
    std::optional<T> _value;
};

template <>
class Promise<void> : public PromiseBase
{
public:
    Promise() { _me = std::coroutine_handle<Promise>::from_promise(*this); }
    template <class Self, class... R>
    Promise(Self& self, R&...) : Promise()
    {
        Pin(self);
    }
    Task<void> get_return_object();
    void return_void() {}
    void Result() { Rethrow(); }
};

// A lambda's type is not complete while its body is compiled, but it is when the compiler comes to this constructor.
template <class T, class Lambda>
class LambdaPromise final : public Promise<T>
{
public:
    LambdaPromise()
    {
        static_assert(std::is_empty_v<Lambda>,
                      "a task may not live in a lambda that captures: the lambda can be gone after a wait");
    }
};

} // namespace detail

template <class T>
class [[nodiscard("await it, or say Forget(...) if nobody waits for it")]] Task : public TaskHandle
{
public:
    using promise_type = detail::Promise<T>;

    // Done already, with an empty answer.
    Task() = default;
    Task(Task&&) noexcept = default;
    Task& operator=(Task&&) noexcept = default;

    auto operator co_await() & { return Awaiter{*this}; }
    auto operator co_await() && { return Awaiter{*this}; }

private:
    friend promise_type;
    explicit Task(promise_type* frame) : TaskHandle(frame) {}

    struct Awaiter
    {
        bool await_ready() const { return Awaited.IsDone(); }
        template <class P>
        void await_suspend(std::coroutine_handle<P> awaiter)
        {
            Who = &awaiter.promise();
            Awaited.AwaitedBy(*Who);
            Who->Leave();
        }
        T await_resume()
        {
            if (Who) {
                Who->Enter();
                // Before the answer: whoever's life is over does not care for it.
                if (Who->IsOver()) {
                    Awaited.Free();
                    throw TaskEnded{};
                }
            } else
                Awaited.TakeAlong(TaskFrame::Running());
            if (!Awaited._frame)
                return T();
            // Freed here, not when the task that awaits ends: a long chain would be freed by recursion.
            struct Guard
            {
                Task& Freed;
                ~Guard() { Freed.Free(); }
            } guard{Awaited};
            return static_cast<promise_type*>(Awaited._frame)->Result();
        }

        Task& Awaited;
        TaskFrame* Who = nullptr;
    };
};

inline Task<void> detail::Promise<void>::get_return_object() { return Task<void>(this); }

// The task has started and runs on; nobody waits for it.
template <class T>
void Forget(Task<T>)
{
}

template <class T, class... A>
struct std::coroutine_traits<Task<T>, A...>
{
    static_assert((detail::SurvivesWait<A> && ...), "a task takes values and handles: after its first wait, what a "
                                                    "reference, a raw pointer or a view refers to can be gone");
    using promise_type = detail::Promise<T>;
};

template <class T, class Self, class... A>
    requires detail::IsSelf<Self>
struct std::coroutine_traits<Task<T>, Self, A...>
{
    using Holder = std::remove_cvref_t<Self>;
    static constexpr bool IsLambda = detail::IsLambda<Holder>;
    static_assert(std::disjunction_v<std::bool_constant<IsLambda>, detail::TaskHolder<Holder>>,
                  "a task takes values and handles, not references: they can be gone after a wait");
    static_assert((detail::SurvivesWait<A> && ...), "a task takes values and handles: after its first wait, what a "
                                                    "reference, a raw pointer or a view refers to can be gone");
    using promise_type = std::conditional_t<IsLambda, detail::LambdaPromise<T, Holder>, detail::Promise<T>>;
};
