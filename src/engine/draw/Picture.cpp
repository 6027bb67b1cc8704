#include "engine/draw/Picture.h"

#include "engine/base/Log.h"

#include <SDL_image.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>

namespace {

struct FreeSurface
{
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Picture Copy(Surface surface)
{
    Surface plain(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!plain)
        return {};
    Picture picture{plain->w, plain->h, {}};
    picture.Pixels.resize(static_cast<size_t>(plain->w) * plain->h * 4);
    for (int y = 0; y < plain->h; ++y)
        std::copy_n(static_cast<const uint8_t*>(plain->pixels) + static_cast<size_t>(y) * plain->pitch, plain->w * 4,
                    picture.Pixels.data() + static_cast<size_t>(y) * plain->w * 4);
    return picture;
}

} // namespace

Picture Picture::Load(const std::string& file)
{
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error))
        return {};
    std::ifstream stream(file, std::ios::binary);
    return FromBytes(std::string(std::istreambuf_iterator<char>(stream), {}), file);
}

Picture Picture::FromBytes(std::string_view bytes, std::string_view name)
{
    Surface surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1));
    auto picture = surface ? Copy(std::move(surface)) : Picture{};
    if (picture.IsEmpty())
        Log::Error("Broken picture: " + std::string(name) + ": " + SDL_GetError());
    return picture;
}

std::string Picture::ToPng() const
{
    if (IsEmpty())
        return {};
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(Pixels.data()), Width, Height, 32, Width * 4,
                                                       SDL_PIXELFORMAT_RGBA32));
    // Room for the worst case: what can't be packed, and a little around each row.
    std::string bytes(Pixels.size() + Pixels.size() / 8 + Height * 16 + 4096, '\0');
    auto* stream = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isWritten = surface && stream && IMG_SavePNG_RW(surface.get(), stream, 0) == 0;
    bytes.resize(isWritten ? static_cast<size_t>(SDL_RWtell(stream)) : 0);
    if (stream)
        SDL_RWclose(stream);
    return bytes;
}

bool Picture::Save(const std::string& file) const
{
    auto bytes = ToPng();
    std::ofstream stream(file, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!bytes.empty() && stream.flush())
        return true;
    Log::Error("Can't write picture: " + file);
    return false;
}
