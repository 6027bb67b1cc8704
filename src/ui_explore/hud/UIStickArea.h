#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerListener.h"

// Where the left thumb lies: the stick comes to it.
class UIStickArea final : public Component, public PressListener, public DragListener
{
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnFrame() override;
};
