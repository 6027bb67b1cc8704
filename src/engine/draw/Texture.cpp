#include "engine/draw/Texture.h"

#include "engine/draw/Device.h"

#include <algorithm>

Texture::Texture(int width, int height, EPixels kind, const uint8_t* pixels)
    : _width(std::clamp(width, 1, Device::Current().MaximumTextureSize())),
      _height(std::clamp(height, 1, Device::Current().MaximumTextureSize())), _kind(kind)
{
    _number = Device::Current().CreateTexture(_width, _height, kind, false);
    if (pixels)
        Update(0, 0, width, height, pixels);
}

Texture::Texture(int width, int height, AsTarget)
    : _width(std::clamp(width, 1, Device::Current().MaximumTextureSize())),
      _height(std::clamp(height, 1, Device::Current().MaximumTextureSize()))
{
    _number = Device::Current().CreateTexture(_width, _height, _kind, true);
}

Texture::~Texture()
{
    Device::Current().DeleteTexture(_number);
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* pixels)
{
    int left = std::max(x, 0), top = std::max(y, 0);
    int right = std::min(x + width, _width), bottom = std::min(y + height, _height);
    if (left >= right || top >= bottom)
        return;

    // Colours are multiplied by their alpha here, once: only so do soft edges stay clean when the picture is scaled.
    size_t bytes = _kind == EPixels::Color ? 4 : 1;
    static std::vector<uint8_t> ready;
    ready.resize(static_cast<size_t>(right - left) * (bottom - top) * bytes);
    auto* to = ready.data();
    for (int row = top; row < bottom; ++row) {
        auto* from = pixels + (static_cast<size_t>(row - y) * width + (left - x)) * bytes;
        if (_kind == EPixels::Mask) {
            to = std::copy_n(from, right - left, to);
            continue;
        }
        for (int i = left; i < right; ++i, from += 4, to += 4) {
            for (int c = 0; c < 3; ++c)
                to[c] = static_cast<uint8_t>((from[c] * from[3] + 127) / 255);
            to[3] = from[3];
        }
    }
    Device::Current().UpdateTexture(_number, _kind, left, top, right - left, bottom - top, ready.data());
    if (ready.size() > 1 << 20)
        ready = {};
}

Picture RenderTexture::Read() const
{
    return Device::Current().Read(Number(), Width(), Height());
}
