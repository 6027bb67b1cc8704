/*
 * Shows a state as a picture with a number for its layers, and gives the number another colour on
 * a selected card.
 */
#include "ui_character/CharacterBuffStateElement.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "skills/buffs/BuffData.h"

REGISTER_CLASS(CharacterBuffStateElement);

void CharacterBuffStateElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Icon, Text_Layer);
}

void CharacterBuffStateElement::SetBuffElement(const Ref<BuffData>& buff)
{
    Image_Icon->SetSprite(buff->Icon());
    // A single layer gets no number: 1 gives an empty text, 3 gives "3".
    Text_Layer->SetContent(buff->CurLayer > 1 ? ToText(buff->CurLayer) : "");
}

void CharacterBuffStateElement::SetSelectState(bool select)
{
    constexpr Color sepia{0.169f, 0.129f, 0.094f}, lamplight{1, 0.831f, 0.541f};
    Text_Layer->Color = select ? sepia : lamplight;
}
