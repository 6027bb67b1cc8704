/*
 * Fills in the rows and the buttons of the save panel. A row shows either a save or the button
 * that adds one, as FreshData decides, and its taps go to UISavePanel. A button gets its look and
 * text from Fresh, its work from SetAction and its highlight from Select, each of which can be
 * called again without the others.
 */
#include "ui/settings/UISaveElements.h"

#include "core/helpers/GameHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/saves/SaveData.h"
#include "ui/settings/UISavePanel.h"

REGISTER_CLASS(UISaveDataElement);
REGISTER_CLASS(UISaveButtonElement);

// 7 gives "07" and 12 gives "12".
static std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + ToText(number); }

void UISaveDataElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Button_AddSave, Trans_Info);
    BIND_ALL("Trans_Info/", Trans_SaveBG, Trans_SelectBg, Trans_AutoBG);
    f.Bind("Trans_Info/Left/RawImage_Screenshot", RawImage_Screenshot);
    BIND_ALL("Trans_Info/Right/", Text_Name, Text_Date);
    BIND_ALL("Trans_Info/", Trans_Select, Button_Click);
}

void UISaveDataElement::OnStarted()
{
    Button_AddSave->OnClick.RemoveAll();
    Button_AddSave->OnClick.Add([] { UISavePanel::Instance()->AddSave(); });
    Button_Click->OnClick.RemoveAll();
    // The row hands over itself, not its data, so FreshData can change Data later and the listener
    // still fits.
    Button_Click->OnClick.Add(
        [self = Weak<UISaveDataElement>(this)] { UISavePanel::Instance()->OnClickSaveDataElement(self.Lock()); });
}

void UISaveDataElement::FreshData(const Ref<SaveData>& data, bool IsNormal)
{
    IsAddSave = !IsNormal;
    Data = data;
    Trans_Info->SetActive(IsNormal);
    Button_AddSave->Owner()->SetActive(!IsNormal);
    // A row that is filled again begins unselected, whatever it showed before.
    CloseActionView();
    // Data may be null only for the row that adds a save, as IsNormal is tested first. An empty
    // save leaves the texts and pictures as they were.
    if (!IsNormal || data->IsEmpty)
        return;
    Trans_AutoBG->SetActive(data->IsAuto);
    Trans_SaveBG->SetActive(!data->IsAuto);
    GameHelper::SetLocalization(Text_Name.Lock(), data->LocationName);
    const auto time = Clock::ToMoment(data->SaveTime);
    // The values fill the places in the translated text, in this order. The year stays as it is;
    // 9:05 is passed as "09" and "05".
    GameHelper::SetLocalization(
        Text_Date.Lock(), "game_common_timeshow",
        {ToText(time.Year), TwoDigits(time.Month), TwoDigits(time.Day), TwoDigits(time.Hour), TwoDigits(time.Minute)});
    auto screenshot = data->GetScreenshot();
    RawImage_Screenshot->SetSprite(screenshot);
    // Without a screenshot the picture is switched off, so no blank or earlier image is seen.
    RawImage_Screenshot->Owner()->SetActive(bool(screenshot));
}

void UISaveDataElement::OpenActionView()
{
    Trans_Select->SetActive(true);
    Trans_SelectBg->SetActive(true);
}

void UISaveDataElement::CloseActionView()
{
    Trans_Select->SetActive(false);
    Trans_SelectBg->SetActive(false);
}

void UISaveButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_Background", Image_Background);
    f.Bind("Image_Background/Image_Checkmark", Image_Checkmark);
    BIND_ALL("", Text_UnSelect, Text_OnSelect);
    f.Bind("Trans_Frame/Image_Frame", Image_Frame);
    f.Bind("Button_Click", Button_Click);
}

void UISaveButtonElement::Fresh(ESavePanelButtonState state, const std::string& str)
{
    struct Look
    {
        const char *Name, *Frame;
    };
    static constexpr Look looks[] = {
        {"cover", "savePanel_choose_frame"}, {"read", "savePanel_choose_frame"}, {"delete", "commonChooseFrame_1"}};
    // The state is the index, so the looks must stand in the order of ESavePanelButtonState, with
    // one entry for each state. Index 1 finds "read", which gives pictures ending in
    // "recordPanel_readButton_1" for the background and "_2" for the checkmark.
    auto& look = looks[static_cast<int>(state)];
    const std::string button = std::string("UI/Textures/Atlas/Map/RecordPanel/recordPanel_") + look.Name + "Button_";
    GameHelper::SetLocalization(Text_UnSelect.Lock(), str);
    GameHelper::SetLocalization(Text_OnSelect.Lock(), str);
    Image_Background->SetSprite(Resources::Load<Sprite>(button + "1"));
    Image_Checkmark->SetSprite(Resources::Load<Sprite>(button + "2"));
    Image_Frame->SetSprite(Resources::Load<Sprite>(std::string("UI/Textures/Atlas/BattlePanel/") + look.Frame));
}

void UISaveButtonElement::SetAction(std::function<void()> action)
{
    // A button has one action at a time; without this, an earlier one would run as well.
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add(std::move(action));
}

void UISaveButtonElement::Select(bool isSelected)
{
    Image_Frame->SetEnabled(isSelected);
    Image_Checkmark->SetEnabled(isSelected);
    // Both texts got the same words in Fresh, so exactly one of them is shown at a time.
    Text_OnSelect->Owner()->SetActive(isSelected);
    Text_UnSelect->Owner()->SetActive(!isSelected);
}
