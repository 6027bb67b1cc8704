#pragma once

#include "engine/data/Operations.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerListener.h"

enum class ETransition { None, Tint, SpriteSwap, Scale };
BOOST_DESCRIBE_ENUM(ETransition, None, Tint, SpriteSwap, Scale)

// What the player can use, and how it shows that it is used. A state without a sprite of its own is tinted.
class Selectable : public Component, public PressListener, public HoverListener
{
public:
    ETransition Transition = ETransition::Tint;
    // What changes; by itself the graphic of its object.
    Weak<Graphic> TargetGraphic;
    Color HoverTint{1.08f, 1.08f, 1.08f, 1}, PressedTint{0.78f, 0.78f, 0.78f, 1}, DisabledTint{0.6f, 0.6f, 0.6f, 0.6f};
    Ref<Sprite> HoverSprite, PressedSprite, DisabledSprite;
    float PressedScale = 0.94f;

    // Its own switch, and whether the groups above let it be used, too. A component that is not enabled can't be used
    // either, but looks the same as ever.
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool CanBeUsed() const;

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    enum class EState { Normal, Hover, Pressed, Disabled };
    void Show(EState state);

    CanvasPlace _place;
    bool _interactable = true, _isHovered = false, _isPressed = false;
    EState _shown = EState::Normal;
};
