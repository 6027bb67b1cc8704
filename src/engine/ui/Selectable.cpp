/*
 * Turns pointer events into one of four looks for a graphic. The handlers only note whether it is
 * pressed or hovered; OnLate then picks a state from these flags and CanBeUsed, and Show applies
 * it when it differs from the one shown. So several events between two calls of OnLate lead to one
 * change at most.
 */
#include "engine/ui/Selectable.h"

#include "engine/data/Fields.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

void Selectable::SetInteractable(bool interactable) { _interactable = interactable; }

bool Selectable::CanBeUsed() const { return IsRunning() && _interactable && _place.StateOf(*this).IsInteractable; }

void Selectable::OnPointerDown(const PointerEvent&) { _isPressed = true; }

void Selectable::OnPointerUp(const PointerEvent&) { _isPressed = false; }

void Selectable::OnPointerEnter(const PointerEvent&) { _isHovered = true; }

void Selectable::OnPointerExit(const PointerEvent&) { _isHovered = false; }

void Selectable::OnCreated()
{
    if (!TargetGraphic)
        TargetGraphic = Owner()->Get<Graphic>();
}

void Selectable::OnEnabled() { _isHovered = _isPressed = false; }

// Goes through Show, so that a scale applied for a press is taken back as well.
void Selectable::OnDisabled() { Show(EState::Normal); }

void Selectable::OnLate()
{
    // Fingers don't hover.
    bool isHovered = _isHovered && Input::HasMouse();
    // The first that holds wins: being disabled hides a press, and a press hides hovering.
    Show(!CanBeUsed() ? EState::Disabled : _isPressed ? EState::Pressed : isHovered ? EState::Hover : EState::Normal);
}

void Selectable::Show(EState state)
{
    if (state == _shown)
        return;
    auto before = std::exchange(_shown, state);
    auto graphic = TargetGraphic.Lock();
    if (!graphic)
        return;
    // Indexed by EState, as are the sprites below, so the order must match the enum.
    const Color tints[] = {{}, HoverTint, PressedTint, DisabledTint};
    switch (Transition) {
    case ETransition::None: break;
    case ETransition::Tint: graphic->Tint = tints[static_cast<int>(state)]; break;
    case ETransition::SpriteSwap: {
        const Ref<Sprite> sprites[] = {nullptr, HoverSprite, PressedSprite, DisabledSprite};
        auto& sprite = sprites[static_cast<int>(state)];
        if (auto image = Cast<Image>(graphic))
            image->SetOverrideSprite(sprite);
        // A state with a sprite also clears the tint that one without a sprite may have left.
        graphic->Tint = sprite ? Color{} : tints[static_cast<int>(state)];
        break;
    }
    // Entering Pressed multiplies by 0.94 and leaving it by 1 / 0.94, which restores the size.
    // PressedScale must therefore not be 0, nor change during a press.
    case ETransition::Scale: {
        // Multiplied, because others may size it as well.
        float change = state == EState::Pressed ? PressedScale : before == EState::Pressed ? 1 / PressedScale : 1;
        graphic->Trans()->SetLocalScale(graphic->Trans()->LocalScale() * change);
        break;
    }
    }
}

void Selectable::Describe(Fields& f)
{
    Component::Describe(f);
    f("Transition", Transition);
    f("TargetGraphic", TargetGraphic);
    f("HoverTint", HoverTint);
    f("PressedTint", PressedTint);
    f("DisabledTint", DisabledTint);
    f("HoverSprite", HoverSprite);
    f("PressedSprite", PressedSprite);
    f("DisabledSprite", DisabledSprite);
    f("PressedScale", PressedScale);
    f("Interactable", _interactable);
}
