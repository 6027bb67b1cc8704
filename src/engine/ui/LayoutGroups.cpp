/*
 * Measures and places rectangles for the layout. Layout goes through the sorted parts twice,
 * widths first and then heights, and calls Arrange on each. A fitter gives its own object the size
 * that PreferredSize finds; a group collects its children with ChildrenOf, settles their sizes and
 * sets them down with Put. Measuring climbs from the content: PreferredSize asks a group, which
 * asks its children through SizeOf. Notice tells Layout::Run whether the public fields have
 * changed.
 */
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

#include <cmath>

REGISTER_CLASS(LayoutElement);
REGISTER_CLASS(ContentSizeFitter);
REGISTER_CLASS(HorizontalLayoutGroup);
REGISTER_CLASS(VerticalLayoutGroup);
REGISTER_CLASS(GridLayoutGroup);

namespace {

struct Child
{
    RectTransform* Place;
    LayoutElement* Element;
    float Size = 0;
};

float& At(Vec2& v, int axis) { return axis == AxisX ? v.X : v.Y; }
float At(const Vec2& v, int axis) { return axis == AxisX ? v.X : v.Y; }

template <class T>
T* Running(const SceneObject& object)
{
    for (auto& component : object.Components()) {
        // Most components are neither: a cast would take much longer to find that out.
        auto* part = [&] {
            if constexpr (std::derived_from<T, Renderer>)
                return component.Raw()->AsRenderer();
            else
                return component.Raw()->AsLayoutPart();
        }();
        if (auto* found = part && part->IsRunning() ? dynamic_cast<T*>(part) : nullptr)
            return found;
    }
    return nullptr;
}

// The children that a group arranges. The list serves until the next call.
std::vector<Child>& ChildrenOf(const SceneObject& object)
{
    static std::vector<Child> children;
    children.clear();
    for (auto& child : object.Children()) {
        auto* place = child.Raw()->Trans().Raw()->AsRect();
        if (!place || !child.Raw()->IsActiveInTree())
            continue;
        auto* element = Running<LayoutElement>(*child.Raw());
        if (!element || !element->IgnoresLayout)
            children.push_back({place, element});
    }
    return children;
}

// The first answer counts: a fixed size on the LayoutElement, its Content up to the Maximum, a
// group, the graphic, and at last the size the rectangle has. Content that wants 300 under a
// Maximum of 200 gives 200.
float PreferredSize(const RectTransform& place, int axis)
{
    auto owner = place.Owner();
    if (auto* element = Running<LayoutElement>(*owner)) {
        if (At(element->Preferred, axis) >= 0)
            return At(element->Preferred, axis);
        if (auto content = element->Content.Lock())
            return content->Owner()->IsActiveInTree() ? std::min(PreferredSize(*content, axis), At(element->Maximum, axis))
                                                      : 0;
    }
    if (auto* group = Running<LayoutGroup>(*owner))
        return group->Preferred(axis);
    float size = 0;
    // The height depends on the width the rectangle has now, so widths must be settled in the pass
    // before.
    if (auto* graphic = Running<Graphic>(*owner))
        size = axis == AxisX ? graphic->PreferredWidth() : graphic->PreferredHeight(place.Width());
    return size > 0 ? size : At(place.Size(), axis);
}

// A child that isn't controlled keeps its size, unless its own fitter will set it. Parents are
// arranged first, so the group must already count with the size to come.
float SizeOf(const RectTransform& place, int axis, bool isControlled)
{
    auto* fitter = isControlled ? nullptr : Running<ContentSizeFitter>(*place.Owner());
    return isControlled || (fitter && fitter->Fits(axis)) ? PreferredSize(place, axis) : At(place.Size(), axis);
}

void SetSize(RectTransform& place, int axis, float size)
{
    Vec2 whole = place.Size();
    At(whole, axis) = size;
    place.SetSize(whole);
}

// Offset leads from the parent's left or upper edge.
void Put(RectTransform& place, int axis, float offset, float size)
{
    Vec2 whole = place.Size();
    constexpr Vec2 corner{0, 1};
    if (place.AnchorMin() != corner || place.AnchorMax() != corner)
        place.SetAnchors(corner, corner);
    At(whole, axis) = size;
    place.SetSize(whole);
    // Y points up: offset 10, size 40 and a pivot in the middle give -10 - 20 = -30. The other
    // axis keeps its place.
    Vec2 at = place.AnchoredPosition();
    if (axis == AxisX)
        at.X = offset + size * place.Pivot().X;
    else
        at.Y = -offset - size * (1 - place.Pivot().Y);
    place.SetAnchoredPosition(at);
}

// 0 at the left or the top, 1 at the right or the bottom.
float Share(ETextAlignment alignment, int axis)
{
    // Counts on alignments numbered row by row, three to a row: 5 is column 2 and row 1, so 1
    // across and 0.5 down.
    int place = static_cast<int>(alignment);
    return static_cast<float>(axis == AxisX ? place % 3 : place / 3) / 2;
}

float Start(const Padding& padding, int axis) { return axis == AxisX ? padding.Left : padding.Top; }
float Both(const Padding& padding, int axis)
{
    return axis == AxisX ? padding.Left + padding.Right : padding.Top + padding.Bottom;
}

// Makes the sizes fill the room, or fit into it.
void Share(std::vector<Child>& children, int axis, float total, float room, bool expands)
{
    // Too much is shrunk in proportion: 60 and 40 in a room of 50 become 30 and 20.
    if (total > room && total > 0) {
        for (auto& child : children)
            child.Size *= std::max(room, 0.0f) / total;
        return;
    }
    float shares = 0;
    auto shareOf = [&](const Child& child) { return child.Element ? At(child.Element->Flexible, axis) : 0.0f; };
    for (auto& child : children)
        shares += shareOf(child);
    // Flexible shares go before an even split: 40 left over for shares of 1 and 3 gives 10 and 30.
    for (auto& child : children)
        if (shares > 0)
            child.Size += (room - total) * shareOf(child) / shares;
        else if (expands)
            child.Size += (room - total) / static_cast<float>(children.size());
}

} // namespace

