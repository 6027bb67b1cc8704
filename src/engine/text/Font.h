#pragma once

#include "engine/base/Enum.h"

#include <cstdint>
#include <memory>
#include <vector>

enum class EFont {
    Sans,  // for everything that is read
    Serif, // for titles
};
BOOST_DESCRIBE_ENUM(EFont, Sans, Serif)

// The pixels of one glyph, a byte each. Left and Top tell where the first one lies, seen from the pen: to the right and
// upwards.
struct GlyphPicture
{
    int Left = 0, Top = 0, Width = 0, Height = 0;
    std::vector<uint8_t> Pixels;
};

// One cut of a typeface, out of the machine's own fonts for Chinese. All measures are in ems, so that lines break at
// the same places on every screen. Where no font is found, glyphs are boxes and the game goes on.
class Font
{
public:
    // Above and below the base line. One pair for all fonts, so that they mix on a line and sit in the middle of a
    // button.
    static constexpr float Ascent = 1.03f, Descent = 0.27f;

    static Font& Get(EFont font, bool isBold);
    // From now on every glyph is a box, one em wide for Chinese and half an em for all else: for tests of layouts,
    // which then hold on every machine.
    static void UseFixedMetrics(bool isFixed);

    ~Font();

    // 0 where the font lacks the character, which the log tells once. Western quotation marks are narrower than Chinese
    // ones, though they are the same characters.
    uint32_t Glyph(char32_t character, bool isWestern);
    float Advance(char32_t character, uint32_t glyph) const;
    // What brings two western neighbours closer together (below 0) or further apart.
    float Kerning(char32_t left, char32_t right);
    // At so many pixels to the em, moved to the right by a part of a pixel.
    GlyphPicture Draw(uint32_t glyph, float pixels, float shift);

    // Tells the fonts apart, from 0 on.
    const int Number;

private:
    struct Face;
    Font(int number, std::unique_ptr<Face> face);
    static std::unique_ptr<Face> Open(EFont font, bool isBold);

    std::unique_ptr<Face> _face; // none: boxes
};
