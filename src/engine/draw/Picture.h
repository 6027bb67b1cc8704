#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files needn't hold transparent edges: tools/pictures leaves them out of what stands in the world.
struct PictureSize
{
    int Width = 0, Height = 0;           // of what the file holds
    int WholeWidth = 0, WholeHeight = 0; // with the edges
    int Left = 0, Top = 0;               // of them
};

// Pixels in memory: rows from the top, four bytes each (red, green, blue, alpha; not premultiplied).
struct Picture
{
    int Width = 0, Height = 0;
    std::vector<uint8_t> Pixels;

    bool IsEmpty() const { return Pixels.empty(); }
    const uint8_t* At(int x, int y) const { return &Pixels[(static_cast<size_t>(y) * Width + x) * 4]; }

    // PNG or JPEG. Empty where there is no such file; a broken one is empty too and named in the log.
    static Picture Load(const std::string& file);
    static Picture FromBytes(std::string_view bytes, std::string_view name);

    // From the first bytes of a PNG file. None for what isn't one or is torn.
    static std::optional<PictureSize> ReadSize(const std::string& file);

    // In an area of this size, with so many pixels left and above; its edge goes on all around it.
    Picture Framed(int width, int height, int margin) const;

    // The bytes of a PNG file.
    std::string ToPng() const;
    bool Save(const std::string& file) const;
};

// Colours are multiplied by their alpha before they go to the card: only so do soft edges stay clean when a picture is
// scaled. Both places may be the same.
void Premultiply(const uint8_t* from, uint8_t* to, size_t pixels);
