/*
 * Small value types for points, colours and rectangles, with the arithmetic on them. They are
 * passed by value, and the operators return new values; only += and -= change their left side.
 * Lerp is built on the plain operators of its type, so it serves float, Vec2, Vec3 and Color
 * alike.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>

constexpr float Pi = 3.14159265f;

// Equality compares the floats exactly, so two results that differ by rounding are not equal.
struct Vec2
{
    float X = 0, Y = 0;

    friend constexpr bool operator==(Vec2, Vec2) = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.X, -a.Y}; }
    friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.X * f, a.Y * f}; }
    // Multiplies each part by its partner, as for scaling by axis; the product that sums up to one
    // number is Dot.
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.X * b.X, a.Y * b.Y}; }
    friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.X / f, a.Y / f}; }
    constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    float Length() const { return std::sqrt(X * X + Y * Y); }
    // The zero vector stays zero.
    Vec2 Normalized() const
    {
        float length = Length();
        // Lengths up to 0.00001 count as zero too, since dividing by them would blow up rounding
        // errors.
        return length > 1e-5f ? *this / length : Vec2{};
    }
};

struct Vec3
{
    float X = 0, Y = 0, Z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    // Explicit, so a flat vector does not slip unnoticed into a place that expects three parts.
    constexpr explicit Vec3(Vec2 v, float z = 0) : X(v.X), Y(v.Y), Z(z) {}

    friend constexpr bool operator==(Vec3, Vec3) = default;
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.X, -a.Y, -a.Z}; }
    friend constexpr Vec3 operator*(Vec3 a, float f) { return {a.X * f, a.Y * f, a.Z * f}; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
    friend constexpr Vec3 operator/(Vec3 a, float f) { return {a.X / f, a.Y / f, a.Z / f}; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
    constexpr Vec2 Flat() const { return {X, Y}; }
    // Needs no root, which is enough for comparing lengths as long as the other side is squared
    // too.
    constexpr float SquaredLength() const { return X * X + Y * Y + Z * Z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vec3 Normalized() const
    {
        float length = Length();
        return length > 1e-5f ? *this / length : Vec3{};
    }
};

constexpr float Dot(Vec2 a, Vec2 b) { return a.X * b.X + a.Y * b.Y; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

// Both comparisons are false for a NaN, so it passes through unchanged.
constexpr float Clamp01(float t) { return t < 0 ? 0 : t > 1 ? 1 : t; }
// Between a and b; t beyond 0 and 1 stays at the ends.
template <class T>
constexpr T Lerp(T a, T b, float t)
{
    // Lerp(10.0f, 20.0f, 0.25f) gives 12.5. T needs +, - and a product with a float.
    return a + (b - a) * Clamp01(t);
}

// Channels from 0 to 1, not premultiplied.
struct Color
{
    // A colour made without values is opaque white, which changes nothing when multiplied with
    // another.
    float R = 1, G = 1, B = 1, A = 1;

    friend constexpr bool operator==(Color, Color) = default;
    // Sums and differences are not held between 0 and 1, and alpha takes part like the other
    // channels. Lerp needs it so: b - a may well be negative.
    friend constexpr Color operator+(Color a, Color b) { return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A}; }
    friend constexpr Color operator-(Color a, Color b) { return {a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A}; }
    // Scales alpha as well. To change only the alpha use WithAlpha.
    friend constexpr Color operator*(Color a, float f) { return {a.R * f, a.G * f, a.B * f, a.A * f}; }
    friend constexpr Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
    constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
};

// "#E8D9B0" or, with its alpha, "#E8D9B0FF".
bool ParseColor(std::string_view text, Color& color);

// X and Y are the lower left corner; Y grows upwards as in the world.
struct Rect
{
    float X = 0, Y = 0, Width = 0, Height = 0;

    friend constexpr bool operator==(Rect, Rect) = default;
    constexpr float Right() const { return X + Width; }
    constexpr float Top() const { return Y + Height; }
    constexpr Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    constexpr Vec2 Size() const { return {Width, Height}; }
    // The left and lower edges belong to the rectangle, the right and upper ones don't. A point on
    // the border of two neighbours is thus in one of them only, and a rectangle without width or
    // height contains nothing.
    constexpr bool Contains(Vec2 p) const { return p.X >= X && p.X < Right() && p.Y >= Y && p.Y < Top(); }
};
