#pragma once

#include "engine/base/Object.h"

// What a task's life hangs on, if it is not a component's: a battle, inside a world. Every task lives in the span of
// whoever started it; when the span ends, its tasks end with it.
class Span : public Object
{
public:
    explicit Span(Ref<Span> outer = nullptr) : _outer(std::move(outer)) {}

    bool IsOver() const
    {
        for (auto* span = this; span; span = span->_outer.Raw())
            if (span->_over)
                return true;
        return false;
    }

    // Ends every task of this span, each in its place in the next task phase. Whoever calls this goes on, and so does
    // everybody who awaits him, now or in his next step: they move to the outer span. Who only started him ends.
    void End();

    // The span of tasks that no task started: the battle's or the world's, while there is one.
    static const Ref<Span>& Current();
    static void SetCurrent(Ref<Span> span);

    // That of the running task, or the current one.
    static const Ref<Span>& OfRunning();
    const Ref<Span>& Outer() const { return _outer; }

    // Tasks that start while this lives belong to the given span.
    class Scope
    {
    public:
        explicit Scope(Ref<Span> span);
        ~Scope();
        Scope(const Scope&) = delete;

    private:
        Ref<Span> _kept;
    };

private:
    friend class TaskFrame;

    bool IsIn(const Span& outer) const { return this == &outer || (_outer && _outer->IsIn(outer)); }
    // The span itself, or the nearest around it that isn't over.
    static Ref<Span> Lasting(Ref<Span> span);

    Ref<Span> _outer;
    bool _over = false;
};
