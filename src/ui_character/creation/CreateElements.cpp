/*
 * Implements the pieces that the creation pages are built from: a row for an attribute, a button
 * for a profession and a place for a speciality. The first two pass what the player does to the
 * UICreateCharacterPanel singleton, so it must exist before they are used. An attribute row keeps
 * its own value but pays from the points of the panel, and a profession button hands its id to
 * FreshRoleMessage. The speciality only shows what it is given.
 */
#include "ui_character/creation/CreateElements.h"

#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UIAttrPointDistributElement);
REGISTER_CLASS(UIProfessionButtonElement);
REGISTER_CLASS(UISpecialityElement);

// --- An attribute ---

void UIAttrPointDistributElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_BG", Image_BG);
    BIND_ALL("Image_BG/", Text_Title, Text_Value);
    BIND_ALL("Left/", Button_Left, Image_LeftOff);
    BIND_ALL("Right/", Button_Right, Image_RightOff);
}

void UIAttrPointDistributElement::Reset(const std::string& title, int32_t id)
{
    // Held weakly, so that the listeners on the buttons don't keep the row alive.
    const Weak<UIAttrPointDistributElement> self(this);
    for (auto& [button, sign] : {std::pair(Button_Left, -1), std::pair(Button_Right, 1)}) {
        // Reset runs at each visit to the page; without this, every further visit would add one
        // more step to a click.
        button->OnClick.RemoveAll();
        // The step is read at the click: with an AttrAddPoint of 5, the left button asks for -5
        // and the right one for 5.
        button->OnClick.Add(
            [self, sign] { self->AddAndSubAttrPoint(sign * HallWorld::Instance()->Config->AttrAddPoint, true); });
    }
    AttrId = id;
    Data = SheetManager::Instance()->MainSheet->VoroSttrSheet.Find(id);
    // For an id without a row the limits stay as they were, and ListenToPress below adds no tip.
    if (Data) {
        MaxValue = Data->HighestCreateNum;
        MinValue = Data->LowestCreateNum;
    }
    AttrValue = MinValue;
    Text_Title->SetContent(title);
    Text_Value->SetContent(ToText(AttrValue));
    // The row stands at its lowest value, so nothing can be lowered yet. SetValue corrects the
    // marks with the first step that succeeds.
    Image_LeftOff->SetActive(true);
    Image_RightOff->SetActive(false);
    ListenToPress();
}

void UIAttrPointDistributElement::ListenToPress()
{
    if (Data)
        UIDetailedTipPanel::OpenOnPress(Image_BG->Owner(), InputListenerManager::UI, Data->Des, Data->Name,
                                        [trans = Weak<Transform>(Trans())] { return trans->Position() + Vec3{20, 20, 0}; });
}

// Undoes ListenToPress, and so has to name the same object.
void UIAttrPointDistributElement::Clear() { InputListenerManager::UnInputRegister(Image_BG->Owner()); }

void UIAttrPointDistributElement::AddAndSubAttrPoint(int32_t value, bool isPlaySound)
{
    if (isPlaySound)
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Comes before the refresh, which reads the new attribute and the points left. The refresh
    // runs even if the step was refused.
    SetValue(value);
    UICreateCharacterPanel::Instance()->FreshBasePoint();
}

