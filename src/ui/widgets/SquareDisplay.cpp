/*
 * Paints a square that shows points by switching prepared images on and off. Fresh hides its eight
 * images, then turns on the one or two that suit state, side and value; an exact half has its own
 * picture, other amounts fill a whole one in part. The other two components bind their parts by
 * name.
 */
#include "ui/widgets/SquareDisplay.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SquareDisplay);
REGISTER_CLASS(UISquareElement);
REGISTER_CLASS(UIRectangleElement);

namespace {

void Fill(const Weak<Image>& image, float amount)
{
    image->SetEnabled(true);
    image->FillAmount = amount;
}

} // namespace

void SquareDisplay::Fresh(int32_t state, bool isRight, float value, float mixValue)
{
    for (auto* image : {&ImageGrey, &ImageRed, &ImageBlueLeft, &HalfBlue, &HalfGrey, &HalfRed, &BlueAndRed, &GreyAndBlue})
        (*image)->SetEnabled(false);
    // Halves have pictures of their own.
    const bool isHalf = value == 0.5f;
    auto one = [&](const Weak<Image>& whole, const Weak<Image>& half) {
        isHalf ? half->SetEnabled(true) : Fill(whole, value);
    };
    if (state == 2)
        return one(ImageBlueLeft, HalfBlue);
    if (state == 0 || (state == 3 && !isRight))
        return one(ImageGrey, HalfGrey);
    if (state == 1 && !isRight)
        return one(ImageRed, HalfRed);
    if (state != 1 && state != 3)
        return;
    // The two-coloured pictures are for two halves; with another mixValue the blue half stands
    // alone.
    if (isHalf)
        return (mixValue != 0.5f ? HalfBlue : state == 1 ? BlueAndRed : GreyAndBlue)->SetEnabled(true);
    // State 1 on the right with value 0.25 and mixValue 0.75 fills red to 0.75 and blue to 0.25. A
    // value of 1 needs no lower picture.
    if (value != 1)
        Fill(state == 1 ? ImageRed : ImageGrey, mixValue);
    Fill(ImageBlueLeft, value);
}

FIELDS_OF(SquareDisplay, Component, ImageGrey, ImageRed, ImageBlueLeft, HalfBlue, HalfGrey, HalfRed, BlueAndRed,
          GreyAndBlue)

void UISquareElement::Fresh()
{
    // Image_Full is bound below Trans_CanAdd, so its parent must be active, too, or it would not
    // show.
    Trans_CanAdd->Owner()->SetActive(true);
    Image_Full->Owner()->SetActive(true);
}

void UISquareElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Zero, Trans_CantAdd);
    BIND_ALL("Trans_CantAdd/", Image_FullCantAdd, Image_HalfCantAdd);
    f.Bind("Trans_CanAdd", Trans_CanAdd);
    BIND_ALL("Trans_CanAdd/", Image_FullCanAdd, Image_HalfCanAdd, Image_Full);
}

void UIRectangleElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("Display", Display);
    BIND_ALL("", Image_zero, Trans_AddPoint);
}
