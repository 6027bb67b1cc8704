/*
 * Draws what lies on a canvas and tells whether a point hits it. Draw joins colour, alpha, clip
 * and sorting into one drawing and passes it to AddTo, where the subclass supplies the mesh.
 * Running graphics stand in a shared list of plain pointers, so an override of OnEnabled or
 * OnDisabled must call the one here.
 */
#include "engine/ui/Graphic.h"

#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace {

std::vector<Graphic*> running;

// Takes the object's own scale back and puts another in its place. What has no size stays without.
Affine Rescaled(const RectTransform& place, float scale)
{
    const Vec3 own = place.LocalScale();
    const float x = own.X != 0 ? scale / own.X : 0, y = own.Y != 0 ? scale / own.Y : 0;
    const Vec2 middle = place.LocalRect().Center();
    // Keeps the middle in place. With an own scale of 2 and a wanted one of 1, x is 0.5; a middle
    // at 10 gets the origin 5, and 10 * 0.5 + 5 is 10 again.
    return {.Right = {x, 0}, .Up = {0, y}, .Origin = {middle.X * (1 - x), middle.Y * (1 - y)}};
}

} // namespace

const std::vector<Graphic*>& Graphic::Running() { return running; }

void Graphic::OnEnabled()
{
    running.push_back(this);
    // Taken anew whenever it is enabled, so the wait starts over for a graphic that was hidden in
    // between.
    _seenFrom = Pointer::SeenFrom();
}

bool Graphic::IsSeen() const { return Pointer::Now() >= _seenFrom; }

void Graphic::OnDisabled() { std::erase(running, this); }

void Graphic::SetNativeSize()
{
    float width = PreferredWidth();
    // A width of 0 means that there is no preference, and the size stays as it is. The height is
    // asked for with the width, as a subclass may derive it from that.
    if (width > 0)
        Rect()->SetSize({width, PreferredHeight(width)});
}

Ref<RectTransform> Graphic::Rect() const { return Owner()->Rect(); }

bool Graphic::IsHitBy(Vec3 point) const
{
    auto* place = Trans().Raw()->AsRect();
    return TakesPointer && place && place->ContainsWorld(point);
}

void Graphic::Draw(Batch& batch)
{
    auto* place = Trans().Raw()->AsRect();
    if (!place)
        return;
    auto state = State();
    auto drawing = Begin({});
    drawing.Tint = Color * Tint;
    drawing.Tint.A *= state.Alpha;
    // Leaving before AddTo spares the subclass its mesh while nothing would be seen.
    if (drawing.Tint.A <= 0 || state.Clip.Width <= 0 || state.Clip.Height <= 0)
        return;
    drawing.Clip = state.Clip;
    if (state.Canvas) {
        drawing.SortingLayer = state.Canvas->SortingLayer;
        drawing.Order = state.Canvas->SortingOrder;
    }
    if (FixedScale != 0)
        drawing.Place = drawing.Place * Rescaled(*place, FixedScale);
    AddTo(batch, drawing, place->LocalRect());
}

FIELDS_OF(Graphic, Renderer, Color, TakesPointer)
