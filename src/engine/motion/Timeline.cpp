/*
 * Moves a playhead along a timeline, shows its tracks at that time and tells clips when they begin
 * and end. OnEnabled, SetTime and OnMotion all go through Build, which makes fresh nodes whenever
 * Asset has changed. SetTime only leaves clips; entering is left to Pass, so a clip that was
 * jumped into is entered with the next step of time.
 */
#include "engine/motion/Timeline.h"

#include "engine/data/Classes.h"
#include "engine/task/Time.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(Timeline);
REGISTER_CLASS(TimelineDirector);

RECORD_FIELDS_OF(TimelineClip, At, Length)

float TimelineClip::End() const
{
    constexpr float shortest = 0.01f;
    // Without a least length, a clip with At 0 and Length 0 would fail the test end > from in Pass
    // when playing starts at 0.
    return At + std::max(Length, shortest);
}

float Timeline::End() const
{
    float end = Length;
    if (end > 0)
        return end;
    // Only the last key is looked at, so the keys must be in order of X.
    for (auto& track : Tracks)
        if (!track.Keys.empty())
            end = std::max(end, track.Keys.back().X);
    for (auto& clip : Clips)
        if (clip)
            end = std::max(end, clip->End());
    return end;
}

FIELDS_OF(Timeline, DataAsset, Length, Tracks, Clips)

void TimelineDirector::Build()
{
    if (_playing == Asset)
        return;
    for (auto& node : _nodes)
        Leave(node);
    _nodes.clear();
    _tracks.Clear();
    _playing = Asset;
    if (!_playing)
        return;
    _tracks.Bind(*Owner(), _playing->Tracks);
    for (auto& clip : _playing->Clips)
        if (clip) {
            _nodes.push_back({clip, clip->CreateNode()});
            _nodes.back().Behaviour->Director = Ref<TimelineDirector>(this);
        }
}

void TimelineDirector::OnEnabled()
{
    Build();
    SetTime(InitialTime < 0 && _playing ? _playing->End() : InitialTime);
}

void TimelineDirector::OnDisabled()
{
    for (size_t i = 0; i < _nodes.size(); ++i)
        Leave(_nodes[i]);
}

void TimelineDirector::SetTime(float seconds)
{
    Build();
    _time = std::max(seconds, 0.0f);
    for (size_t i = 0; i < _nodes.size(); ++i)
        if (_time < _nodes[i].Clip->At || _time >= _nodes[i].Clip->End())
            Leave(_nodes[i]);
    _tracks.Show(_time);
}

void TimelineDirector::OnMotion()
{
    Build();
    const float end = _playing ? _playing->End() : 0, from = _time;
    if (Time::Delta() == 0 || (from >= end && (AtEnd == ETimelineEnd::Hold || end == 0)))
        return;
    const float to = from + Time::Delta();
    if (!Pass(from, std::min(to, end)) || to < end || AtEnd == ETimelineEnd::Hold)
        return;
    // With an end of 10, a step of 0.3 from 9.9 passes 9.9 to 10 and then 0 to 0.2. An end of 0
    // has returned above, so nothing is divided by it.
    Pass(0, std::fmod(to, end));
}

bool TimelineDirector::Pass(float from, float to)
{
    _time = to;
    _tracks.Show(to);
    // What a clip does may jump elsewhere, or to another timeline.
    for (size_t i = 0; i < _nodes.size(); ++i) {
        const float end = _nodes[i].Clip->End();
        if (!_nodes[i].IsEntered && _nodes[i].Clip->At <= to && end > from) {
            _nodes[i].IsEntered = true;
            // The flag is already set, so a jump out of the clip from within Enter leaves it
            // properly. The extra Ref keeps the behaviour alive if Enter has the nodes rebuilt.
            Ref(_nodes[i].Behaviour)->Enter();
            if (_time != to)
                return false;
        }
        if (end <= to)
            Leave(_nodes[i]);
    }
    return true;
}

void TimelineDirector::Leave(Node& node)
{
    // Cleared before the call, so one Enter gets no more than one Leave.
    if (std::exchange(node.IsEntered, false))
        node.Behaviour->Leave();
}

void TimelineDirector::Describe(Fields& f)
{
    Component::Describe(f);
    f("Asset", Asset, Authored | Copied);
    f("AtEnd", AtEnd, Authored | Copied);
    f("InitialTime", InitialTime, Authored | Copied);
    f("References", References, Authored | Copied);
    f("Assets", Assets, Authored | Copied);
}
