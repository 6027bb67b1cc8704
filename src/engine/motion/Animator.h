#pragma once

#include "engine/base/Event.h"
#include "engine/data/Asset.h"
#include "engine/data/Fields.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

struct AnimatedProperty;

// One value of one object, by its way from the animator: see Properties.cpp for the names. Keys are pairs of time and
// value, in the order of time.
struct AnimatorTrack
{
    std::string Path;
    std::string Property;
    std::vector<Vec2> Keys;
    EEase Ease = EEase::OutQuad;

    void Describe(Fields& f);
    float At(float time) const;
};

// The tracks of a clip, on their way to what they move.
class BoundTracks
{
public:
    // Paths lead down from the root. What isn't there is logged once. The tracks have to stay where they are.
    void Bind(const SceneObject& root, const std::vector<AnimatorTrack>& tracks);
    void Clear() { _bound.clear(); }
    void Show(float time) const;

private:
    struct Bound
    {
        const AnimatorTrack* Track;
        const AnimatedProperty* Property;
        Weak<Component> Target;
    };
    std::vector<Bound> _bound;
};

struct AnimatorState
{
    struct Moment
    {
        float At = 0;
        std::string Name;
        void Describe(Fields& f);
    };

    std::string Name;
    float Length = 0; // 0: up to the last key or event
    bool IsLoop = false;
    std::string Next; // after the end; none: stays there
    std::vector<AnimatorTrack> Tracks;
    std::vector<Moment> Events;

    void Describe(Fields& f);
};

// From one state (or any) to another, once a trigger is pulled or a parameter has this value.
struct AnimatorTransition
{
    std::string From, To, Parameter;
    int Value = 1;
    void Describe(Fields& f);
};

// States with simple clips. The first one plays whenever the object appears.
class AnimatorController : public DataAsset
{
public:
    std::vector<AnimatorState> States;
    std::vector<AnimatorTransition> Transitions;
    void Describe(Fields& f) override;
};

// Plays the states of its controller on the objects below. A state that is missing counts as finished, and is logged
// once: no flow waits for a picture that nobody drew.
class Animator : public Component
{
public:
    Ref<AnimatorController> Controller;
    float Speed = 1;
    // Instead of the first state: what is over already whenever the object appears. A door that was opened stays open.
    std::string Lasting;
    // Named moments of the clips.
    Event<const std::string&> Happened;

    // From a part of its length, 0 to 1. It shows at once.
    void Play(const std::string& state, float from = 0);
    void SetTrigger(const std::string& name);
    void SetBool(const std::string& name, bool value) { SetInt(name, value); }
    void SetInt(const std::string& name, int value);

    bool Has(const std::string& state) const { return Find(state); }
    const std::string& State() const { return _name; }
    // How many times the state has played through: 1 and more when it is over.
    float Progress() const;
    bool IsOver() const { return Progress() >= 1; }
    // Seconds, at the present speed.
    float LengthOf(const std::string& state) const;

    void OnEnabled() override;
    void OnMotion() override;
    void Describe(Fields& f) override;

private:
    const AnimatorState* Find(const std::string& state) const;
    void Enter(const AnimatorState& state, float time);
    void RaiseEvents(float from, float to);
    void FollowTransitions();

    Ref<AnimatorController> _playing; // holds the state, also when somebody sets another controller
    const AnimatorState* _state = nullptr;
    std::string _name;
    float _time = 0;
    BoundTracks _tracks;
    OrderedMap<std::string, int> _parameters;
    std::vector<std::string> _triggers;
};
