/*
 * Creates, fills and deletes textures through the current Device. The Later constructor only
 * settles the size, and the other two build on it. _number is mutable, so that const methods can
 * make or drop the card's texture. Color pixels are premultiplied on their way, Mask bytes are
 * copied as they are.
 */
#include "engine/draw/Texture.h"

#include "engine/draw/Device.h"

#include <algorithm>
#include <utility>

Texture::Texture(int width, int height, Later)
    : _width(std::clamp(width, 1, Device::Current().MaximumTextureSize())),
      _height(std::clamp(height, 1, Device::Current().MaximumTextureSize()))
{
}

Texture::Texture(int width, int height, EPixels kind, const uint8_t* pixels) : Texture(width, height, Later{})
{
    _kind = kind;
    Create();
    // The uncut width goes along, because it is also the length of a row in the pixels.
    if (pixels)
        Update(0, 0, width, height, pixels);
}

Texture::Texture(int width, int height, AsTarget) : Texture(width, height, Later{})
{
    _number = Device::Current().CreateTexture(_width, _height, _kind, true);
}

Texture::~Texture() { Release(); }

void Texture::Create() const { _number = Device::Current().CreateTexture(_width, _height, _kind, false); }

void Texture::Release() const
{
    if (auto number = std::exchange(_number, 0))
        Device::Current().DeleteTexture(number);
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* pixels) const
{
    int left = std::max(x, 0), top = std::max(y, 0);
    int right = std::min(x + width, _width), bottom = std::min(y + height, _height);
    if (left >= right || top >= bottom)
        return;

    size_t bytes = _kind == EPixels::Color ? 4 : 1;
    static std::vector<uint8_t> ready;
    ready.resize(static_cast<size_t>(right - left) * (bottom - top) * bytes);
    auto* to = ready.data();
    for (int row = top; row < bottom; ++row, to += (right - left) * bytes) {
        // Skips what was cut off: with x = -2, left is 0 and each row is read from its third
        // pixel.
        auto* from = pixels + (static_cast<size_t>(row - y) * width + (left - x)) * bytes;
        if (_kind == EPixels::Mask)
            std::copy_n(from, right - left, to);
        else
            Premultiply(from, to, right - left);
    }
    Device::Current().UpdateTexture(_number, _kind, left, top, right - left, bottom - top, ready.data());
    // A buffer above 1 MiB is given back; smaller ones wait for the next call.
    if (ready.size() > 1 << 20)
        ready = {};
}

Picture RenderTexture::Read() const { return Device::Current().Read(Number(), Width(), Height()); }
