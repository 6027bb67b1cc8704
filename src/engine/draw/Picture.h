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

    // The bytes of a PNG file.
    std::string ToPng() const;
    bool Save(const std::string& file) const;
};
