#pragma once

#include "engine/base/Enum.h"
#include "engine/data/Asset.h"
#include "engine/draw/Sprite.h"

class Passes;

// Something done to the whole picture of a camera. Volumes and the authored lists of passes hold them.
class ScreenEffect : public Object
{
public:
    bool Enabled = true;

    virtual void Apply(Passes& passes) = 0;
    void Describe(Fields& f) override;
};

// Darkness from the edges.
class Vignette : public ScreenEffect
{
public:
    float Intensity = 0.3f, Smoothness = 0.3f; // 0 to 1

    void Apply(Passes& passes) override;
    void Describe(Fields& f) override;
};

// Everything is out of focus, the more the longer the lens: 1 is sharp, 140 a blur of shapes.
class DepthOfField : public ScreenEffect
{
public:
    float FocalLength = 1;

    void Apply(Passes& passes) override;
    void Describe(Fields& f) override;
};

class BlackAndWhite : public ScreenEffect
{
public:
    float Amount = 1;

    void Apply(Passes& passes) override;
    void Describe(Fields& f) override;
};

// As if seen through moving water.
class Wave : public ScreenEffect
{
public:
    float Height = 0.008f; // in parts of the picture
    float Count = 3;
    float Speed = 1.5f;

    void Apply(Passes& passes) override;
    void Describe(Fields& f) override;
};

// A picture that falls apart: torn strips, a trembling tube, lost blocks, burning lines.
class GlitchImageEffect : public ScreenEffect
{
public:
    enum GlitchType { Type1, Type2, Type3, Type4 };
    BOOST_DESCRIBE_NESTED_ENUM(GlitchType, Type1, Type2, Type3, Type4)

    struct GlitchImageEffectSettings
    {
        GlitchType type = Type1;
        float blend = 1;
        float frequency = 1;
        float interference = 130;
        float noise = 0.15f;
        float scanLine = 1;
        float colored = 0.25f;
        float intensityType3 = 10;
        float lines = 240;
        float scanSpeed = 2;
        float linesThreshold = 0.7f;
        float exposure = 0.3f;
        Ref<Sprite> noiseTex; // none: plain noise

        void Describe(Fields& f);
    } settings;

    void Apply(Passes& passes) override;
    void Describe(Fields& f) override;
};

// What the renderer index of a camera chooses from.
class ScreenEffectLists : public DataAsset
{
public:
    struct List
    {
        std::vector<Ref<ScreenEffect>> Effects;

        void Describe(Fields& f);
    };
    std::vector<List> Renderers;

    void Describe(Fields& f) override;
};
