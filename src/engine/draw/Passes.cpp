/*
 * Collects a picture in a texture of its own and sends it through passes that each draw one quad
 * over the whole target. Begin comes first, since it sets the size that the others use, and Finish
 * last. Apply only notes its pass and runs the one noted before, so that Finish can draw the last
 * one straight to the target without another copy. Whatever reads or changes the picture in
 * between has to call Settle first.
 */
#include "engine/draw/Passes.h"

#include "engine/task/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Rect Unit{0, 0, 1, 1};

const RenderTexture& Fit(Ref<RenderTexture>& texture, int width, int height)
{
    // A texture is made anew when the size changes or the device no longer knows its number; what
    // it held is lost then.
    if (!texture || !Device::Current().Has(texture->Number()) || texture->Width() != width || texture->Height() != height)
        texture = Make<RenderTexture>(width, height);
    return *texture;
}

void Aim(const RenderTexture& texture) { Device::Current().SetTarget(texture.Number(), texture.Width(), texture.Height()); }

} // namespace

void Passes::Begin(int width, int height, Color background)
{
    Fit(_picture, width, height);
    _width = _picture->Width();
    _height = _picture->Height();
    _hasPending = false;
    Aim(*_picture);
    Device::Current().Clear(background);
}

void Passes::Run(const Pass& pass, const Texture& from, uint32_t target, int width, int height)
{
    static const Mesh whole = [] {
        Mesh mesh;
        Meshes::AddQuad(mesh, Unit, Unit);
        return mesh;
    }();
    auto& device = Device::Current();
    device.SetTarget(target, width, height);
    device.Clear({0, 0, 0, 0}); // the card need not fetch what was there
    device.Upload(whole);
    device.Draw({.Shader = pass.Shader,
                 .Textures = {from.Number(), pass.Extra},
                 .TextureCount = 2,
                 .Values = pass.Values,
                 .QuadCount = 1},
                Unit);
}

void Passes::Settle()
{
    if (!std::exchange(_hasPending, false))
        return;
    Fit(_next, _width, _height);
    // A pass can't read the texture it draws to, so the result goes to the second one and the two
    // change places.
    Run(_pending, *_picture, _next->Number(), _width, _height);
    std::swap(_picture, _next);
}

void Passes::Apply(EShader shader, const Values& values, const Texture* extra)
{
    Settle();
    // Just the number of the extra texture is kept, so its owner must hold it until the pass has
    // run.
    _pending = {shader, {}, extra ? extra->Number() : 0};
    std::copy(values.begin(), values.end(), _pending.Values.begin());
    // Wrapped before it becomes a float, which would lose fine steps in a long session: 1234.5
    // becomes 234.5.
    _pending.Values[12] = static_cast<float>(std::fmod(Time::Now(), 1000));
    _pending.Values[13] = static_cast<float>(_width) / static_cast<float>(_height);
    _pending.Values[14] = static_cast<float>(_width);
    _pending.Values[15] = static_cast<float>(_height);
    _hasPending = true;
}

void Passes::Blur(float radius)
{
    constexpr float KernelRadius = 2; // of the shader at a step of one pixel
    float pixels = radius * static_cast<float>(_height);
    // Too little to see. Leaving before Settle lets a waiting pass go on waiting.
    if (pixels < 0.25f)
        return;
    Settle();
    int levels = pixels > 5 ? 2 : 1;
    const RenderTexture* from = _picture.Raw();
    int width = _width, height = _height;
    for (int level = 0; level < levels; ++level) {
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        auto& half = Fit(_small[level][0], width, height);
        Run({}, *from, half.Number(), width, height);
        from = &half;
    }
    auto& other = Fit(_small[levels - 1][1], width, height);
    // Wide blurs take several rounds: one with long steps would show stripes. Rounds add up by their squares.
    float wanted = pixels / static_cast<float>(1 << levels) / KernelRadius;
    // A radius of 0.02 at height 1000 is 20 pixels: two halvings and the kernel leave 2.5 wanted,
    // 6.25 / 2 rounds up to 4 rounds, and each steps 2.5 / 2 = 1.25.
    int rounds = std::clamp(static_cast<int>(std::ceil(wanted * wanted / 2)), 1, 4);
    float step = wanted / std::sqrt(static_cast<float>(rounds));
    for (int round = 0; round < rounds; ++round) {
        Run({EShader::Blur, {step / static_cast<float>(width), 0}}, *from, other.Number(), width, height);
        // Across into the other texture, then down and back, so that `from` holds the result after
        // each round.
        Run({EShader::Blur, {0, step / static_cast<float>(height)}}, other, from->Number(), width, height);
    }
    Run({}, *from, _picture->Number(), _width, _height);
}

void Passes::Light(Color ambient, std::span<const DrawCall> lights, std::span<const Vertex> corners, Rect view)
{
    // Light is soft: a quarter of the size is enough. It is kept at half its strength, see the shader.
    Settle();
    Aim(Fit(_lights, std::max(_width / 4, 1), std::max(_height / 4, 1)));
    auto& device = Device::Current();
    device.Clear((ambient * 0.5f).WithAlpha(1));
    if (!lights.empty())
        device.Upload(corners);
    for (auto& light : lights)
        device.Draw(light, view);
    // This pass waits too and reads the lights later. A second call settles it before it clears
    // them.
    Apply(EShader::Lit, {}, _lights.Raw());
}

void Passes::Finish(uint32_t target, int width, int height)
{
    Run(_hasPending ? _pending : Pass{}, *_picture, target, width, height);
    _hasPending = false;
}
