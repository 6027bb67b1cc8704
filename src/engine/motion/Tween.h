#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/base/Vectors.h"

#include <functional>
#include <type_traits>
#include <vector>

enum class EEase { Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, OutBack, InOutSine };
BOOST_DESCRIBE_ENUM(EEase, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, OutBack, InOutSine)

float Eased(EEase ease, float progress);

// A change that takes its time, in scaled seconds:
//
//     Tweens::Change(group, &CanvasGroup::Alpha, 0.0f, 0.3f)->Then([] { ... });
//
// It starts from the value that it finds when it begins, and ends silently when what it changes is destroyed or goes
// back to a pool. When it begins, it takes the place of those that were made before it for the same value.
class Tween : public Object
{
public:
    // All of these give the same tween again.
    Ref<Tween> Ease(EEase ease);
    Ref<Tween> After(float seconds);
    // There, or there and back, so many times; -1: until somebody stops it.
    Ref<Tween> Repeat(int times, bool andBack = false);
    Ref<Tween> Then(std::function<void()> done);

    bool IsRunning() const { return _state == EState::Waiting || _state == EState::Running; }
    // Leaves everything where it is; whoever waits for the end by Then() is not called.
    void Kill();
    // Jumps to the end, and calls him.
    void Complete();

    // One turn, without the time before it.
    virtual float Length() const { return _seconds; }

protected:
    explicit Tween(float seconds = 0) : _seconds(std::max(seconds, 0.0f)) {}

    virtual void Begin() {}
    // From 0 to 1, eased.
    virtual void Apply(float progress) = 0;
    virtual bool IsOrphaned() const { return false; }
    virtual bool ChangesSameAs(const Tween&) const { return false; }

private:
    friend class Sequence;
    friend class Tweens;

    enum class EState { Waiting, Running, Done, Killed };

    // False when it has ended.
    bool Advance(float seconds);
    void Show(float time);
    void Finish();

    float _seconds;
    float _delay = 0;
    float _time = 0;
    int _times = 1;
    bool _andBack = false;
    bool _isPart = false; // a sequence moves it
    uint64_t _number = 0; // in the order in which they were made
    EEase _ease = EEase::OutQuad;
    EState _state = EState::Waiting;
    std::function<void()> _done;
};

// Tweens one after another or side by side. An empty one is over with the next frame.
class Sequence final : public Tween
{
public:
    static Ref<Sequence> Create();

    // After everything so far; beside the last one; at this moment.
    Ref<Sequence> Append(const Ref<Tween>& tween);
    Ref<Sequence> Join(const Ref<Tween>& tween);
    Ref<Sequence> Insert(float at, const Ref<Tween>& tween);
    Ref<Sequence> Wait(float seconds);
    Ref<Sequence> Call(std::function<void()> function);

    float Length() const override { return _end; }

protected:
    void Apply(float progress) override;
    // With all that it moves; calls alone need nobody.
    bool IsOrphaned() const override;

private:
    friend class Tweens;
    struct Part
    {
        Ref<Tween> Tween;
        float At, Length; // with all its turns
        bool IsCall = false;
    };
    void ShowParts(float time, bool isWayBack);
    // To a tween from outside that changes the same value from now on.
    void GiveWay(const Tween& other);

    std::vector<Part> _parts;
    float _end = 0, _last = 0, _shown = 0;
};

class Tweens
{
public:
    // By a pair of operations or by a public field.
    template <class T, class C, class G, class S, class R>
        requires std::derived_from<T, C>
    static Ref<Tween> Change(const Ref<T>& target, G (C::*get)() const, R (C::*set)(S),
                             std::type_identity_t<std::remove_cvref_t<G>> to, float seconds);
    template <class T, class C, class V>
        requires(std::derived_from<T, C> && !std::is_function_v<V>)
    static Ref<Tween> Change(const Ref<T>& target, V C::* field, std::type_identity_t<V> to, float seconds);
    // Anything else, from 0 to 1. It lives as long as the owner.
    static Ref<Tween> Run(const Ref<Object>& owner, float seconds, std::function<void(float progress)> apply);
    // Around its place and back to it, weaker and weaker.
    static Ref<Tween> Shake(const Ref<class Transform>& target, float seconds, Vec3 strength, int shakesPerSecond = 10);

    static void Start(const Ref<Tween>& tween);

    // The frame calls it.
    static void Step(float seconds);
    static void Close();
    static size_t Count();

private:
    friend class Tween;
    static void TakeOver(const Tween& begins);
};

// How a tween changes one value of one object.
template <class T, class V, class Get, class Set>
class ValueTween final : public Tween
{
public:
    ValueTween(const Ref<T>& target, Get get, Set set, V to, float seconds)
        : Tween(seconds), _target(target), _life(target->Life()), _get(get), _set(set), _to(to)
    {
    }

protected:
    void Begin() override { _from = _get.From(*_target.Lock()); }
    void Apply(float progress) override
    {
        auto target = _target.Lock();
        // Exactly the value that was asked for, whatever rounding does on the way.
        _set.To(*target, progress == 1 ? _to : progress == 0 ? _from : _from + (_to - _from) * progress);
    }
    bool IsOrphaned() const override { return !_target || _target->Life() != _life; }
    bool ChangesSameAs(const Tween& other) const override
    {
        auto* same = dynamic_cast<const ValueTween*>(&other);
        return same && same->_target == _target && same->_get == _get;
    }

private:
    Weak<T> _target;
    uint32_t _life;
    Get _get;
    Set _set;
    V _from{}, _to;
};

template <class T, class C, class G, class S, class R>
    requires std::derived_from<T, C>
Ref<Tween> Tweens::Change(const Ref<T>& target, G (C::*get)() const, R (C::*set)(S),
                          std::type_identity_t<std::remove_cvref_t<G>> to, float seconds)
{
    using V = std::remove_cvref_t<G>;
    struct Getter
    {
        G (C::*Function)() const;
        V From(const T& object) const { return (object.*Function)(); }
        bool operator==(const Getter&) const = default;
    };
    struct Setter
    {
        R (C::*Function)(S);
        void To(T& object, const V& value) const { (object.*Function)(value); }
    };
    auto tween = Make<ValueTween<T, V, Getter, Setter>>(target, Getter{get}, Setter{set}, to, seconds);
    Start(tween);
    return tween;
}

template <class T, class C, class V>
    requires(std::derived_from<T, C> && !std::is_function_v<V>)
Ref<Tween> Tweens::Change(const Ref<T>& target, V C::* field, std::type_identity_t<V> to, float seconds)
{
    struct Access
    {
        V C::* Field;
        V From(const T& object) const { return object.*Field; }
        void To(T& object, const V& value) const { object.*Field = value; }
        bool operator==(const Access&) const = default;
    };
    auto tween = Make<ValueTween<T, V, Access, Access>>(target, Access{field}, Access{field}, to, seconds);
    Start(tween);
    return tween;
}
