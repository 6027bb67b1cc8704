#pragma once

#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

#include <array>
#include <memory>
#include <unordered_map>

enum class EShader {
    // materials
    Normal,
    Highlight,
    Dissolve,
    Grey,
    // lights
    PointLight,
    Lit,
    // passes over the whole picture
    Copy,
    Vignette,
    Blur,
    Glitch,
    BlackAndWhite,
    Wave,
    Count
};

// One call to the graphics card: a run of quads out of those uploaded last.
struct DrawCall
{
    static constexpr int Slots = 4;

    EShader Shader = EShader::Normal;
    std::array<uint32_t, Slots> Textures{}; // numbers of textures; 0: plain white
    int TextureCount = 1;
    std::array<float, 16> Values{}; // what the shader makes of them stands beside it
    int FirstQuad = 0, QuadCount = 0;
    Rect Clip = Everywhere; // in the space of the vertices
    bool IsAdded = false;   // light upon light, instead of covering what was there
};

struct DeviceCounts
{
    int Calls = 0, Quads = 0, Textures = 0;
    size_t Bytes = 0; // of the textures, with their smaller copies
};

// What stands between the game and the graphics card. This one accepts everything, draws nothing and counts, for tests,
// benchmarks and machines without a screen; OpenGL's overrides it.
class Device
{
public:
    static Device& Current();
    // Before any texture is made. None brings back the counting one.
    static void Use(std::unique_ptr<Device> device);

    Device();
    virtual ~Device() = default;

    // False for textures of an earlier device: they are gone with it.
    bool Has(uint32_t texture) const { return texture > _before; }
    virtual uint32_t CreateTexture(int width, int height, EPixels kind, bool isTarget);
    // Whoever draws nothing needs no pixels.
    virtual bool TakesPixels() const { return false; }
    // Premultiplied by now.
    virtual void UpdateTexture(uint32_t texture, EPixels kind, int x, int y, int width, int height, const uint8_t* pixels)
    {
    }
    virtual void DeleteTexture(uint32_t texture);
    // Copies of half and a quarter of the size, for pictures that are drawn small.
    static bool HasSmaller(int width, int height, EPixels kind, bool isTarget);
    virtual int MaximumTextureSize() const { return 4096; }

    // Where the next calls draw: a texture made as a target, or 0 for the screen.
    virtual void SetTarget(uint32_t texture, int width, int height) {}
    virtual void Clear(Color color) {}
    virtual void Upload(std::span<const Vertex> vertices) {}
    // View is the part of the vertices' space that fills the target.
    virtual void Draw(const DrawCall& call, Rect view);
    // Once a frame: makes one more shader ready, so that none holds up the first frame that needs it.
    virtual void Prepare() {}
    virtual Picture Read(uint32_t texture, int width, int height);

    // Since the last call of ResetCounts.
    const DeviceCounts& Counts() const { return _counts; }
    void ResetCounts() { _counts.Calls = _counts.Quads = 0; }

protected:
    DeviceCounts _counts;

private:
    uint32_t _before; // the last number that was given before this device
    std::unordered_map<uint32_t, size_t> _sizes;
};

// Draws with the OpenGL context that is current in this thread.
std::unique_ptr<Device> CreateOpenGlDevice();
