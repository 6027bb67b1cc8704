/*
 * Carries out what keywords do to attributes, skills, specialities, buffs and dice. A change
 * settles its id and amount once, before it goes through the targets, and keeps them in the
 * AttributeChangeResult; the reverse change takes its numbers from there and asks the keyword only
 * whether it was a ratio. So the same result must be passed to both, and the change must come
 * first. Buffs and dice keep no result: their reversal reads the keyword again.
 */
#include "skills/CommonSkill.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "map/people/RoleModel.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/RoleData.h"
#include "skills/BaseKeyword.h"
#include "skills/buffs/BuffHelper.h"
#include "ui_battle/HUDElement.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

REGISTER_CLASS(AttributeChangeResult);

// A saved result needs all three: the id says what was changed, the value undoes an amount and the
// ratio undoes a factor.
RECORD_FIELDS_OF(AttributeChangeResult, Id, FinalValue, FinalRatio)

bool AttributeChangeResult::IsWorth() const
{
    const auto type = static_cast<ERoleExtraAttribute>(Id);
    return type == ERoleExtraAttribute::Armor || type == ERoleExtraAttribute::AddDamage;
}

// "1.5f" multiplies; none for an amount to add.
static std::optional<float> ReadRatio(const std::string& value)
{
    // "1.5f" loses its letter and gives 1.5, while "5" and "1D6" have none and are left to
    // RollAmount.
    float ratio;
    if (value.find('f') == value.npos || !TryParse(ReplaceAll(value, "f", ""), ratio))
        return {};
    return ratio;
}

static int32_t RollAmount(const std::string& value)
{
    // A text with an "f" gets here only when it could not be read as a ratio, and then counts as
    // 0. "5" is 5; anything else, such as "1D6", is thrown as dice.
    int32_t amount = 0;
    if (value.find('f') != value.npos || TryParse(value, amount))
        return amount;
    return DiceValueData(value).GetValue();
}

static bool ReadInt(const Ref<BaseKeyword>& keyword, const std::string& key, int32_t& value)
{
    return TryParse(keyword->GetEffectParams(key), value);
}

// The count itself is passed as the upper bound, so the draw must leave that bound out to stay a
// valid index.
static int32_t DrawIndex(size_t count) { return BattleHelper::RandomRange(0, static_cast<int32_t>(count)); }

// What a limit has swallowed must not be taken back: otherwise a ring that is put on at the highest value costs some of
// it when it comes off.
static int32_t AppliedPart(int32_t asked, int32_t change)
{
    // The result lies between 0 and what was asked. Asked for 10 with a change of 4 it is 4, asked
    // for -5 with a change of -3 it is -3, and a change in the opposite direction gives 0.
    return std::clamp(change, std::min(asked, 0), std::max(asked, 0));
}

// --- Attributes and values of a role ---

// The character panel, while it shows the investigator, tells of a change by itself.
static bool IsCharacterPanelOpen() { return IsAnyOpen<UICharacterInfoPanel>(); }

static void ShowOnCharacterPanel(const Ref<BattleRole>& target, ERoleExtraAttribute type, int32_t amount)
{
    if (!target->IsHero || !IsCharacterPanelOpen())
        return;
    auto model = UICharacterInfoPanel::Instance()->Model.Lock();
    if (!model || !model->Hud)
        return;
    // Zero counts as a loss, as it does in ChangePoints. Lost magic points show their number
    // without the hit animation, and nothing here waits for an animation to end.
    const bool isLoss = amount < 1;
    if (!isLoss)
        model->PlayRecover();
    else if (type != ERoleExtraAttribute::CurrentMp)
        Forget(model->PlayHit("", ERolePointType::Center));
    Forget(model->Hud->ShowHudNum(std::abs(amount), model->Trans_Center.Lock(), isLoss));
}

// Besides sanity and magic points, whatever comes here is treated as health. Its loss goes through
// OnHit with the base weapon of the source, so it is a hit by the source and not just a smaller
// number.
static Task<> ChangePoints(Ref<BattleRole> source, Ref<BattleRole> target, ERoleExtraAttribute type, int32_t amount)
{
    const bool isGain = amount >= 1;
    if (type == ERoleExtraAttribute::CurrentSan)
        co_await (isGain ? target->RecoverSan(amount) : target->ReduceSan(amount));
    else if (type == ERoleExtraAttribute::CurrentMp)
        co_await (isGain ? target->RecoverMp(amount) : target->ReduceMp(amount));
    else if (isGain)
        co_await target->RecoverSelf(amount);
    else
        co_await target->OnHit(source, std::abs(amount), source->Data->BaseWeapon);
    ShowOnCharacterPanel(target, type, amount);
}

