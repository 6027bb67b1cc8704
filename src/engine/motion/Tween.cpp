/*
 * Carries tweens forward in time. Step calls Advance, which counts the time; Show turns it into an
 * eased progress, and Apply of the subclass sets the value, until Finish calls whoever waits. The
 * list of running tweens keeps a started one alive without a handle. A tween put into a sequence
 * drops out of that list, and the sequence sets its time directly. When a tween is about to begin,
 * TakeOver ends others that change the same value.
 */
#include "engine/motion/Tween.h"

#include "engine/base/Log.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace {

std::vector<Ref<Tween>> running;

class FunctionTween final : public Tween
{
public:
    FunctionTween(const Ref<Object>& owner, float seconds, std::function<void(float)> apply)
        : Tween(seconds), _owner(owner), _life(owner->Life()), _apply(std::move(apply))
    {
    }

protected:
    void Apply(float progress) override { _apply(progress); }
    // An owner whose Life() has changed since the tween was made counts as gone, even if the
    // object is still there.
    bool IsOrphaned() const override { return !_owner || _owner->Life() != _life; }

private:
    Weak<Object> _owner;
    uint32_t _life;
    std::function<void(float)> _apply;
};

// Two waves that never meet in the same way look like chance, and come out alike everywhere.
class ShakeTween final : public Tween
{
public:
    ShakeTween(const Ref<Transform>& target, float seconds, Vec3 strength, int shakesPerSecond)
        : Tween(seconds), Home(target->LocalPosition()), _target(target), _life(target->Life()), _strength(strength),
          _shakes(seconds * static_cast<float>(shakesPerSecond))
    {
    }
    Vec3 Home;

    bool ChangesSameAs(const Tween& other) const override
    {
        auto* same = dynamic_cast<const ShakeTween*>(&other);
        return same && same->_target == _target;
    }

protected:
    void Apply(float progress) override
    {
        float turn = progress * _shakes * Pi;
        // Half a second at 10 shakes per second gives _shakes 5, so the middle wave makes five
        // half swings. The last factor shrinks to 0, which puts the target exactly on Home at the
        // end.
        _target->SetLocalPosition(Home + _strength * Vec3(std::sin(turn * 1.13f), std::sin(turn), std::sin(turn * 0.71f)) *
                                             (1 - progress));
    }
    bool IsOrphaned() const override { return !_target || _target->Life() != _life; }

private:
    Weak<Transform> _target;
    uint32_t _life;
    Vec3 _strength;
    float _shakes;
};

} // namespace

float Eased(EEase ease, float t)
{
    switch (ease) {
    case EEase::Linear: return t;
    case EEase::InQuad: return t * t;
    case EEase::OutQuad: return t * (2 - t);
    case EEase::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case EEase::InCubic: return t * t * t;
    case EEase::OutCubic: return 1 - (1 - t) * (1 - t) * (1 - t);
    // Goes past its goal before it settles: 0.6 gives about 1.1, and 1 gives exactly 1.
    case EEase::OutBack: return 1 + (t - 1) * (t - 1) * (2.7f * (t - 1) + 1.7f);
    case EEase::InOutSine: return (1 - std::cos(Pi * t)) / 2;
    }
    return t;
}

Ref<Tween> Tween::Ease(EEase ease)
{
    _ease = ease;
    return Ref<Tween>(this);
}

Ref<Tween> Tween::After(float seconds)
{
    _delay = seconds;
    return Ref<Tween>(this);
}

Ref<Tween> Tween::Repeat(int times, bool andBack)
{
    _times = times;
    _andBack = andBack;
    return Ref<Tween>(this);
}

Ref<Tween> Tween::Then(std::function<void()> done)
{
    _done = std::move(done);
    return Ref<Tween>(this);
}

void Tween::Kill()
{
    if (IsRunning())
        _state = EState::Killed;
    _done = nullptr;
}

void Tween::Complete()
{
    if (!IsRunning() || IsOrphaned())
        return Kill();
    // One that still waits has to begin first, because a value tween reads its starting value
    // there.
    if (std::exchange(_state, EState::Running) == EState::Waiting)
        Begin();
    // There and back ends where it started, so its last progress is 0.
    Apply(_andBack ? 0 : 1);
    Finish();
}

void Tween::Finish()
{
    _state = EState::Done;
    // What a sequence does may come again with its next turn.
    if (auto done = _isPart ? _done : std::exchange(_done, nullptr))
        done();
}

