/*
 * Keeps the living tasks in a linked list and resumes those that wait, phase by phase. A task that
 * waits puts its Wait into the list of a phase, and Resume continues it when the wait is due or
 * the task is over. A new task takes the span of the running one; Span::End moves its caller and
 * those awaiting him to the outer span. A finished task hands over to its awaiter, stays for its
 * handle, or destroys itself.
 */
#include "engine/task/Task.h"

#include "engine/base/Log.h"
#include "engine/task/Time.h"

#include <vector>

namespace {

Ref<Span> currentSpan;
std::vector<Wait*> waits[Wait::PhaseCount];

void Report(std::exception_ptr failure)
{
    if (!failure)
        return;
    try {
        // Thrown again inside the try, so that the log has a current exception; what a listener
        // throws is logged as well.
        if (Tasks::Unobserved().IsEmpty())
            std::rethrow_exception(failure);
        Tasks::Unobserved().Raise(failure);
    } catch (...) {
        Log::CurrentException("a task that nobody awaits");
    }
}

} // namespace

const Ref<Span>& Span::Current() { return currentSpan; }

void Span::SetCurrent(Ref<Span> span) { currentSpan = std::move(span); }

const Ref<Span>& Span::OfRunning() { return TaskFrame::_running ? TaskFrame::_running->_span : currentSpan; }

Ref<Span> Span::Lasting(Ref<Span> span)
{
    while (span && span->IsOver())
        span = span->_outer;
    return span;
}

void Span::End()
{
    // Holds the span while the tasks below may let go of it.
    Ref<Span> self(this);
    // Whose own span was over before stays ended.
    for (auto* task = TaskFrame::_running; task; task = task->_awaiter) {
        task->_hasOutlived = true;
        if (task->_span && !task->_span->IsOver() && task->_span->IsIn(*this))
            task->_span = _outer;
    }
    // Set after the loop, which tells by IsOver whose span had ended before.
    _over = true;
    currentSpan = Lasting(currentSpan);
}

void TaskFrame::Outlive()
{
    _span = Span::Lasting(_span);
    _hasOutlived = true;
}

// Outside of tasks the current span is what counts; inside, the running task's own.
Span::Scope::Scope(Ref<Span> span)
{
    auto& place = TaskFrame::_running ? TaskFrame::_running->_span : currentSpan;
    _kept = std::exchange(place, std::move(span));
}

Span::Scope::~Scope()
{
    if (TaskFrame::_running)
        TaskFrame::_running->_span = std::move(_kept);
    else
        currentSpan = Lasting(std::move(_kept)); // it may have ended meanwhile
}

TaskFrame* Tasks::_living = nullptr;

TaskFrame::TaskFrame() : _starter(_running), _next(Tasks::_living)
{
    _span = _running ? _running->_span : currentSpan;
    // A component's task outlives its span, and what it starts then is not over already.
    if (_running && _running->_ownsTasks && !_running->IsOver())
        _span = Span::Lasting(_span);
    if (_next)
        _next->_previous = this;
    Tasks::_living = this;
    _running = this;
}

TaskFrame::~TaskFrame()
{
    if (_handle)
        _handle->_frame = nullptr;
    (_previous ? _previous->_next : Tasks::_living) = _next;
    if (_next)
        _next->_previous = _previous;
}

// To be called inside a catch, since it rethrows what is being handled. TaskEnded leaves no
// failure behind.
void TaskFrame::Fail()
{
    try {
        throw;
    } catch (const TaskEnded&) {
    } catch (...) {
        _failure = std::current_exception();
    }
}

std::coroutine_handle<> TaskFrame::Finish()
{
    Leave();
    if (_awaiter)
        return _awaiter->_me;
    if (!_handle) {
        // Taken out first, for destroy ends this frame and nothing of it may be touched
        // afterwards.
        auto failure = std::move(_failure);
        _me.destroy();
        Report(std::move(failure));
    }
    return std::noop_coroutine();
}

void TaskHandle::AwaitedBy(TaskFrame& awaiter)
{
    if (_frame->_awaiter)
        throw std::logic_error("only one task can await another");
    TakeAlong(&awaiter);
    _frame->_awaiter = &awaiter;
}

void TaskHandle::LetGo()
{
    if (!_frame)
        return;
    // A task still at work goes on without a handle, and Finish destroys it at its end.
    if (!_frame->_me.done()) {
        _frame->_awaiter = nullptr;
        std::exchange(_frame, nullptr)->_handle = nullptr;
        return;
    }
    auto failure = std::move(_frame->_failure);
    Free();
    Report(std::move(failure));
}

void TaskHandle::Free()
{
    if (auto* frame = std::exchange(_frame, nullptr)) {
        // Cleared so that ~TaskFrame doesn't write to the handle.
        frame->_handle = nullptr;
        frame->_me.destroy();
    }
}

void Wait::await_suspend(std::coroutine_handle<> task)
{
    _task = TaskFrame::Running();
    _resume = task;
    waits[_phase].push_back(this);
    _task->Leave();
}

void Tasks::Resume(Wait::EPhase phase)
{
    auto& list = waits[phase];
    // Resumed tasks may add waits to this list, so it is read by index and only up to the old
    // count. With A, B and C, where B is due and adds D, A and C move to the front, one place is
    // erased, and A, C, D remain.
    size_t kept = 0;
    const size_t count = list.size();
    for (size_t i = 0; i < count; ++i) {
        auto* wait = list[i];
        bool due = wait->_task->IsOver();
        try {
            due = due || wait->IsDue();
        } catch (...) {
            // Kept with the wait that threw, so the others still get their turn.
            wait->_failure = std::current_exception();
            due = true;
        }
        if (due)
            wait->_resume.resume();
        else
            list[kept++] = wait;
    }
    list.erase(list.begin() + kept, list.begin() + count);
}

void Tasks::Close()
{
    for (auto& list : waits)
        list.clear();
    // Destructors may start new tasks; those are freed as well, but not for ever.
    for (int left = 1'000'000; _living && left; --left)
        _living->_me.destroy();
    for (auto& list : waits)
        list.clear();
}

Event<std::exception_ptr>& Tasks::Unobserved()
{
    static Event<std::exception_ptr> event;
    return event;
}

size_t Tasks::CountLiving()
{
    size_t count = 0;
    for (auto* task = _living; task; task = task->_next)
        ++count;
    return count;
}

// What begins to wait before the task phase of a frame still waits for the next frame.
FrameWait::FrameWait(EPhase phase) : Wait(phase), _from(phase == InFrame ? Time::Frame() + 1 : 0) {}

// Begun in frame 10, an InFrame wait has 11 here; other phases have 0 and are due at their next
// pass.
bool FrameWait::IsDue() { return Time::Frame() >= _from; }

SecondsWait::SecondsWait(float seconds) : Wait(InFrame), _until(Time::Now() + seconds) {}

bool SecondsWait::IsDue() { return Time::Now() >= _until; }
