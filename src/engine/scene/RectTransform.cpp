/*
 * Places a rectangle relative to its parent's rectangle. Size and position are derived from
 * anchors, pivot and deltas whenever they are asked for, going up through the parents where
 * needed. Setters change these fields and call Moved; those that can alter the size also raise a
 * counter shared by all rectangles.
 */
#include "engine/scene/RectTransform.h"

#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"

namespace {

uint64_t resizes = 0;

} // namespace

uint64_t RectTransform::Resizes() { return resizes; }

void RectTransform::SetAnchors(Vec2 min, Vec2 max)
{
    // Setting the same values again must not raise the counter, or layouts would look again for
    // nothing.
    if (min == _anchorMin && max == _anchorMax)
        return;
    ++resizes;
    _anchorMin = min;
    _anchorMax = max;
    Moved();
}

void RectTransform::SetPivot(Vec2 pivot)
{
    // The pivot has no part in Size, so the counter stays.
    _pivot = pivot;
    Moved();
}

void RectTransform::SetAnchoredPosition(Vec2 position)
{
    if (position == _anchoredPosition)
        return;
    _anchoredPosition = position;
    Moved();
}

void RectTransform::SetSizeDelta(Vec2 delta)
{
    if (delta == _sizeDelta)
        return;
    ++resizes;
    _sizeDelta = delta;
    Moved();
}

// Below an object that is no rectangle, anchors have nothing to hang on but its origin.
Rect RectTransform::ParentRect() const
{
    auto* parent = const_cast<Transform*>(Parent());
    auto* rect = parent ? parent->AsRect() : nullptr;
    return rect ? rect->LocalRect() : Rect{};
}

Vec2 RectTransform::Size() const
{
    // With both anchors in one point the parent's size does not matter and need not be looked up.
    if (_anchorMin == _anchorMax)
        return _sizeDelta;
    // In a parent 800 wide, anchors at 0.25 and 0.75 span 400; a delta of -20 leaves 380.
    return ParentRect().Size() * (_anchorMax - _anchorMin) + _sizeDelta;
}

// Size without the delta is the span of the anchors, so the new delta is what is missing from it:
// 380 wanted over 400 gives -20.
void RectTransform::SetSize(Vec2 size) { SetSizeDelta(size - (Size() - _sizeDelta)); }

void RectTransform::Stretch(float left, float bottom, float right, float top)
{
    ++resizes;
    _anchorMin = {0, 0};
    _anchorMax = {1, 1};
    _sizeDelta = {-left - right, -bottom - top};
    // The pivot sits at its fraction between the margins: left 10 and right 30 with a pivot of 0.5
    // move it by 5 - 15 = -10.
    _anchoredPosition = Vec2{left, bottom} * (Vec2{1, 1} - _pivot) - Vec2{right, top} * _pivot;
    Moved();
}

Rect RectTransform::LocalRect() const
{
    Vec2 size = Size();
    return {-_pivot.X * size.X, -_pivot.Y * size.Y, size.X, size.Y};
}

// In the parent's coordinates: the anchors' rectangle, at the pivot's fraction.
Vec2 RectTransform::AnchorPoint() const
{
    Rect parent = ParentRect();
    return Vec2{parent.X, parent.Y} + parent.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

Vec3 RectTransform::LocalPosition() const { return Vec3(AnchorPoint() + _anchoredPosition, _position.Z); }

void RectTransform::SetLocalPosition(Vec3 position)
{
    _position.Z = position.Z;
    // The reverse of LocalPosition: the anchors stay and the offset from them takes up the change.
    _anchoredPosition = position.Flat() - AnchorPoint();
    Moved();
}

void RectTransform::Describe(Fields& f)
{
    Transform::Describe(f);
    f("AnchorMin", _anchorMin);
    f("AnchorMax", _anchorMax);
    f("Pivot", _pivot);
    f("At", _anchoredPosition);
    f("Size", _sizeDelta);
    if (!f.IsReading())
        return;
    // Marks a short form that was not given, since 0 is a valid corner and a valid margin.
    constexpr float unset = -1e9f;
    Vec2 corner{unset, 0};
    f("Corner", corner, Authored);
    if (corner.X != unset)
        _anchorMin = _anchorMax = _pivot = corner;
    Rect margins{unset, 0, 0, 0};
    f("Stretch", margins, Authored);
    // Comes after the corner because it uses the pivot, and it replaces anchors, size and
    // position. The rectangle merely carries four numbers here: Width is the right margin and
    // Height the top one.
    if (margins.X != unset)
        Stretch(margins.X, margins.Y, margins.Width, margins.Height);
    // Reading writes the fields past the setters, so the change is announced here.
    ++resizes;
    Moved();
}
