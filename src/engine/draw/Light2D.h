#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

enum class ELight2D { Global, Point };
BOOST_DESCRIBE_ENUM(ELight2D, Global, Point)

// Multiplies what cameras see. With no light at all everything shows as it was painted; with the first one darkness
// falls wherever no light reaches.
class Light2D : public Component
{
public:
    ELight2D Type = ELight2D::Point;
    struct Color Color; // its alpha dims it
    float Intensity = 1;
    // Of a point light, in units: full up to the inner radius, nothing from the outer one on.
    float InnerRadius = 0, OuterRadius = 3;
    float Falloff = 1; // higher: the light stays closer to its middle
    float Flicker = 0; // 0 steady, 1 a candle in a draught

    // What it is at this moment, flickering.
    struct Shine
    {
        struct Color Color;
        float Radius;
        Vec2 At;
    };
    Shine Now() const;

    static const std::vector<Light2D*>& Running();

    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;
};