static Task<> ChangeExtraAttribute(Ref<BattleRole> source, Ref<BattleRole> target, Ref<AttributeChangeResult> result,
                                   bool isOnlyTarget)
{
    using enum ERoleExtraAttribute;
    const auto type = static_cast<ERoleExtraAttribute>(result->Id);
    const int32_t amount = result->FinalValue;
    // Points leave before the result is adjusted, so FinalValue stays as it was rolled.
    // AttributeReverseChange does not give them back anyway.
    if (type == CurrentHp || type == CurrentSan || type == CurrentMp) {
        co_await ChangePoints(source, target, type, amount);
        co_return;
    }
    const int32_t before = target->Data->GetRoleExtraAttrValue(type);
    co_await target->Data->ChangeRoleExtraAttribute(type, ToText(amount), "");
    const int32_t now = target->Data->GetRoleExtraAttrValue(type);
    // The result has room for one amount only. With one target it becomes what really arrived: a
    // value that went from 95 to 100 when 10 was asked keeps 5. With several it must stay as
    // asked, because the next target is still to be given the same amount.
    if (isOnlyTarget)
        result->FinalValue = AppliedPart(amount, now - before);
    if (IsCharacterPanelOpen())
        co_return;
    auto change = Make<ChangeInfoData>(EChangeType::Attr);
    change->CreatExtraData(type, before, now, "");
    co_await change->Show();
}

static Task<> ChangeHeroAttribute(Ref<BattleRole> target, std::optional<float> ratio, Ref<AttributeChangeResult> result,
                                  bool isOnlyTarget)
{
    const auto type = static_cast<EHeroAttribute>(result->Id);
    auto data = target->Data;
    const int32_t before = data->Attribute.GetValue(type);
    if (!ratio) {
        // What took hold is measured on the stored entry, with 0 for a missing one, while the
        // notice below tells of GetValue before and after.
        const int32_t stored = data->Attribute.AttrDict.ValueOr(type, 0);
        co_await data->ChangeHeroAttribute(type, result->FinalValue);
        if (isOnlyTarget)
            result->FinalValue = AppliedPart(result->FinalValue, data->Attribute.AttrDict.ValueOr(type, 0) - stored);
    } else if (type != EHeroAttribute::None)
        data->Attribute.AddRatio(type, *ratio);
    if (IsCharacterPanelOpen())
        co_return;
    auto change = Make<ChangeInfoData>(EChangeType::Attr);
    change->CreatAttrData(type, before, data->Attribute.GetValue(type), "");
    co_await change->Show();
}

Task<> CommonSkill::AttributeChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword,
                                    Ref<AttributeChangeResult> result)
{
    if (!source || !keyword || !result)
        co_return;
    const std::string id = keyword->GetEffectParams("id"), value = keyword->GetEffectParams("value");
    if (id == "-1") {
        // One draw for all targets. The id is kept in the result, since the keyword's "-1" could
        // not tell later which attribute it was.
        const auto& rows = SheetManager::Instance()->MainSheet->VoroSttrSheet;
        result->Id = rows[DrawIndex(rows.Count())]->Id;
    } else
        result->Id = ParseInt(id);
    // Rolled once as well: if "1D6" comes to 4, each target is given 4.
    const auto ratio = ReadRatio(value);
    if (ratio)
        result->FinalRatio = *ratio;
    else
        result->FinalValue = RollAmount(value);

    for (const auto& target : targets) {
        if (!target)
            continue;
        // Ids below 100 are read as EHeroAttribute, the others as ERoleExtraAttribute. Only the
        // former know ratios; for the latter a ratio is passed over.
        if (result->Id < 100)
            co_await ChangeHeroAttribute(target, ratio, result, targets.size() == 1);
        else if (!ratio)
            co_await ChangeExtraAttribute(source, target, result, targets.size() == 1);
    }
}

