/*
 * Shows one investigator on a card of the library and lets the player choose him. Fresh fills the
 * card and hooks up its input; a click then goes to _OnSelectClick, which clears the mark on all
 * the library's cards, marks this one and hands its data to UILibraryPanel. DisplayState links the
 * two: it decides which frame EnterAndExit lights under a press.
 */
#include "ui_character/UIRoleCardElement.h"

#include "core/helpers/GameHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/saves/RoleLibraryData.h"
#include "services/InputListenerManager.h"
#include "ui_character/UILibraryPanel.h"

REGISTER_CLASS(UIRoleCardElement);

void UIRoleCardElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("IsHaveSave", IsHaveSave);
    f.Bind("Trans_Frame", Trans_Frame);
    f.Bind("Trans_CardMessage/Trans_Click", Trans_Click);
    f.Bind("Trans_CardMessage/Trans_Click/Image_ClickFrame", Image_ClickFrame);
    f.Bind("Trans_CardMessage/Image_CardFrame", Image_CardFrame);
    BIND_ALL("Trans_CardMessage/Card/", Image_Head, Text_Name, Image_Save);
    f.Bind("Trans_Lock", Trans_Lock);
    f.Bind("Trans_Lock/Image_LockFrame", Image_LockFrame);
    f.Bind("Button_Click", Button_Click);
}

// IsHaveSave must be set before this call, since the mark of a save is worked out from it here.
// With a null role only the input and the state are set, and the pictures and the name stay as
// they were.
void UIRoleCardElement::Fresh(const Ref<RoleLibraryData>& role, ERoleCardDisplayState State)
{
    const Weak<UIRoleCardElement> self(this);
    // Fresh may run again on the same card; without this, one click would choose as often as it
    // was freshed.
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add([self] { self->_OnSelectClick(); });
    auto light = [self](bool isOn) {
        if (auto card = self.Lock())
            card->EnterAndExit(isOn);
    };
    InputListenerManager::RegisterInputEvent(Owner(),
                                             {.ClickCallBack = [light] { light(false); },
                                              .PressCallBack = [light] { light(true); },
                                              .CancelCallBack = [light](EPressState) { light(false); }},
                                             InputListenerManager::UITigger);
    DisplayState = State;
    IsLock = State == ERoleCardDisplayState::Finish || State == ERoleCardDisplayState::InOtherModule;
    Data = role;
    if (!role)
        return;
    ShowChosen(false);
    for (auto& frame : {Image_CardFrame, Image_LockFrame})
        frame->SetActive(false);
    Image_Save->SetActive(!UILibraryPanel::Instance()->IsEnterSaveData && !IsLock && IsHaveSave);
    Trans_Lock->SetActive(IsLock);
    ShowName(Text_Name.Lock(), *role);
    auto head = Resources::Load<Sprite>("UI/Textures/Icon/HeadIcon/" + role->BaseData->HeadIcon);
    Image_Head->SetSprite(head);
    Image_Head->SetEnabled(bool(head));
}

void UIRoleCardElement::ShowName(const Ref<Text>& text, const RoleLibraryData& role)
{
    // Passed as an argument of "{0}", the player's own name isn't looked up as a key.
    if (role.BelongKey != 0)
        GameHelper::SetLocalization(text, role.BaseData->RoleName);
    else
        GameHelper::SetLocalization(text, "{0}", {role.BaseData->Name()});
}

// Image_ClickFrame lies below Trans_Click, so it can be seen only on the chosen card.
void UIRoleCardElement::ShowChosen(bool isChosen)
{
    Trans_Frame->SetActive(isChosen);
    Trans_Click->SetActive(isChosen);
}

void UIRoleCardElement::_OnSelectClick()
{
    auto library = UILibraryPanel::Instance();
    for (auto& card : library->RolesCards) {
        card->ShowChosen(false);
        if (card->DisplayState != ERoleCardDisplayState::InOtherModule)
            card->DisplayState = ERoleCardDisplayState::None;
    }
    // The press lit a frame picked by the old state. Once the state is Select, EnterAndExit
    // reaches only Image_ClickFrame, so these two have to be put out here.
    Image_CardFrame->SetActive(false);
    Image_LockFrame->SetActive(false);
    ShowChosen(true);
    Image_ClickFrame->SetActive(true);
    DisplayState = ERoleCardDisplayState::Select;
    library->SelectRoleCard = Weak<UIRoleCardElement>(this);
    library->FreshSelectRoleMessage(Data->BaseData);
    if (HallWorld::Instance()->GetCurrentModule())
        HallWorld::Instance()->CurrentRoleKey = Data->SaveKey;
}

void UIRoleCardElement::EnterAndExit(bool acitive)
{
    switch (DisplayState) {
    case ERoleCardDisplayState::None: Image_CardFrame->SetActive(acitive); break;
    case ERoleCardDisplayState::Select: Image_ClickFrame->SetActive(acitive); break;
    case ERoleCardDisplayState::Finish:
    case ERoleCardDisplayState::InOtherModule: Image_LockFrame->SetActive(acitive); break;
    }
}
