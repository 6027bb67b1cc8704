/*
 * Turns the authored settings of each effect into passes over a camera's picture. An Apply packs
 * its fields into the values in the order in which its shader reads them, so both must change
 * together. It has to be called between the Begin and Finish of the passes. Enabled isn't looked
 * at here; that is left to the caller.
 */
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

RECORD_FIELDS_OF(ScreenEffect, Enabled)

void Vignette::Apply(Passes& passes)
{
    // At zero the whole pass is saved.
    if (Intensity > 0)
        passes.Apply(EShader::Vignette, {Intensity, Smoothness});
}

FIELDS_OF(Vignette, ScreenEffect, Intensity, Smoothness)

void DepthOfField::Apply(Passes& passes)
{
    constexpr float RadiusPerLength = 0.018f / 140;
    // Length 1 gives radius 0, at which Blur returns at once; 140 gives 139 * 0.018 / 140, about
    // 0.0179 of the height.
    passes.Blur((FocalLength - 1) * RadiusPerLength);
}

FIELDS_OF(DepthOfField, ScreenEffect, FocalLength)

void BlackAndWhite::Apply(Passes& passes) { passes.Apply(EShader::BlackAndWhite, {Amount}); }

FIELDS_OF(BlackAndWhite, ScreenEffect, Amount)

void Wave::Apply(Passes& passes) { passes.Apply(EShader::Wave, {Height, Count, Speed}); }

FIELDS_OF(Wave, ScreenEffect, Height, Count, Speed)

static const Texture* PlainNoise()
{
    static Ref<Texture> noise;
    // Made on first use and again when the device has lost it. The static reference keeps it alive
    // while a pass waits with its number.
    if (!noise || !Device::Current().Has(noise->Number())) {
        constexpr int Size = 128;
        std::vector<uint8_t> pixels(Size * Size);
        // The start is fixed, so the noise is the same in each run. It must not be zero: shifts
        // and xors would stay at zero for good.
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
    // These twelve fill all the values a caller may set. The type travels as a float, and the
    // shader tells the types apart at the halves between them.
    passes.Apply(EShader::Glitch,
                 {s.blend, s.frequency, s.interference, s.noise, s.scanLine, s.colored, s.intensityType3, s.lines,
                  s.scanSpeed, s.linesThreshold, s.exposure, static_cast<float>(s.type)},
                 s.noiseTex ? s.noiseTex->Texture.Raw() : PlainNoise());
}

RECORD_FIELDS_OF(GlitchImageEffect::GlitchImageEffectSettings, type, blend, frequency, interference, noise, scanLine,
                 colored, intensityType3, lines, scanSpeed, linesThreshold, exposure, noiseTex)

FIELDS_OF(GlitchImageEffect, ScreenEffect, settings)

RECORD_FIELDS_OF(ScreenEffectLists::List, Effects)

FIELDS_OF(ScreenEffectLists, DataAsset, Renderers)