Task<> CommonSkill::AttributeReverseChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result)
{
    // From 100 on only armour and extra damage are taken back. Health, sanity and other such
    // values keep what the change did to them.
    if (!keyword || !result || (result->Id >= 100 && !result->IsWorth()))
        co_return;
    const auto type = static_cast<EHeroAttribute>(result->Id);
    // The keyword tells only which kind of change it was. Reading the amount from it again would
    // throw new dice: a "1D6" that came to 4 has to take off 4.
    const bool isRatio = ReadRatio(keyword->GetEffectParams("value")).has_value();
    for (const auto& target : targets) {
        if (!target)
            continue;
        if (result->IsWorth())
            co_await target->Data->ChangeRoleExtraAttribute(static_cast<ERoleExtraAttribute>(result->Id),
                                                            ToText(-result->FinalValue), "");
        else if (!isRatio)
            co_await target->Data->ChangeHeroAttribute(type, -result->FinalValue);
        else if (type != EHeroAttribute::None)
            target->Data->Attribute.ReturnRatio(type, result->FinalRatio);
    }
}

// --- Skills ---

// Below 0 for none.
static int32_t ChooseSkill(const CommonSkill::Targets& targets, const Ref<BaseKeyword>& keyword)
{
    int32_t id = -1;
    if (keyword->GetEffectParams("id") != "-1") {
        ReadInt(keyword, "id", id);
        return id;
    }
    // The first target's interest skills decide for all. Without a first target or without such
    // skills the id stays -1, and SkillChange stops there.
    if (targets.empty() || !targets[0] || targets[0]->Data->InterestSkills.empty())
        return id;
    const auto& skills = targets[0]->Data->InterestSkills;
    return static_cast<int32_t>(skills[DrawIndex(skills.size())]->Id);
}

Task<> CommonSkill::SkillChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result)
{
    if (!keyword || !result)
        co_return;
    result->Id = ChooseSkill(targets, keyword);
    if (result->Id < 0)
        co_return;
    const auto id = static_cast<EExploreSkill>(result->Id);

    // A value takes precedence: with one, the function returns before it looks at the switch.
    if (keyword->HaveEffectParams("value")) {
        const std::string value = keyword->GetEffectParams("value");
        const auto ratio = ReadRatio(value);
        if (ratio)
            result->FinalRatio = *ratio;
        else
            result->FinalValue = RollAmount(value);
        for (const auto& target : targets) {
            if (!target)
                continue;
            auto skill = target->Data->FindSkill(id);
            if (!skill)
                continue;
            if (ratio) {
                skill->AddRatio(*ratio);
                continue;
            }
            const int32_t stored = skill->StoredValue();
            // The task is held back and awaited further down. The difference taken in between
            // relies on ChangeSkillValue having altered the stored value by the time it hands over
            // its task.
            auto told = target->Data->ChangeSkillValue(id, result->FinalValue, true);
            // Before the player has read about it: he may save meanwhile, or take off what did it.
            if (targets.size() == 1)
                result->FinalValue = AppliedPart(result->FinalValue, skill->StoredValue() - stored);
            co_await told;
        }
        co_return;
    }

    // Reached only without a value. Other texts than "1" and "2" leave the skill as it is, and
    // targets that lack the skill are passed over.
    const std::string use = keyword->GetEffectParams("switch");
    if (use == "1" || use == "2")
        for (const auto& target : targets)
            if (auto skill = target ? target->Data->FindSkill(id) : nullptr)
                skill->CanUse = use == "2";
}

Task<> CommonSkill::SkillReverseChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result)
{
    // An id below 0 means that no skill was chosen, so there is nothing to undo. Otherwise the
    // kept amount is turned round: a FinalValue of 10 is applied as -10.
    if (!keyword || !result || result->Id < 0)
        co_return;
    const auto id = static_cast<EExploreSkill>(result->Id);
    const bool isRatio = ReadRatio(keyword->GetEffectParams("value")).has_value();
    for (const auto& target : targets) {
        if (!target)
            continue;
        if (!isRatio)
            co_await target->Data->ChangeSkillValue(id, -result->FinalValue, false);
        else if (auto skill = target->Data->FindSkill(id))
            skill->ReturnRatio(result->FinalRatio);
    }
}

// --- Specialities, buffs and dice ---

static Task<> TakeSpeciality(Ref<RoleData> data, std::string id)
{
    if (id != "-1") {
        co_await data->RemoveSpeciality(ParseInt(id));
        co_return;
    }
    // For "-1" one of those that he has goes at random; the key of the entry is the speciality's
    // id.
    if (!data->Specialities.IsEmpty())
        co_await data->RemoveSpeciality(data->Specialities.EntryAt(DrawIndex(data->Specialities.Count())).first);
}

