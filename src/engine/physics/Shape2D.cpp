/*
 * Measures an outline of points grown by a radius, giving its upright bounds and its distance to a
 * point.
 */
#include "engine/physics/Shape2D.h"

Rect Shape2D::Bounds() const
{
    if (Points.empty())
        return {};
    Vec2 low = Points[0], high = Points[0];
    for (auto point : Points) {
        low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
        high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
    }
    return {low.X - Radius, low.Y - Radius, high.X - low.X + 2 * Radius, high.Y - low.Y + 2 * Radius};
}

float Shape2D::Distance(Vec2 point) const
{
    float nearest = 1e18f;
    bool isInside = false;
    // Starts with the side from the last point to the first. A single point makes a side of length
    // 0, measured as that point; without points the distance stays huge.
    for (size_t i = 0, before = Points.size() - 1; i < Points.size(); before = i++) {
        Vec2 from = Points[before], side = Points[i] - from;
        float squared = Dot(side, side);
        float along = squared > 0 ? Clamp01(Dot(point - from, side) / squared) : 0;
        Vec2 gap = point - from - side * along;
        nearest = std::min(nearest, Dot(gap, gap));
        // Every side that a ray to the right crosses changes between inside and outside.
        if ((from.Y > point.Y) != (Points[i].Y > point.Y) && point.X < from.X + side.X * (point.Y - from.Y) / side.Y)
            isInside = !isInside;
    }
    // Inside the outline the nearest side does not matter; outside, the radius shortens the
    // distance.
    return isInside ? 0 : std::max(std::sqrt(nearest) - Radius, 0.0f);
}
