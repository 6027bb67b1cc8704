#pragma once

#include "engine/ui/Slider.h"

enum class EMovement { Unrestricted, Elastic, Clamped };
BOOST_DESCRIBE_ENUM(EMovement, Unrestricted, Elastic, Clamped)

// Shows a part of its content, which the player drags about. Its dragging can be called from code, for whoever takes the
// touches in its place, and changed by derived classes.
class ScrollView : public Component, public DragListener, public WheelListener
{
public:
    // Content is moved, Viewport is what is seen of it; without one it is this object.
    Weak<RectTransform> Content, Viewport;
    bool Horizontal = false, Vertical = true;
    EMovement Movement = EMovement::Elastic;
    bool Inertia = true;
    Weak<Scrollbar> HorizontalBar, VerticalBar;
    // With the position, whenever it changes.
    BoundEvent<Vec2> OnChange;

    // 0 at the left and at the bottom, 1 at the right and at the top; beyond them while it is dragged too far.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    void Stop() { _velocity = {}; }
    // For something else to read, however far the last was scrolled, and whether or not it is laid out yet.
    void BeginAtTop();
    bool IsDragging() const { return _isDragging; }

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(Vec2 lines) override;

    // Once a frame, when the layout is done: swings on, and brings the bars up to date.
    virtual void Settle();
    static void SettleAll();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

protected:
    // Which part of its bar a handle takes.
    virtual float HandleSize(float view, float content) const { return content > 0 ? Clamp01(view / content) : 1; }

private:
    // In the space of the viewport.
    struct Extent
    {
        Rect View, Content;
    };
    Extent Measure() const;
    static Vec2 PositionIn(const Extent& extent);
    // What brings the content back after it moved so far.
    Vec2 Correction(const Extent& extent, Vec2 moved) const;
    void Move(Vec2 by);
    void Swing(float seconds);
    void ShowBars(const Extent& extent);
    void Tell(Vec2 position);

    bool _isDragging = false, _hasTold = false;
    int64_t _finger = 0; // the last that began to drag: the other thumb may still be there
    Vec2 _velocity;
    Vec2 _grabbed, _contentStart; // where the drag began, in the viewport's space
    Vec2 _before;                 // where the content was a frame ago
    Vec2 _told;
};
