#pragma once

#include "engine/base/Vectors.h"
#include "engine/draw/Texture.h"

// Distances from the edges of a picture, in units.
struct Border
{
    float Left = 0, Bottom = 0, Right = 0, Top = 0;

    friend constexpr bool operator==(Border, Border) = default;
    constexpr bool IsEmpty() const { return *this == Border{}; }
};

// A picture, or a part of one, with everything that drawing it needs. Sprites never change once they are made, so any
// number of widgets may share one.
class Sprite : public Object
{
public:
    // Pictures of the interface are painted at twice the size of the reference screen; those of rooms say their own.
    static constexpr float DefaultPixelsPerUnit = 2;

    explicit Sprite(Ref<Texture> texture, float pixelsPerUnit = DefaultPixelsPerUnit);

    Ref<class Texture> Texture;
    Rect Uv{0, 0, 1, 1}; // in the texture; V runs downwards
    Vec2 Size;           // in units
    Vec2 Pivot{0.5f, 0.5f};
    struct Border Border; // of a nine-slice
    std::string Path;
};

namespace Sprites {

// The picture in this file, loaded once and then shared. None where there is no such file, without a word, because
// callers try one place after another; a broken one is named in the log. Small pictures share large textures.
//
// A file sprites.json in the same folder tells what the pixels don't, for all pictures and for single ones:
//   { "*": { "PixelsPerUnit": 100, "Pivot": [0.5, 0] }, "Frame": { "Border": [8, 8, 8, 8] } }
// Borders are in pixels: left, bottom, right, top.
Ref<Sprite> Load(const std::string& file);

// The same for a picture that was read elsewhere, so that reading can happen in another thread.
Ref<Sprite> Keep(const std::string& file, const Picture& picture);

// A white square, for plain coloured areas.
Ref<Sprite> White();

// Forgets what nobody else holds. The room of small pictures on their pages comes back when a page has no other.
void ReleaseUnused();

} // namespace Sprites
