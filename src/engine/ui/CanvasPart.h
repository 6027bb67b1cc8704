#pragma once

#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"

class Canvas;

// What holds for a place on the canvas.
struct CanvasState
{
    const class Canvas* Canvas = nullptr; // the nearest one
    Rect Clip = Everywhere;               // in the world
    float Alpha = 1;
    bool IsInteractable = true;
    bool TakesPointer = true;
};

// A component that counts for its own object and everything below: Canvas, CanvasGroup, Mask.
class CanvasPart : public Component
{
public:
    CanvasPart* AsCanvasPart() final { return this; }
    // From the root of the tree downwards, each changes what those above it made.
    virtual void Change(CanvasState& state) const = 0;
};

// Tells a component what holds where it is. The way up is remembered until the tree changes.
class CanvasPlace
{
public:
    CanvasState StateOf(const Component& component) const;
    const class Canvas* CanvasOf(const Component& component) const;

private:
    void Refresh(const Component& component) const;

    mutable std::vector<const CanvasPart*> _parts; // the nearest first
    mutable const class Canvas* _canvas = nullptr;
    mutable uint64_t _version = 0;
};