static Task<> GiveSpeciality(Ref<RoleData> data, std::string id)
{
    std::vector<int32_t> candidates;
    if (id != "-1")
        candidates.push_back(ParseInt(id));
    else
        for (const auto& row : SheetManager::Instance()->MainSheet->RoleSpecialitySheet)
            if (!data->HaveSpeciality(row->Id))
                candidates.push_back(row->Id);
    // The draw leaves out what he has already, but comes before the test for counter specialities.
    // If it falls on one that is countered, the list ends up empty and he gains nothing.
    if (id == "-1" && !candidates.empty())
        candidates = {candidates[DrawIndex(candidates.size())]};
    std::erase_if(candidates, [&](int32_t id) { return data->HaveSpeciality(id) || data->HaveCounterSpeciality(id); });
    if (!candidates.empty())
        co_await data->AddSpeciality(candidates, ESpecialityDropTrigger::None, false);
}

Task<> CommonSkill::SpecialityChange(Targets targets, Ref<BaseKeyword> keyword)
{
    if (!keyword)
        co_return;
    const std::string id = keyword->GetEffectParams("id"), use = keyword->GetEffectParams("switch");
    for (const auto& target : targets) {
        if (!target)
            continue;
        // These texts are compared as they stand; any other switch does nothing.
        if (use == "0")
            co_await TakeSpeciality(target->Data, id);
        else if (use == "2")
            co_await GiveSpeciality(target->Data, id);
    }
}

static bool ReadBuff(const Ref<BaseKeyword>& keyword, int32_t& id, int32_t& use)
{
    // The order matters: a missing keyword ends it at once, and the switch is read only after an
    // id above 0. Callers may use both numbers only when this returns true.
    return keyword && ReadInt(keyword, "id", id) && id > 0 && ReadInt(keyword, "switch", use);
}

Task<> CommonSkill::BuffChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword)
{
    int32_t id, use;
    if (!ReadBuff(keyword, id, use))
        co_return;
    for (const auto& target : targets) {
        if (!target)
            continue;
        if (use == 0)
            co_await BuffHelper::RemoveBuff(target, id);
        else if (use == 1)
            BuffHelper::ActiveBuff(target, id, false);
        else if (use == -1)
            co_await BuffHelper::AddImmunizationBuff(target, id);
        else if (use == 2 && BuffHelper::HaveBuff(target, id) && !BuffHelper::CheckBuffActive(target, id))
            BuffHelper::ActiveBuff(target, id, true);
        else if (use == 2)
            co_await BuffHelper::AddBuff(target, source, id, "");
    }
}

Task<> CommonSkill::BuffReverseChange(Ref<BattleRole>, Targets targets, Ref<BaseKeyword> keyword)
{
    int32_t id, use;
    if (!ReadBuff(keyword, id, use))
        co_return;
    for (const auto& target : targets) {
        if (!target)
            continue;
        // Each switch is answered by its opposite: what was given is removed, what was put to rest
        // is woken, and immunity is lifted. A buff that was taken away with 0 is not given back.
        if (use == 2)
            co_await BuffHelper::RemoveBuff(target, id);
        else if (use == 1)
            BuffHelper::ActiveBuff(target, id, true);
        else if (use == -1)
            BuffHelper::RemoveImmunizationBuff(target, id);
    }
}

Task<> CommonSkill::AdditionalDiceChange(Targets targets, Ref<BaseKeyword> keyword, bool isTemp, bool isPunish, bool isAdd)
{
    if (!keyword)
        co_return;
    const int32_t count = ParseInt(keyword->GetEffectParams("othervalue"));
    auto type = EDiceValueType::None;
    int32_t id = -1;
    // "skill-301" gives Skill and 301, "attr-4" gives Attr and 4, and "attr-100" gives ExtraAttr
    // and 100. Without two parts it stays None and -1, which stands for every check.
    const auto check = Split(keyword->GetEffectParams("otherparam"), "-");
    if (check.size() == 2) {
        id = ParseInt(check[1]);
        if (check[0] == "skill")
            type = EDiceValueType::Skill;
        else if (check[0] == "attr")
            type = id > 99 ? EDiceValueType::ExtraAttr : EDiceValueType::Attr;
    }
    for (const auto& target : targets) {
        if (!target)
            continue;
        // Removal is described by the same values as the addition, so it needs the same keyword
        // and the same flags.
        if (isAdd)
            target->Data->AddAdditionalDice(type, id, isTemp, isPunish, count);
        else
            target->Data->RemoveAdditionalDice(type, id, isTemp, isPunish, count);
    }
}
