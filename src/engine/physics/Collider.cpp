/*
 * Turns the fields of colliders, which are given in the space of their object, into answers in
 * world space. Bodies in space compute a distance, half bounds and the point where a ray enters;
 * outlines in the plane write their corners and radius into a Shape2D. Each answer is worked out
 * from the object's current pose, so a moved or scaled object needs no update here.
 */
#include "engine/physics/Collider.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(BoxCollider);
REGISTER_CLASS(SphereCollider);
REGISTER_CLASS(CircleCollider2D);
REGISTER_CLASS(BoxCollider2D);
REGISTER_CLASS(PolygonCollider2D);

BaseCollider::BaseCollider()
{
    // One counter for colliders of both kinds. Physics sorts by this number and finds a collider
    // again by binary search on it, so no two running colliders may share one.
    static uint32_t last = 0;
    _order = ++last;
}

FIELDS_OF(BaseCollider, Component, IsTrigger)

void Collider::Describe(Fields& f)
{
    BaseCollider::Describe(f);
    f("Center", Center, Authored | Copied);
}

Vec3 Collider::WorldCenter() const { return Trans()->ToWorld(Center); }

void BoxCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("Size", Size, Authored | Copied);
}

float BoxCollider::Distance(Vec3 point) const
{
    auto& pose = Trans()->Pose();
    Vec3 offset = point - pose.Point(Center);
    float squared = 0;
    // Adds what the point lies beyond the two faces of one axis. The length of a pose axis is its
    // scale: size 2 on an axis of length 3 reaches 3 from the centre, so a point 5 along it is 2
    // beyond. An axis without length adds nothing, which also avoids a division by 0.
    auto along = [&](Vec3 axis, float size) {
        float length = axis.Length();
        float beyond = (length > 0 ? std::abs(Dot(offset, axis)) / length : 0) - std::abs(size) * length / 2;
        if (beyond > 0)
            squared += beyond * beyond;
    };
    along(pose.Right, Size.X);
    along(pose.Up, Size.Y);
    along(pose.Forward, Size.Z);
    return std::sqrt(squared);
}

Vec3 BoxCollider::HalfBounds() const
{
    auto& pose = Trans()->Pose();
    Vec3 x = pose.Right * Size.X, y = pose.Up * Size.Y, z = pose.Forward * Size.Z;
    // The extent along a world axis is the sum of what the three edges contribute to it. A box of
    // 2 by 4 turned by 45 degrees about Z reaches (1.41 + 2.83) / 2 = 2.12 in X.
    auto half = [](float a, float b, float c) { return (std::abs(a) + std::abs(b) + std::abs(c)) / 2; };
    return {half(x.X, y.X, z.X), half(x.Y, y.Y, z.Y), half(x.Z, y.Z, z.Z)};
}

std::optional<float> BoxCollider::Hit(Vec3 origin, Vec3 direction) const
{
    auto& pose = Trans()->Pose();
    Vec3 offset = pose.Point(Center) - origin;
    // Starting at 0 cuts off what lies behind the origin and makes a ray that starts inside hit at
    // 0.
    float enter = 0, leave = 1e18f;
    // The part of the ray between the two faces of each axis.
    auto cut = [&](Vec3 axis, float size) {
        float length = axis.Length();
        if (length > 0)
            axis = axis / length;
        float half = std::abs(size) * length / 2, middle = Dot(offset, axis), speed = Dot(direction, axis);
        // A ray parallel to the faces does not cross them, so it passes this axis only if it
        // starts between them. Dividing by its speed would give no usable numbers.
        if (std::abs(speed) < 1e-6f)
            return std::abs(middle) <= half;
        // With the middle 5 ahead, half 1 and speed 1, the ray is between the faces from 4 to 6. A
        // negative speed swaps the two, hence min and max below.
        float a = (middle - half) / speed, b = (middle + half) / speed;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
        return enter <= leave;
    };
    if (cut(pose.Right, Size.X) && cut(pose.Up, Size.Y) && cut(pose.Forward, Size.Z))
        return enter;
    return std::nullopt;
}

FIELDS_OF(SphereCollider, Collider, Radius)

float SphereCollider::WorldRadius() const
{
    // The longest axis decides, so a sphere on an unevenly scaled object stays a sphere: radius
    // 0.5 under a scale of 1, 2, 1 becomes 1.
    auto& pose = Trans()->Pose();
    return Radius *
           std::sqrt(std::max({pose.Right.SquaredLength(), pose.Up.SquaredLength(), pose.Forward.SquaredLength()}));
}

float SphereCollider::Distance(Vec3 point) const
{
    return std::max(::Distance(point, WorldCenter()) - WorldRadius(), 0.0f);
}

Vec3 SphereCollider::HalfBounds() const
{
    float radius = WorldRadius();
    return {radius, radius, radius};
}

std::optional<float> SphereCollider::Hit(Vec3 origin, Vec3 direction) const
{
    Vec3 offset = WorldCenter() - origin;
    float radius = WorldRadius(), middle = Dot(offset, direction);
    // Half the chord that the ray cuts, squared. It relies on a direction of length 1. A centre 5
    // ahead and 3 aside with radius 5 gives 25 - 9 = 16, so the ray enters at 5 - 4 = 1.
    float halfSquared = radius * radius - (offset - direction * middle).SquaredLength();
    // The first test finds a ray whose line misses the sphere, and must come before the root is
    // taken; the second finds a sphere wholly behind the origin.
    if (halfSquared < 0 || middle + std::sqrt(halfSquared) < 0)
        return std::nullopt;
    return std::max(middle - std::sqrt(halfSquared), 0.0f);
}

FIELDS_OF(Collider2D, BaseCollider, Center)

Vec2 Collider2D::Point(Vec2 local) const { return Trans()->ToWorld(Vec3(Center + local)).Flat(); }

FIELDS_OF(CircleCollider2D, Collider2D, Radius)

void CircleCollider2D::ToWorld(Shape2D& shape) const
{
    auto& pose = Trans()->Pose();
    // A circle is a single point with a radius; the local point 0, 0 lands on Center.
    shape.Points.assign(1, Point({}));
    shape.Radius = Radius * std::max(pose.Right.Flat().Length(), pose.Up.Flat().Length());
}

FIELDS_OF(BoxCollider2D, Collider2D, Size)

void BoxCollider2D::ToWorld(Shape2D& shape) const
{
    Vec2 half = Size / 2;
    // The corners go round in order, because Shape2D joins neighbours in the list to sides.
    shape.Points.assign({Point({-half.X, -half.Y}), Point({half.X, -half.Y}), Point(half), Point({-half.X, half.Y})});
    // Callers reuse one shape for many colliders, so the radius of an earlier circle has to be
    // cleared.
    shape.Radius = 0;
}

FIELDS_OF(PolygonCollider2D, Collider2D, Points)

void PolygonCollider2D::ToWorld(Shape2D& shape) const
{
    shape.Points.clear();
    for (auto point : Points)
        shape.Points.push_back(Point(point));
    shape.Radius = 0;
}
