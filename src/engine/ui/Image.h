#pragma once

#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

// By itself a picture with borders is sliced, any other one stretched.
enum class EImage { Auto, Simple, Sliced, Tiled, Filled };
BOOST_DESCRIBE_ENUM(EImage, Auto, Simple, Sliced, Tiled, Filled)

// A picture, or a plain coloured area without one.
class Image : public Graphic
{
public:
    EImage Type = EImage::Auto;
    EFill Fill = EFill::Horizontal; // of a filled one: which way it grows
    float FillAmount = 1;
    bool KeepsRatio = false; // fits the picture into the rectangle instead of stretching it

    Ref<class Sprite> Sprite() const { return _sprite; }
    void SetSprite(const Ref<class Sprite>& sprite);
    // Shown instead of its own for a while, as by a button that is pressed; none ends it.
    void SetOverrideSprite(const Ref<class Sprite>& sprite) { _override = sprite; }
    const Ref<class Sprite>& ShownSprite() const { return _override ? _override : _sprite; }

    float PreferredWidth() const override;
    float PreferredHeight(float width) const override;
    void Describe(Fields& f) override;

protected:
    void AddTo(Batch& batch, Drawing drawing, struct Rect place) override;

private:
    // What the mesh was built from.
    struct Shape
    {
        Ref<class Sprite> Sprite;
        struct Rect Place;
        EImage Type = EImage::Auto;
        EFill Fill = EFill::Horizontal;
        float Amount = 1;
        Vec2 Offset;

        friend bool operator==(const Shape&, const Shape&) = default;
    };
    void Build(const Shape& shape);

    Ref<class Sprite> _sprite, _override;
    Shape _shape;
    Mesh _mesh;
};
