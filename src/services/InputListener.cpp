/*
 * Decides what one press of a target becomes and tells the callbacks, with _state carrying the
 * decision from one call to the next. OnPointerDown clears it and so has to come first. Long
 * press, double click and click each need it at None, while a drag overrides whatever was there.
 * OnPointerUp and OnPressLost hand the final state to CancelCallBack.
 */
#include "services/InputListener.h"

#include "engine/base/Log.h"

// A failure in one of them must not swallow the release that others wait for.
template <class F, class... A>
static void Call(const F& callback, A... arguments)
{
    if (callback)
        try {
            callback(arguments...);
        } catch (...) {
            Log::CurrentException("input");
        }
}

void InputListener::OnPointerDown()
{
    _state = EPressState::None;
    Call(_callback.PressCallBack);
}

void InputListener::OnLongPress()
{
    // Without a callback the state stays None, so a long hold can still end as a click.
    if (!_callback.LongPressCallBack || _state != EPressState::None)
        return;
    _state = EPressState::LongPress;
    Call(_callback.LongPressCallBack);
}

void InputListener::OnDrag()
{
    if (_state == EPressState::LongPress)
        Call(_callback.CancelCallBack, EPressState::LongPress);
    _state = EPressState::Drag;
    Call(_callback.DragCallBack);
}

void InputListener::OnDoubleClick()
{
    if (!_callback.DoubleClickCallBack || _state != EPressState::None)
        return;
    _state = EPressState::Double;
    Call(_callback.DoubleClickCallBack);
}

void InputListener::OnPointerUp()
{
    if (_callback.ClickCallBack && _state == EPressState::None) {
        _state = EPressState::Click;
        Call(_callback.ClickCallBack);
    }
    Call(_callback.CancelCallBack, _state);
}

void InputListener::OnPressLost() { Call(_callback.CancelCallBack, _state); }

void InputListener::OnPointEnter()
{
    if (!std::exchange(_isSelect, true))
        Call(_callback.PointEnterCallBack);
}

void InputListener::OnPointExit()
{
    if (std::exchange(_isSelect, false))
        Call(_callback.PointExitCallBack);
}
