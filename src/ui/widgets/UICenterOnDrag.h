#pragma once

#include "engine/ui/ScrollView.h"

enum class ScrollDir { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(ScrollDir, Horizontal, Vertical)

// A list that comes to rest with one of its children in the middle and shows that one larger. It stands beside the scroll
// view; viewport and content have their pivots at the upper left. With ForceCenter the first and the last child can come
// to the middle, too.
class UICenterOnDrag final : public Component, public DragListener
{
public:
    ScrollDir Dir = ScrollDir::Horizontal;
    bool ForceCenter = false;
    float MoveToCenterSpeed = 10;
    float CenterScale = 1, UnCenterScale = 0.9f;
    float Offset = 0;
    // While the player drags, with the number of the child that is nearest to the middle now.
    Event<int32_t> OnCenterElement;

    // After children have come, gone or changed their sizes.
    void UpdateChildrenPos();
    void SetCenterChildItem(int32_t index);
    Ref<SceneObject> CurCenterChildItem() const;

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    float Along(Vec2 size) const { return Dir == ScrollDir::Vertical ? size.Y : size.X; }
    float Position() const;
    int32_t Nearest(float position) const;
    void ScaleChildren() const;

    Weak<ScrollView> _scrollView;
    Weak<RectTransform> _content;
    std::vector<float> _childrenPos; // where the content stands when a child is in the middle
    float _targetPos = 0;
    bool _isCentering = false;
    int32_t _curCenterChildIndex = -1;
};
