/*
 * Handles page three: sex, luck and specialities. ResetPageThree sets it up in one of two ways,
 * from what the hero has in a story or blank for a new one. After that SetGender and LuckRoll
 * write into CreateRoleData, while SpecialityRoll only fills the Specialities list of elements.
 * Those elements come from a pool and go back through _ClearSpecialities before others are added.
 */
#include "core/config/SheetManager.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "services/InputListenerManager.h"
#include "ui_character/creation/CreateElements.h"
#include "ui_character/creation/UICreateCharacterPanel.h"

// Page three: a name, and what chance adds to it.

// More than that are drawn, but nobody has them.
static constexpr size_t MostSpecialities = 3;

void UICreateCharacterPanel::DescribeIdentity(Fields& f)
{
    f.Bind("Pool_Speciality", Pool_Speciality);
    const std::string page = "Anim_Content/Trans_Information/", up = page + "Right/UP/Message/",
                      down = page + "Right/Down/", man = up + "Gender/Image/Button_Man",
                      woman = up + "Gender/Image/Button_Women";
    f.Bind(page + "Left/Image_RoleHead", Image_RoleHead);
    f.Bind(up + "Name", Trans_Name);
    f.Bind(up + "Name/Image", Field_Name);
    f.Bind(man, Button_Man);
    BIND_ALL(man + "/", Image_SelectMan, Text_InformationManSelect, Text_InformationMan);
    f.Bind(woman, Button_Women);
    BIND_ALL(woman + "/", Image_SelectWoMen, Text_InformationWomenSelect, Text_InformationWomen, Image_NotSelectWoMen);
    BIND_ALL(up + "Luck/Image/", Text_InformationLuck, Button_Luck);
    f.Bind(down + "Trans_Speciali", Trans_Speciali);
    f.Bind(down + "Trans_Speciali/Button_Speciality", Button_Speciality);
}

void UICreateCharacterPanel::ResetPageThree()
{
    // Has to come before anything is added, or the elements of the last visit would stay beside
    // the new ones.
    _ClearSpecialities();
    auto& role = *CreateRoleData;
    if (IsInGameWorld) {
        Text_InformationLuck->SetContent(ToText(role.Attribute.Luck()));
        // Specialities whose id has no row in the table are passed over.
        for (auto& [id, entries] : role.Specialities)
            if (auto row = SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Find(id))
                AddSpeciality(row);
    } else {
        // A new role starts with no luck and no sex. The text is left empty instead of showing 0,
        // so it is plain that nothing has been rolled.
        role.Attribute.SetLuck(0);
        role.Sex = ESex::None;
        Text_InformationLuck->SetContent("");
    }
    // Writes back the sex it was given; the call is here for the marks.
    SetGender(role.Sex);
    Button_Women->SetInteractable(false);
    Button_Man->SetEnabled(!IsInGameWorld);
    // A story changes what he is, not who he is.
    for (auto& part : {Trans_Name, Image_NotSelectWoMen, Trans_Speciali})
        part->SetActive(!IsInGameWorld);
}

void UICreateCharacterPanel::SetGender(ESex sex)
{
    // Each sex has one text for chosen and one for not chosen, and exactly one of the two is on.
    // With ESex::None both sides show as not chosen.
    const bool isMan = sex == ESex::Man, isWoman = sex == ESex::Woman;
    Image_SelectMan->SetActive(isMan);
    Text_InformationManSelect->SetActive(isMan);
    Text_InformationMan->SetActive(!isMan);
    Image_SelectWoMen->SetActive(isWoman);
    Text_InformationWomenSelect->SetActive(isWoman);
    Text_InformationWomen->SetActive(!isWoman);
    CreateRoleData->Sex = sex;
}

void UICreateCharacterPanel::ChooseMan() { SetGender(ESex::Man); }

void UICreateCharacterPanel::ChooseWoman() { SetGender(ESex::Woman); }

void UICreateCharacterPanel::LuckRoll()
{
    // Each roll replaces the one before, in the role as well as on the page.
    const int32_t luck = Creation::GetSingleNumner();
    CreateRoleData->Attribute.SetLuck(luck);
    Text_InformationLuck->SetContent(ToText(luck));
}

void UICreateCharacterPanel::SpecialityRoll()
{
    _ClearSpecialities();
    // The pool's PreloadAmount is also the number of places on the page.
    const auto count = static_cast<size_t>(Pool_Speciality->PreloadAmount);
    const auto drawn = Creation::DrawSpecialities(count, Random::General());
    // Every place gets an element. With 5 places and 5 drawn, places 0 to 2 get a speciality and 3
    // and 4 get null, which shows as empty. If just 2 were drawn, places 2 to 4 are empty.
    for (size_t i = 0; i < count; ++i)
        AddSpeciality(i < std::min(drawn.size(), MostSpecialities) ? drawn[i] : nullptr);
}

void UICreateCharacterPanel::AddSpeciality(const Ref<sheets::RoleSpecialitySheet>& row)
{
    // A null row is allowed and makes an empty place. If the pool gives no element, nothing is
    // added to the list.
    if (auto element = Pool_Speciality->Alloc<UISpecialityElement>()) {
        element->Fresh(row);
        Specialities.push_back(element);
    }
}

void UICreateCharacterPanel::_ClearSpecialities()
{
    for (auto& element : std::exchange(Specialities, {}))
        if (element) {
            // Must happen before recycling, or the tip would stay registered on an object that
            // waits in the pool.
            InputListenerManager::UnInputRegister(element->Owner());
            Pool_Speciality->Recycle(element->Trans());
        }
}