// Where it stands so long after its delay.
void Tween::Show(float time)
{
    const float length = Length();
    if (_state == EState::Waiting) {
        _state = EState::Running;
        // Step does this for tweens that stand alone but passes over parts, so a part does it
        // here, before it reads its starting value.
        if (_isPart)
            Tweens::TakeOver(*this);
        Begin();
    }
    if (length <= 0)
        return Apply(_andBack ? 0 : 1);
    const float turns = time / length;
    const float all = static_cast<float>(_andBack ? 2 * _times : _times);
    if (_times >= 0 && turns >= all)
        return Apply(_andBack ? 0 : 1);
    const float turn = std::floor(turns);
    // Odd turns run backwards: with a length of 1 and a time of 1.25, turn is 1 and the progress
    // before easing is 0.75.
    const bool isWayBack = _andBack && static_cast<int64_t>(turn) % 2;
    Apply(Eased(_ease, isWayBack ? 1 - (turns - turn) : turns - turn));
}

bool Tween::Advance(float seconds)
{
    if (!IsRunning())
        return false;
    if (IsOrphaned()) {
        Kill();
        return false;
    }
    _time += seconds;
    const float time = _time - _delay;
    if (time < 0)
        return true;
    Show(time);
    // Apply may have killed it, and then nobody is called.
    if (!IsRunning())
        return false;
    // A length of 0.5 with Repeat(3, true) makes six turns and ends at 3 seconds. An endless one
    // goes on only if it has a length.
    if (_times < 0 ? Length() > 0 : time < Length() * static_cast<float>(_andBack ? 2 * _times : _times))
        return true;
    Finish();
    return false;
}

Ref<Sequence> Sequence::Create()
{
    auto sequence = Make<Sequence>();
    // The default OutQuad would bend the time of all the parts.
    sequence->Ease(EEase::Linear);
    Tweens::Start(sequence);
    return sequence;
}

Ref<Sequence> Sequence::Insert(float at, const Ref<Tween>& tween)
{
    tween->_isPart = true;
    // Delay and repeats must be set before the tween is inserted, as its place is worked out here.
    // At 1, a tween of 0.5 seconds with After(0.2) and Repeat(2, true) lies from 1.2 to 3.2. An
    // endless one takes the room of a single round.
    const float turns = static_cast<float>(std::max(tween->_times, 1) * (tween->_andBack ? 2 : 1));
    _parts.push_back({tween, at + tween->_delay, tween->Length() * turns});
    tween->_delay = 0;
    _last = at;
    _end = std::max(_end, _parts.back().At + _parts.back().Length);
    return Ref<Sequence>(this);
}

Ref<Sequence> Sequence::Append(const Ref<Tween>& tween) { return Insert(_end, tween); }

Ref<Sequence> Sequence::Join(const Ref<Tween>& tween) { return Insert(_last, tween); }

Ref<Sequence> Sequence::Wait(float seconds)
{
    _last = _end += seconds;
    return Ref<Sequence>(this);
}

Ref<Sequence> Sequence::Call(std::function<void()> function)
{
    Ref<Sequence> self(this);
    // A tween without length finishes as soon as it is shown, and its Then makes the call.
    Append(Make<FunctionTween>(self, 0, [](float) {})->Then(std::move(function)));
    _parts.back().IsCall = true;
    return self;
}

bool Sequence::IsOrphaned() const
{
    auto hasTarget = [](auto& part) { return !part.IsCall && !part.Tween->IsOrphaned(); };
    auto isCall = [](auto& part) { return part.IsCall; };
    // An empty sequence counts as all calls, so it isn't orphaned and ends normally. Otherwise one
    // living target keeps the whole going.
    return !std::all_of(_parts.begin(), _parts.end(), isCall) && std::none_of(_parts.begin(), _parts.end(), hasTarget);
}

void Sequence::GiveWay(const Tween& other)
{
    // Parts of one sequence don't push each other out. In other sequences only parts that have
    // begun give way; those still waiting get their turn later.
    if (std::any_of(_parts.begin(), _parts.end(), [&](auto& part) { return part.Tween.Raw() == &other; }))
        return;
    for (auto& part : _parts)
        if (part.Tween->_state == EState::Running && other.ChangesSameAs(*part.Tween))
            part.Tween->_state = EState::Killed;
}

