#include "engine/draw/Device.h"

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

Device& Device::Current()
{
    return *Holder();
}

void Device::Use(std::unique_ptr<Device> device)
{
    Holder() = device ? std::move(device) : std::make_unique<Device>();
}

uint32_t Device::CreateTexture(int, int, EPixels, bool)
{
    ++_counts.Textures;
    return ++last;
}

void Device::DeleteTexture(uint32_t)
{
    --_counts.Textures;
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
