#pragma once

#include "engine/draw/Device.h"

// A picture on its way to the screen, and the passes over all of it. Each pass reads what the one before left.
class Passes
{
public:
    // What is drawn from here on becomes the picture.
    void Begin(int width, int height, Color background);
    int Width() const { return _width; }
    int Height() const { return _height; }

    // What the values mean stands beside the shader. The last four are filled in here: seconds, the shape of the
    // picture, width and height. `extra` is a second texture for the shader.
    using Values = std::array<float, 12>;
    void Apply(EShader shader, const Values& values, const Texture* extra = nullptr);
    // The radius is in parts of the picture's height.
    void Blur(float radius);

    // Multiplies the picture by its lights: the one that is everywhere, and those of single lamps.
    void Light(Color ambient, std::span<const DrawCall> lights, std::span<const Vertex> corners, Rect view);

    // Brings the picture to where it belongs: a texture, or 0 for the screen.
    void Finish(uint32_t target, int width, int height);

private:
    struct Pass
    {
        EShader Shader = EShader::Copy;
        std::array<float, 16> Values{};
        uint32_t Extra = 0;
    };
    void Run(const Pass& pass, const Texture& from, uint32_t target, int width, int height);
    // Runs what still waits, so that the picture is whole.
    void Settle();

    int _width = 0, _height = 0;
    Ref<RenderTexture> _picture, _next, _lights;
    Ref<RenderTexture> _small[2][2]; // halves and quarters, for blurring
    Pass _pending;                   // the last pass waits: it may be able to draw straight to the target
    bool _hasPending = false;
};
