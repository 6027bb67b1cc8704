#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "engine/ui/PointerListener.h"

class BaseOption;
class Button;
class Graphic;
class Image;
class Tween;

// What buttons can do beside being pressed.

// A button that needs time to recover. Templates bind Enter to its click.
class UIButtonCD final : public Component
{
public:
    Weak<Image> Image_CD; // its fill shows how long it takes yet
    float IntervalTime = 1;

    void Enter();
    void Restore();

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { Restore(); }
    void Describe(Fields& f) override;

private:
    void TakePointer(bool takes);

    std::vector<Weak<Graphic>> _rayImages;
    bool _isRun = false;
    float _curWaitTime = 0;
};

// A bar that grows to a part of the length that it was made with.
class UIImageProgressTween final : public Component
{
public:
    enum class MoveDir { X, Y };
    BOOST_DESCRIBE_NESTED_ENUM(MoveDir, X, Y)

    void FreshValueNoTween(float progress);
    void FreshValue(float progress);
    float GetCurProgress() const { return _curProgress; }

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<RectTransform> _targetRect;
    float _moveSpeed = 100; // units in a second
    MoveDir _curMoveDir = MoveDir::X;
    float _defaultProgress = 0; // a length
    float _curProgress = 0;
    float _maxlenth = 0;
    Ref<Tween> _curMoveTween;
};

// Steps of an event script that anything in a template can start.
class OptionReference final : public Component
{
public:
    std::vector<Ref<BaseOption>> Opts;

    Task<> Run();
    void Describe(Fields& f) override;
};

// A button that runs steps of an event script.
class UIButtonReference final : public Component
{
public:
    Weak<Button> ClickBtn;
    bool IsOnce = false; // afterwards it is gone
    std::vector<Ref<BaseOption>> Opts;

    Task<> Run();

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    bool _isUsed = false;
};

// A button that is for nothing but starting anew. Nothing can be started anew yet, so a press does nothing.
class UIRestartButton final : public Component
{
public:
    void Run() {}

    void OnCreated() override;
};

// A button that can be put elsewhere. A tap opens something in its place.
class DragMovePos final : public Component, public PressListener, public DragListener
{
public:
    Weak<SceneObject> Obj_Active;

    void OnPointerDown(const PointerEvent&) override { _isDrag = false; }
    void OnDrag(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void Describe(Fields& f) override;

private:
    bool _isDrag = false;
};
