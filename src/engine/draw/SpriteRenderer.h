#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

enum class EDrawMode { Simple, Sliced, Tiled };
BOOST_DESCRIBE_ENUM(EDrawMode, Simple, Sliced, Tiled)

// A picture in the world, its pivot on the object's place. Change any field at any time.
class SpriteRenderer : public Renderer
{
public:
    Ref<class Sprite> Sprite; // none: nothing to see
    struct Color Color;
    bool FlipX = false, FlipY = false;
    EDrawMode DrawMode = EDrawMode::Simple;
    Vec2 Size{1, 1}; // in units, unless the mode is simple

    void Draw(Batch& batch) override;
    void Describe(Fields& f) override;

private:
    // What the mesh was built from.
    struct Shape
    {
        const class Sprite* Sprite = nullptr;
        EDrawMode Mode = EDrawMode::Simple;
        bool FlipX = false, FlipY = false;
        Vec2 Size, Offset;

        friend bool operator==(const Shape&, const Shape&) = default;
    };
    void Build(const Shape& shape);

    Shape _shape;
    Ref<class Sprite> _drawn; // keeps the sprite of the mesh alive, so that no other can take its address
    Mesh _mesh;
};
