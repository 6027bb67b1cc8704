/*
 * Adjusts sizes, scales and positions to the window's shape, the notch setting and the chosen size
 * of the controls. Some components do it once when they start or are enabled; those with OnLate
 * work it out again on each such call, so they follow a change without being told. The notch is
 * handled by an event of the settings panel, and KeepWithin is a plain function that callers use
 * when they place a box.
 */
#include "ui/widgets/ScreenFit.h"

#include "core/config/BattleConfig.h"
#include "engine/data/Classes.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "ui/settings/UIGameSetPanel.h"

REGISTER_CLASS(UIScreenAdaptation);
REGISTER_CLASS(UIScreenRatioAdjust);
REGISTER_CLASS(CustomCanvasScaler);
REGISTER_CLASS(UIAutoFrontSize);
REGISTER_CLASS(UIAutoAdjustSize);
REGISTER_CLASS(FrontAutoSize);
REGISTER_CLASS(GraphicScaler);
REGISTER_CLASS(UIFrozenRotation);
REGISTER_CLASS(UIConfirmBlock);

namespace {

constexpr float SmallType = 10;

float ScreenRatio() { return static_cast<float>(Window::Width()) / static_cast<float>(Window::Height()); }

// Without a stored setting this is the upper end of the range.
float Chosen(Vec2 range) { return Lerp(range.X, range.Y, Preferences::GetFloat("MapPanelSize", 1)); }

} // namespace

void KeepWithin(const Ref<RectTransform>& box, const Ref<RectTransform>& room, float margin)
{
    // The box may have new content; its rectangle is measured only after the layout has caught up.
    Layout::Rebuild(box->Owner());
    const Rect outer = room->LocalRect(), inner = box->LocalRect();
    const Vec3 corner = room->ToLocal(box->ToWorld({inner.X, inner.Y}));
    auto inside = [margin](float from, float size, float start, float length) {
        // In a room from 0 to 100 with margin 4, a box of 30 at 80 moves to 66. A box too large
        // for the room keeps its start at 4 and sticks out at the far end, because the outer max
        // wins.
        return std::max(std::min(from, start + length - margin - size), start + margin);
    };
    const Vec3 moved{inside(corner.X, inner.Width, outer.X, outer.Width),
                     inside(corner.Y, inner.Height, outer.Y, outer.Height), corner.Z};
    // The shift is taken between two world points, so the scale of the room is accounted for.
    if (moved != corner)
        box->SetPosition(box->Position() + room->ToWorld(moved) - room->ToWorld(corner));
}

void UIScreenAdaptation::OnCreated() { Rect_Self = Owner()->Rect(); }

void UIScreenAdaptation::OnEnabled()
{
    // Applies the present value; the listener added in OnStarted only hears of later changes.
    if (auto panel = UIGameSetPanel::Existing())
        _AdjustNotch(panel->AdaptationValue);
}

void UIScreenAdaptation::OnStarted()
{
    if (!UIGameSetPanel::HasInstance())
        return;
    _listener = UIGameSetPanel::Instance()->SetScreenAdaptation.Add([self = Weak<UIScreenAdaptation>(this)](float value) {
        // The listener holds no strong reference, so the component may be gone when the value
        // changes.
        if (self)
            self->_AdjustNotch(value);
    });
}

void UIScreenAdaptation::OnDestroyed()
{
    if (auto panel = UIGameSetPanel::Existing())
        panel->SetScreenAdaptation.Remove(_listener);
}

void UIScreenAdaptation::_AdjustNotch(float value)
{
    // The setting scales the configured width: 80 at 0.5 would give a delta of -40.
    if (Rect_Self)
        Rect_Self->SetSizeDelta({-BattleConfig::Instance()->ScreenAdaptation * value, 0});
}

void UIScreenRatioAdjust::OnLate()
{
    const float ratio = ScreenRatio();
    // The larger ratio is divided by the smaller one, so the scale doesn't fall below 1: against
    // 16:9, a 4:3 screen gives about 1.33 and a 21:9 screen about 1.31.
    const float scale = AdjustRatio >= ratio ? AdjustRatio / ratio : ratio / AdjustRatio;
    Trans()->SetLocalScale({scale, scale, scale});
}

FIELDS_OF(UIScreenRatioAdjust, Component, AdjustRatio)

void CustomCanvasScaler::OnStarted()
{
    // Decided once at the start; a window resized later keeps this choice.
    if (_canvasScaler)
        _canvasScaler->MatchWidthOrHeight = ScreenRatio() > Canvas::Reference.X / Canvas::Reference.Y ? 1.0f : 0.0f;
}

FIELDS_OF(CustomCanvasScaler, Component, _canvasScaler)

void UIAutoFrontSize::OnCreated() { TextCompent = Owner()->Get<Text>(); }

void UIAutoFrontSize::OnLate()
{
    // Starts from the authored size each time, so the additions don't pile up.
    if (TextCompent)
        TextCompent->SetSize(static_cast<float>(OrginFrontSize) + std::nearbyint(Chosen(SizeRange)));
}

FIELDS_OF(UIAutoFrontSize, Component, OrginFrontSize, SizeRange)

void UIAutoAdjustSize::OnLate()
{
    // With the default range, a setting of 0.5 gives 1 - 0.125 = 0.875. OnEnabled sets _shown to
    // 0, so the scale is written again after the object was hidden.
    const float scale = OrginSize * (1 + Chosen(SizeRange));
    // Only when the player changes it, for buttons shrink under the finger as well.
    if (std::exchange(_shown, scale) != scale)
        Trans()->SetLocalScale({scale, scale, scale});
}

FIELDS_OF(UIAutoAdjustSize, Component, OrginSize, SizeRange)

void FrontAutoSize::OnCreated() { Text_Font = Owner()->Get<Text>(); }

void FrontAutoSize::OnEnabled()
{
    auto rect = Owner()->Rect();
    // Children would shrink along.
    if (!Text_Font || !rect || Text_Font->Size() > SmallType || !Owner()->Children().empty())
        return;
    // The three changes cancel out on the screen: type of 8 at scale 1 becomes 16 at scale 0.5, in
    // a box with twice the delta.
    Text_Font->SetSize(Text_Font->Size() * 2);
    rect->SetSizeDelta(rect->SizeDelta() * 2);
    rect->SetLocalScale(rect->LocalScale() / 2);
}

void GraphicScaler::OnEnabled()
{
    // Scale is read only here, so a new value shows after the next enabling.
    if (auto graphic = Owner()->Get<Graphic>())
        graphic->FixedScale = Scale;
}

void GraphicScaler::OnDisabled()
{
    if (auto graphic = Owner()->Get<Graphic>())
        graphic->FixedScale = 0;
}

FIELDS_OF(GraphicScaler, Component, Scale)

void UIFrozenRotation::OnLate()
{
    auto place = Trans();
    auto parent = Owner()->Parent();
    const Vec3 scale = place->LocalScale();
    // A mirrored parent is answered with a negative scale of its own: -1 times -1 reads the right
    // way round. The parent's scale is read on each call, so a figure may turn at any time.
    const bool isMirrored = parent && parent->Trans()->Scale().X <= 0;
    const float x = isMirrored ? -std::abs(scale.X) : std::abs(scale.X);
    if (x != scale.X)
        place->SetLocalScale({x, scale.Y, scale.Z});
    if (IsFrozenRotation)
        place->SetAngles({});
}

FIELDS_OF(UIFrozenRotation, Component, IsFrozenRotation)