// Runs before a group on the same object, so that the group divides the fitted room.
void ContentSizeFitter::Arrange(int axis)
{
    if (auto* place = Trans().Raw()->AsRect(); place && Fits(axis))
        SetSize(*place, axis, PreferredSize(*place, axis));
}

float LineLayoutGroup::Preferred(int axis) const
{
    bool isControlled = axis == AxisX ? ControlsWidth : ControlsHeight;
    // A copy: measuring the children may use the list again.
    auto children = ChildrenOf(*Owner());
    // Along the line sizes add up, across it the largest counts. Three children of 20 with a
    // Spacing of 5 want 70 along it.
    float result = 0;
    for (auto& child : children) {
        float size = SizeOf(*child.Place, axis, isControlled);
        result = axis == _direction ? result + size : std::max(result, size);
    }
    if (axis == _direction && !children.empty())
        result += Spacing * static_cast<float>(children.size() - 1);
    return result + Both(Padding, axis);
}

void LineLayoutGroup::Arrange(int axis)
{
    auto* place = Trans().Raw()->AsRect();
    if (!place)
        return;
    bool isControlled = axis == AxisX ? ControlsWidth : ControlsHeight;
    bool expands = axis == AxisX ? ExpandsWidth : ExpandsHeight;
    float room = At(place->Size(), axis) - Both(Padding, axis), start = Start(Padding, axis);
    auto children = ChildrenOf(*Owner());
    for (auto& child : children)
        child.Size = SizeOf(*child.Place, axis, isControlled);

    if (axis != _direction) {
        for (auto& child : children) {
            if (isControlled)
                child.Size = expands ? room : std::min(child.Size, room);
            Put(*child.Place, axis, start + (room - child.Size) * Share(ChildAlignment, axis), child.Size);
        }
        return;
    }
    // Without children, size() - 1 below would wrap round to a huge number.
    if (children.empty())
        return;
    room -= Spacing * static_cast<float>(children.size() - 1);
    auto sum = [&] {
        float total = 0;
        for (auto& child : children)
            total += child.Size;
        return total;
    };
    if (isControlled)
        Share(children, axis, sum(), room, expands);
    // Summed again, as Share may have changed the sizes. Two children of 30 in a room of 90 leave
    // 30, so centred they begin 15 further in. If they are too large, a centred line sticks out on
    // both sides.
    float at = start + (room - sum()) * Share(ChildAlignment, axis);
    for (auto& child : children) {
        Put(*child.Place, axis, at, child.Size);
        at += child.Size + Spacing;
    }
}

