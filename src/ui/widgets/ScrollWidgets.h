#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"

class Animator;

// What lists and pages need beside the scroll view itself.

// Tells what the finger does on the list, and whether that was only a click.
class ScrollViewEventControl final : public Component, public DragListener, public PressListener
{
public:
    float ClickRange = 8; // pixels of the screen
    Event<const PointerEvent&> BeginDragEvent, DragEvent, EndDragEvent, ClickEvent;

    void OnBeginDrag(const PointerEvent& event) override { BeginDragEvent.Raise(event); }
    void OnDrag(const PointerEvent& event) override { DragEvent.Raise(event); }
    void OnEndDrag(const PointerEvent& event) override { EndDragEvent.Raise(event); }
    void OnPointerDown(const PointerEvent& event) override { _pointerDownPos = event.Position; }
    void OnPointerUp(const PointerEvent& event) override;
    void Describe(Fields& f) override;

private:
    Vec2 _pointerDownPos;
};

// Brings an item into the middle of the view.
class ScrollViewNevigation final : public Component
{
public:
    float NevigationTime = 0.25f;
    Weak<ScrollView> scrollRect;
    Weak<RectTransform> viewport, content;

    void Nevigate(const Ref<RectTransform>& item);

    void OnStarted() override;
    void Describe(Fields& f) override;
};

// Arrows that tell where the list goes on. Each may be left out.
class ScrollRectArrowTool final : public Component
{
public:
    Weak<SceneObject> UpArrow, DownArrow, LeftArrow, RightArrow;

    void OnStarted() override;
    void OnFixed() override;
    void Describe(Fields& f) override;

private:
    Weak<ScrollView> ScrollRect;
};

// Tells once for each touch that the player swiped a page away.
class UIScrollSlider final : public Component
{
public:
    enum class SliderDir { Up, Down, Left, Right };

    uint32_t Install(std::function<void(SliderDir)> callback) { return _callback.Add(std::move(callback)); }
    void UnInstall(uint32_t token) { _callback.Remove(token); }

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OnRelease();
    void OnValueChange(Vec2 position);

    Weak<ScrollView> _scroll_View;
    Event<SliderDir> _callback;
    uint32_t _listener = 0;
    bool isRun = false;
};

// Its bars have handles of one size, however long the content is.
class FixedScrollRect final : public ScrollView
{
protected:
    float HandleSize(float, float) const override { return 0; }
};

// The handle has the size of the sprite that it shows, also while it is pressed.
class AutoFitScrollBar final : public Scrollbar
{
public:
    void OnLate() override;
};

// Shows a list of objects a page at a time. The template binds the buttons to MoveLeft and MoveRight.
class UIPageSwitchContainer final : public Component
{
public:
    Weak<Button> Left, Right;
    Weak<Animator> Anim;
    int32_t Lenth = 1; // objects on a page
    int32_t Index = 0; // of the page
    std::vector<Weak<SceneObject>> Objs;

    void Install(std::vector<Weak<SceneObject>> objs);
    void MoveLeft();
    void MoveRight();

    void OnStarted() override { Show(Index); }
    void Describe(Fields& f) override;

private:
    void Show(int32_t page);
};
