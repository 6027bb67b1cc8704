/*
 * Reads two hex digits per channel into an array first, so a text that fails halfway leaves color
 * untouched; without alpha digits the alpha stays 1.
 */
#include "engine/base/Vectors.h"

#include <charconv>

bool ParseColor(std::string_view text, Color& color)
{
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return false;
    float channels[4] = {0, 0, 0, 1};
    for (size_t i = 0; 2 * i + 1 < text.size(); ++i) {
        unsigned value;
        const char* from = text.data() + 2 * i + 1;
        if (std::from_chars(from, from + 2, value, 16).ptr != from + 2)
            return false;
        // "80" is 128, which gives about 0.502.
        channels[i] = static_cast<float>(value) / 255;
    }
    color = {channels[0], channels[1], channels[2], channels[3]};
    return true;
}
