/*
 * Builds a role's data from its sheet row or from defaults, brings it into a playable state and
 * lists its fields for a save. LoadConfigData or InitBaseData fills the role first. Install then
 * sets points to their maxima, while Reload keeps the points of a save. Both end in FreshData,
 * which finds the row again, drops lost entries and refreshes items, skills, cards, specialities
 * and buffs in that order. The static readers turn the text cells of a row into objects and skip
 * cells they can't use.
 */
#include "model/roles/RoleData.h"

#include "battle/ai/BattleBaseAI.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/text/Markup.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/records/ChangeInfoData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/specialities/SpecialityData.h"

REGISTER_CLASS(RoleData);

RECORD_FIELDS_OF(RoleExploseStateData, HideState, DetectionState)

std::string RoleData::Name() const
{
    if (BattleHelper::IsInBattle())
        return NameInBattle;
    return NameAlone();
}

std::string RoleData::NameAlone() const
{
    if (!IsCustomRole)
        return Localized(RoleName);
    // What a player wrote is no key and no markup, and no sentence changes its first letter.
    const std::string mark(NoTag);
    // The mark goes to the front and behind each "<", so "A<b>" becomes mark, "A<", mark, "b>".
    return mark + ReplaceAll(RoleName, "<", "<" + mark);
}

std::string RoleData::NameInSentence() const
{
    // A text that comes back equal to its key counts as missing, and the plain name is used.
    // Otherwise the text is a pattern that takes the name. A role made by a player skips the
    // pattern even if one exists.
    const std::string key = RoleName + "_told", text = Localized(key);
    return IsCustomRole || text == key ? Name() : Format(text, Name());
}

std::string RoleData::Des() const { return Localized(Descripion); }

std::string RoleData::ProfessionName() const { return Localized(ProfName); }

Ref<InterestSkill> RoleData::FindSkill(EExploreSkill id) const
{
    // The first match wins if an id is there twice. Entries are used without a null check, so the
    // list must have no gaps; FreshData closes those that a load leaves.
    for (auto& skill : InterestSkills)
        if (skill->Id == id)
            return skill;
    return nullptr;
}

// --- What a row says ---

static Ref<sheets::Table> Tables()
{
    // The sheets are loaded on first use, so the readers below need no set-up before them.
    if (!SheetManager::Instance()->MainSheet)
        SheetManager::Instance()->Load();
    return SheetManager::Instance()->MainSheet;
}

static std::vector<int32_t> ReadIds(const std::vector<std::string>& cells)
{
    std::vector<int32_t> ids;
    // Order and repeats are kept: "7", "", "7" gives 7, 7.
    for (auto& cell : cells)
        if (!cell.empty())
            ids.push_back(ParseInt(cell));
    return ids;
}

static std::vector<Ref<ItemData>> ReadItems(const std::vector<std::string>& cells)
{
    // These items are made but not installed; FreshItems does that once a battle role takes the
    // data.
    std::vector<Ref<ItemData>> items;
    for (int32_t id : ReadIds(cells))
        items.push_back(Make<ItemData>(id));
    return items;
}

static HeroAttr ReadAttributes(const std::vector<std::string>& cells)
{
    HeroAttr attributes;
    // A cell is "attribute:value", so "3:60" sets the attribute numbered 3 to 60. A cell with
    // fewer or more parts is skipped, and what no cell names stays as a new HeroAttr has it.
    for (auto& cell : cells)
        if (auto parts = Split(cell, ":"); parts.size() == 2)
            attributes.SetValue(static_cast<EHeroAttribute>(ParseInt(parts[0])), ParseInt(parts[1]));
    return attributes;
}

static std::vector<Ref<InterestSkill>> ReadSkills(const std::vector<std::string>& cells)
{
    std::vector<Ref<InterestSkill>> skills;
    for (auto& cell : cells) {
        auto parts = Split(cell, ":");
        // "12:40" makes skill 12 with 40, while "12" and "12:" are passed over. So is an id that
        // has no row in the skill sheet.
        if (parts.size() != 2 || parts[1].empty())
            continue;
        const int32_t id = ParseInt(parts[0]);
        if (Tables()->VoroSkillSheet.Find(id))
            skills.push_back(Make<InterestSkill>(static_cast<EExploreSkill>(id), ParseInt(parts[1])));
    }
    return skills;
}

// "1001" for one item, "1001:3" for three.
static std::vector<Ref<ItemData>> ReadBag(const std::vector<std::string>& cells)
{
    std::vector<Ref<ItemData>> bag;
    for (auto& cell : cells) {
        auto parts = Split(cell, ":");
        if (parts.size() > 2 || parts[0].empty())
            continue;
        const int32_t id = ParseInt(parts[0]);
        const int32_t count = parts.size() == 2 ? ParseInt(parts[1]) : 1;
        // Three of a kind are three objects, each with a state of its own, not one with a count.
        // An id or a count of 0 or less adds nothing, because the condition is tested before the
        // first round.
        for (int32_t i = 0; id > 0 && i < count; ++i) {
            bag.push_back(Make<ItemData>(id));
            bag.back()->Install();
        }
    }
    return bag;
}

