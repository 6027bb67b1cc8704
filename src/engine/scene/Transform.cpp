/*
 * Turns local position, angles and scale into a world pose, computed when asked for and kept until
 * something moves. Setters in world terms convert through the parent's pose and end in the local
 * ones, which call Moved to drop the kept poses of the whole subtree. Code that writes the fields
 * directly must reach Moved afterwards.
 */
#include "engine/scene/Transform.h"

#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"

const Transform* Transform::Parent() const
{
    auto owner = Owner();
    auto parent = owner.Raw() ? owner.Raw()->Parent() : nullptr;
    return parent.Raw() ? parent.Raw()->_transform.Raw() : nullptr;
}

void Transform::SetLocalPosition(Vec3 position)
{
    _position = position;
    Moved();
}

void Transform::SetLocalAngles(Vec3 degrees)
{
    _angles = degrees;
    Moved();
}

void Transform::SetLocalScale(Vec3 scale)
{
    if (scale == _scale)
        return;
    _scale = scale;
    Moved();
}

void Transform::SetPosition(Vec3 position)
{
    auto* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::SetAngles(Vec3 degrees)
{
    auto* parent = Parent();
    if (!parent)
        return SetLocalAngles(degrees);
    // Below a mirrored parent everything turns the other way round.
    const Affine mirror = Affine::From({}, {}, {parent->Scale().X < 0 ? -1.0f : 1.0f, 1, 1});
    // With a parent whose X scale is negative and whose angles are 0, 30 degrees about Z become
    // -30 locally; without a mirror the outer factors are identity.
    Affine turn = Affine::From({}, parent->Angles(), {1, 1, 1}).Inverse() * Affine::From({}, degrees, {1, 1, 1});
    SetLocalAngles((mirror * turn * mirror).Angles());
}

// Up (0, 1) gives 0 degrees, (-1, 0) gives 90 and (1, 0) gives -90; Z is ignored.
void Transform::SetUp(Vec3 direction) { SetAngles({0, 0, std::atan2(-direction.X, direction.Y) * 180 / Pi}); }

const Affine& Transform::Pose() const
{
    if (_isCurrent)
        return _pose;
    auto* parent = Parent();
    // Asking the parent first makes everyone above current too, which is what lets Moved stop
    // early.
    _pose = parent ? parent->Pose() * LocalPose() : LocalPose();
    _isCurrent = true;
    return _pose;
}

void Transform::SetPose(const Affine& world)
{
    auto* parent = Parent();
    Affine local = parent ? parent->Pose().Inverse() * world : world;
    // Written directly, so that SetLocalPosition below invalidates once, after all three are set.
    _angles = local.Angles();
    _scale = local.Scale();
    SetLocalPosition(local.Origin);
}

void Transform::Reset()
{
    _angles = {};
    _scale = {1, 1, 1};
    SetLocalPosition({});
}

void Transform::Moved()
{
    // Whoever is not current has nobody below who is.
    if (!std::exchange(_isCurrent, false))
        return;
    if (auto owner = Owner(); owner.Raw())
        for (auto& child : owner.Raw()->Children())
            child.Raw()->_transform.Raw()->Moved();
}

void Transform::Describe(Fields& f)
{
    Component::Describe(f);
    f("Position", _position);
    f("Angles", _angles);
    f("Scale", _scale);
    if (f.IsReading())
        Moved();
}
