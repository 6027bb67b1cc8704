#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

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

    // The size of a PNG file, from its first bytes. False for what isn't one or is torn.
    static bool ReadSize(const std::string& file, int& width, int& height);

    // In an area of this size, with so many pixels left and above; its edge goes on all around it.
    Picture Framed(int width, int height, int margin) const;

    // The bytes of a PNG file.
    std::string ToPng() const;
    bool Save(const std::string& file) const;
};

// Colours are multiplied by their alpha before they go to the card: only so do soft edges stay clean when a picture is
// scaled. Both places may be the same.
void Premultiply(const uint8_t* from, uint8_t* to, size_t pixels);
