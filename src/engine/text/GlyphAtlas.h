#pragma once

#include "engine/base/Vectors.h"
#include "engine/draw/Packing.h"
#include "engine/draw/Texture.h"
#include "engine/text/Font.h"

#include <deque>
#include <unordered_map>

// Every glyph that was ever shown, drawn once for each size and kept on large textures. Its pixels are those of the
// screen, so that text is crisp on every display.
class GlyphAtlas
{
public:
    struct Entry
    {
        const class Texture* Page; // none for glyphs without ink
        Rect Uv;
        Rect Place; // in canvas units, seen from the pen
    };

    static GlyphAtlas& Instance();

    // How many pixels of the screen one canvas unit takes. The canvas tells it whenever the screen changes its size,
    // between two frames: all glyphs are drawn anew.
    void SetPixelsPerUnit(float pixels);
    float PixelsPerUnit() const { return _pixelsPerUnit; }

    // Size in canvas units; shift is a part of a pixel to the right.
    Entry Find(Font& font, uint32_t glyph, float size, float shift);

    // Grows when all glyphs were forgotten: whoever keeps entries must ask for them again.
    uint32_t Revision();

private:
    struct Page
    {
        Ref<class Texture> Texture;
        Packing Room;
    };
    Entry Add(const GlyphPicture& picture, float pixelsToUnits);
    void Clear();

    float _pixelsPerUnit = 2;
    uint32_t _revision = 1;
    std::deque<Page> _pages;
    std::unordered_map<uint64_t, Entry> _entries;
};