static Ref<BattleSkillData> NewCard(int32_t id)
{
    auto card = Make<BattleSkillData>();
    // Reload takes no argument, so the id has to be in place before it.
    card->Id = id;
    card->Reload();
    return card;
}

// Battle scripts count on the places of their cards, so an id without a card leaves no gap that fights.
static std::vector<Ref<BattleSkillData>> ReadCards(const std::vector<std::string>& cells)
{
    std::vector<Ref<BattleSkillData>> cards;
    // Later cards move up: 5, 9, 7 without a row for 9 gives 5, 7.
    for (int32_t id : ReadIds(cells))
        if (Tables()->BattleCardSheet.Find(id))
            cards.push_back(NewCard(id));
    return cards;
}

static std::vector<ERoleTag> ReadTags(const std::vector<std::string>& cells)
{
    std::vector<ERoleTag> tags;
    // A cell that names no tag is dropped. The variable has no value until ParseEnum succeeds, so
    // it may be read only after that.
    for (auto& cell : cells)
        if (ERoleTag tag; ParseEnum(cell, tag))
            tags.push_back(tag);
    return tags;
}

// The script is a class of that name; whoever has none just stands there.
static Ref<BattleBaseAI> NewAI(const std::string& name)
{
    // An unknown name, a component class and a class that is no BattleBaseAI all end in the plain
    // script, so a role that was loaded from a row has an AI in any case.
    auto* entry = Classes::Find(name);
    auto script = entry && !entry->IsComponent ? Cast<BattleBaseAI>(entry->Create()) : nullptr;
    return script ? script : Make<BattleBaseAI>();
}

void RoleData::LoadConfigData(int32_t id)
{
    if (id == 0)
        return;
    // Nothing is written before the row is found, so a failed lookup leaves the role as it was.
    // Points aren't set here: Install works them out from the attributes and the row.
    auto tables = Tables();
    auto row = tables->RoleSetSheet.Find(id);
    if (!row) {
        Log::Error("[Error]读取不到角色数据：" + ToText(id));
        return;
    }

    Sheet = row;
    Id = row->Id;
    RoleName = row->Name;
    Descripion = row->RoleDesc;
    HeadIcon = row->Avatar;
    Res = row->Model;
    Sex = static_cast<ESex>(row->Sex);
    Age = row->Age;
    SetLifeState(static_cast<ELifeState>(row->LifeState));
    Gold = static_cast<float>(row->Gold);
    Bullet = row->Bullet;
    ProfId = row->CareerId;
    IsAchievement = row->IsAchievement != 0;
    if (auto career = tables->VoroCareerSheet.Find(row->CareerId))
        ProfName = career->Name;

    Attribute = ReadAttributes(row->Attribute);
    AI = NewAI(row->AI);
    Specialities.Clear();
    // Naming the key is enough to create an empty list. The id counts as held from here on, and
    // InitRoleSpeciality makes the entries later. An id that the row repeats ends up as one key.
    for (int32_t speciality : ReadIds(row->SpecialityList))
        Specialities[speciality];
    InterestSkills = ReadSkills(row->SkillList);
    BagItems = ReadBag(row->ItemsListInBag);
    Equips = ReadItems(row->EquipList);
    Weapons = ReadItems(row->WeaponList);
    // A default weapon of 0 stands for bare hands, so BaseWeapon is set either way.
    BaseWeapon = Make<ItemData>(row->WeaponDefault != 0 ? row->WeaponDefault : BareHands);
    StrikeBackSkill = NewCard(StrikeBackCard);
    BattleSkills = ReadCards(row->BattleSkills);

    // Without a battle row these four keep what they had; in a new role that is no recovery and
    // one action per round.
    if (auto battle = tables->RoleBattleSetSheet.Find(row->NpcBattleSet)) {
        AutoRecoverHpInBattle = battle->HpRecoverPerRound;
        AutoRecoverSanInBattle = battle->SanRecoverPerRound;
        AutoRecoverMpInBattle = battle->MpRecoverPerRound;
        ActionCountPerRound = battle->ActionTimePerRound;
    }
    Tags = ReadTags(row->RoleTags);
    // Unlike the speed below, a distance of 0 is taken over and replaces the default of 5.
    AlertDis = static_cast<float>(row->AlarmDistance);
    if (row->SpeedOfMove > 0) // else he walks like most
        ActionSpeed = row->SpeedOfMove;
    ExploseStateData = {static_cast<ERoleHideState>(row->HideState), static_cast<ERoleDetectionState>(row->HideCheckState)};
}

