/*
 * Shows one row of the topic list and reports when it is switched. Install prepares a row for its
 * topic and may be called again on the same row; after that, each change of the toggle swaps the
 * two texts through Show and then calls the action.
 */
#include "ui/settings/UIHelpToggleElement.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "services/AudioManager.h"

REGISTER_CLASS(UIHelpToggleElement);

void UIHelpToggleElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Toggle_Self", Toggle_Self);
    BIND_ALL("Toggle_Self/", Text_UnSelect, Text_Select);
}

void UIHelpToggleElement::Install(const std::string& name, const std::vector<ToggleData>& data,
                                  std::function<void(bool)> action)
{
    Name = name;
    DataList = data;
    GameHelper::SetLocalization(Text_UnSelect.Lock(), name);
    GameHelper::SetLocalization(Text_Select.Lock(), name);
    Toggle_Self->Group = Owner()->GetInParents<ToggleGroup>();
    // Listeners from the row's former use have to go, or it would answer for the old topic too.
    Toggle_Self->OnChange.RemoveAll();
    Toggle_Self->SetOnSilently(false);
    // The silent switch above reaches no listener, so the texts are set by hand.
    Show(false);
    Toggle_Self->OnChange.Add([self = Weak<UIHelpToggleElement>(this), action = std::move(action)](bool isOn) {
        if (isOn)
            AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        self->Show(isOn);
        action(isOn);
    });
}

void UIHelpToggleElement::Show(bool isOn)
{
    Text_Select->Owner()->SetActive(isOn);
    Text_UnSelect->Owner()->SetActive(!isOn);
}
