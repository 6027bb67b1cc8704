#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerListener.h"

#include <optional>

// Where the left thumb lies: the stick comes to it, and goes back to its corner.
class UIStickArea final : public Component, public PressListener, public DragListener
{
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnFrame() override;

private:
    std::optional<Vec2> _corner; // while the stick is away from it
    int64_t _thumb = 0;          // the finger that it has come to; others that stray there don't turn him round
};

// On a button beside the stick: a thumb that slips there means the button, and pushes nobody.
class UIStickButton final : public Component, public DragListener
{
public:
    void OnDrag(const PointerEvent&) override {}
};