int GridLayoutGroup::ColumnCount(int cells) const
{
    if (Columns > 0)
        return Columns;
    // One Spacing is added because the last column needs no gap: a width of 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. The 0.001 saves a column from rounding, and the clamp
    // leaves at least one, since others divide by it.
    float room = Owner()->Rect()->Width() - Both(Padding, AxisX) + Spacing.X;
    return std::clamp(static_cast<int>(room / std::max(CellSize.X + Spacing.X, 1.0f) + 0.001f), 1, std::max(cells, 1));
}

float GridLayoutGroup::Preferred(int axis) const
{
    int cells = static_cast<int>(ChildrenOf(*Owner()).size()), columns = ColumnCount(cells);
    // Rows are rounded up: 7 cells in 3 columns take (7 + 3 - 1) / 3 = 3 rows.
    int count = axis == AxisX ? std::min(columns, cells) : (cells + columns - 1) / columns;
    return Both(Padding, axis) + static_cast<float>(count) * (At(CellSize, axis) + At(Spacing, axis)) -
           (count ? At(Spacing, axis) : 0);
}

void GridLayoutGroup::Arrange(int axis)
{
    auto* place = Trans().Raw()->AsRect();
    if (!place)
        return;
    int columns = ColumnCount(static_cast<int>(ChildrenOf(*Owner()).size())), index = 0;
    // The alignment moves the whole block, so a last row that isn't full begins at the left like
    // the others.
    float start = Start(Padding, axis) + (At(place->Size(), axis) - Preferred(axis)) * Share(ChildAlignment, axis);
    for (auto& child : ChildrenOf(*Owner())) {
        int step = axis == AxisX ? index % columns : index / columns;
        Put(*child.Place, axis, start + static_cast<float>(step) * (At(CellSize, axis) + At(Spacing, axis)),
            At(CellSize, axis));
        ++index;
    }
}

// The fields are public, so the layout compares them with what it saw last.
template <class F>
static bool Differs(const F& now, F& seen)
{
    // Takes over the new values at once, so that one change is reported once.
    if (now == seen)
        return false;
    seen = now;
    return true;
}

bool LayoutElement::Notice() { return Differs<LayoutElementFields>(*this, _seen); }
bool ContentSizeFitter::Notice() { return Differs<ContentSizeFitterFields>(*this, _seen); }
bool LineLayoutGroup::Notice() { return Differs<LineLayoutFields>(*this, _seen); }
bool GridLayoutGroup::Notice() { return Differs<GridLayoutFields>(*this, _seen); }

RECORD_FIELDS_OF(Padding, Left, Right, Top, Bottom)

FIELDS_OF(LayoutElement, LayoutPart, IgnoresLayout, Preferred, Content, Maximum, Flexible)

FIELDS_OF(ContentSizeFitter, LayoutPart, Horizontal, Vertical)

FIELDS_OF(LineLayoutGroup, LayoutGroup, Padding, Spacing, ChildAlignment, ControlsWidth, ControlsHeight, ExpandsWidth,
          ExpandsHeight)

FIELDS_OF(GridLayoutGroup, LayoutGroup, Padding, CellSize, Spacing, ChildAlignment, Columns)
