#pragma once

#include "engine/scene/RectTransform.h"
#include "engine/ui/Selectable.h"

enum class EDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
BOOST_DESCRIBE_ENUM(EDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Something with a handle that moves along a line.
class HandleBar : public Selectable, public DragListener
{
public:
    EDirection Direction = EDirection::LeftToRight;
    Weak<RectTransform> Handle; // moves within its parent

    void Describe(Fields& f) override;

protected:
    bool IsHorizontal() const { return Direction <= EDirection::RightToLeft; }
    // Where the pointer is along the handle's way, from 0 to 1 and beyond.
    float PlaceOf(const PointerEvent& event) const;
    // Hangs a rectangle on a part of its parent.
    void Span(const Weak<RectTransform>& place, float from, float to) const;
};

// Chooses a number.
class Slider : public HandleBar
{
public:
    // With the new value. Setting the value it has already raises nothing.
    BoundEvent<float> OnChange;
    Weak<RectTransform> Fill; // grows up to the handle

    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueSilently(float value);
    float Maximum() const { return _maximum; }
    // From 0 to 1.
    float Progress() const;

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    float Fitting(float value) const;
    void Show() const;

    float _value = 0, _minimum = 0, _maximum = 1;
    bool _wholeNumbers = false;
};

// Tells which part of something long is seen, and moves it.
class Scrollbar : public HandleBar
{
public:
    BoundEvent<float> OnChange;

    // 0 at the beginning of its direction, 1 at the end.
    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueSilently(float value);
    // Of the handle, as a part of the bar.
    float Size() const { return _size; }
    void SetSize(float size);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void Show() const;

    float _value = 0, _size = 0.2f;
    float _grabbed = 0; // where on the handle
};
