#pragma once

#include "engine/base/Vectors.h"

// Where something stands, how it is turned and scaled: three axes and an origin.
struct Affine
{
    Vec3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1}, Origin;

    constexpr Vec3 Direction(Vec3 v) const { return Right * v.X + Up * v.Y + Forward * v.Z; }
    constexpr Vec3 Point(Vec3 p) const { return Direction(p) + Origin; }
    friend constexpr Affine operator*(const Affine& a, const Affine& b)
    {
        return {a.Direction(b.Right), a.Direction(b.Up), a.Direction(b.Forward), a.Point(b.Origin)};
    }
    // Axes of no length (a scale of 0) stay without length.
    Affine Inverse() const;

    // Angles in degrees, turned about Z first, then X, then Y.
    static Affine From(Vec3 position, Vec3 angles, Vec3 scale);
    Vec3 Angles() const;
    Vec3 Scale() const;
};
