/*
 * Makes a mesh from a sprite, or from a white area without one, to fill the rectangle of the
 * object. The mesh is kept together with the Shape it was built from, and AddTo builds it again
 * when one of these values differs. Colour, alpha and clip aren't among them, so fading needs no
 * new mesh.
 */
#include "engine/ui/Image.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(Image);

namespace {

// The largest place of these proportions in the middle of another.
Rect Fitted(Rect place, Vec2 size)
{
    if (size.X <= 0 || size.Y <= 0)
        return place;
    // The smaller factor fits both ways. A picture of 100 by 50 in a place of 200 by 200 gets the
    // smaller of 2 and 4, becomes 200 by 100 and leaves 50 free above and below. Sizes of 0 were
    // sent back before, as they can't be divided by.
    float scale = std::min(place.Width / size.X, place.Height / size.Y);
    Vec2 fitted = size * scale;
    return {place.Center().X - fitted.X / 2, place.Center().Y - fitted.Y / 2, fitted.X, fitted.Y};
}

} // namespace

void Image::SetSprite(const Ref<class Sprite>& sprite)
{
    if (sprite == _sprite)
        return;
    // The next picture of an animation changes no layout.
    const bool isSameSize = sprite && _sprite && sprite->Size == _sprite->Size;
    _sprite = sprite;
    // Also reached when a picture comes or goes, since isSameSize needs both the old and the new
    // one.
    if (!isSameSize)
        Layout::Change();
}

// Goes by its own sprite, not by the one shown, so an override leaves the layout alone.
float Image::PreferredWidth() const { return _sprite ? _sprite->Size.X : 0; }

float Image::PreferredHeight(float) const { return _sprite ? _sprite->Size.Y : 0; }

void Image::Build(const Shape& shape)
{
    _shape = shape;
    _mesh.clear();
    if (!shape.Sprite)
        return Meshes::AddFilled(_mesh, *Sprite::White(), shape.Place, shape.Fill,
                                 shape.Type == EImage::Filled ? shape.Amount : 1);
    auto& sprite = *shape.Sprite;
    bool isSliced = shape.Type == EImage::Sliced || (shape.Type == EImage::Auto && !sprite.Border.IsEmpty());
    // The order decides. An offset comes before Filled and Sliced, so a scrolling picture is shown
    // whole, without regard to its borders or FillAmount.
    if (shape.Type == EImage::Tiled)
        Meshes::AddTiled(_mesh, sprite, shape.Place, {}, shape.Offset);
    else if (shape.Offset != Vec2{}) // a picture that scrolls is one tile of itself
        Meshes::AddTiled(_mesh, sprite, shape.Place, {}, shape.Offset, shape.Place.Size());
    else if (shape.Type == EImage::Filled)
        Meshes::AddFilled(_mesh, sprite, shape.Place, shape.Fill, shape.Amount);
    else if (isSliced)
        Meshes::AddSliced(_mesh, sprite, shape.Place);
    else
        Meshes::AddSprite(_mesh, sprite, shape.Place);
}

void Image::AddTo(Batch& batch, Drawing drawing, struct Rect place)
{
    auto& sprite = ShownSprite();
    if (KeepsRatio && sprite)
        place = Fitted(place, sprite->Size);
    Vec2 offset = Material ? Material->Offset : Vec2{};
    // Place is compared after fitting, as that is what the mesh was built for. The test for an
    // empty mesh matters to a new image, whose values may equal those of a default Shape.
    if (_mesh.empty() || _shape.Sprite != sprite || _shape.Place != place || _shape.Type != Type || _shape.Fill != Fill ||
        _shape.Amount != FillAmount || _shape.Offset != offset)
        Build({sprite, place, Type, Fill, FillAmount, offset});
    drawing.Mesh = _mesh;
    // Has to choose white in the same case as Build, or the mesh would be laid out for another
    // sprite than the texture belongs to.
    drawing.Texture = (sprite ? sprite : Sprite::White())->Texture.Raw();
    batch.Add(drawing);
}

void Image::Describe(Fields& f)
{
    Graphic::Describe(f);
    f("Sprite", _sprite);
    f("Type", Type);
    f("Fill", Fill);
    f("FillAmount", FillAmount);
    f("KeepsRatio", KeepsRatio);
}
