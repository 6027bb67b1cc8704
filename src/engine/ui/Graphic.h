#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/CanvasPart.h"

// Something to see on the canvas, in the rectangle of its object. Its canvas tells layer and order; without one it is
// drawn like any other renderer.
class Graphic : public Renderer
{
public:
    struct Color Color;
    struct Color Tint;        // what a button makes of its state; multiplied with the colour
    bool TakesPointer = true; // touches stop here, also where it is transparent
    float FixedScale = 0;     // shown at this scale around its middle, whatever that of its object; 0: as it is

    float Alpha() const { return Color.A; }
    void SetAlpha(float alpha) { Color.A = alpha; }

    // What a layout gives it if it can.
    virtual float PreferredWidth() const { return 0; }
    virtual float PreferredHeight(float width) const { return 0; }
    void SetNativeSize();

    // Since it came the player had the time to see it.
    bool IsSeen() const;

    CanvasState State() const { return _place.StateOf(*this); }
    const class Canvas* Canvas() const { return _place.CanvasOf(*this); }
    // A point of the world, on the plane of the canvas.
    virtual bool IsHitBy(Vec3 point) const;
    Ref<RectTransform> Rect() const;

    // All that run, in no order.
    static const std::vector<Graphic*>& Running();

    void Draw(Batch& batch) final;
    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

protected:
    // Fills in mesh and texture, and adds it.
    virtual void AddTo(Batch& batch, Drawing drawing, struct Rect place) = 0;

private:
    CanvasPlace _place;
    double _seenFrom = 0;
};
