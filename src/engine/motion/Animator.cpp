/*
 * Moves properties of objects along keyed clips and switches between such clips. OnMotion advances
 * the time, raises the moments passed, shows the tracks and at the end goes on to Next.
 * Transitions are tested when the animator is enabled and when a trigger or parameter is set, not
 * in every frame. _state points into the controller held by _playing. Listeners and switched
 * objects may change it in the midst of a step, so OnMotion compares it again before it goes on.
 */
#include "engine/motion/Animator.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Properties.h"
#include "engine/task/Time.h"

#include <algorithm>
#include <cmath>
#include <set>

REGISTER_CLASS(AnimatorController);
REGISTER_CLASS(Animator);

namespace {

void ComplainOnce(const std::string& text)
{
    static std::set<std::string> said;
    if (said.insert(text).second)
        Log::Warning(text);
}

float LengthOfClip(const AnimatorState& state)
{
    float length = state.Length;
    if (length > 0)
        return length;
    // Without a set length the latest key or event counts: keys up to 0.8 and an event at 1 give
    // 1.
    for (auto& track : state.Tracks)
        if (!track.Keys.empty())
            length = std::max(length, track.Keys.back().X);
    for (auto& event : state.Events)
        length = std::max(length, event.At);
    return length;
}

} // namespace

RECORD_FIELDS_OF(AnimatorTrack, Path, Property, Keys, Ease)

float AnimatorTrack::At(float time) const
{
    // The first key strictly after the time, so of two keys at the same time the later one wins
    // and the value jumps.
    auto next = std::find_if(Keys.begin(), Keys.end(), [&](Vec2 key) { return key.X > time; });
    if (next == Keys.begin())
        return Keys.empty() ? 0 : Keys.front().Y;
    if (next == Keys.end())
        return Keys.back().Y;
    Vec2 from = *std::prev(next);
    // The next key is later than time and the one before isn't, so the divisor is above 0. Keys
    // (0, 10) and (2, 30) at time 1 give 20 if the ease is linear.
    return from.Y + (next->Y - from.Y) * Eased(Ease, (time - from.X) / (next->X - from.X));
}

void BoundTracks::Bind(const SceneObject& root, const std::vector<AnimatorTrack>& tracks)
{
    _bound.clear();
    for (auto& track : tracks) {
        auto target = track.Path.empty() ? root.Trans()->Owner() : root.Find(track.Path);
        auto* property = target ? FindProperty(track.Property, *target) : nullptr;
        if (property)
            _bound.push_back({&track, property, property->Find(*target)});
        else
            ComplainOnce("nothing to animate at \"" + track.Path + "\" (" + track.Property + ") below " + root.Path());
    }
}

void BoundTracks::Show(float time) const
{
    // Switching an object on may bind these anew.
    for (size_t i = 0; i < _bound.size(); ++i)
        if (auto target = _bound[i].Target.Lock())
            _bound[i].Property->Set(*target, _bound[i].Track->At(time));
}

RECORD_FIELDS_OF(AnimatorState::Moment, At, Name)

RECORD_FIELDS_OF(AnimatorState, Name, Length, IsLoop, Next, Tracks, Events)

RECORD_FIELDS_OF(AnimatorTransition, From, To, Parameter, Value)

FIELDS_OF(AnimatorController, DataAsset, States, Transitions)

void Animator::Describe(Fields& f)
{
    Component::Describe(f);
    f("Controller", Controller, Authored | Copied);
    f("Speed", Speed);
    f("Lasting", Lasting, Saved);
}

const AnimatorState* Animator::Find(const std::string& name) const
{
    if (!Controller)
        return nullptr;
    auto& states = Controller->States;
    auto found = std::find_if(states.begin(), states.end(), [&](auto& state) { return state.Name == name; });
    return found == states.end() ? nullptr : &*found;
}

void Animator::OnEnabled()
{
    // Starts at the end: the last values show, and unless the state loops OnMotion leaves it
    // alone, so neither its moments nor its Next follow.
    if (!Lasting.empty())
        Play(Lasting, 1);
    else if (Controller && !Controller->States.empty())
        Enter(Controller->States.front(), 0);
    FollowTransitions();
}

