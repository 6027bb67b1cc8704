/*
 * Moves a handle along a line and turns its place into a number. PlaceOf maps a pointer to a
 * fraction of the way, and Span does the reverse by setting anchors; both account for the
 * direction, so Slider and Scrollbar reckon only from beginning to end. Presses and drags end in
 * SetValue, which stores, shows and then raises OnChange.
 */
#include "engine/ui/Slider.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

REGISTER_CLASS(Slider);
REGISTER_CLASS(Scrollbar);

float HandleBar::PlaceOf(const PointerEvent& event) const
{
    // Measured in the handle's parent, because Span sets anchors relative to it. The small minimum
    // below keeps an empty rectangle from dividing by zero.
    auto handle = Handle.Lock();
    auto way = handle && handle->Owner()->Parent() ? handle->Owner()->Parent()->Rect() : Owner()->Rect();
    auto place = way->LocalRect();
    Vec3 point = way->ToLocal(event.World);
    float along = IsHorizontal() ? (point.X - place.X) / std::max(place.Width, 0.001f)
                                 : (point.Y - place.Y) / std::max(place.Height, 0.001f);
    bool isTurned = Direction == EDirection::RightToLeft || Direction == EDirection::TopToBottom;
    return isTurned ? 1 - along : along;
}

void HandleBar::Span(const Weak<RectTransform>& place, float from, float to) const
{
    auto rect = place.Lock();
    if (!rect)
        return;
    // Mirrored, and swapped to keep the lower anchor first: 0.2 to 0.5 becomes 0.5 to 0.8.
    if (Direction == EDirection::RightToLeft || Direction == EDirection::TopToBottom) {
        std::swap(from, to);
        from = 1 - from;
        to = 1 - to;
    }
    Vec2 min = rect->AnchorMin(), max = rect->AnchorMax();
    (IsHorizontal() ? min.X : min.Y) = from;
    (IsHorizontal() ? max.X : max.Y) = to;
    rect->SetAnchors(min, max);
}

FIELDS_OF(HandleBar, Selectable, Direction, Handle)

float Slider::Fitting(float value) const
{
    value = std::max(std::min(value, _maximum), _minimum);
    return _wholeNumbers ? std::round(value) : value;
}

void Slider::SetValue(float value)
{
    // Compared after fitting, so pushing on beyond a limit raises nothing. The reference keeps the
    // slider alive while listeners run.
    float before = _value;
    SetValueSilently(value);
    Ref<Slider> self(this);
    if (_value != before)
        OnChange.Raise(_value);
}

void Slider::SetValueSilently(float value)
{
    _value = Fitting(value);
    Show();
}

// An empty range counts as no progress instead of dividing by zero.
float Slider::Progress() const { return _maximum > _minimum ? (_value - _minimum) / (_maximum - _minimum) : 0; }

void Slider::Show() const
{
    Span(Fill, 0, Progress());
    Span(Handle, Progress(), Progress());
}

void Slider::OnPointerDown(const PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    OnDrag(event);
}

void Slider::OnDrag(const PointerEvent& event)
{
    if (CanBeUsed())
        SetValue(_minimum + (_maximum - _minimum) * Clamp01(PlaceOf(event)));
}

void Slider::OnCreated()
{
    HandleBar::OnCreated();
    // Brings the described value within its limits without telling listeners.
    SetValueSilently(_value);
}

void Slider::Describe(Fields& f)
{
    HandleBar::Describe(f);
    f("Fill", Fill);
    f("Minimum", _minimum);
    f("Maximum", _maximum);
    f("WholeNumbers", _wholeNumbers);
    f("Value", _value);
    f("OnChange", OnChange, Authored | Copied);
}

void Scrollbar::SetValue(float value)
{
    float before = _value;
    SetValueSilently(value);
    Ref<Scrollbar> self(this);
    if (_value != before)
        OnChange.Raise(_value);
}

void Scrollbar::SetValueSilently(float value)
{
    _value = Clamp01(value);
    Show();
}

void Scrollbar::SetSize(float size)
{
    _size = Clamp01(size);
    Show();
}

void Scrollbar::Show() const
{
    // The handle's start has only the rest of the bar to move in: with size 0.2, value 0.5 spans
    // 0.4 to 0.6, and value 1 spans 0.8 to 1.
    float start = _value * (1 - _size);
    Span(Handle, start, start + _size);
}

void Scrollbar::OnPointerDown(const PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    // A touch beside the handle brings its middle there.
    float start = _value * (1 - _size), at = PlaceOf(event);
    // With size 0.2 and value 0.5, a touch at 0.45 grabs 0.05 into the handle and changes nothing.
    // One at 0.9 misses it, grabs the middle, and gives (0.9 - 0.1) / 0.8 = 1.
    _grabbed = at >= start && at <= start + _size ? at - start : _size / 2;
    OnDrag(event);
}

void Scrollbar::OnDrag(const PointerEvent& event)
{
    // A handle that fills the bar has nowhere to go, and the divisor would be zero.
    if (CanBeUsed() && _size < 1)
        SetValue((PlaceOf(event) - _grabbed) / (1 - _size));
}

void Scrollbar::OnCreated()
{
    HandleBar::OnCreated();
    Show();
}

void Scrollbar::Describe(Fields& f)
{
    HandleBar::Describe(f);
    f("Value", _value);
    f("Size", _size);
    f("OnChange", OnChange, Authored | Copied);
}
