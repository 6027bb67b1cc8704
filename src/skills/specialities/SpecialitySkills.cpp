/*
 * Carries out what specialities do and checks their extra conditions. A FixedSpecialityKeyword
 * picks the class of skill by its word "effect" and the class of condition by its word "check".
 * Run and ReverseRun both lead into DoEffect, which reads its parameters from the keyword, works
 * on the owner of the speciality and, where a change record was passed, writes into it what came
 * of it. Conditions are asked through IsFulfilled, which turns the answer of Check round when Not
 * is set.
 */
#include "skills/specialities/SpecialitySkills.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/people/HeroRoleModel.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "skills/specialities/SpecialityData.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

REGISTER_CLASS(SpecialityCardData);

Task<> BaseSpecialitySkill::Run(Ref<SpecialityData> source, Ref<ChangeInfoData> changeData)
{
    // The owner is held weakly by the speciality. If he is gone nothing happens; otherwise the
    // locked reference travels in the use and keeps him alive until the effect has ended.
    if (auto target = source->Owner.Lock())
        co_await DoEffect(false, {source, target, changeData});
}

Task<> BaseSpecialitySkill::ReverseRun(Ref<SpecialityData> source)
{
    // The way back passes no change record, so effects have to cope with a null Change.
    if (auto target = source->Owner.Lock())
        co_await DoEffect(true, {source, target, nullptr});
}

// --- Values ---

// Somebody who is being made reads about his values on the page itself.
static bool IsCreatingCharacter() { return IsAnyOpen<UICreateCharacterPanel>(); }

static void FreshPanel()
{
    if (IsAnyOpen<UICharacterInfoPanel>())
        UICharacterInfoPanel::Instance()->FreshData();
}

// By id, each amount rolled; nothing if the two lists don't match.
static OrderedMap<int32_t, int32_t> RollValueTable(const Ref<BaseKeyword>& keyword)
{
    const auto ids = Split(keyword->GetEffectParams("effectparam"), "|");
    const auto amounts = Split(keyword->GetEffectParams("value"), "|");
    OrderedMap<int32_t, int32_t> table;
    // "302|301" with "5|1D6" gives 302 an amount of 5 and 301 a roll from 1 to 6. The comparison
    // of sizes stands in the loop condition, so lists of unequal length leave the table empty. An
    // id that is named twice keeps its last amount.
    for (size_t i = 0; i < ids.size() && ids.size() == amounts.size(); ++i)
        if (int32_t id; TryParse(ids[i], id))
            table[id] = DiceValueData(amounts[i]).GetValue();
    return table;
}

// A group of skills is those in it that the role has.
static std::vector<EExploreSkill> SkillsOf(int32_t id, const RoleData& role)
{
    auto tables = SheetManager::Instance()->MainSheet;
    auto row = tables ? tables->VoroSkillSheet.Find(id) : nullptr;
    // An id without a row, or whose row belongs to a group, stands for itself, whether or not the
    // role has that skill. Only a row with Belongto 0 is opened into its members, and the list is
    // empty if the role has none of them.
    if (!row || row->Belongto != 0)
        return {static_cast<EExploreSkill>(id)};
    std::vector<EExploreSkill> skills;
    for (auto& member : tables->VoroSkillSheet)
        if (auto skill = static_cast<EExploreSkill>(member->SkillId); member->Belongto == id && role.FindSkill(skill))
            skills.push_back(skill);
    return skills;
}

Task<> ChangeSkillValueSpeciality::DoEffect(bool reverse, SpecialityUse use)
{
    // The amounts are rolled before any skill changes, once for each id, so all skills of a group
    // move by the same amount.
    for (auto [id, amount] : RollValueTable(KeywordCfg)) {
        for (auto skillId : SkillsOf(id, *use.Target)) {
            auto skill = use.Target->FindSkill(skillId);
            // Needed because SkillsOf returns a single id unchecked.
            if (!skill)
                continue;
            // True only with a record to write to and no character being made. The last argument
            // of ChangeSkillValue below is true in just one case: no record, and nobody being
            // made.
            const bool isTold = use.Change && !IsCreatingCharacter();
            const int32_t before = skill->Value();
            co_await use.Target->ChangeSkillValue(skillId, reverse ? -amount : amount, !isTold && !IsCreatingCharacter());
            // The value is read again instead of adding the amount to the old one, so the record
            // shows what the role ended up with.
            if (isTold)
                use.Change->CreatSkillData(skillId, before, skill->Value(), "");
        }
        FreshPanel();
    }
}

