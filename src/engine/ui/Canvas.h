#pragma once

#include "engine/ui/CanvasPart.h"

#include <optional>

class Camera;

// What is shown on it lies in front of the world. Every panel has its own, so that panels cover each other by their
// sorting order; within one, later objects cover earlier ones.
//
// The topmost one with a camera fills the screen. One unit is one unit of the world, and the reference screen of 640 by
// 360 is always whole: wider and higher screens show more on two sides. Anchor to the edges what belongs there.
class Canvas : public CanvasPart
{
public:
    static constexpr Vec2 Reference{640, 360};
    // The whole screen in units.
    static Vec2 ScreenSize();

    Weak<class Camera> Camera; // none: that of the canvas above
    float PlaneDistance = 100; // in front of the camera
    int SortingLayer;          // see SortingLayers.h
    int SortingOrder = 0;
    // Fits the reference screen by its width (0), by its height (1) or by something between them, even if a part of it is
    // cut off then.
    std::optional<float> MatchWidthOrHeight;

    Canvas();
    void SetSortingLayer(std::string_view name);
    // Its own camera, or that of the nearest canvas above which has one.
    Ref<class Camera> ShownBy() const;

    // Fits all that fill the screen to its size; the frame calls it.
    static void FitAll();

    void Change(CanvasState& state) const override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

private:
    void Fit();
};

// Fades everything below it, or takes it out of reach.
class CanvasGroup : public CanvasPart
{
public:
    float Alpha = 1;
    bool IsInteractable = true; // buttons and all others below can be used
    bool TakesPointer = true;   // what is below can be touched; else touches go through

    void Change(CanvasState& state) const override;
    void Describe(Fields& f) override;
};

// Shows only what lies within its rectangle.
class Mask : public CanvasPart
{
public:
    void Change(CanvasState& state) const override;
};
