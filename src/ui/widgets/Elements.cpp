/*
 * Small elements that put given texts, pictures and states into the widgets of a template. Their
 * owners call them with new content, while SetDropDown acts on its own start and end. Most widgets
 * are found by the paths in Describe, so children in the template must keep these names, and the
 * binding has to be done before the first call.
 */
#include "ui/widgets/Elements.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"

REGISTER_CLASS(UICaptionElement);
REGISTER_CLASS(UIDescriptionElement);
REGISTER_CLASS(UIMythologicalElement);
REGISTER_CLASS(UIPagePointElement);
REGISTER_CLASS(ButtonPointElement);
REGISTER_CLASS(UITextValueElement);
REGISTER_CLASS(SetDropDown);
REGISTER_CLASS(SetToggleLabel);
REGISTER_CLASS(TabButtons);
REGISTER_OPERATION(SetToggleLabel, SetLabel);

void UICaptionElement::Install(const std::string& des, const Ref<Sprite>& sprite)
{
    GameHelper::SetLocalization(Text_Des.Lock(), des);
    Image_Caption->SetSprite(sprite);
}

void UICaptionElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Des/Text_Des", Text_Des);
    f.Bind("Image_Caption", Image_Caption);
}

// Only the title is shown here; des is merely kept in the field.
void UIDescriptionElement::Fresh(std::string title, std::string des)
{
    Title = std::move(title);
    Des = std::move(des);
    // Reads the field, since the parameter has been moved from.
    GameHelper::SetLocalization(Text_Name.Lock(), Title);
}

void UIDescriptionElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("Title", Title);
    f("Des", Des);
    f.Bind("Text_Name", Text_Name);
}

void UIMythologicalElement::Fresh(const Ref<ItemData>& item)
{
    // Taken over even when null. Without an item or its Config, the picture and the name stay as
    // they were.
    Data = item;
    if (!item || !item->Config)
        return;
    auto icon = Resources::Load<Sprite>("UI/Textures/Icon/Item/" + item->Config->Icon);
    Image_ItemIcon->SetSprite(icon);
    // Without a sprite the image is switched off, so that no blank area is drawn in its place.
    Image_ItemIcon->SetEnabled(bool(icon));
    GameHelper::SetLocalization(Text_Name.Lock(), item->Config->Name);
}

void UIMythologicalElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("BG/Image_ItemIcon", Image_ItemIcon);
    f.Bind("Text_Name", Text_Name);
}

void UIPagePointElement::Fresh(bool isSelected)
{
    // Exactly one of the two is drawn. Only the images are switched here, so their objects stay
    // active.
    Image_Selected->SetEnabled(isSelected);
    Image_UnSelected->SetEnabled(!isSelected);
}

void UIPagePointElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_UnSelected, Image_Selected);
}

void ButtonPointElement::SetCurrentPointSelect(bool select)
{
    // Here the whole objects are switched, and whatever lies below them goes along.
    Image_Select->Owner()->SetActive(select);
    Image_NonSelect->Owner()->SetActive(!select);
}

void ButtonPointElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_NonSelect, Image_Select);
}

void UITextValueElement::SetTexts(const std::vector<std::string>& texts)
{
    // The shorter list sets the end: three texts for two fields fill both and drop the third,
    // while one text leaves the second field unchanged.
    for (size_t i = 0; i < std::min(texts.size(), Texts.size()); ++i)
        Texts[i]->SetContent(texts[i]);
}

FIELDS_OF(UITextValueElement, Component, Texts)

void SetDropDown::Show(bool isOpen)
{
    // The template of the list itself is never open.
    if (Name() != "Dropdown List")
        return;
    // The mask is off while the list is open and back on afterwards. Mask and title are both
    // optional.
    if (Mask)
        Mask->SetEnabled(!isOpen);
    if (Title)
        Title->Color = isOpen ? ColorOpen : ColorClose;
}

// This component sits on the opened list itself, so its start means opening and its destruction
// means closing.
void SetDropDown::OnStarted() { Show(true); }

void SetDropDown::OnDestroyed() { Show(false); }

FIELDS_OF(SetDropDown, Component, ColorOpen, Mask, Title, ColorClose)

void SetToggleLabel::SetLabel() { Label->Color = TargetToggle->IsOn() ? NotSelect : Select; }

FIELDS_OF(SetToggleLabel, Component, Label, TargetToggle, Select, NotSelect)

FIELDS_OF(TabButtons, Component, Anim, Buttons, Texts, Images)