// --- Getting ready for play ---

void RoleData::FindSheet()
{
    // A row that was found once is kept, so calling this again costs nothing. Install and
    // FreshData both do.
    if (IsCustomRole || Sheet)
        return;
    Sheet = Tables()->RoleSetSheet.Find(Id);
    if (Sheet)
        IsAchievement = Sheet->IsAchievement != 0;
    else
        Log::Info("[Error]读取不到角色数据：" + ToText(Id));
}

void RoleData::Install(const Ref<BattleRole>& role)
{
    Role = role;
    // The role is held weakly from this side, so the data doesn't keep its battle role alive.
    if (role)
        role->Data = Ref<RoleData>(this);
    // The row is needed for the maxima just below, and FreshData, which also looks for it, runs
    // too late for them.
    if (Id != 0)
        FindSheet();

    Hp = MaxHp = Attribute.MaxHp();
    Mp = MaxMp = Attribute.MaxMp();
    MaxSan = Attribute.MaxSan();
    // A positive number in the row beats the one from the attributes. If these give 12 and SetHp
    // is 30, Hp and MaxHp both become 30; with SetHp at 0 both stay 12. The test also keeps a
    // negative number from turning into a huge unsigned one.
    if (Sheet) {
        if (Sheet->SetHp > 0)
            Hp = MaxHp = static_cast<uint32_t>(Sheet->SetHp);
        if (Sheet->SetMp > 0)
            Mp = MaxMp = static_cast<uint32_t>(Sheet->SetMp);
        if (Sheet->SetSan > 0)
            MaxSan = Sheet->SetSan;
        // This has to happen before FreshData, which takes the bonus from the attributes if it is
        // still empty.
        if (!Sheet->Damage.empty())
            DamageBonus = DiceValueData(Sheet->Damage);
    }
    SetSan(MaxSan);
    StagePower = INIT_STAGEPOWER;
    IsPenetrationImmunity = false;
    FreshData(false);
    // Comes last, because what is worn acts on a role with full points, and with items that
    // FreshItems has installed.
    StartWearing();
}

void RoleData::StartWearing()
{
    // The guard needs a name: it lasts until the function returns and so covers the calls below.
    const ChangeInfoData::Silence silence;
    auto role = Role.Lock();
    // The braces copy both lists, so an effect that changes Equips or Weapons doesn't disturb the
    // loop. Without a battle role nothing happens, and empty weapon slots are passed over.
    for (const auto& items : {Equips, Weapons})
        for (const auto& item : items)
            if (item && role)
                Forget(item->StartWearing(role));
}

void RoleData::Reload(const Ref<BattleRole>& role)
{
    // Neither the points nor the effects of worn items are set up again here, in contrast to
    // Install.
    Role = role;
    FreshData(true);
}

void RoleData::FreshData(bool isReload)
{
    // A save may name things that the game has no more. Slots of weapons may be empty, the rest has no gaps.
    auto closeGaps = [](auto&... lists) { (std::erase(lists, nullptr), ...); };
    // Must stay ahead of the loops below, which use their entries without a null check.
    closeGaps(InterestSkills, BattleSkills, BuffList, Equips, BagItems);

    FindSheet();
    // A bonus from the row or from a save wins; the attributes fill in for an empty one.
    if (DamageBonus.IsEmptyDice())
        DamageBonus = DiceValueData(Attribute.DamageBonusText());

    FreshItems(isReload);
    for (auto& skill : InterestSkills)
        skill->Reload(Ref<RoleData>(this));
    for (auto& card : BattleSkills)
        card->Reload();
    if (StrikeBackSkill)
        StrikeBackSkill->Reload();

    // Specialities that are still bare run their effects at once in here, so items, skills and
    // cards are made ready first.
    FreshSpecialities();
    // Walks a copy, so a buff that changes BuffList while it reloads can't upset the loop.
    for (auto& buff : std::vector(BuffList))
        Forget(buff->Reload(Role.Lock()));
}

void RoleData::FreshItems(bool isReload)
{
    auto fresh = [isReload](const Ref<ItemData>& item, EItemInState state) {
        if (!item)
            return;
        isReload ? item->Reload() : item->Install();
        // The state is set last, so the list in which an item lies decides, whatever Install or
        // Reload left there.
        item->InState = state;
    };
    for (auto& item : Equips)
        fresh(item, EItemInState::InEquip);
    for (auto& item : BagItems)
        fresh(item, EItemInState::InBag);
    fresh(BaseWeapon, EItemInState::InHand);
    fresh(HoldWeapon, EItemInState::InHand);
    // A role without any weapon list gets two empty slots. A list that has entries keeps its
    // length, even if it is just one.
    if (Weapons.empty())
        Weapons.resize(2);
    for (auto& item : Weapons)
        fresh(item, EItemInState::InHand);
}

