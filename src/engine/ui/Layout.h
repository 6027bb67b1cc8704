#pragma once

#include "engine/scene/RectTransform.h"
#include "engine/text/TextLayout.h"

// Rectangles that arrange themselves. It happens once a frame, after all that moves and before the picture, and only if
// something changed: a text, a sprite, a size, a field here, or the tree.
class Layout
{
public:
    // For whoever needs the places and sizes at once, of this object and everything below it that is switched on.
    static void Rebuild(const Ref<SceneObject>& object);

    // Something wants another size now. The widgets and rectangles say so by themselves.
    static void Change();
    // The frame calls it.
    static void Run();
};

// Axes are numbers, so that one description does for both.
enum { AxisX, AxisY };

class LayoutPart : public Component
{
public:
    virtual void Arrange(int axis) {}
    // Whether its fields were changed since the last call.
    virtual bool Notice() = 0;
    LayoutPart* AsLayoutPart() final { return this; }

    void OnEnabled() override;
    void OnDisabled() override;
};

// What the layout takes as the size of this object, instead of what its text, picture or children want.
struct LayoutElementFields
{
    bool IgnoresLayout = false;
    Vec2 Preferred{-1, -1}; // below 0: what it wants by itself
    // As large as this wants to be, up to a limit: for views that scroll only if they must.
    Weak<RectTransform> Content;
    Vec2 Maximum{1e6f, 1e6f};
    Vec2 Flexible; // its share of the room that is left

    friend bool operator==(const LayoutElementFields&, const LayoutElementFields&) = default;
};

class LayoutElement : public LayoutPart, public LayoutElementFields
{
public:
    bool Notice() override;
    void Describe(Fields& f) override;

private:
    LayoutElementFields _seen;
};

// Makes its object as large as its content.
struct ContentSizeFitterFields
{
    bool Horizontal = false, Vertical = true;

    friend bool operator==(const ContentSizeFitterFields&, const ContentSizeFitterFields&) = default;
};

class ContentSizeFitter : public LayoutPart, public ContentSizeFitterFields
{
public:
    bool Fits(int axis) const { return axis == AxisX ? Horizontal : Vertical; }
    void Arrange(int axis) override;
    bool Notice() override;
    void Describe(Fields& f) override;

private:
    ContentSizeFitterFields _seen;
};

// Arranges the active children of its object, in their order.
class LayoutGroup : public LayoutPart
{
public:
    virtual float Preferred(int axis) const = 0;
};

// Between the edges of a group and its children.
struct Padding
{
    float Left = 0, Right = 0, Top = 0, Bottom = 0;

    void Describe(Fields& f);
    friend bool operator==(const Padding&, const Padding&) = default;
};

struct LineLayoutFields
{
    struct Padding Padding;
    float Spacing = 0;
    ETextAlignment ChildAlignment = ETextAlignment::UpperLeft;
    // Gives the children the sizes that they prefer, less if there is no room; else they keep their own.
    bool ControlsWidth = false, ControlsHeight = false;
    // Along the line they share what is left, across it they fill it.
    bool ExpandsWidth = false, ExpandsHeight = false;

    friend bool operator==(const LineLayoutFields&, const LineLayoutFields&) = default;
};

class LineLayoutGroup : public LayoutGroup, public LineLayoutFields
{
public:
    float Preferred(int axis) const override;
    void Arrange(int axis) override;
    bool Notice() override;
    void Describe(Fields& f) override;

protected:
    explicit LineLayoutGroup(int direction) : _direction(direction) {}

private:
    const int _direction;
    LineLayoutFields _seen;
};

class HorizontalLayoutGroup : public LineLayoutGroup
{
public:
    HorizontalLayoutGroup() : LineLayoutGroup(AxisX) {}
};

class VerticalLayoutGroup : public LineLayoutGroup
{
public:
    VerticalLayoutGroup() : LineLayoutGroup(AxisY) {}
};

struct GridLayoutFields
{
    struct Padding Padding;
    Vec2 CellSize{100, 100};
    Vec2 Spacing;
    ETextAlignment ChildAlignment = ETextAlignment::UpperLeft;
    int Columns = 0; // 0: as many as there is room for

    friend bool operator==(const GridLayoutFields&, const GridLayoutFields&) = default;
};

// Cells of one size, row by row.
class GridLayoutGroup : public LayoutGroup, public GridLayoutFields
{
public:
    float Preferred(int axis) const override;
    void Arrange(int axis) override;
    bool Notice() override;
    void Describe(Fields& f) override;

private:
    int ColumnCount(int cells) const;

    GridLayoutFields _seen;
};
