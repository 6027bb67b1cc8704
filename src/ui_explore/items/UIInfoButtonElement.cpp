/*
 * Fills one button from a ButtonElement and hands its taps back to whoever supplied the callback,
 * together with the index and data stored here. SetButtonElement sets the data, tap handler, label
 * and interactable flag. The selection look and the non-interactive picture have their own
 * setters, so a reused button keeps both until Reset or those setters change them.
 */
#include "ui_explore/items/UIInfoButtonElement.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/Inks.h"

REGISTER_CLASS(UIInfoButtonElement);

static std::string Label(const UIInfoButtonElement::ButtonElement& element)
{
    if (element.ButtonLocKey.empty())
        return "";
    std::string name;
    if (element.UsageType == EItemUsageType::Attribute)
        name = BattleHelper::GetLocalization(static_cast<EHeroAttribute>(element.Id));
    if (element.UsageType == EItemUsageType::Skill)
        name = BattleHelper::GetLocalization(static_cast<EExploreSkill>(element.Id));
    // Usage types other than Attribute and Skill leave the name empty, so their text gets an empty
    // argument.
    return Format(Localized(element.ButtonLocKey), name);
}

void UIInfoButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Button_Click", Button_Click);
    BIND_ALL("Button_Click/", Image_Select, Image_Deselect, Image_NonInteractive, Text_Button);
}

void UIInfoButtonElement::Reset()
{
    Button_Click->OnClick.RemoveAll();
    SetButtonInteractiveState(true);
    SetButtonState(false);
    Index = -1;
    CallBackData.reset();
}

void UIInfoButtonElement::SetButtonElement(const ButtonElement& element)
{
    Index = element.Index;
    CallBackData = {element.UsageType, element.Id, element.NormalUsageIndex};
    // Handlers add up. Without this, a reused button would also call back for its former use.
    Button_Click->OnClick.RemoveAll();
    // Index and CallBackData are read when the tap comes, while the callback itself is a copy
    // taken now.
    Button_Click->OnClick.Add([self = Weak<UIInfoButtonElement>(this), callback = element.OnClickCallBack] {
        if (callback)
            callback(self->Index, self->CallBackData);
    });
    Text_Button->SetContent(Label(element));
    Button_Click->SetInteractable(element.Interactive);
}

void UIInfoButtonElement::SetButtonState(bool select)
{
    Image_Select->Owner()->SetActive(select);
    Image_Deselect->Owner()->SetActive(!select);
    Text_Button->Color = select ? LightInk : DarkInk;
}

void UIInfoButtonElement::SetButtonInteractiveState(bool interactive)
{
    Image_NonInteractive->Owner()->SetActive(!interactive);
}
