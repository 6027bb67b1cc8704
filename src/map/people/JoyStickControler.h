#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerListener.h"

// The stick that moves the hero. It stands on the stick's base, and the knob is the child "Image_Stick". The keyboard
// moves the same knob.
class JoyStickControler final : public Component, public DragListener
{
public:
    Weak<RectTransform> Content; // the knob

    // Where it leans, along each axis -1, 0 or 1. The hero asks in every frame in which the player may move him.
    Vec2 Lean();
    // The knob goes back to the middle.
    void RestAreaVaule();

    // Whoever takes the touches in its place may call these.
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

    void Describe(Fields& f) override;

private:
    void MoveKnob(Vec2 to);
    void FollowKeys();
    Vec2 ReadKnob() const;

    float _answerDIstance = 2; // units that the knob has to leave the middle
    bool _isHeldByKeys = false;
    // On a slow machine a push may be over before anybody asks: it counts for the frame that it came in.
    Vec2 _push;
    uint64_t _pushedIn = 0;
};
