#include "engine/draw/Device.h"

#include <algorithm>

namespace {

std::unique_ptr<Device>& Holder()
{
    // Never taken down: textures of static objects still report to it while the program ends.
    static auto& device = *new std::unique_ptr<Device>(std::make_unique<Device>());
    return device;
}

// Numbers are never given twice, so that a texture that outlived its device does no harm to the next one.
uint32_t last = 0;

} // namespace

Device::Device() : _before(last) {}

Device& Device::Current() { return *Holder(); }

void Device::Use(std::unique_ptr<Device> device) { Holder() = device ? std::move(device) : std::make_unique<Device>(); }

bool Device::HasSmaller(int width, int height, EPixels kind, bool isTarget)
{
    return kind == EPixels::Color && !isTarget && std::min(width, height) >= 4;
}

uint32_t Device::CreateTexture(int width, int height, EPixels kind, bool isTarget)
{
    size_t bytes = static_cast<size_t>(width) * height * (kind == EPixels::Color ? 4 : 1);
    if (HasSmaller(width, height, kind, isTarget))
        bytes += bytes / 4 + bytes / 16;
    ++_counts.Textures;
    _counts.Bytes += bytes;
    _sizes[++last] = bytes;
    return last;
}

void Device::DeleteTexture(uint32_t texture)
{
    auto found = _sizes.find(texture);
    if (found == _sizes.end())
        return; // of an earlier device
    --_counts.Textures;
    _counts.Bytes -= found->second;
    _sizes.erase(found);
}

void Device::Draw(const DrawCall& call, Rect)
{
    ++_counts.Calls;
    _counts.Quads += call.QuadCount;
}

Picture Device::Read(uint32_t, int width, int height)
{
    return {width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 4)};
}
