/*
 * Builds poses from position, angles and scale, inverts them and reads angles and scale back. The
 * axes carry the scale in their lengths, so Angles first divides it out with the help of Scale.
 */
#include "engine/scene/Affine.h"

namespace {

constexpr float Degrees = 180 / Pi;

constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X}; }

// Exact for the quarter turns that mirror people and pictures: no sliver of depth comes from a sine of 180 degrees.
void Turn(float degrees, float& sine, float& cosine)
{
    float quarter = degrees / 90;
    // The limit keeps the number within an int. Masking with 3 also wraps negative turns: -90
    // degrees gives step 3, so sine -1 and cosine 0.
    if (quarter == std::floor(quarter) && std::abs(quarter) < 1e6f) {
        constexpr float sines[] = {0, 1, 0, -1};
        int step = static_cast<int>(quarter) & 3;
        sine = sines[step];
        cosine = sines[(step + 1) & 3];
        return;
    }
    sine = std::sin(degrees / Degrees);
    cosine = std::cos(degrees / Degrees);
}

float Positive(float degrees)
{
    // fmod keeps the sign, so -450 becomes -90 and then 270.
    degrees = std::fmod(degrees, 360.0f);
    return degrees < 0 ? degrees + 360 : degrees;
}

} // namespace

Affine Affine::Inverse() const
{
    Vec3 x = Cross(Up, Forward), y = Cross(Forward, Right), z = Cross(Right, Up);
    float volume = Dot(Right, x);
    // A volume of 0 cannot be inverted; the factor 0 then gives an inverse that takes each point
    // to the origin instead of infinities.
    float f = volume != 0 ? 1 / volume : 0;
    Affine result{{x.X * f, y.X * f, z.X * f}, {x.Y * f, y.Y * f, z.Y * f}, {x.Z * f, y.Z * f, z.Z * f}, {}};
    // Needs the inverted axes, so it comes after them.
    result.Origin = -result.Direction(Origin);
    return result;
}

Affine Affine::From(Vec3 position, Vec3 angles, Vec3 scale)
{
    if (angles == Vec3{})
        return {{scale.X, 0, 0}, {0, scale.Y, 0}, {0, 0, scale.Z}, position};
    float sx, cx, sy, cy, sz, cz;
    Turn(angles.X, sx, cx);
    Turn(angles.Y, sy, cy);
    Turn(angles.Z, sz, cz);
    return {Vec3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz} * scale.X,
            Vec3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz} * scale.Y, Vec3{sy * cx, -sx, cy * cx} * scale.Z,
            position};
}

Vec3 Affine::Scale() const
{
    // A mirrored pose reads as mirrored in X.
    float sign = Dot(Cross(Right, Up), Forward) < 0 ? -1.0f : 1.0f;
    return {Right.Length() * sign, Up.Length(), Forward.Length()};
}

Vec3 Affine::Angles() const
{
    Vec3 scale = Scale();
    Vec3 right = scale.X != 0 ? Right / scale.X : Vec3{1, 0, 0};
    Vec3 up = scale.Y != 0 ? Up / scale.Y : Vec3{0, 1, 0};
    Vec3 forward = scale.Z != 0 ? Forward / scale.Z : Vec3{0, 0, 1};
    // Rounding can push the value slightly past 1, where asin has no result.
    float x = std::asin(std::clamp(-forward.Y, -1.0f, 1.0f));
    if (std::abs(forward.Y) > 0.99999f) // straight up or down: Y and Z turn about the same axis
        return {Positive(x * Degrees), Positive(std::atan2(-right.Z, right.X) * Degrees), 0};
    return {Positive(x * Degrees), Positive(std::atan2(forward.X, forward.Z) * Degrees),
            Positive(std::atan2(right.Y, up.Y) * Degrees)};
}
