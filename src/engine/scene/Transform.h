#pragma once

#include "engine/scene/Affine.h"
#include "engine/scene/Component.h"

class RectTransform;

// Where an object stands. Every scene object has one; objects of the canvas have a RectTransform.
class Transform : public Component
{
public:
    virtual Vec3 LocalPosition() const { return _position; }
    virtual void SetLocalPosition(Vec3 position);
    Vec3 LocalAngles() const { return _angles; }
    void SetLocalAngles(Vec3 degrees);
    Vec3 LocalScale() const { return _scale; }
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const { return Pose().Origin; }
    void SetPosition(Vec3 position);
    Vec3 Angles() const { return Pose().Angles(); }
    void SetAngles(Vec3 degrees);
    Vec3 Scale() const { return Pose().Scale(); }
    Vec3 Right() const { return Pose().Right.Normalized(); }
    Vec3 Up() const { return Pose().Up.Normalized(); }
    Vec3 Forward() const { return Pose().Forward.Normalized(); }
    // Turns it about Z so that up points there.
    void SetUp(Vec3 direction);

    Vec3 ToWorld(Vec3 local) const { return Pose().Point(local); }
    Vec3 ToLocal(Vec3 world) const { return Pose().Inverse().Point(world); }

    // The whole way up to the world, remembered until something on it moves.
    const Affine& Pose() const;
    void SetPose(const Affine& world);
    Affine LocalPose() const { return Affine::From(LocalPosition(), _angles, _scale); }

    // Somebody moves it all the time, about the place that its template has for it.
    bool IsAdrift = false;

    // Local position and angles 0, scale 1.
    void Reset();

    virtual RectTransform* AsRect() { return nullptr; }
    void Describe(Fields& f) override;

protected:
    friend class SceneObject;
    void Moved();
    const Transform* Parent() const;

    Vec3 _position, _angles, _scale{1, 1, 1};

private:
    mutable Affine _pose;
    mutable bool _isCurrent = false;
};
