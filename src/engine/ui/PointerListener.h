#pragma once

#include "engine/base/Object.h"
#include "engine/base/Vectors.h"

#include <cstdint>

class Camera;
class SceneObject;

struct PointerEvent
{
    int64_t Touch = 0; // tells fingers apart
    Vec2 Position{};   // pixels from the lower left corner, as all of these
    Vec2 Delta{};
    Vec2 PressPosition{};
    Vec3 World{};                // the same place on the canvas that was pressed
    Weak<SceneObject> Target{};  // the topmost object there when it was pressed
    Weak<class Camera> Camera{}; // that shows it
};

// A component that a finger or the mouse acts on implements one of these beside Component. The object that was touched is
// asked first, then those above it; all listeners of the nearest object that has any are told.

class PressListener
{
public:
    virtual ~PressListener() = default;
    virtual void OnPointerDown(const PointerEvent& event) {}
    // Also when the press became a drag of something else, and when the object is switched off meanwhile.
    virtual void OnPointerUp(const PointerEvent& event) {}
    // Pressed and let go on it.
    virtual void OnPointerClick(const PointerEvent& event) {}
};

class DragListener
{
public:
    virtual ~DragListener() = default;
    virtual void OnBeginDrag(const PointerEvent& event) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent& event) {}
};

class HoverListener
{
public:
    virtual ~HoverListener() = default;
    virtual void OnPointerEnter(const PointerEvent& event) {}
    virtual void OnPointerExit(const PointerEvent& event) {}
};

class WheelListener
{
public:
    virtual ~WheelListener() = default;
    virtual void OnWheel(Vec2 lines) = 0;
};
