#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

class Canvas;
class Graphic;
class Text;

// Components that fit parts of the interface to the screen and to the player's wishes.

// Moves a box only as far as it must to lie within another.
void KeepWithin(const Ref<RectTransform>& box, const Ref<RectTransform>& room, float margin = 4);

// Keeps its rectangle clear of a notch, as far as the player's setting says.
class UIScreenAdaptation final : public Component
{
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void _AdjustNotch(float value);

    Weak<RectTransform> Rect_Self;
    uint32_t _listener = 0;
};

// Larger on screens that are narrower or wider than this.
class UIScreenRatioAdjust final : public Component
{
public:
    float AdjustRatio = 16 / 9.0f;

    void OnLate() override;
    void Describe(Fields& f) override;
};

// Lets a canvas fit the side that leaves the reference screen whole, and stay with it.
class CustomCanvasScaler final : public Component
{
public:
    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    Weak<Canvas> _canvasScaler;
};

// What follows the player's size of the controls: a text by so many points, an object by these parts of its size. For a
// button, a tag or a stick that lies on a scene one line in its template is enough: "UIAutoAdjustSize": {}. Draw it at
// its full size, and give it its pivot where it should stay.
class UIAutoFrontSize final : public Component
{
public:
    int32_t OrginFrontSize = 14;
    Vec2 SizeRange;

    void OnCreated() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    Weak<Text> TextCompent;
};

class UIAutoAdjustSize final : public Component
{
public:
    float OrginSize = 1;
    Vec2 SizeRange{-0.25f, 0};

    void OnEnabled() override { _shown = 0; }
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    float _shown = 0;
};

// Sets small type at twice the size and shows it at half the scale.
class FrontAutoSize final : public Component
{
public:
    void OnCreated() override;
    void OnEnabled() override;

private:
    Weak<Text> Text_Font;
};

// Shows a graphic at this scale, whatever scale its object has.
class GraphicScaler final : public Component
{
public:
    float Scale = 1;

    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;
};

// Texts stay readable on things that are turned around.
class UIFrozenRotation final : public Component
{
public:
    bool IsFrozenRotation = false; // never turned at all

    void OnLate() override;
    void Describe(Fields& f) override;
};

// Marks what asks for an answer.
class UIConfirmBlock final : public Component
{
};