void UIAttrPointDistributElement::SetValue(int32_t Difference)
{
    auto panel = UICreateCharacterPanel::Instance();
    // A working copy: its Left goes back to the panel only after a step that succeeds, further
    // down.
    Creation::Purse purse{panel->CurrentAttrPoint, HallWorld::Instance()->Config->MaxAttrPoint};
    const auto value = Creation::StepAttribute(AttrValue, MinValue, MaxValue, Difference, purse);
    // A refused step changes no value and no points; it just switches on the mark on the side that
    // was tried.
    if (!value) {
        (Difference > 0 ? Image_RightOff : Image_LeftOff)->SetActive(true);
        return;
    }
    AttrValue = *value;
    panel->CurrentAttrPoint = purse.Left;
    panel->IsFreshSkillPage = true; // what the skills begin with follows from it
    Text_Value->SetContent(ToText(AttrValue));
    // Rows with other ids show their value, but it isn't written to the role.
    if (AttrId >= 1 && AttrId <= 6)
        panel->CreateRoleData->Attribute.SetValue(static_cast<EHeroAttribute>(AttrId), AttrValue);
    // All rows are marked again, not just this one, because they share the points: when the last
    // one is spent, no row can be raised.
    for (auto& row : panel->PointDistributs)
        row->ShowMarks(purse.Left, purse.Size);
}

void UIAttrPointDistributElement::ShowMarks(int32_t left, int32_t all)
{
    // While left equals all, nothing has been spent and so nothing can be taken back. With limits
    // 15 and 90, a value of 45 and 40 of 100 points left, neither mark is on; with 0 left, the
    // right one is.
    Image_LeftOff->SetActive(left == all || AttrValue <= MinValue);
    Image_RightOff->SetActive(left == 0 || AttrValue >= MaxValue);
}

// --- A profession ---

void UIProfessionButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_CantUse, Button_Click);
    BIND_ALL("Button_Click/", Text_Pro, Image_Select);
}

// Hooked up here and not in Fresh, so that filling the list again adds no second hook.
void UIProfessionButtonElement::OnCreated() { OnTap(Button_Click, this, &UIProfessionButtonElement::OnClick); }

void UIProfessionButtonElement::Fresh(int32_t id, const std::string& name)
{
    ProfessionId = id;
    Text_Pro->SetContent(name);
    // A button from the pool may still be lit from its last use. CanChoose is left alone here;
    // MarkProfessions sets it once the list is full.
    BeSelect(false);
}

void UIProfessionButtonElement::SetCanChoose(bool canChoose)
{
    CanChoose = canChoose;
    Image_CantUse->SetActive(!canChoose);
}

void UIProfessionButtonElement::BeSelect(bool isselect) { Image_Select->SetActive(isselect); }

void UIProfessionButtonElement::OnClick()
{
    auto panel = UICreateCharacterPanel::Instance();
    for (auto& button : panel->Professions)
        button->BeSelect(button.Lock().Raw() == this);
    // A second tap on the current profession stops here, so it doesn't call for new skills on page
    // two.
    if (panel->CurrentCareer && panel->CurrentCareer->Id == ProfessionId)
        return;
    panel->IsFreshSkillPage = true;
    // A profession whose needs aren't met can still be looked at; CanChoose tells the panel which
    // case it is.
    panel->FreshRoleMessage(ProfessionId, CanChoose);
}

// --- A speciality ---

void UISpecialityElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Empty, Image_BG, Text_Name, Text_Effect);
}

void UISpecialityElement::Fresh(const Ref<sheets::RoleSpecialitySheet>& speciality)
{
    Speciality = speciality;
    Image_Empty->SetActive(!speciality);
    Image_BG->SetActive(bool(speciality));
    for (auto& text : {Text_Name, Text_Effect})
        text->Owner()->SetActive(bool(speciality));
    // The element is used again and again, so the tip of the speciality before has to go first,
    // also when the place is now empty.
    InputListenerManager::UnInputRegister(Owner());
    if (!speciality)
        return;
    UIDetailedTipPanel::OpenOnPress(Owner(), InputListenerManager::UI, speciality->DescriptionKey, speciality->Name,
                                    [trans = Weak<Transform>(Trans())] { return trans->Position() + Vec3{-20, 20, 0}; });
    const auto name = Localized(speciality->Name);
    // A name without a text falls back to the number of the row.
    Text_Name->SetContent(name.empty() ? ToText(speciality->Id) : name);
    Text_Effect->SetContent(Localized(speciality->EffectKey));
}
