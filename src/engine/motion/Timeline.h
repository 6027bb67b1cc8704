#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/SceneObject.h"

class TimelineDirector;

// What a clip does. Every director has its own, so it may remember how far it is.
class ClipBehaviour : public Object
{
public:
    Weak<TimelineDirector> Director;

    // The playhead comes into the clip; it leaves the clip, or playing ends within it.
    virtual void Enter() {}
    virtual void Leave() {}
};

// A stretch of a timeline on which something happens.
class TimelineClip : public Object
{
public:
    float At = 0, Length = 0; // seconds

    float End() const;
    virtual Ref<ClipBehaviour> CreateNode() const = 0;
    void Describe(Fields& f) override;
};

// A scene that plays by itself: what moves, and what happens meanwhile.
class Timeline final : public DataAsset
{
public:
    float Length = 0; // 0: up to the last key, or to the end of the last clip
    std::vector<AnimatorTrack> Tracks;
    std::vector<Ref<TimelineClip>> Clips;

    float End() const;
    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;
};

// At the end of a timeline. One that holds goes on as soon as somebody sets its time back.
enum class ETimelineEnd { Hold, Loop };
BOOST_DESCRIBE_ENUM(ETimelineEnd, Hold, Loop)

// Plays a timeline on the objects below it, whenever it appears.
class TimelineDirector final : public Component
{
public:
    Ref<Timeline> Asset;
    ETimelineEnd AtEnd = ETimelineEnd::Hold;
    float InitialTime = 0; // below 0: at the end, where it waits until somebody sets its time
    // Whom and what the clips mean by their names.
    OrderedMap<std::string, Weak<SceneObject>> References;
    OrderedMap<std::string, Ref<DataAsset>> Assets;

    float Seconds() const { return _time; }
    // Clips that are jumped over don't happen.
    void SetTime(float seconds);

    void OnEnabled() override;
    void OnMotion() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

private:
    struct Node
    {
        Ref<TimelineClip> Clip;
        Ref<ClipBehaviour> Behaviour;
        bool IsEntered = false;
    };

    void Build();
    // Enters and leaves what lies between the two. False if that led somewhere else.
    bool Pass(float from, float to);
    void Leave(Node& node);

    Ref<Timeline> _playing;
    BoundTracks _tracks;
    std::vector<Node> _nodes;
    float _time = 0;
};
