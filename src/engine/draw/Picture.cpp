/*
 * Moves pictures between files, bytes in memory and plain rows of RGBA pixels. Load hands a file's
 * bytes to FromBytes, which decodes them and lets Copy bring them into the one format used here;
 * Save writes what ToPng packs. ReadSize stays apart from this: it looks at both ends of a PNG
 * file and decodes no pixels. Failures come back as empty results, so callers have to ask for
 * those.
 */
#include "engine/draw/Picture.h"

#include "engine/base/Log.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <memory>

namespace {

struct FreeSurface
{
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Picture Copy(Surface plain)
{
    // The new surface is made before reset frees the old one. If that fails, the pointer is null
    // and the picture stays empty.
    if (plain->format->format != SDL_PIXELFORMAT_RGBA32)
        plain.reset(SDL_ConvertSurfaceFormat(plain.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!plain)
        return {};
    Picture picture{plain->w, plain->h, {}};
    picture.Pixels.resize(static_cast<size_t>(plain->w) * plain->h * 4);
    // Row by row, because a surface may pad its rows: pitch can be more than four bytes for each
    // pixel.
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
    std::string bytes(std::filesystem::file_size(file, error), '\0');
    stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return FromBytes(bytes, file);
}

std::optional<PictureSize> Picture::ReadSize(const std::string& file)
{
    // The lengths are given because the texts hold zero bytes, at which a view made without them
    // would end.
    constexpr std::string_view Start("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), Edges("\0\0\0\x08plEd", 8),
        End("IEND\xae\x42\x60\x82", 8);
    constexpr int Most = 16384;
    std::array<char, 49> first{};
    std::array<char, 8> last{};
    std::ifstream stream(file, std::ios::binary);
    stream.read(first.data(), first.size());
    stream.seekg(-static_cast<int>(last.size()), std::ios::end);
    stream.read(last.data(), last.size());
    const std::string_view head(first.data(), first.size());
    // A file shorter than 49 bytes fails the first read, and the stream stays failed through the
    // second. The end is compared to notice files that were cut off.
    if (!stream || !head.starts_with(Start) || std::string_view(last.data(), 8) != End)
        return {};
    auto number = [&](size_t at, size_t bytes) {
        uint32_t value = 0;
        for (size_t i = at; i < at + bytes; ++i)
            value = value << 8 | static_cast<uint8_t>(first[i]);
        // Capped one above the limit, so that a huge value can't turn negative as an int and is
        // still refused below: 4294967295 becomes 16385.
        return static_cast<int>(std::min<uint32_t>(value, Most + 1));
    };
    PictureSize size{number(16, 4), number(20, 4)};
    if (size.Width <= 0 || size.Height <= 0 || size.Width > Most || size.Height > Most)
        return {};
    size.WholeWidth = size.Width;
    size.WholeHeight = size.Height;
    // Signature and header chunk take 33 bytes, so the edges are found only in a chunk right
    // behind them. Its values are bounded to keep the picture inside the whole: 80 pixels in a
    // whole of 100 with 30 to the left get 20.
    if (head.substr(33, 8) == Edges) {
        size.WholeWidth = std::max(number(41, 2), size.Width);
        size.WholeHeight = std::max(number(43, 2), size.Height);
        size.Left = std::min(number(45, 2), size.WholeWidth - size.Width);
        size.Top = std::min(number(47, 2), size.WholeHeight - size.Height);
    }
    return size;
}

Picture Picture::Framed(int width, int height, int margin) const
{
    if (IsEmpty())
        return {};
    Picture result{width, height, {}};
    result.Pixels.resize(static_cast<size_t>(width) * height * 4);
    auto* to = result.Pixels.data();
    // Coordinates are those of the source, and clamping repeats its border. Six pixels in a width
    // of 10 with a margin of 2 run from -2 to 7: the first two repeat column 0, the last two
    // column 5.
    for (int y = -margin; y < height - margin; ++y)
        for (int x = -margin; x < width - margin; ++x, to += 4)
            std::copy_n(At(std::clamp(x, 0, Width - 1), std::clamp(y, 0, Height - 1)), 4, to);
    return result;
}

void Premultiply(const uint8_t* from, uint8_t* to, size_t pixels)
{
    for (auto* end = from + pixels * 4; from != end; from += 4, to += 4) {
        const uint8_t alpha = from[3];
        // Adding 127 rounds to the nearest: 5 at alpha 150 gives 877 / 255 = 3, where plain
        // division would give 2. Alpha 255 changes nothing.
        for (int c = 0; c < 3; ++c)
            to[c] = static_cast<uint8_t>((from[c] * alpha + 127) / 255);
        to[3] = alpha;
    }
}

Picture Picture::FromBytes(std::string_view bytes, std::string_view name)
{
    [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // once, whichever thread comes first
    // The 1 lets the loader close the stream. The stream reads the caller's bytes in place, so
    // they must last until this returns.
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
    // The surface borrows the pixels and doesn't free them. The cast is needed for SDL's
    // signature; saving just reads them.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(Pixels.data()), Width, Height, 32, Width * 4,
                                                       SDL_PIXELFORMAT_RGBA32));
    // Room for the worst case: what can't be packed, and a little around each row.
    std::string bytes(Pixels.size() + Pixels.size() / 8 + Height * 16 + 4096, '\0');
    auto* stream = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 0 keeps the stream open, because its position afterwards tells how many bytes were
    // written.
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
    // Flushed before the answer, since a full disk may show only when the buffer is written out.
    if (!bytes.empty() && stream.flush())
        return true;
    Log::Error("Can't write picture: " + file);
    return false;
}
