#include "engine/draw/ScreenEffects.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Device.h"
#include "engine/draw/Passes.h"

REGISTER_CLASS(Vignette);
REGISTER_CLASS(DepthOfField);
REGISTER_CLASS(BlackAndWhite);
REGISTER_CLASS(Wave);
REGISTER_CLASS(GlitchImageEffect);
REGISTER_CLASS(ScreenEffectLists);

void ScreenEffect::Describe(Fields& f)
{
    f("Enabled", Enabled);
}

void Vignette::Apply(Passes& passes)
{
    if (Intensity > 0)
        passes.Apply(EShader::Vignette, {Intensity, Smoothness});
}

void Vignette::Describe(Fields& f)
{
    ScreenEffect::Describe(f);
    f("Intensity", Intensity);
    f("Smoothness", Smoothness);
}

void DepthOfField::Apply(Passes& passes)
{
    constexpr float RadiusPerLength = 0.018f / 140;
    passes.Blur((FocalLength - 1) * RadiusPerLength);
}

void DepthOfField::Describe(Fields& f)
{
    ScreenEffect::Describe(f);
    f("FocalLength", FocalLength);
}

void BlackAndWhite::Apply(Passes& passes)
{
    passes.Apply(EShader::BlackAndWhite, {Amount});
}

void BlackAndWhite::Describe(Fields& f)
{
    ScreenEffect::Describe(f);
    f("Amount", Amount);
}

void Wave::Apply(Passes& passes)
{
    passes.Apply(EShader::Wave, {Height, Count, Speed});
}

void Wave::Describe(Fields& f)
{
    ScreenEffect::Describe(f);
    f("Height", Height);
    f("Count", Count);
    f("Speed", Speed);
}

static const Texture* PlainNoise()
{
    static Ref<Texture> noise;
    if (!noise || !Device::Current().Has(noise->Number())) {
        constexpr int Size = 128;
        std::vector<uint8_t> pixels(Size * Size);
        uint32_t state = 2463534242u;
        for (auto& pixel : pixels) {
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            pixel = static_cast<uint8_t>(state >> 24);
        }
        noise = Make<Texture>(Size, Size, EPixels::Mask, pixels.data());
    }
    return noise.Raw();
}

void GlitchImageEffect::Apply(Passes& passes)
{
    auto& s = settings;
    passes.Apply(EShader::Glitch,
                 {s.blend, s.frequency, s.interference, s.noise, s.scanLine, s.colored, s.intensityType3, s.lines,
                  s.scanSpeed, s.linesThreshold, s.exposure, static_cast<float>(s.type)},
                 s.noiseTex ? s.noiseTex->Texture.Raw() : PlainNoise());
}

void GlitchImageEffect::GlitchImageEffectSettings::Describe(Fields& f)
{
    f("type", type);
    f("blend", blend);
    f("frequency", frequency);
    f("interference", interference);
    f("noise", noise);
    f("scanLine", scanLine);
    f("colored", colored);
    f("intensityType3", intensityType3);
    f("lines", lines);
    f("scanSpeed", scanSpeed);
    f("linesThreshold", linesThreshold);
    f("exposure", exposure);
    f("noiseTex", noiseTex);
}

void GlitchImageEffect::Describe(Fields& f)
{
    ScreenEffect::Describe(f);
    f("settings", settings);
}

void ScreenEffectLists::List::Describe(Fields& f)
{
    f("Effects", Effects);
}

void ScreenEffectLists::Describe(Fields& f)
{
    DataAsset::Describe(f);
    f("Renderers", Renderers);
}