void Sequence::Apply(float progress)
{
    const float time = progress * _end;
    const bool isBack = progress < std::exchange(_shown, progress);
    if (isBack && !_andBack)
        ShowParts(_end, false); // the next turn has begun before the last one was seen to its end
    // Parts go back to Running and not to Waiting, so they don't begin again and keep their first
    // starting value. On the way back, a part from 1 to 2 stays done at 2.5 and moves again below
    // 2.
    if (isBack)
        for (auto& part : _parts)
            if (part.Tween->_state == EState::Done && (!_andBack || time < part.At + part.Length))
                part.Tween->_state = EState::Running;
    ShowParts(time, isBack && _andBack);
}

void Sequence::ShowParts(float time, bool isWayBack)
{
    // A call may end all of it.
    for (size_t i = 0; i < _parts.size() && IsRunning(); ++i) {
        // Backwards, the last part comes first, so where two change the same value the earlier one
        // has the last word.
        auto& part = _parts[isWayBack ? _parts.size() - 1 - i : i];
        Ref<Tween> tween = part.Tween;
        // On the way back, a part that has begun is shown even before its At, with time 0, so that
        // it lands on its start.
        if (!tween->IsRunning() || (time < part.At && (!isWayBack || tween->_state == EState::Waiting)))
            continue;
        // Exactly its length at its end, whatever rounding makes of the difference.
        tween->_time = time >= part.At + part.Length ? part.Length : std::max(time - part.At, 0.0f);
        // A call may add parts and so move _parts in memory. That is why the tween has its own Ref
        // and part is not used after this.
        tween->Advance(0);
    }
}

Ref<Tween> Tweens::Run(const Ref<Object>& owner, float seconds, std::function<void(float)> apply)
{
    auto tween = Make<FunctionTween>(owner, seconds, std::move(apply));
    Start(tween);
    return tween;
}

Ref<Tween> Tweens::Shake(const Ref<Transform>& target, float seconds, Vec3 strength, int shakesPerSecond)
{
    auto shake = Make<ShakeTween>(target, seconds, strength, shakesPerSecond);
    // Whatever shakes already is not where it belongs.
    for (auto& other : running)
        if (other->IsRunning() && shake->ChangesSameAs(*other))
            shake->Home = static_cast<ShakeTween&>(*other).Home;
    Start(shake);
    // Even time keeps the waves at one pace.
    return shake->Ease(EEase::Linear);
}

void Tweens::Start(const Ref<Tween>& tween)
{
    static uint64_t last = 0;
    tween->_number = ++last;
    running.push_back(tween);
}

// Of the tweens that stand alone, only those made earlier are killed, so a newer one that still
// waits out its delay survives when an older one begins.
void Tweens::TakeOver(const Tween& begins)
{
    for (auto& other : running)
        if (auto* sequence = dynamic_cast<Sequence*>(other.Raw()))
            sequence->GiveWay(begins);
        else if (!other->_isPart && other->_number < begins._number && begins.ChangesSameAs(*other))
            other->_state = Tween::EState::Killed;
}

void Tweens::Step(float seconds)
{
    // Tweens started by callbacks land behind count and first move with the next Step.
    const size_t count = running.size();
    size_t kept = 0;
    // First, so that nobody comes to his end in the very moment in which another takes over.
    for (auto& tween : running)
        if (!tween->_isPart && tween->_state == Tween::EState::Waiting && tween->_time + seconds >= tween->_delay)
            TakeOver(*tween);
    for (size_t i = 0; i < count; ++i) {
        // A copy, because a callback may start a tween and make the list reallocate.
        Ref<Tween> tween = running[i];
        // Not kept, so a part leaves the list here; its sequence holds it from now on.
        if (tween->_isPart)
            continue;
        bool goesOn = false;
        try {
            goesOn = tween->Advance(seconds);
        } catch (const std::exception& failure) {
            Log::Exception(failure, "a tween");
            tween->Kill();
        }
        // kept is never greater than i, so no tween is overwritten before its turn.
        if (goesOn)
            running[kept++] = std::move(tween);
        else if (auto* sequence = dynamic_cast<Sequence*>(tween.Raw()))
            sequence->_parts.clear(); // its calls may hold whoever holds it
    }
    running.erase(running.begin() + kept, running.begin() + count);
}

void Tweens::Close() { running.clear(); }

// Includes those killed since the last Step, which sweeps them out.
size_t Tweens::Count() { return running.size(); }
