/*
 * Draws each glyph once for a given font, size and shift, and keeps it in texture pages. Find
 * looks up the key or has Font::Draw make the pixels, which Add packs and uploads. Clear raises
 * the revision, which tells holders of entries that theirs are out of date.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/draw/Device.h"

#include <cmath>

namespace {

constexpr int PageSize = 2048;
// Larger ones are stretched: a single huge letter must not fill a page.
constexpr float LargestPixels = 256;

} // namespace

GlyphAtlas& GlyphAtlas::Instance()
{
    static GlyphAtlas atlas;
    return atlas;
}

void GlyphAtlas::SetPixelsPerUnit(float pixels)
{
    // Written as a negation so that NaN is refused too.
    if (pixels == _pixelsPerUnit || !(pixels > 0))
        return;
    _pixelsPerUnit = pixels;
    Clear();
}

void GlyphAtlas::Clear()
{
    // Entries point to the textures of the pages, so both must go together.
    _entries.clear();
    _pages.clear();
    ++_revision;
}

uint32_t GlyphAtlas::Revision()
{
    // Textures live and die with their device.
    if (!_pages.empty() && !Device::Current().Has(_pages.front().Texture->Number()))
        Clear();
    return _revision;
}

GlyphAtlas::Entry GlyphAtlas::Find(Font& font, uint32_t glyph, float size, float shift)
{
    float pixels = std::min(size * _pixelsPerUnit, LargestPixels);
    auto sixtyFourths = static_cast<uint64_t>(std::lround(pixels * 64));
    auto quarters = static_cast<uint64_t>(std::lround(shift * 4));
    // The font takes the lowest 4 bits, the shift starts at bit 4, the size at bit 8 and the glyph
    // at bit 32. At most 256 * 64 = 16384, the size stays below the glyph.
    auto key = static_cast<uint64_t>(glyph) << 32 | sixtyFourths << 8 | quarters << 4 | static_cast<uint64_t>(font.Number);
    auto known = _entries.find(key);
    if (known == _entries.end())
        known = _entries.emplace(key, Add(font.Draw(glyph, pixels, shift), size / pixels)).first;
    return known->second;
}

GlyphAtlas::Entry GlyphAtlas::Add(const GlyphPicture& picture, float pixelsToUnits)
{
    if (picture.Pixels.empty())
        return {};
    // One empty pixel all around keeps neighbours out of each other's soft edges.
    int width = picture.Width + 2, height = picture.Height + 2;
    int x = 0, y = 0;
    // Only the last page is tried; earlier ones get no more glyphs.
    if (_pages.empty() || !_pages.back().Room.Place(width, height, x, y)) {
        _pages.push_back({Make<Texture>(PageSize, PageSize, EPixels::Mask), Packing(PageSize, PageSize)});
        _pages.back().Room.Place(width, height, x, y);
    }
    const auto& page = _pages.back();
    page.Texture->Update(x + 1, y + 1, picture.Width, picture.Height, picture.Pixels.data());

    float texel = 1.0f / PageSize;
    Rect uv{x * texel, y * texel, width * texel, height * texel};
    // Y is the lower edge, counted upwards from the base line: Top 24 and Height 24 give -1, the
    // empty border.
    Rect place{picture.Left - 1.0f, picture.Top - picture.Height - 1.0f, static_cast<float>(width),
               static_cast<float>(height)};
    place = {place.X * pixelsToUnits, place.Y * pixelsToUnits, place.Width * pixelsToUnits, place.Height * pixelsToUnits};
    return {page.Texture.Raw(), uv, place};
}
