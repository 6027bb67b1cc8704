/*
 * Gives buttons and bars their extra behaviour: a time to recover, a length that moves to a new
 * value, event steps started by a tap, and dragging. The components do not call one another;
 * templates fill in their fields, and engine callbacks, clicks or the operations registered here
 * drive them. Event steps go to BattleHelper::TriggerOpts together with the hero on the map.
 */
#include "ui/widgets/ButtonWidgets.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/BaseOption.h"
#include "map/people/HeroRoleModel.h"

REGISTER_CLASS(UIButtonCD);
REGISTER_CLASS(UIImageProgressTween);
REGISTER_CLASS(OptionReference);
REGISTER_CLASS(UIButtonReference);
REGISTER_CLASS(UIRestartButton);
REGISTER_CLASS(DragMovePos);
REGISTER_OPERATION(UIButtonCD, Enter);
REGISTER_OPERATION(UIButtonCD, Restore);
REGISTER_OPERATION(UIImageProgressTween, FreshValueNoTween);
REGISTER_OPERATION(UIImageProgressTween, FreshValue);
REGISTER_OPERATION(OptionReference, Run);

void UIButtonCD::OnStarted()
{
    // Only graphics that take the pointer now are remembered, so Restore cannot make a merely
    // decorative one catch taps.
    for (auto& graphic : Owner()->AllInChildren<Graphic>(true))
        if (graphic->TakesPointer)
            _rayImages.push_back(graphic);
    Restore();
}

void UIButtonCD::TakePointer(bool takes)
{
    // A graphic may have been destroyed since OnStarted.
    for (auto& graphic : _rayImages)
        if (graphic)
            graphic->TakesPointer = takes;
}

void UIButtonCD::Enter()
{
    // Without an image there is no time to recover, and the button stays usable.
    if (!Image_CD)
        return;
    TakePointer(false);
    _isRun = true;
    _curWaitTime = 0;
    Image_CD->FillAmount = 1;
}

void UIButtonCD::Restore()
{
    // Also reached through OnDisabled, so a button hidden in the middle of its wait comes back
    // ready.
    TakePointer(true);
    _isRun = false;
    _curWaitTime = 0;
    if (Image_CD)
        Image_CD->FillAmount = 0;
}

void UIButtonCD::OnFrame()
{
    if (!_isRun)
        return;
    // With an IntervalTime of 2, the fill is 0.75 after half a second, and the button is restored
    // once 2 is passed.
    _curWaitTime += Time::Delta();
    if (_curWaitTime > IntervalTime)
        Restore();
    else if (Image_CD)
        Image_CD->FillAmount = 1 - _curWaitTime / IntervalTime;
}

FIELDS_OF(UIButtonCD, Component, Image_CD, IntervalTime)

void UIImageProgressTween::OnCreated()
{
    if (!_targetRect)
        _targetRect = Owner()->Rect();
    if (!_targetRect)
        return;
    // The size at creation counts as the full length, so it is read before the next line changes
    // it. A default of 50 on a bar of 200 gives a progress of 0.25.
    _maxlenth = _curMoveDir == MoveDir::X ? _targetRect->Width() : _targetRect->Height();
    FreshValueNoTween(_maxlenth > 0 ? _defaultProgress / _maxlenth : 0);
}

void UIImageProgressTween::FreshValueNoTween(float progress)
{
    if (!_targetRect)
        return;
    // A tween still running would overwrite the length set below.
    if (_curMoveTween)
        _curMoveTween->Kill();
    _curProgress = Clamp01(progress);
    const float length = _curProgress * _maxlenth;
    _curMoveDir == MoveDir::X ? _targetRect->SetWidth(length) : _targetRect->SetHeight(length);
}

void UIImageProgressTween::FreshValue(float progress)
{
    // _curProgress is the goal, not the length reached so far, so asking for the same goal again
    // lets a running tween go on.
    if (progress == _curProgress || !_targetRect)
        return;
    if (_curMoveTween)
        _curMoveTween->Kill();
    _curProgress = Clamp01(progress);
    // The time is that of the full length, however short the way: 200 units at a speed of 100 take
    // 2 seconds, even from 0.9 to 1.
    const float length = _curProgress * _maxlenth, seconds = _moveSpeed > 0 ? _maxlenth / _moveSpeed : 0;
    const bool isWide = _curMoveDir == MoveDir::X;
    _curMoveTween = Tweens::Change(_targetRect.Lock(), isWide ? &RectTransform::Width : &RectTransform::Height,
                                   isWide ? &RectTransform::SetWidth : &RectTransform::SetHeight, length, seconds);
}

FIELDS_OF(UIImageProgressTween, Component, _targetRect, _moveSpeed, _curMoveDir, _defaultProgress)

Task<> OptionReference::Run() { return BattleHelper::TriggerOpts(Opts, BattleHelper::MapHero()); }

void OptionReference::Describe(Fields& f)
{
    Component::Describe(f);
    f("Opts", Opts, Authored | Copied);
}

void UIButtonReference::OnStarted()
{
    if (ClickBtn)
        ClickBtn->OnClick.Add([self = Weak<UIButtonReference>(this)] { Forget(self->Run()); });
}

// For a button with IsOnce, _isUsed is set before the first wait, so a second tap already finds
// it. Otherwise the && stops early and the flag stays false.
Task<> UIButtonReference::Run()
{
    // A second tap while the steps still run must not give everything twice.
    if (IsOnce && std::exchange(_isUsed, true))
        co_return;
    try {
        co_await BattleHelper::TriggerOpts(Opts, BattleHelper::MapHero());
    } catch (...) {
        _isUsed = false; // it stays, and can be tried again
        throw;
    }
    if (!IsOnce)
        co_return;
    if (ClickBtn)
        ClickBtn->OnClick.RemoveAll();
    Owner()->SetActive(false);
    // Not at once, since this method is still running in a component of that object.
    Owner()->DestroyLater();
}

void UIButtonReference::Describe(Fields& f)
{
    Component::Describe(f);
    f("ClickBtn", ClickBtn);
    f("IsOnce", IsOnce);
    f("Opts", Opts, Authored | Copied);
}

void UIRestartButton::OnCreated()
{
    auto button = Owner()->Get<Button>();
    if (!button)
        return;
    // Whatever was bound to the click before is dropped, so that Run is the only answer to it.
    button->OnClick.RemoveAll();
    button->OnClick.Add([self = Weak<UIRestartButton>(this)] { self->Run(); });
}

void DragMovePos::OnDrag(const PointerEvent& event)
{
    // Cleared again by the next OnPointerDown, so the click that ends a drag is ignored and only a
    // plain tap opens something.
    _isDrag = true;
    Trans()->SetPosition(event.World);
}

void DragMovePos::OnPointerClick(const PointerEvent&)
{
    if (_isDrag)
        return;
    if (Obj_Active)
        Obj_Active->SetActive(true);
    Owner()->SetActive(false);
}

FIELDS_OF(DragMovePos, Component, Obj_Active)