Task<> ChangeAttributeValueSpeciality::DoEffect(bool reverse, SpecialityUse use)
{
    auto& role = *use.Target;
    for (auto [id, amount] : RollValueTable(KeywordCfg)) {
        // While a character is being made the record is dropped, and both branches below then
        // change values without writing anything down.
        auto change = IsCreatingCharacter() ? nullptr : use.Change;
        // One list serves two kinds of value: 99 is still read as a EHeroAttribute, 100 already as
        // a ERoleExtraAttribute.
        if (id < 100) {
            const auto type = static_cast<EHeroAttribute>(id);
            const int32_t before = role.Attribute.GetValue(type);
            co_await role.ChangeHeroAttribute(type, reverse ? -amount : amount);
            if (change)
                change->CreatAttrData(type, before, role.Attribute.GetValue(type), "");
        } else {
            const auto type = static_cast<ERoleExtraAttribute>(id);
            const int32_t before = role.GetRoleExtraAttrValue(type);
            co_await role.ChangeRoleExtraAttribute(type, ToText(reverse ? -amount : amount), "");
            const int32_t now = role.GetRoleExtraAttrValue(type);
            if (change && now != before)
                change->CreatExtraData(type, before, now, "");
            else if (change)
                change->Triggered = true; // whoever is at his best gains nothing, and needn't be told so
        }
        FreshPanel();
    }
}

// --- What the role may do ---

static void Tell(const Ref<ChangeInfoData>& change, std::string text)
{
    // Accepts null, so the effects can call it without checking for a record first.
    if (!change)
        return;
    auto line = Make<BaseChangeData>();
    line->Type = EChangeType::SpecTri;
    line->SetDefaultTitleStr();
    line->DecStr = std::move(text);
    change->datas.push_back(line);
}

static std::string CardName(int32_t id)
{
    auto tables = SheetManager::Instance()->MainSheet;
    auto row = tables ? tables->BattleCardSheet.Find(id) : nullptr;
    // Without a row the number itself stands in for the name, so the message still has something
    // to show.
    return row ? Localized(row->Name) : ToText(id);
}

Task<> BanBattleSkillSpeciality::DoEffect(bool reverse, SpecialityUse use)
{
    const int32_t id = ParseInt(KeywordCfg->GetEffectParams("effectparam"));
    auto& banned = use.Target->BannedBattleSkill;
    // The list holds a card once: banning it again neither adds nor tells anything, and one
    // reverse takes it out.
    if (reverse)
        std::erase(banned, id);
    else if (std::ranges::find(banned, id) == banned.end()) {
        banned.push_back(id);
        Tell(use.Change, Format(Localized("common_speciality_banbattleskill_des"), CardName(id)));
    }
    // Nothing is awaited here; this statement is what makes the body a coroutine, so it has to
    // stay.
    co_return;
}

Task<> SkillResultSpeciality::DoEffect(bool reverse, SpecialityUse use)
{
    const int32_t id = ParseInt(KeywordCfg->GetEffectParams("effectparam"));
    const int32_t value = ParseInt(KeywordCfg->GetEffectParams("value"));
    auto& table = use.Target->SpecialityCheckSkillEffectTable;
    for (auto skill : SkillsOf(id, *use.Target)) {
        // The first value set for a skill wins: a later run neither overwrites it nor tells of it.
        // In the message any value but 0 reads as a failure and 0 as a success.
        if (reverse)
            table.Remove(skill);
        else if (!table.Contains(skill)) {
            table[skill] = value;
            Tell(use.Change, Format(Localized("common_speciality_skillresult_des"), BattleHelper::GetLocalization(skill),
                                    Localized(value != 0 ? "common_dicecheck_fail" : "common_dicecheck_success")));
        }
    }
    co_return;
}

// --- Steps ---

SpecialityCardData::SpecialityCardData() = default;
// Constructor and destructor are defined here because the header knows BaseBranchCheck and
// BaseOption only by forward declaration.
SpecialityCardData::~SpecialityCardData() = default;

RECORD_FIELDS_OF(SpecialityCardData::SpecialityCardElement, Checks, TrueOptions, FalseOptions)

