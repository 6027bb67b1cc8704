/*
 * Keeps a mesh for its sprite and hands it to the batch at each Draw. The mesh is built again when
 * something that shapes it differs from last time; texture and tint are set at each call, so a new
 * Color costs no rebuild.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(SpriteRenderer);

void SpriteRenderer::Build(const Shape& shape)
{
    _shape = shape;
    _drawn = Sprite;
    _mesh.clear();
    auto& sprite = *Sprite;
    Vec2 size = shape.Mode == EDrawMode::Simple ? sprite.Size : shape.Size;
    Rect place{-sprite.Pivot.X * size.X, -sprite.Pivot.Y * size.Y, size.X, size.Y};
    // A simple picture that scrolls is one tile of itself.
    if (shape.Mode == EDrawMode::Tiled || shape.Offset != Vec2{})
        Meshes::AddTiled(_mesh, sprite, place, {}, shape.Offset);
    else if (shape.Mode == EDrawMode::Sliced)
        Meshes::AddSliced(_mesh, sprite, place);
    else
        Meshes::AddSprite(_mesh, sprite, place);
    // The pivot lies at 0, so a changed sign mirrors the picture around it.
    for (auto& corner : _mesh) {
        corner.At.X *= shape.FlipX ? -1.0f : 1.0f;
        corner.At.Y *= shape.FlipY ? -1.0f : 1.0f;
    }
}

void SpriteRenderer::Draw(Batch& batch)
{
    if (!Sprite)
        return;
    Shape shape{Sprite.Raw(), DrawMode, FlipX, FlipY, Size, Material ? Material->Offset : Vec2{}};
    // A fresh _shape has no sprite, so the first sprite builds the mesh.
    if (shape != _shape)
        Build(shape);
    auto drawing = Begin(_mesh);
    drawing.Texture = Sprite->Texture.Raw();
    drawing.Tint = Color;
    batch.Add(drawing);
}

FIELDS_OF(SpriteRenderer, Renderer, Sprite, Color, FlipX, FlipY, DrawMode, Size)