void Animator::Play(const std::string& name, float from)
{
    if (auto* state = Find(name))
        return Enter(*state, from * LengthOfClip(*state));
    // Without a state Progress gives 1. The name is kept all the same, so transitions can lead on
    // from it.
    _state = nullptr;
    _name = name;
    ComplainOnce("no state \"" + name + "\" in the animator of " + (Owner() ? Owner()->Path() : ""));
}

void Animator::Enter(const AnimatorState& state, float time)
{
    _playing = Controller;
    _state = &state;
    _name = state.Name;
    _time = time;
    _tracks.Bind(*Owner(), state.Tracks);
    _tracks.Show(_time);
}

float Animator::Progress() const
{
    if (!_state)
        return 1;
    const float length = LengthOfClip(*_state);
    return length > 0 ? _time / length : 1;
}

float Animator::LengthOf(const std::string& name) const
{
    auto* state = Find(name);
    return state && Speed > 0 ? LengthOfClip(*state) / Speed : 0;
}

// While the animator isn't running, the trigger waits for OnEnabled.
void Animator::SetTrigger(const std::string& name)
{
    _triggers.push_back(name);
    if (IsRunning())
        FollowTransitions();
}

void Animator::SetInt(const std::string& name, int value)
{
    _parameters[name] = value;
    if (IsRunning())
        FollowTransitions();
}

void Animator::FollowTransitions()
{
    if (!Controller)
        return;
    // A ring of transitions whose conditions all hold must not turn for ever.
    for (size_t steps = 0; steps < Controller->States.size(); ++steps) {
        auto holds = [&](const AnimatorTransition& transition) {
            if ((!transition.From.empty() && transition.From != _name) || transition.To == _name)
                return false;
            // Only the transition that is taken uses up the trigger, since the search stops here.
            if (std::erase(_triggers, transition.Parameter))
                return true;
            // A parameter that was never set doesn't count as 0.
            return _parameters.Contains(transition.Parameter) && _parameters.At(transition.Parameter) == transition.Value;
        };
        auto& all = Controller->Transitions;
        auto next = std::find_if(all.begin(), all.end(), holds);
        if (next == all.end())
            break;
        Play(next->To);
    }
    // Triggers that no transition wanted don't wait for a later state; parameters stay.
    _triggers.clear();
}

// The start is left out and the end is included, so a moment on the border of two frames is raised
// once.
void Animator::RaiseEvents(float from, float to)
{
    const auto* state = _state;
    Ref<AnimatorController> held = _playing; // whoever listens may set another
    for (size_t i = 0; i < state->Events.size() && _state == state; ++i)
        if (auto& event = state->Events[i]; event.At > from && event.At <= to)
            Happened.Raise(event.Name);
}

void Animator::OnMotion()
{
    if (!_state || (IsOver() && !_state->IsLoop))
        return;
    const float step = Time::Delta() * Speed;
    if (step == 0)
        return; // what happens at the very beginning would happen in every frame of a pause
    const float length = LengthOfClip(*_state), from = _time;
    _time += step;
    const auto* state = _state;
    // The very beginning counts as passed too.
    RaiseEvents(from == 0 ? -1 : from, std::min(_time, length));
    if (_state != state)
        return;
    if (_time < length)
        return _tracks.Show(_time);
    if (_state->IsLoop && length > 0) {
        _time = std::fmod(_time, length);
        // At exactly 0 the next step raises the moments of the beginning, so they don't come
        // twice. With a length of 2, going from 1.9 by 0.3 raises those up to 2, wraps to 0.2 and
        // raises those from 0 to 0.2.
        if (_time > 0)
            RaiseEvents(-1, _time);
        return _state == state ? _tracks.Show(_time) : void();
    }
    // Cut to the length, so that the last keys show exactly and Progress is 1.
    _time = length;
    _tracks.Show(_time);
    if (_state == state && !state->Next.empty())
        Play(state->Next);
}
