#pragma once

#include "engine/scene/Transform.h"

// A rectangle on the canvas. Its corners hang on the parent's rectangle: Anchors are fractions of it (0, 0 is the lower
// left), SizeDelta is what the rectangle is larger than the space between them, AnchoredPosition leads from the anchors
// to the pivot.
//
// Templates write "AnchorMin", "AnchorMax", "Pivot", "At" and "Size", and have two short forms: "Corner": [1, 1] puts
// anchors and pivot into the upper right corner (or the middle of an edge), "Stretch": [left, bottom, right, top] fills the
// parent but for these distances.
class RectTransform : public Transform
{
public:
    Vec2 AnchorMin() const { return _anchorMin; }
    Vec2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot);
    Vec2 AnchoredPosition() const { return _anchoredPosition; }
    void SetAnchoredPosition(Vec2 position);
    Vec2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vec2 delta);

    Vec2 Size() const;
    float Width() const { return Size().X; }
    float Height() const { return Size().Y; }
    // Keeps the anchors and changes the delta.
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }
    // Fills the parent but for these distances.
    void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);

    // In its own coordinates, whose origin is the pivot.
    Rect LocalRect() const;
    Vec3 WorldCenter() const { return ToWorld(Vec3(LocalRect().Center())); }
    bool ContainsWorld(Vec3 point) const { return LocalRect().Contains(ToLocal(point).Flat()); }

    Vec3 LocalPosition() const override;
    void SetLocalPosition(Vec3 position) override;
    RectTransform* AsRect() override { return this; }

    // Grows whenever a rectangle changes its size or anchors: layouts look only then.
    static uint64_t Resizes();

    void Describe(Fields& f) override;

private:
    Rect ParentRect() const;
    Vec2 AnchorPoint() const;

    Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f}, _anchoredPosition, _sizeDelta{100, 100};
};
