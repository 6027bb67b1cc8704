/*
 * Fits the topmost canvases to the window and their cameras, and lets canvases, groups and masks
 * change the CanvasState of what lies below them. A canvas enters the shared list when it is
 * enabled and leaves it when it is disabled; the list holds plain pointers, so that pairing must
 * be kept. A fit sets the height the camera sees, the size of the canvas and its place in front of
 * the camera.
 */
#include "engine/ui/Canvas.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingLayers.h"
#include "engine/draw/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/GlyphAtlas.h"

#include <algorithm>

REGISTER_CLASS(Canvas);
REGISTER_CLASS(CanvasGroup);
REGISTER_CLASS(Mask);

namespace {

std::vector<Canvas*> running;

// The upright rectangle around a rectangle of the canvas, in the world.
Rect WorldBounds(const RectTransform& place)
{
    Rect local = place.LocalRect();
    const Affine& pose = place.Pose();
    Vec2 center = pose.Point(Vec3(local.Center())).Flat();
    // Each axis collects the share of both sides that falls on it. A rectangle of 4 by 2 turned by
    // 90 degrees has Right (0, 1) and Up (-1, 0), which gives a width of 2 and a height of 4.
    float width = std::abs(pose.Right.X) * local.Width + std::abs(pose.Up.X) * local.Height;
    float height = std::abs(pose.Right.Y) * local.Width + std::abs(pose.Up.Y) * local.Height;
    return {center.X - width / 2, center.Y - height / 2, width, height};
}

Rect Common(Rect a, Rect b)
{
    float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
    // Rectangles that don't meet give a width or height of 0 instead of a negative one, and
    // Graphic::Draw leaves out what has such a clip.
    return {x, y, std::max(std::min(a.Right(), b.Right()) - x, 0.0f), std::max(std::min(a.Top(), b.Top()) - y, 0.0f)};
}

Vec2 PixelsPerUnit()
{
    return {static_cast<float>(Window::Width()) / Canvas::Reference.X,
            static_cast<float>(Window::Height()) / Canvas::Reference.Y};
}

Vec2 ScreenIn(float pixelsPerUnit)
{
    return {static_cast<float>(Window::Width()) / pixelsPerUnit, static_cast<float>(Window::Height()) / pixelsPerUnit};
}

} // namespace

Canvas::Canvas() : SortingLayer(SortingLayers::Find("UI")) {}

void Canvas::SetSortingLayer(std::string_view name) { SortingLayer = SortingLayers::Find(name); }

Vec2 Canvas::ScreenSize()
{
    auto [byWidth, byHeight] = PixelsPerUnit();
    // The smaller scale keeps the whole reference in sight. A window of 1280 by 960 has 2 pixels
    // per unit by width and 2.67 by height; 2 is taken, and the screen is 640 by 480 units.
    return ScreenIn(std::min(byWidth, byHeight));
}

Ref<Camera> Canvas::ShownBy() const
{
    for (auto object = Owner(); object; object = object->Parent())
        if (auto canvas = object->Get<Canvas>())
            if (auto camera = canvas->Camera.Lock())
                return camera;
    return nullptr;
}

void Canvas::FitAll()
{
    // Only between two frames: glyphs are drawn anew.
    GlyphAtlas::Instance().SetPixelsPerUnit(static_cast<float>(Window::Height()) / ScreenSize().Y);
    for (auto* canvas : running)
        canvas->Fit();
}

void Canvas::Fit()
{
    auto camera = Camera.Lock();
    auto place = Owner()->Rect();
    auto parent = Owner()->Parent();
    if (!camera || !place || (parent && parent->GetInParents<Canvas>()))
        return;
    Vec2 size = ScreenSize();
    if (MatchWidthOrHeight) {
        auto [byWidth, byHeight] = PixelsPerUnit();
        // A weighted geometric mean of both scales. At 0.5 the scales 2 and 2.67 give about 2.31,
        // so a window of 1280 by 960 shows some 554 by 416 units and cuts off part of the
        // reference width.
        size = ScreenIn(std::pow(byWidth, 1 - *MatchWidthOrHeight) * std::pow(byHeight, *MatchWidthOrHeight));
    }
    camera->OrthographicSize = size.Y / 2;
    place->SetSize(size);
    Vec3 at = camera->Trans()->Position() + Vec3(0, 0, PlaneDistance);
    if (place->Position() != at)
        place->SetPosition(at);
}

// Parts run from the root downwards, so masks above this canvas lose their hold here, while those
// below it still clip. Alpha and the two flags pass through unchanged.
void Canvas::Change(CanvasState& state) const
{
    // A list that opens over others may stand out of the view that it belongs to.
    state.Clip = Everywhere;
    state.Canvas = this;
}

void Canvas::OnEnabled()
{
    running.push_back(this);
    Fit();
}

void Canvas::OnDisabled() { std::erase(running, this); }

void Canvas::Describe(Fields& f)
{
    CanvasPart::Describe(f);
    f("Camera", Camera);
    f("PlaneDistance", PlaneDistance);
    // The layer travels by its name: the present one is offered first, and what reading leaves in
    // the string is turned back into a number.
    std::string layer(SortingLayers::Name(SortingLayer));
    f("SortingLayer", layer);
    if (f.IsReading())
        SetSortingLayer(layer);
    f("SortingOrder", SortingOrder);
}

// Nested groups multiply, so 0.5 within 0.5 leaves 0.25. The flags can only be cleared: no group
// gives back what one above it has taken away.
void CanvasGroup::Change(CanvasState& state) const
{
    state.Alpha *= Clamp01(Alpha);
    state.IsInteractable &= IsInteractable;
    state.TakesPointer &= TakesPointer;
}

FIELDS_OF(CanvasGroup, CanvasPart, Alpha, IsInteractable, TakesPointer)

void Mask::Change(CanvasState& state) const
{
    // Nested masks narrow each other. The clip is upright, so a turned mask lets through
    // everything in the rectangle around it.
    if (auto* place = Trans().Raw()->AsRect())
        state.Clip = Common(state.Clip, WorldBounds(*place));
}
