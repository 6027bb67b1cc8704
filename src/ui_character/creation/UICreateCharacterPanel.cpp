/*
 * Takes a new investigator through four pages and puts the finished role where it belongs. Open
 * starts on the first page, and each page's forward button checks its own condition before
 * ShowPage switches on, so a later page can count on what the earlier ones settled. The pages
 * share CreateRoleData and CurrentCareer, while IsInGameWorld decides which checks apply and how
 * things end. Complete starts CompleteCreateRole, which packs the chosen items and then either
 * refreshes the values of a role in a story or grants the drawn specialities and saves a new
 * library entry.
 */
#include "ui_character/creation/UICreateCharacterPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/HallConfig.h"
#include "core/objects/FastPrefabPool.h"
#include "core/objects/ResManager.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/Creation.h"
#include "model/saves/GameHallData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/widgets/SquareDisplay.h"
#include "ui_character/SkillElements.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_character/creation/CreateElements.h"
#include "ui_character/creation/UIItemChooseElement.h"
#include "ui_explore/items/UICommonInfoPanel.h"

#include <cmath>

REGISTER_CLASS(UICreateCharacterPanel);

namespace {

// For good: they serve every creation.
template <class T>
void TakeAll(const Weak<FastPrefabPool>& pool, std::vector<Weak<T>>& list)
{
    // Asks the pool for as many elements as it preloads. An Alloc that yields nothing is skipped,
    // so the list can end up shorter than PreloadAmount.
    for (int32_t i = 0; i < pool->PreloadAmount; ++i)
        if (auto element = pool->Alloc<T>())
            list.push_back(element);
}

void CloseItemInfo()
{
    if (auto panel = UICommonInfoPanel::Existing())
        panel->Close();
}

// The second in which somebody was made, or the next one that is nobody's.
int32_t NewRoleId(const GameHallData& hall)
{
    // The mask keeps the low 31 bits, so the id is never negative. Zero and ids already in the
    // library are passed over: if 1000 and 1001 are taken, a role made in second 1000 gets 1002.
    // The step is added in 64 bits, so 0x7fffffff doesn't overflow but wraps to 0 and moves on to
    // 1.
    auto id = static_cast<int32_t>(static_cast<int64_t>(std::nearbyint(Clock::LocalUnixSeconds())) & 0x7fffffff);
    while (id == 0 || std::ranges::any_of(hall.LibraryRoles, [&](auto& role) { return role->Id == id; }))
        id = static_cast<int32_t>((int64_t{id} + 1) & 0x7fffffff);
    return id;
}

// Nobody has to be told: the pages have shown it all.
Task<> Grant(const Ref<RoleData>& role, std::vector<int32_t> specialities)
{
    const ChangeInfoData::Silence silence;
    return role->AddSpeciality(std::move(specialities), ESpecialityDropTrigger::None, true);
}

void Pack(const Ref<RoleData>& role, const std::vector<Weak<UIItemChooseElement>>& bag)
{
    // The silence lasts for the whole loop. Places without an item are skipped, and what goes to
    // the role is the item's id, not the object that lies in the slot.
    const ChangeInfoData::Silence silence;
    for (auto& slot : bag)
        if (slot->Data)
            Forget(role->AddItem(slot->Data->Id, ""));
}

} // namespace

void UICreateCharacterPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    // Paths are put together from the page names, so a renamed page in the prefab needs a change
    // in one place here. The first three pages keep their buttons under "/Buttons/Image/", the
    // fourth directly under "/Buttons/".
    const std::string pages = "Anim_Content/", one = pages + "Trans_CreateRole", two = pages + "Trans_AddSkills",
                      three = pages + "Trans_Information", four = pages + "Trans_ChooseItems", buttons = "/Buttons/Image/";
    f.Bind(one, Trans_CreateRole);
    f.Bind(one + buttons + "Button_ClosePageOne", Button_ClosePageOne);
    f.Bind(one + buttons + "Button_Determine", Button_Determine);
    f.Bind(two, Trans_AddSkills);
    f.Bind(two + buttons + "Button_ClosePageTwo", Button_ClosePageTwo);
    f.Bind(two + buttons + "Button_SkillDetermine", Button_SkillDetermine);
    f.Bind(two + "/Buttons/Text_Unspent", Text_Unspent);
    f.Bind(three, Trans_Information);
    f.Bind(three + buttons + "Button_ClosePageThree", Button_ClosePageThree);
    f.Bind(three + buttons + "Button_Over", Button_Over);
    f.Bind(four, Trans_ChooseItems);
    BIND_ALL(four + "/Buttons/", Button_ClosePageFour, Button_Complicate);
    DescribeAttributes(f);
    DescribeSkills(f);
    DescribeIdentity(f);
    DescribeItems(f);
}

