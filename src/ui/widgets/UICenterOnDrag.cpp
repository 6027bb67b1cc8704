/*
 * Lets a scroll view settle with one child in the middle. UpdateChildrenPos works out from the
 * layout group where the content must stand for a child to be there; dragging picks the nearest of
 * these places, and OnFrame moves the content to it once the drag is over. SetCenterChildItem sets
 * such a target from code, without raising OnCenterElement.
 */
#include "ui/widgets/UICenterOnDrag.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(UICenterOnDrag);

void UICenterOnDrag::OnCreated()
{
    _scrollView = Owner()->Get<ScrollView>();
    if (!_scrollView)
        return Log::Error("ScrollRect is null");
    _content = _scrollView->Content;
    if (ForceCenter)
        _scrollView->Movement = EMovement::Unrestricted;
    UpdateChildrenPos();
}

void UICenterOnDrag::UpdateChildrenPos()
{
    auto content = _content ? _content->Owner() : nullptr;
    if (!content || content->Children().empty())
        return;
    _childrenPos.clear();
    const bool isVertical = Dir == ScrollDir::Vertical;
    auto group = content->Get<LayoutGroup>();
    if (!group)
        Log::Error("LayoutGroup component is null");
    auto grid = Cast<GridLayoutGroup>(group);
    auto line = Cast<LineLayoutGroup>(group);
    // A grid fits both directions, a line just its own. On a mismatch the list stays empty, so
    // SetCenterChildItem refuses and Nearest gives -1.
    if (!grid && (!line || isVertical != bool(Cast<VerticalLayoutGroup>(group))))
        return Log::Error(isVertical ? "Vertical ScrollView is using HorizontalLayoutGroup"
                                     : "Horizontal ScrollView is using VerticalLayoutGroup");

    const float spacing = grid ? Along(grid->Spacing) : line->Spacing;
    float way = 0, before = 0; // to the left or, in a vertical list, up
    for (auto& child : content->Children()) {
        const float size = Along(grid ? grid->CellSize : child->Rect()->SizeDelta());
        // From one middle to the next it is half of both children and the gap. In a view 300 wide,
        // with children of 100 and a spacing of 10, the way is -100, 10, 120, and a horizontal
        // content stands at 100, -10, -120.
        way += _childrenPos.empty() ? (size - Along(Owner()->Rect()->Size())) / 2 : spacing + (size + before) / 2;
        before = size;
        _childrenPos.push_back(Offset + (isVertical ? way : -way));
    }
}

float UICenterOnDrag::Position() const { return Along(_content->LocalPosition().Flat()); }

// The children lie in order, so the first that is no nearer than the one before ends the search.
int32_t UICenterOnDrag::Nearest(float position) const
{
    int32_t nearest = -1;
    float least = std::numeric_limits<float>::infinity();
    // From 20 the distances to 100, -10 and -120 are 80, 30 and 140: the third ends the search and
    // the index is 1.
    for (float place : _childrenPos) {
        const float distance = std::abs(place - position);
        if (distance >= least)
            break;
        least = distance;
        ++nearest;
    }
    return nearest;
}

void UICenterOnDrag::ScaleChildren() const
{
    auto& children = _content->Owner()->Children();
    for (int32_t i = 0; i < static_cast<int32_t>(children.size()); ++i) {
        const float scale = i == _curCenterChildIndex ? CenterScale : UnCenterScale;
        children[i]->Trans()->SetLocalScale({scale, scale, scale});
    }
}

void UICenterOnDrag::SetCenterChildItem(int32_t index)
{
    if (!_content || index < 0 || index >= static_cast<int32_t>(_childrenPos.size()))
        return;
    _curCenterChildIndex = index;
    _targetPos = _childrenPos[index];
    ScaleChildren();
    _isCentering = true;
}

Ref<SceneObject> UICenterOnDrag::CurCenterChildItem() const
{
    auto content = _content ? _content->Owner() : nullptr;
    if (!content || _curCenterChildIndex < 0 || _curCenterChildIndex >= static_cast<int32_t>(content->Children().size()))
        return nullptr;
    return content->Children()[_curCenterChildIndex];
}

void UICenterOnDrag::OnBeginDrag(const PointerEvent&)
{
    _isCentering = false;
    // Forgets the child, so that the first OnDrag raises the event even if the same one is nearest
    // again.
    _curCenterChildIndex = -1;
}

void UICenterOnDrag::OnDrag(const PointerEvent&)
{
    if (!_content)
        return;
    const int32_t before = _curCenterChildIndex;
    _curCenterChildIndex = Nearest(Position());
    _targetPos = _curCenterChildIndex < 0 ? 0 : _childrenPos[_curCenterChildIndex];
    ScaleChildren();
    if (_curCenterChildIndex != before)
        OnCenterElement.Raise(_curCenterChildIndex);
}

void UICenterOnDrag::OnEndDrag(const PointerEvent&) { _isCentering = true; }

void UICenterOnDrag::OnFrame()
{
    // Waits until the scroll view's own drag has ended, or both would move the content.
    if (!_isCentering || !_content || _scrollView->IsDragging())
        return;
    _scrollView->Stop(); // it would swing on by itself
    Vec3 place = _content->LocalPosition();
    float& position = Dir == ScrollDir::Vertical ? place.Y : place.X;
    // Goes a share of the rest in a frame: at speed 10 and 0.02 seconds a fifth, so a distance of
    // 100 shrinks to 80, then to 64. Such steps don't quite arrive, hence the limit of 0.01 below.
    position = Lerp(position, _targetPos, MoveToCenterSpeed * Time::Delta());
    _content->SetLocalPosition(place);
    _isCentering = std::abs(position - _targetPos) >= 0.01f;
}

FIELDS_OF(UICenterOnDrag, Component, Dir, ForceCenter, MoveToCenterSpeed, CenterScale, UnCenterScale, Offset)
