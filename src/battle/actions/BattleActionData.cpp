/*
 * Keeps a role's plan and defence for a round and turns both into dice checks. Choosing a type
 * fills RollDice through the Equip methods; Run then carries out the plan, or builds the defence
 * check anew. A plan pays out through the role's other dice and the defence's ActionCount.
 * ReloadDefense sets that count back to 1, so a plan has to run after the defence was last loaded.
 */
#include "battle/actions/BattleActionData.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"

Task<> BattleActionData::Install(Ref<BattleRole> role)
{
    Self = role;
    RollDice->Role = role;
    return {};
}

void BattleActionData::Clear() { RollDice->Clear(); }

// --- How it stands and moves ---

void BattlePlanActionData::SetPlan(EPlanActionType type)
{
    Type = type;
    EquipPlanSkill();
}

// ConcentrateIn has no entry, since EquipPlanSkill tests it on an attribute and does not ask here.
static EExploreSkill SkillOf(EPlanActionType plan)
{
    using enum EPlanActionType;
    switch (plan) {
    case Strike: return EExploreSkill::Stealth;
    case BeAlert: return EExploreSkill::Listen;
    case ParryProtection: return EExploreSkill::Psychology;
    case SearchCover: return EExploreSkill::Scout;
    case ChangePosition: return EExploreSkill::Motion;
    default: return EExploreSkill::None;
    }
}

void BattlePlanActionData::EquipPlanSkill()
{
    // Wiped before the tests below, so a role without a plan is left with no check rather than the
    // one from his last plan.
    RollDice->Clear();
    RollDice->CheckType = EDiceValueType::None;
    auto self = Self.Lock();
    if (Type == EPlanActionType::None || !self)
        return;
    if (Type == EPlanActionType::ConcentrateIn)
        BattleDiceHelper::SetAttributeCheck(EHeroAttribute::POW, self, RollDice);
    else {
        RollDice->Skill = SkillOf(Type);
        RollDice->CheckValue = self->Data->GetSkillValue(RollDice->Skill);
        RollDice->CheckType = EDiceValueType::Skill;
        RollDice->CheckId = static_cast<int32_t>(RollDice->Skill);
    }
    // Set last, so that the plan's name and picture stand whichever branch filled the check.
    RollDice->CheckName = BattleHelper::GetLocalization(Type);
    RollDice->Icon = BattleHelper::GetSprite(Type);
}

std::string BattlePlanActionData::OrginOf(EPlanActionType plan, EDiceResult result)
{
    return BattleHelper::GetLocalization(plan) + BattleHelper::GetLocalization(result);
}

// A plan always comes off: its check is given a success before.
Task<> BattlePlanActionData::Run()
{
    auto self = Self.Lock();
    if (!self || self->Data->AbnormalState == EAbnormalState::Coma)
        co_return;
    GameHelper::MyDebug(
        RollDice->CheckName + "战术检定结果:" + EnumText(RollDice->Result) + "|" + ToText(RollDice->ResultValue), 5);
    const auto orgin = OrginOf(Type, RollDice->Result);
    switch (Type) {
    // Adds to the value already there: 60 becomes 110.
    case EPlanActionType::Strike: self->RollAgiDice->CheckValue += 50; break;
    case EPlanActionType::ConcentrateIn: self->CurrentBehaviourData->RollDice->AddRewardDice(1, orgin); break;
    // Turns the 1 from ReloadDefense into 2. EquipSkill reloads the defence too and would take the
    // extra one back.
    case EPlanActionType::BeAlert: ++self->CurrentDefenseData->ActionCount; break;
    case EPlanActionType::ParryProtection:
        self->CurrentDefenseData->RollDice->AddRewardDice(1, orgin);
        if (auto fight = BattleHelper::FightContent())
            fight->IsOpenEnemeyDes = true;
        break;
    case EPlanActionType::SearchCover:
        // Asked before the write below puts the key in. A role already in cover gets no second
        // buff, just the new result.
        if (!self->Data->PlanStates.Contains(EPlanState::FindCover))
            co_await BuffHelper::AddBuff(self, self, GameConstants::FINDCOVER_BUFF_ID, "");
        self->Data->PlanStates[EPlanState::FindCover] = RollDice->Result;
        break;
    case EPlanActionType::ChangePosition: co_await Move(); break;
    default: break;
    }
    RollDice->ClearDiceCount();
}

Task<> BattlePlanActionData::Move()
{
    auto fight = BattleHelper::FightContent();
    // Without a place to go or a fight the plan stays as it was. After a move both fields are
    // reset, so a second Run does not move him again.
    if (TargetPosition < 0 || !fight)
        co_return;
    co_await fight->ChangeRolePosition(Self.Lock(), TargetPosition);
    Type = EPlanActionType::None;
    TargetPosition = -1;
}

void BattlePlanActionData::Clear()
{
    BattleActionData::Clear();
    Type = EPlanActionType::None;
    TargetPosition = -1;
}

// --- How it meets attacks ---

void BattleDefenseActionData::SetDefenseType(EDefenseActionType type)
{
    Type = type;
    EquipDefenseSkill();
}

void BattleDefenseActionData::EquipDefenseSkill()
{
    auto self = Self.Lock();
    // Even a dodge needs a StrikeBackSkill here; without one the check is left untouched.
    if (!self || !self->Data->StrikeBackSkill || Type == EDefenseActionType::None)
        return;
    RollDice->Clear();
    // Has to stand between the two: Clear would wipe what this loads, and RollCount below copies
    // the ActionCount it sets.
    ReloadDefense();
    RollDice->CheckName = BattleHelper::GetLocalization(Type);
    RollDice->RollCount = ActionCount;
}

void BattleDefenseActionData::ReloadDefense()
{
    ActionCount = 1;
    auto self = Self.Lock();
    if (!self)
        return;
    if (Type == EDefenseActionType::StrikeBack) {
        auto card = self->Data->StrikeBackSkill;
        if (!card)
            return;
        card->InstallWeapon(self);
        // The check comes from the weapon, so InstallWeapon has to go first.
        if (card->MasterHandWeapon)
            BattleDiceHelper::SetDiceValue(card->MasterHandWeapon->WeaponSkillCheck(), self, RollDice);
    } else if (auto dodge = self->Data->FindSkill(EExploreSkill::Dodge); dodge && Type == EDefenseActionType::Dodge) {
        RollDice->CheckValue = dodge->GetValue();
        RollDice->Icon = BattleHelper::GetSprite(Type);
        RollDice->Skill = EExploreSkill::Dodge;
        RollDice->CheckId = static_cast<int32_t>(EExploreSkill::Dodge);
        RollDice->CheckType = EDiceValueType::Skill;
    }
}

Task<> BattleDefenseActionData::Run()
{
    // Builds the check again from Type, with the values the role has now; in a coma he keeps the
    // old one.
    if (auto self = Self.Lock(); self && self->Data->AbnormalState != EAbnormalState::Coma)
        EquipDefenseSkill();
    return {};
}

Task<> BattleDefenseActionData::MutiLevelAction(Ref<BattleRole> target)
{
    // Both Self and his StrikeBackSkill have to exist before this is called.
    auto self = Self.Lock();
    return self->Data->StrikeBackSkill->UseAction(self, target, Ref<BattleActionData>(this));
}

void BattleDefenseActionData::Clear()
{
    // ActionCount keeps its value until the next ReloadDefense.
    BattleActionData::Clear();
    Type = EDefenseActionType::None;
}