void UICreateCharacterPanel::Initialize()
{
    // Gives the panel a role to work on from the start, even before Open has been called with one.
    CreateRoleData = Make<HeroRoleData>();
    TakeAll(Pool_AttrPointDistribut, PointDistributs);
    TakeAll(Pool_SkillAddPoint, AddSkillPoints);
    TakeAll(Pool_SkillTypes, SkillTypes);
    // In the template the first corner lies in the middle.
    OriginPos = _corners[0].Now->LocalPosition().Flat();

    OnTap(Button_ClosePageOne, this, &UICreateCharacterPanel::LeaveToLibrary);
    OnTap(Button_Determine, this, &UICreateCharacterPanel::ToSkills);
    OnTap(Button_ClosePageTwo, this, &UICreateCharacterPanel::BackToAttributes);
    OnTap(Button_SkillDetermine, this, &UICreateCharacterPanel::ToIdentity);
    OnTap(Button_ClosePageThree, this, &UICreateCharacterPanel::BackToSkills);
    OnTap(Button_Over, this, &UICreateCharacterPanel::ToItems);
    OnTap(Button_ClosePageFour, this, &UICreateCharacterPanel::BackToIdentity);
    OnTap(Button_Complicate, this, &UICreateCharacterPanel::Complete);
    OnTap(Button_AddPoint, this, &UICreateCharacterPanel::AddSkill);
    OnTap(Button_ReducePoint, this, &UICreateCharacterPanel::ReduceSkill);
    OnTap(Button_Man, this, &UICreateCharacterPanel::ChooseMan);
    OnTap(Button_Women, this, &UICreateCharacterPanel::ChooseWoman);
    OnTap(Button_Luck, this, &UICreateCharacterPanel::LuckRoll);
    OnTap(Button_Speciality, this, &UICreateCharacterPanel::SpecialityRoll);
}

void UICreateCharacterPanel::Uninitialize() { _ClearSpecialities(); }

void UICreateCharacterPanel::Refuse(const std::string& key)
{
    if (auto hint = UIMsgHintPanel::Instance())
        Forget(hint->ShowPopup(key, true));
}

void UICreateCharacterPanel::ShowPage(const Weak<SceneObject>& page)
{
    // Exactly the page that is passed in stays active, so going forward and going back need no
    // knowledge of which page was showing.
    for (auto& each : {Trans_CreateRole, Trans_AddSkills, Trans_Information, Trans_ChooseItems})
        each->SetActive(each == page);
}

// --- Open and closed ---

void UICreateCharacterPanel::Open(const Ref<HeroRoleData>& data)
{
    // IsOver becomes true again only at the end of CompleteCreateRole, and Close leaves it alone.
    // After a creation that was broken off it is therefore still false.
    IsOver = false;
    ShowPage(Trans_CreateRole);
    FreshPageOne(data);
    FreshProfession();
    ResetPageThree();
    IsOpen = true;
    Anim_Content->SetActive(true);
}

void UICreateCharacterPanel::Close()
{
    IsOpen = false;
    _ClearSpecialities();
    ClearPageOne();
    Anim_Content->SetActive(false);
}

// Serves both the close button of the first page and the successful end in the hall, so the
// library is handed the role whether or not it was finished.
void UICreateCharacterPanel::LeaveToLibrary()
{
    Close();
    if (auto library = UILibraryPanel::Instance())
        Forget(library->ComeBack(false, CreateRoleData));
}

// --- From page to page ---

void UICreateCharacterPanel::ToSkills()
{
    // A profession may be selected and still not be open to this investigator, so both conditions
    // have to hold.
    if (!CurrentCareer || !IsProfessionCanChoose)
        return Refuse("ui_createrole_nocareer");
    ClearPageOne();
    ShowPage(Trans_AddSkills);
    // Nobody has to spend them, but nobody should forget them either.
    Text_Unspent->SetContent(CurrentAttrPoint == 0 ? "" : Format(Localized("ui_createrole_unspent"), CurrentAttrPoint));
    // Only a fresh page gets a new budget, worked out from the career and the attributes, with
    // everything left to spend. Otherwise both numbers stay as they were, and with them what has
    // been spent already.
    if (IsFreshSkillPage)
        CurrentSkillPoint = MaxSkillPoint = Creation::GetFullSkillPoint(*CurrentCareer, CreateRoleData->Attribute);
    FreshPageTwo();
}

// What he has spent stays, unless he changes something here.
void UICreateCharacterPanel::BackToAttributes()
{
    // Cleared on the way back, so that ToSkills doesn't hand out the full budget again.
    // FreshPageOne is left out as well, since that is how Open takes in a role.
    IsFreshSkillPage = false;
    ShowPage(Trans_CreateRole);
    ListenToRows();
    Drow();
}