RECORD_FIELDS_OF(SpecialityCardData, Elements)

Task<> LoadConfigSpeciality::DoEffect(bool reverse, SpecialityUse use)
{
    if (reverse)
        co_return;
    // Set ahead of the early returns below, so the record counts as triggered even when no step is
    // run.
    if (use.Change)
        use.Change->Triggered = true; // it tells of itself
    const std::string name = KeywordCfg->GetEffectParams("effectparam");
    if (name.empty())
        co_return;
    auto card = Resources::Load<SpecialityCardData>("Charator/Config/SpAttr/" + name);
    // An effect without a name ends quietly above, but a name whose asset is absent or has no
    // elements is logged as a mistake in the configuration.
    if (!card || card->Elements.empty()) {
        Log::Error("特质配置为空，请检查配置是否正确：" + name);
        co_return;
    }
    const Ref<MapUnitElement> hero = BattleHelper::MapHero();
    if (!hero)
        co_return; // they are taken when his story begins
    auto change = Make<ChangeInfoData>();
    change->TitleType = EChangeType::SpecTri;
    change->TitleStr = Format(Localized("ui_speciality_trigger"), Localized(use.Source->Config->Sheet->Name));
    // Awaited, so the steps begin only after the task of this notice is done.
    co_await change->Show();
    for (size_t i = 0; i < card->Elements.size(); ++i) {
        const auto& element = card->Elements[i];
        // The checks of an element are asked right before its own steps, after those of the
        // earlier elements have ended, so what these changed can decide which list is taken.
        co_await MapEventHelper::RunSteps(MapEventHelper::IsReach(element.Checks, hero) ? element.TrueOptions
                                                                                        : element.FalseOptions,
                                          hero, MapEventHelper::EStepMode::EnterFree);
    }
}

// --- Conditions ---

bool CheckItemBought::Check(const SpecialityParam& param) const
{
    // An occasion without a number counts as one purchase: "1" holds and "2" doesn't. With a
    // number, 3 satisfies "2". A CheckParam that can't be read, or a param of another kind, gives
    // false, which Not then turns into fulfilled.
    int32_t least;
    if (!TryParse(CheckParam, least))
        return false;
    if (std::holds_alternative<std::monostate>(param))
        return 1 >= least;
    auto* count = std::get_if<int32_t>(&param);
    return count && *count >= least;
}

bool CheckItemUsage::Check(const SpecialityParam&) const
{
    auto hero = BattleHelper::HeroData();
    // One matching tag out of "a|b" is enough. Empty parts are passed over, so they are never
    // looked up as tags.
    return hero && std::ranges::any_of(Split(CheckParam, "|"), [&](const std::string& tag) {
               return !tag.empty() && hero->CheckContainsItemTag(tag);
           });
}

// --- By their words ---

Ref<BaseSpecialitySkill> FixedSpecialityKeyword::CreateSkill()
{
    const std::string effect = GetEffectParams("effect");
    Ref<BaseSpecialitySkill> skill;
    if (effect == "changeskill")
        skill = Make<ChangeSkillValueSpeciality>();
    else if (effect == "changeattr")
        skill = Make<ChangeAttributeValueSpeciality>();
    else if (effect == "banbattleskill")
        skill = Make<BanBattleSkillSpeciality>();
    else if (effect == "skillresult")
        skill = Make<SkillResultSpeciality>();
    else if (effect == "loadconfig")
        skill = Make<LoadConfigSpeciality>();
    // The skill keeps a reference to its keyword, because DoEffect reads the parameters there each
    // time it runs. An unknown word leaves the skill null.
    if (skill)
        skill->KeywordCfg = Ref<BaseKeyword>(this);
    return skill;
}

Ref<BaseSpecialityCondition> FixedSpecialityKeyword::CreateCondition() const
{
    const std::string check = GetEffectParams("check");
    Ref<BaseSpecialityCondition> condition;
    if (check == "checkItemBought")
        condition = Make<CheckItemBought>();
    else if (check == "checkItemUsage")
        condition = Make<CheckItemUsage>();
    if (condition) {
        condition->CheckParam = GetEffectParams("checkparam");
        // Only "0" keeps the check as it is. With "1", checkItemBought and a checkparam of "2",
        // the condition is fulfilled as long as fewer than two things were bought.
        condition->Not = GetEffectParams("checktype") != "0";
    }
    return condition;
}
