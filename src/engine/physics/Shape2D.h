#pragma once

#include "engine/base/Vectors.h"

#include <vector>

// An outline in the plane, grown by a radius on all sides. One point with a radius is a circle; the corners of a
// polygon may go round either way and need not be convex.
struct Shape2D
{
    std::vector<Vec2> Points;
    float Radius = 0;

    Rect Bounds() const;
    // From the shape to a point; 0 inside.
    float Distance(Vec2 point) const;
};