void RoleData::InitBaseData()
{
    InitAllInterestSkill();
    InitAllAttr();
    StrikeBackSkill = NewCard(StrikeBackCard);
    BaseWeapon = Make<ItemData>(BareHands);
    BaseWeapon->InState = EItemInState::InEquip;
    AutoRecoverHpInBattle = AutoRecoverSanInBattle = AutoRecoverMpInBattle = 0;
    ActionCountPerRound = 1;
    _lifeState = ELifeState::None;
    AbnormalState = EAbnormalState::None;
    // A role without cards can at least strike. This is a second card object, separate from
    // StrikeBackSkill.
    if (BattleSkills.empty())
        BattleSkills.push_back(NewCard(StrikeBackCard));
}

void RoleData::InitAllInterestSkill()
{
    // Fills up what is missing and keeps the rest: with rows 1, 2 and 3 and skill 2 at 70, skills
    // 1 and 3 are added with 50 and skill 2 stays at 70. The search includes those just added, so
    // a repeated row adds nothing.
    for (auto& row : Tables()->VoroSkillSheet)
        if (auto id = static_cast<EExploreSkill>(row->SkillId); !FindSkill(id))
            InterestSkills.push_back(Make<InterestSkill>(id, 50));
}

void RoleData::InitAllAttr()
{
    // As with the skills, values that are already there are kept. None is a member of the enum but
    // no attribute, so it gets no value.
    for (auto& attribute : NamesOf<EHeroAttribute>())
        if (auto type = static_cast<EHeroAttribute>(attribute.Value);
            type != EHeroAttribute::None && !Attribute.AttrDict.Contains(type))
            Attribute.SetValue(type, 50);
}

Task<> RoleData::ReloadBuffFX()
{
    // The figure on the map still shows what he had before a fight.
    if (auto role = Role.Lock(); role && role->Model)
        role->Model->PutFxAway();
    // Each effect is waited for, and the buffs or the battle role may change meanwhile. Hence the
    // copy of the list and a new Lock for each buff.
    for (auto& buff : std::vector(BuffList))
        co_await buff->ReloadBuffFx(Role.Lock());
}

// Role, Sheet, NameInBattle and IsAchievement are not listed, so a load doesn't bring them back.
// Reload sets Role again, and FindSheet finds Sheet and IsAchievement by the Id that was saved. A
// new member that must outlast a save needs a line here.
void RoleData::Describe(Fields& f)
{
    f("Id", Id);
    f("ExploseStateData", ExploseStateData);
    f("AI", AI);
    f("Res", Res);
    f("HeadIcon", HeadIcon);
    f("Descripion", Descripion);
    f("RoleName", RoleName);
    f("ProfName", ProfName);
    f("ProfId", ProfId);
    f("Tags", Tags);
    f("Sex", Sex);
    f("Age", Age);
    f("Gold", Gold);
    f("Hp", Hp);
    f("MaxHp", MaxHp);
    f("Mp", Mp);
    f("MaxMp", MaxMp);
    f("_san", _san);
    f("MaxSan", MaxSan);
    f("StagePower", StagePower);
    f("ExtraPower", ExtraPower);
    f("Bullet", Bullet);
    f("Armor", Armor);
    f("AlertDis", AlertDis);
    f("ActionSpeed", ActionSpeed);
    f("AutoRecoverHpInBattle", AutoRecoverHpInBattle);
    f("AutoRecoverSanInBattle", AutoRecoverSanInBattle);
    f("AutoRecoverMpInBattle", AutoRecoverMpInBattle);
    f("ActionCountPerRound", ActionCountPerRound);
    f("AbnormalState", AbnormalState);
    f("PlanStates", PlanStates);
    f("_lifeState", _lifeState);
    f("BodyDisables", BodyDisables);
    f("BuffList", BuffList);
    f("Attribute", Attribute);
    f("ProfessionIds", ProfessionIds);
    f("InterestSkills", InterestSkills);
    f("BattleSkills", BattleSkills);
    f("StrikeBackSkill", StrikeBackSkill);
    f("DamageBonus", DamageBonus);
    f("HoldWeapon", HoldWeapon);
    f("BaseWeapon", BaseWeapon);
    f("Weapons", Weapons);
    f("Equips", Equips);
    f("BagItems", BagItems);
    f("Specialities", Specialities);
    f("ImmunizationBuffs", ImmunizationBuffs);
    DescribeDice(f);
    f("BannedBattleSkill", BannedBattleSkill);
    f("SpecialityCheckSkillEffectTable", SpecialityCheckSkillEffectTable);
    f("SkillOptionAccumulateTable", SkillOptionAccumulateTable);
    f("IsCustomRole", IsCustomRole);
    f("IsPenetrationImmunity", IsPenetrationImmunity);
}
