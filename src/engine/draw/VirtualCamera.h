#pragma once

#include "engine/data/Asset.h"
#include "engine/scene/Transform.h"

#include <vector>

class Camera;
class SpriteRenderer;

// How a hand that holds a camera trembles: several movements laid over each other.
class NoiseProfile : public DataAsset
{
public:
    struct Movement
    {
        Vec2 Amplitude{0.1f, 0.1f}; // in units
        float Frequency = 5;        // swings in a second

        void Describe(Fields& f);
    };
    std::vector<Movement> Movements;

    Vec2 At(double seconds) const;
    void Describe(Fields& f) override;
};

// Several targets that a camera keeps in view as one. Its object moves to their middle.
class TargetGroup : public Component
{
public:
    struct Member
    {
        Weak<Transform> Target;
        float Weight = 1, Radius = 0;
    };
    std::vector<Member> Members;

    void Add(const Weak<Transform>& target, float weight, float radius) { Members.push_back({target, weight, radius}); }
    void Clear() { Members.clear(); }

    // Goes to the weighted middle and gives the box around all members; an empty one, without moving, if there are none.
    Rect Gather();
    void OnCamera() override;
};

// Moves a camera: after its target, smoothly, keeping it at a place on the screen.
class VirtualCamera : public Component
{
public:
    // Destroyed or none: the camera stays where it is.
    Weak<Transform> Follow;
    // Of the lens. Following a group, it grows until all members are in view.
    float OrthographicSize = 2.7f;
    // Where the target stands on the screen: fractions from the left and from the top.
    float ScreenX = 0.5f, ScreenY = 0.5f;
    // Seconds until it has all but caught up; 0 follows without lag.
    float DampingX = 1, DampingY = 1;
    // What lies behind everything: the camera doesn't follow anybody so far that it would look past its edges.
    Weak<SpriteRenderer> Backdrop;
    // How much further down it may look, while something on the screen covers what isn't there.
    float CoveredBelow = 0;
    // None: a steady hand.
    Ref<NoiseProfile> Noise;
    // None: the camera among its siblings.
    Weak<class Camera> Camera;

    void OnEnabled() override { _isPlaced = false; }
    void OnCamera() override;
    void Describe(Fields& f) override;

private:
    Vec2 Within(Vec2 goal, Vec2 view) const;

    Vec2 _at;        // without the noise
    Vec2 _trembling; // what the noise has added
    bool _isPlaced = false;
};
