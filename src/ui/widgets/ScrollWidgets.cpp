/*
 * Adds to scroll views what they lack: clicks told apart from drags, centring on an item, arrows,
 * swipes that turn a page, and pages of objects without scrolling. Most of these components find
 * the ScrollView on their own object in OnStarted and then work with its normalized position,
 * which runs from 0 to 1 across the part of the content that doesn't fit. UIScrollSlider uses that
 * position differently: it rests at the middle, and leaving the range means a swipe.
 */
#include "ui/widgets/ScrollWidgets.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"

REGISTER_CLASS(ScrollViewEventControl);
REGISTER_CLASS(ScrollViewNevigation);
REGISTER_CLASS(ScrollRectArrowTool);
REGISTER_CLASS(UIScrollSlider);
REGISTER_CLASS(FixedScrollRect);
REGISTER_CLASS(AutoFitScrollBar);
REGISTER_CLASS(UIPageSwitchContainer);
REGISTER_OPERATION(UIPageSwitchContainer, MoveLeft);
REGISTER_OPERATION(UIPageSwitchContainer, MoveRight);

void ScrollViewEventControl::OnPointerUp(const PointerEvent& event)
{
    // Only the two end points count, so a drag that returns to its start is a click as well. With
    // a range of 8, a release 6 across and 8 up is 10 away and isn't one.
    if (Distance(_pointerDownPos, event.Position) <= ClickRange)
        ClickEvent.Raise(event);
}

FIELDS_OF(ScrollViewEventControl, Component, ClickRange)

void ScrollViewNevigation::OnStarted()
{
    auto place = [this](const char* path) {
        auto object = Owner()->Find(path);
        return object ? object->Rect() : nullptr;
    };
    // Links set in the template win; the others are filled by the usual names of the children.
    if (!scrollRect)
        scrollRect = Owner()->Get<ScrollView>();
    if (!viewport)
        viewport = place("Viewport");
    if (!content)
        content = place("Viewport/Content");
}

void ScrollViewNevigation::Nevigate(const Ref<RectTransform>& item)
{
    // All three links must be set by now, either by the template or by OnStarted.
    auto view = scrollRect->Trans();
    // Both centres are brought into the view's own coordinates, so they can be subtracted whatever
    // the scale of the canvas.
    const Vec2 way = (view->ToLocal(viewport->WorldCenter()) - view->ToLocal(item->WorldCenter())).Flat();
    // The way is turned into a share of this room: content of 1000 in a viewport of 400 leaves
    // 600, so an item 150 to the right of the middle adds 0.25 to the position. The result is
    // clamped, so items near the ends don't reach the middle.
    const Vec2 room = content->Size() - viewport->Size();
    const Vec2 now = scrollRect->NormalizedPosition();
    // Content that fits has nowhere to go.
    const Vec2 target{room.X > 0 ? Clamp01(now.X - way.X / room.X) : now.X,
                      room.Y > 0 ? Clamp01(now.Y - way.Y / room.Y) : now.Y};
    Tweens::Change(scrollRect.Lock(), &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition, target,
                   NevigationTime);
}

FIELDS_OF(ScrollViewNevigation, Component, NevigationTime, scrollRect, viewport, content)

void ScrollRectArrowTool::OnStarted()
{
    ScrollRect = Owner()->Get<ScrollView>();
    // Hidden first, because OnFixed leaves the arrows of a direction that doesn't scroll
    // untouched.
    for (auto* arrow : {&UpArrow, &DownArrow, &LeftArrow, &RightArrow})
        if (*arrow)
            (*arrow)->SetActive(false);
}

