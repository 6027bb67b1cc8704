/*
 * Carries out the use of an item, from the charge test and the roll to the effects, the log and
 * the records. TriggerNormalUsageEffect needs no roll. SkillUsageProcess prepares the dice, lets
 * RollUsage fill in the result and passes each target to TriggerSkillUsageEffect, which picks the
 * effects of the outcome and hands weapon blows to TriggerWeaponEffect. Payment and _isPaid
 * connect the targets of one use, and AfterUse tells the rest of the game. TriggerExtraEffect
 * serves other occasions, such as a hit, and the remaining methods look up usages.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapUnitElement.h"
#include "model/items/ItemData.h"
#include "model/records/GameAchievement.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "skills/BaseKeyword.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"

using Targets = ItemData::Targets;

static bool WorksNow(const Ref<ItemTriggerData>& trigger, ESkillTriggerType type)
{
    // The module is asked at the moment of use, so an effect can work in one situation and rest in
    // another.
    return trigger->TriggerType == type && BattleHelper::CheckModuleSatisfy(trigger->ModuleType);
}

// Without a target the item went to an empty place.
static Task<> LogUse(Ref<BattleRole> source, Ref<BattleRole> target, Ref<ItemData> item, EDiceResult result,
                     std::string checkName)
{
    // Outside a fight there is no recorder and no entry is written.
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddUseItemLog(source, target, item, result, checkName, !target);
    return BattleHelper::ShowBattleLog();
}

static Task<> TellUnits()
{
    // There may be no world record or no active room; then nobody is told.
    auto world = BattleHelper::Record();
    auto room = world ? world->CurrentActiveRoom() : nullptr;
    if (!room)
        co_return;
    for (const auto& unit : room->AllUnits())
        co_await BattleHelper::OnTrigger(unit, ETriggerType::UseItem);
}

// One use costs as much for several people as for one: what one of them has paid is free for the others.
class ItemData::Payment
{
public:
    // Keeps the charge from before the first target, which Check compares with. The user must not
    // be null.
    Payment(Ref<ItemData> item, Ref<BattleRole> user)
        : _item(std::move(item)), _user(std::move(user)), _before(_item->GetCharge(_user->Data))
    {
        _item->_isPaid = false;
    }
    // Also runs when an effect throws, so the mark does not leak into the next use.
    ~Payment() { _item->_isPaid = false; }
    // A copy would clear the mark at its own end while the use is still going on.
    Payment(const Payment&) = delete;

    // A changed charge means that somebody has paid. With 1 charge and two targets the first
    // brings it to 0, and the mark lets the second pass the charge test in
    // TriggerSkillUsageEffect.
    void Check() { _item->_isPaid = _item->GetCharge(_user->Data) != _before; }

private:
    Ref<ItemData> _item;
    Ref<BattleRole> _user;
    int32_t _before;
};

// What others use is no business of the investigator's.
Task<> ItemData::AfterUse(Ref<BattleRole> source)
{
    if (!source->IsHero)
        co_return;
    // Holds the item through the waits below, where what runs may drop the last other reference to
    // it.
    const Ref<ItemData> self(this);
    co_await TellUnits();
    co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnUseItem, Ref<Object>(self));
    if (auto hero = BattleHelper::HeroData())
        hero->AddItemUsageRecord(Id, self);
    GameAchievement::AddRecord(Make<ItemUseRecord>(Id));
}

Task<> ItemData::TriggerNormalUsageEffect(Ref<BattleRole> source, int32_t index, std::optional<Targets> targets,
                                          bool ignoreEffect)
{
    if (!source)
        co_return;
    const Ref<ItemData> self(this);
    // A refused use ends here, before the log and AfterUse, so it leaves no record.
    if (IsExitCharge() && GetCharge(source->Data) == 0)
        co_return co_await UIMsgConfirmPanel::Instance()->Show("封印物充能不足,无法使用");

    // Without effects the use is logged with no target, but it still counts as a use in AfterUse.
    if (ignoreEffect)
        co_await LogUse(source, nullptr, self, EDiceResult::Success, "");
    else {
        // A copy, since an effect may lead to RefreshEffect, which empties the table during a
        // wait. An index that is not found leaves it empty.
        ItemEffects effects;
        for (const auto& [usage, data] : NormalUsageEffect)
            if (usage->Index == index)
                effects = data.Effects;
        Payment payment(self, source);
        // No list means the user himself; a given but empty list means nobody.
        for (const auto& target : targets.value_or(Targets{source})) {
            co_await LogUse(source, target, self, EDiceResult::Success, "");
            for (const auto& [trigger, effect] : effects)
                if (WorksNow(trigger, ESkillTriggerType::Use))
                    co_await effect->Run(self, source, {target});
            co_await BattleHelper::ShowBattleLog();
            payment.Check();
        }
    }
    // Once for the whole use, after the last target.
    co_await AfterUse(source);
}

Task<> ItemData::SkillUsageProcess(Ref<BattleRole> source, EItemUsageType usageType, int32_t id,
                                   std::optional<Targets> targets, bool ignoreEffect, int32_t rewardDiceCount,
                                   int32_t punishDiceCount)
{
    const bool isSkill = usageType == EItemUsageType::Skill;
    // Only skills and attributes are rolled for; other kinds of usage end here without a message.
    if (!source || (!isSkill && usageType != EItemUsageType::Attribute))
        co_return;
    const Ref<ItemData> self(this);

    auto dice = Make<DiceResultData>();
    dice->Role = source;
    dice->CheckId = id;
    if (isSkill) {
        dice->CheckType = EDiceValueType::Skill;
        dice->CheckName = BattleHelper::GetLocalization(static_cast<EExploreSkill>(id));
        // A skill that the role does not have leaves CheckValue at its default, and the roll takes
        // place all the same.
        if (auto skill = source->Data->FindSkill(static_cast<EExploreSkill>(id)))
            dice->CheckValue = skill->GetValue();
    } else {
        // Ids above 100 are extra attributes: 100 still counts as a plain one, 101 does not.
        dice->CheckType = id > 100 ? EDiceValueType::ExtraAttr : EDiceValueType::Attr;
        dice->CheckName = BattleHelper::GetLocalization(static_cast<EHeroAttribute>(id));
        dice->CheckValue = source->Data->Attribute.GetValue(static_cast<EHeroAttribute>(id));
    }
    const int32_t own = CountOwnDice(isSkill ? EDiceValueType::Skill : EDiceValueType::Attr, id);
    // The item's own dice are netted first and the sign decides where they go: own of -2 with one
    // reward die from the caller gives 1 reward and 2 punish dice. The two counts are not set off
    // against each other here.
    dice->RewardDiceCount = std::max(own, 0) + rewardDiceCount;
    dice->PunishDiceCount = std::max(-own, 0) + punishDiceCount;
    co_await RollUsage(source, dice);

    // Some things can only be tried, not used.
    if (Config && Config->Sheet->ClickUseLimit != 0) {
        if (ignoreEffect)
            co_await LogUse(source, nullptr, self, dice->Result, dice->CheckName);
        else {
            // One roll and one payment serve all the targets. The check after each of them is what
            // makes the later ones free.
            Payment payment(self, source);
            for (const auto& target : targets.value_or(Targets{source})) {
                co_await LogUse(source, target, self, dice->Result, dice->CheckName);
                co_await TriggerSkillUsageEffect(source, usageType, id, dice, Targets{target});
                co_await BattleHelper::ShowBattleLog();
                payment.Check();
            }
        }
    }
    auto hero = BattleHelper::HeroData();
    // Stands outside the test above, so the investigator learns from a great success even with a
    // thing that can only be tried.
    if (dice->Result == EDiceResult::GreatSuccess && isSkill && source->IsHero && hero)
        hero->SkillGrow(static_cast<EExploreSkill>(id));
    if (auto panel = UIDicePanel::Existing())
        panel->Close();
}

int32_t ItemData::CountOwnDice(EDiceValueType type, int32_t id)
{
    int32_t count = 0;
    // Sums four differences: lasting and temporary dice, each for this very check and for the
    // entries under None and -1. Two reward dice for the skill and one punish die under None give
    // 1.
    for (bool isTemp : {false, true})
        for (auto [kind, kindId] : {std::pair(type, id), std::pair(EDiceValueType::None, -1)})
            count +=
                GetAdditionalDiceCount(kind, kindId, isTemp, false) - GetAdditionalDiceCount(kind, kindId, isTemp, true);
    return count;
}

Task<> ItemData::RollUsage(Ref<BattleRole> source, Ref<DiceResultData> dice)
{
    if (BattleHelper::IsInBattle())
        co_return co_await UIBattlePanel::Instance()->ShowRoleSkillDice({dice}, false);

    CheckDiceData check;
    check.TypeName = dice->CheckName;
    check.CheckVaule = dice->CheckValue;
    check.RollType = dice->CheckType;
    check.RollId = dice->CheckId;
    check.RewardDiceCount = dice->RewardDiceCount;
    check.PunishDiceCount = dice->PunishDiceCount;
    // The user rolls for himself, so he is both sides of the check.
    check.UserId = check.TargeId = source->Data->Id;
    auto panel = UIDicePanel::Instance();
    co_await panel->Roll(EDiceShowType::None, check, true, EDiceResult::Success, 0);
    // The caller goes on with dice->Result, so what the panel has rolled must be copied back.
    dice->Result = panel->CurrentResult;
    dice->ResultValue = panel->RollResultValue;
}

// The effects of the very outcome; else a success of any kind does what a plain one does, and so does a failure.
static const ItemEffectData* ChooseOutcome(const std::vector<ItemEffectData>& outcomes, EDiceResult rolled)
{
    // Stays None for a result that has nothing simpler to fall back on.
    EDiceResult plain = EDiceResult::None;
    if (rolled == EDiceResult::GreatSuccess || rolled == EDiceResult::DiffSuc)
        plain = EDiceResult::Success;
    else if (rolled == EDiceResult::GreatFail)
        plain = EDiceResult::Fail;

    const ItemEffectData* chosen = nullptr;
    // An exact match ends the search wherever it stands, while the plain outcome is only
    // remembered. A great success with just Success and Fail listed gives Success; a great failure
    // with just Success gives null, so nothing happens.
    for (const auto& outcome : outcomes) {
        if (outcome.DiceResult == rolled)
            return &outcome;
        if (outcome.DiceResult == plain)
            chosen = &outcome;
    }
    return chosen;
}

Task<> ItemData::TriggerSkillUsageEffect(Ref<BattleRole> source, EItemUsageType usageType, int32_t id,
                                         Ref<DiceResultData> diceResult, std::optional<Targets> targets)
{
    if (!source)
        co_return;
    const Ref<ItemData> self(this);
    // Once an earlier target of the same use has paid, an empty charge no longer stops the effect.
    if (!_isPaid && IsExitCharge() && GetCharge(source->Data) == 0)
        co_return co_await UIMsgConfirmPanel::Instance()->Show("物品充能不足,无法使用");

    // Copied before the first wait, because the pointers from FindSkillUsage lead into a table
    // that RefreshEffect empties. Without a fitting outcome no effect runs, but AfterUse still
    // follows.
    ItemEffects effects;
    if (auto* outcomes = FindSkillUsage(usageType, id))
        if (auto* outcome = ChooseOutcome(*outcomes, diceResult->Result))
            effects = outcome->Effects;
    for (const auto& [trigger, effect] : effects) {
        if (!WorksNow(trigger, ESkillTriggerType::Use))
            continue;
        if (!effect->TriggerWeaponEffect) {
            co_await effect->Run(self, source, targets.value_or(Targets{source}));
            continue;
        }
        auto select = effect->EffectTargetSelect;
        // The weapon's own way of aiming is used only if neither the effect nor the caller tells
        // whom to hit.
        if (select == ETargetSelect::None && !targets)
            select = static_cast<ETargetSelect>(Config->Sheet->WeaponTargetType);
        auto reached = BattleHelper::GetTargetsBySelectType(select, source);
        // What the effect selects goes before the targets of the caller; those are used when the
        // selection finds nobody.
        if (reached.empty())
            reached = targets.value_or(Targets{});
        const auto& keyword = effect->KeywordCfg;
        // The damage is passed on without a sign, so "-1D6" becomes "1D6". A keyword without a
        // value uses the damage bonus of the user.
        const auto damage = keyword->HaveEffectParams("value")
                                ? DiceValueData(ReplaceAll(keyword->GetEffectParams("value"), "-", ""))
                                : source->Data->DamageBonus;
        co_await TriggerWeaponEffect(source, id, reached, diceResult, damage);
    }
    co_await AfterUse(source);
}

Task<> ItemData::TriggerWeaponEffect(Ref<BattleRole> source, int32_t skillId, Targets targets, Ref<DiceResultData> rollDice,
                                     DiceValueData finalDiceValue)
{
    if (!Config)
        co_return;
    for (const auto& target : targets)
        co_await BattleSkillData::ActionWeaponEffect(Ref<ItemData>(this), source, target, rollDice, finalDiceValue, true);
    // One bullet goes for each call, however many targets it hits.
    if (IsUseBullet())
        co_await ChangeCharge(source, -1);
    co_await TellUnits();
}

Task<> ItemData::TriggerExtraEffect(Ref<BattleRole> source, Targets targets, ESkillTriggerType type, std::string param)
{
    bool worked = false;
    // A copy for the same reason as in the usages above: the table may be rebuilt while an effect
    // is awaited.
    const auto effects = ExtraEffects;
    for (const auto& [trigger, effect] : effects) {
        // An empty param accepts any trigger of this type; a given one has to be equal to that of
        // the trigger.
        if (!WorksNow(trigger, type) || (!param.empty() && trigger->TriggerParam != param))
            continue;
        co_await effect->Run(Ref<ItemData>(this), source, targets);
        worked = true;
    }
    // One record for the call, however many effects worked. This is not a full use, so AfterUse is
    // left out and no speciality for using items is triggered from here.
    if (worked && source->IsHero)
        GameAchievement::AddRecord(Make<ItemUseRecord>(Id));
}

const std::vector<ItemEffectData>* ItemData::FindSkillUsage(EItemUsageType type, int32_t id) const
{
    // The type decides which field of the usage is compared with the id. The first match wins, and
    // the pointer holds only until RefreshEffect runs again.
    for (const auto& [usage, outcomes] : SkillUsageEffects)
        if (id == (type == EItemUsageType::Skill ? static_cast<int>(usage->Skill) : static_cast<int>(usage->Attribute)))
            return &outcomes;
    return nullptr;
}

bool ItemData::CheckSkillUsage(EExploreSkill skill) const
{
    // A usage without any outcome in its list still counts, since only the pointer is tested.
    return FindSkillUsage(EItemUsageType::Skill, static_cast<int>(skill));
}

bool ItemData::CheckAttrUse(EHeroAttribute attr) const
{
    return FindSkillUsage(EItemUsageType::Attribute, static_cast<int>(attr));
}

std::vector<ItemEffectData> ItemData::GetSkillUseEffect(EExploreSkill skill) const
{
    auto* outcomes = FindSkillUsage(EItemUsageType::Skill, static_cast<int>(skill));
    // Returns a copy, so the caller may keep it after the table is rebuilt.
    return outcomes ? *outcomes : std::vector<ItemEffectData>();
}

ETargetSelect ItemData::GetItemUsageTargetTypeInBattle(const Ref<BattleItemUsageData>& data) const
{
    if (data->UsageType == EItemUsageType::Repair)
        return ETargetSelect::Self;
    if (data->UsageType == EItemUsageType::Attribute || data->UsageType == EItemUsageType::Skill) {
        auto* outcomes = FindSkillUsage(data->UsageType, data->Id);
        // The first outcome speaks for all, because GetItemEffectData gives the outcomes of one
        // usage the same target.
        return outcomes && !outcomes->empty() ? outcomes->front().TargetType : ETargetSelect::Self;
    }
    // Normal usages are told apart by their index, as in TriggerNormalUsageEffect. An unknown
    // index aims at the user.
    for (const auto& [usage, effects] : NormalUsageEffect)
        if (usage->Index == data->NormalUsageIndex)
            return effects.TargetType;
    return ETargetSelect::Self;
}