void UICreateCharacterPanel::ToIdentity()
{
    // Unlike attribute points, skill points must all be spent before one can go on.
    if (CurrentSkillPoint != 0)
        return Refuse("ui_charainfo_jinengweishezhiwanbi");
    ShowPage(Trans_Information);
    // Sets a first choice for those who come from the skills. BackToIdentity doesn't do this, so a
    // look at the luggage leaves the chosen sex as it is.
    if (!IsInGameWorld)
        SetGender(ESex::Man);
}

void UICreateCharacterPanel::BackToSkills() { ShowPage(Trans_AddSkills); }

void UICreateCharacterPanel::ToItems()
{
    // In a story these three are not asked for. In the hall the first one missing decides the
    // hint, and a name made of spaces alone counts as none.
    if (!IsInGameWorld) {
        if (CreateRoleData->Attribute.Luck() == 0)
            return Refuse("ui_library_noluck");
        if (CreateRoleData->Sex == ESex::None)
            return Refuse("ui_library_notsetsex");
        if (Trim(Field_Name->Content()).empty())
            return Refuse("ui_library_noname");
    }
    ShowPage(Trans_ChooseItems);
    ResetPageFour();
}

void UICreateCharacterPanel::BackToIdentity()
{
    // The item information is a panel of its own, so changing the page would leave it standing
    // open.
    CloseItemInfo();
    ShowPage(Trans_Information);
}

// --- The end ---

void UICreateCharacterPanel::Complete()
{
    CloseItemInfo();
    // A second tap makes nobody else.
    if (!Button_Complicate->Interactable())
        return;
    // Has to happen before the coroutine starts: it can be suspended at a co_await, and a tap that
    // arrives meanwhile must find the button off.
    Button_Complicate->SetInteractable(false);
    Forget(CompleteCreateRole());
}

Task<> UICreateCharacterPanel::CompleteCreateRole()
{
    // Keeps hold of this role across the waits below, whatever the member points to by then.
    const auto role = CreateRoleData;
    // Some things work as soon as one has them, and that takes somebody on whom they work.
    Ref<BattlePlayerRole> body;
    // The body is declared outside the branch so that it lives until the coroutine ends, through
    // the packing and the granting of specialities.
    if (!IsInGameWorld) {
        body = Make<BattlePlayerRole>();
        body->SetHeroData(role);
        role->Role = body;
    }
    Pack(role, CommonBagItems);
    Pack(role, CareerBagItems);
    role->SetGold(static_cast<float>(CurrentCareer->InitGold));
    role->ProfName = CurrentCareer->Name;
    role->ProfId = CurrentCareer->Id;

    if (IsInGameWorld) {
        // The maximums are worked out again from the attributes and the current values filled up
        // to them: with a MaxHp() of 12, both MaxHp and Hp become 12. MaxSan has to be set before
        // SetSan, which is given its value.
        co_await role->RegainPassive();
        role->DamageBonus = DiceValueData(role->Attribute.DamageBonusText());
        role->MaxSan = role->Attribute.MaxSan();
        role->SetSan(role->MaxSan);
        role->Hp = role->MaxHp = role->Attribute.MaxHp();
        role->Mp = role->MaxMp = role->Attribute.MaxMp();
    } else {
        // The ids are collected before LeaveToLibrary clears the specialities. Elements that show
        // none add nothing, so the list may be empty.
        std::vector<int32_t> drawn;
        for (auto& element : Specialities)
            if (element->Speciality)
                drawn.push_back(element->Speciality->Id);
        // Waited for before JoinLibrary, because that saves the hall and the specialities should
        // be in the role by then.
        co_await Grant(role, drawn);
        JoinLibrary();
    }
    Trans_ChooseItems->SetActive(false);
    IsInGameWorld ? Close() : LeaveToLibrary();
    // Set last, so whoever sees it finds the role complete and the panel closed.
    IsOver = true;
}

void UICreateCharacterPanel::JoinLibrary()
{
    auto role = CreateRoleData;
    auto hall = HallWorld::Instance()->HallData;
    auto entry = Make<RoleLibraryData>();
    role->RoleName = Field_Name->Content();
    // Role and entry share one id. It is looked for before the entry joins the list.
    role->Id = entry->Id = NewRoleId(*hall);
    role->BaseWeapon = Make<ItemData>(RoleData::BareHands);
    auto cards = ResManager::Instance()->BattleCardFactory;
    role->StrikeBackSkill = cards->GetCardData(RoleData::StrikeBackCard);
    // Emptied first, so the role starts with just these cards. An id for which the factory has no
    // card is left out.
    role->BattleSkills.clear();
    for (int32_t id : {101, 102, 104})
        if (auto card = cards->GetCardData(id))
            role->BattleSkills.push_back(card);
    role->IsCustomRole = true;
    entry->BaseData = role;
    hall->LibraryRoles.push_back(entry);
    // Saving comes after the entry is in the list, or the new investigator would be missing from
    // the saved hall.
    SaveManager::Instance()->SaveHallWorld();
}