void ScrollRectArrowTool::OnFixed()
{
    auto view = ScrollRect.Lock();
    if (!view || !view->Content)
        return;
    auto show = [](const Weak<SceneObject>& arrow, bool isShown) {
        if (arrow)
            arrow->SetActive(isShown);
    };
    // Without a viewport the list's own rectangle is the window on the content.
    const Vec2 room = view->Content->Size() - (view->Viewport ? view->Viewport->Size() : Owner()->Rect()->Size());
    const Vec2 position = view->NormalizedPosition();
    // Y is 1 at the top and X is 0 at the left. The tenth at each end counts as the end: at Y 0.95
    // only the down arrow shows, at 0.5 both.
    if (view->Vertical) {
        show(UpArrow, room.Y > 0 && position.Y <= 0.9f);
        show(DownArrow, room.Y > 0 && position.Y >= 0.1f);
    }
    if (view->Horizontal) {
        show(LeftArrow, room.X > 0 && position.X >= 0.1f);
        show(RightArrow, room.X > 0 && position.X <= 0.9f);
    }
}

FIELDS_OF(ScrollRectArrowTool, Component, UpArrow, DownArrow, LeftArrow, RightArrow)

void UIScrollSlider::OnStarted()
{
    Weak<UIScrollSlider> self(this);
    _scroll_View = Owner()->Get<ScrollView>();
    // The callbacks use self without a check, so OnDestroyed has to remove both of them.
    if (_scroll_View)
        _listener = _scroll_View->OnChange.Add([self](Vec2 position) { self->OnValueChange(position); });
    OnRelease();
    InputListenerManager::RegisterTouchUpEvent(Ref<Object>(this), [self] { self->OnRelease(); });
}

void UIScrollSlider::OnRelease()
{
    if (_scroll_View) {
        _scroll_View->Stop(); // or the same swipe would tell again
        _scroll_View->SetNormalizedPosition({0.5f, 0.5f});
    }
    // Ready to tell again; OnValueChange clears this after the first swipe of a touch.
    isRun = true;
}

void UIScrollSlider::OnValueChange(Vec2 position)
{
    // 1.05 tells Left and -0.05 tells Right; positions within 0 to 1, both ends included, tell
    // nothing.
    if (!isRun || (position.X >= 0 && position.X <= 1))
        return;
    isRun = false;
    _callback.Raise(position.X > 1 ? SliderDir::Left : SliderDir::Right);
}

void UIScrollSlider::OnDestroyed()
{
    if (_scroll_View)
        _scroll_View->OnChange.Remove(_listener);
    InputListenerManager::UnRegisterTouchUpEvent(Ref<Object>(this));
}

void AutoFitScrollBar::OnLate()
{
    Scrollbar::OnLate();
    auto image = Cast<Image>(TargetGraphic.Lock());
    if (Transition != ETransition::SpriteSwap || !image || !image->ShownSprite())
        return;
    // Compared first, so the size is set only when the shown sprite has another one.
    if (auto size = image->ShownSprite()->Size; size != image->Rect()->Size())
        image->Rect()->SetSize(size);
}

void UIPageSwitchContainer::Install(std::vector<Weak<SceneObject>> objs)
{
    Objs = std::move(objs);
    // A new list opens on the page that was shown before, or on its last one if it is shorter.
    Show(Index);
}

void UIPageSwitchContainer::MoveLeft()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Show clamps the number, so a press on the first page stays there.
    Show(Index - 1);
}

void UIPageSwitchContainer::MoveRight()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Show(Index + 1);
}

// The nearest page that there is.
void UIPageSwitchContainer::Show(int32_t page)
{
    // Keeps the divisions below from dividing by zero.
    Lenth = std::max(Lenth, 1);
    const auto count = static_cast<int32_t>(Objs.size());
    // 7 objects at 3 a page give (7 - 1) / 3 = 2 as the last page. An empty list ends up at page
    // 0.
    Index = std::clamp(page, 0, std::max((count - 1) / Lenth, 0));
    // The place in the list decides the page: at 3 a page, object 5 is on page 1. Objects that are
    // gone still take up their place.
    for (int32_t i = 0; i < count; ++i)
        if (Objs[i])
            Objs[i]->SetActive(i / Lenth == Index);
}

FIELDS_OF(UIPageSwitchContainer, Component, Left, Right, Anim, Lenth, Index, Objs)
