#pragma once

#include "engine/base/Vectors.h"
#include "engine/data/Asset.h"
#include "engine/draw/Texture.h"

// Distances from the edges of a picture, in units.
struct Border
{
    float Left = 0, Bottom = 0, Right = 0, Top = 0;

    friend constexpr bool operator==(Border, Border) = default;
    constexpr bool IsEmpty() const { return *this == Border{}; }
};

// A picture, or a part of one, with everything that drawing it needs. Sprites never change once they are made, so any
// number of widgets may share one. Small ones stand together on large textures.
//
// Resources::Load<Sprite>("UI/Textures/Icon/Lamp") finds the PNG or JPEG. A file sprites.json in the same folder tells
// what the pixels don't, for all pictures and for single ones:
//   { "*": { "PixelsPerUnit": 100, "Pivot": [0.5, 0] }, "Frame": { "Border": [8, 8, 8, 8] } }
// Borders are in pixels: left, bottom, right, top. With "IsTogether" the small pictures of the folder come and go together,
// like the frames of a figure; others stay.
class Sprite : public Asset
{
public:
    // Pictures of the interface are painted at three times the size of the reference screen, which is what a desktop
    // shows; those of rooms say their own.
    static constexpr float DefaultPixelsPerUnit = 3;

    // The whole texture.
    explicit Sprite(Ref<class Texture> texture, float pixelsPerUnit = DefaultPixelsPerUnit);
    // From pixels. None for an empty picture.
    static Ref<Sprite> From(const Picture& picture, float pixelsPerUnit = DefaultPixelsPerUnit);
    // For plain coloured areas.
    static Ref<Sprite> White();
    static Ref<Object> Open(const std::string& path);

    Ref<class Texture> Texture;
    Rect Uv{0, 0, 1, 1};   // in the texture; V runs downwards
    Rect Held{0, 0, 1, 1}; // what the texture holds of the picture, in parts from the lower left; the rest is transparent
    Vec2 Size;             // in units, of the whole picture
    Vec2 Pivot{0.5f, 0.5f};
    struct Border Border; // of a nine-slice
};
