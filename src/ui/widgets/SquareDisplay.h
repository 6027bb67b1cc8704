#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

class Image;

// One square of a row that shows points: what the investigator has, adds and could still add.
class SquareDisplay final : public Component
{
public:
    // State 0 is empty, 1 has points, 2 gets new ones; 3 is an empty one that gets some. The right square of a pair can
    // show two kinds at once: then value is for the upper and mixValue for the lower one.
    void Fresh(int32_t state, bool isRight, float value, float mixValue);

    void Describe(Fields& f) override;

    Weak<Image> ImageGrey, ImageRed, ImageBlueLeft, HalfBlue, HalfGrey, HalfRed, BlueAndRed, GreyAndBlue;
};

// The square of a skill.
class UISquareElement final : public Component
{
public:
    void Fresh();

    void Describe(Fields& f) override;

    Weak<Image> Image_Zero, Image_FullCantAdd, Image_HalfCantAdd, Image_FullCanAdd, Image_HalfCanAdd, Image_Full;
    Weak<Transform> Trans_CantAdd, Trans_CanAdd;
};

class UIRectangleElement final : public Component
{
public:
    void Describe(Fields& f) override;

    Weak<SquareDisplay> Display;
    Weak<Image> Image_zero;
    Weak<Transform> Trans_AddPoint;
};
