#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

#include <functional>

// What a press became.
enum class EPressState { None, Click, LongPress, Drag, Double };
BOOST_DESCRIBE_ENUM(EPressState, None, Click, LongPress, Drag, Double)

// What somebody does about a finger on his object. Leave out what doesn't matter, and hold panels weakly.
struct InputCallback
{
    std::function<void()> ClickCallBack{};
    std::function<void()> PressCallBack{}; // the finger goes down
    std::function<void()> LongPressCallBack{};
    std::function<void()> DragCallBack{}; // every frame from its beginning on
    std::function<void()> PointEnterCallBack{};
    std::function<void()> PointExitCallBack{};
    std::function<void()> DoubleClickCallBack{};
    // Every release, and a long press that turns into a drag.
    std::function<void(EPressState)> CancelCallBack{};
};

// Follows one press of one target, so that each becomes one thing only: what was held or dragged is no click.
class InputListener final : public Object
{
public:
    explicit InputListener(InputCallback callback) : _callback(std::move(callback)) {}

    void OnPointerDown();
    void OnLongPress();
    void OnDrag();
    void OnDoubleClick();
    void OnPointerUp();
    // Another finger has the press now: what this one rests on isn't chosen by that.
    void OnPressLost();
    void OnPointEnter();
    void OnPointExit();

private:
    InputCallback _callback;
    EPressState _state = EPressState::None;
    bool _isSelect = false;
};
