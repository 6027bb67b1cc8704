#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/base/Vectors.h"

// Plain values for tools that don't know the engine's own. The game itself has no use for them.
struct SVector2
{
    float x = 0, y = 0;

    constexpr SVector2(float x, float y) : x(x), y(y) {}
    constexpr SVector2(Vec2 v) : x(v.X), y(v.Y) {}
    constexpr operator Vec2() const { return {x, y}; }
    friend constexpr SVector2 operator+(SVector2 a, SVector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr SVector2 operator-(SVector2 a, SVector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr SVector2 operator-(SVector2 a) { return {-a.x, -a.y}; }
    friend constexpr SVector2 operator*(SVector2 a, int f) { return {a.x * f, a.y * f}; }
    friend constexpr SVector2 operator*(int f, SVector2 a) { return a * f; }
    friend constexpr SVector2 operator/(SVector2 a, int f) { return {a.x / f, a.y / f}; }
    std::string ToString() const { return Format("[{0}, {1}]", x, y); }
};

struct SVector3
{
    float x = 0, y = 0, z = 0;

    constexpr SVector3(float x, float y, float z) : x(x), y(y), z(z) {}
    constexpr SVector3(Vec3 v) : x(v.X), y(v.Y), z(v.Z) {}
    constexpr operator Vec3() const { return {x, y, z}; }
    friend constexpr SVector3 operator+(SVector3 a, SVector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr SVector3 operator-(SVector3 a, SVector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr SVector3 operator-(SVector3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr SVector3 operator*(SVector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr SVector3 operator*(float f, SVector3 a) { return a * f; }
    friend constexpr SVector3 operator/(SVector3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    std::string ToString() const { return Format("[{0}, {1}, {2}]", x, y, z); }
};

// Without an alpha it is 255; the channels of an engine colour stay between 0 and 1.
struct SColor
{
    float r, g, b, a;

    constexpr SColor(float r, float g, float b, float a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr SColor(Color c) : r(c.R), g(c.G), b(c.B), a(c.A) {}
    constexpr operator Color() const { return {r, g, b, a}; }
    std::string ToString() const { return Format("[{0}, {1}, {2}, {3}]", r, g, b, a); }
};

// Shows a table that belongs to somebody else, and what becomes of it.
template <class K, class V>
using ReadOnlyDictionary = const OrderedMap<K, V>&;
