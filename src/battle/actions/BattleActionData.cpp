#include "battle/actions/BattleActionData.h"

#include "battle/roles/BattleRole.h"
#include "skills/BattleSkillData.h"

Task<> BattleActionData::Install(Ref<BattleRole> role)
{
    Self = role;
    RollDice->Role = role;
    return {};
}

void BattleActionData::Clear() { RollDice->Clear(); }

void BattlePlanActionData::SetPlan(EPlanActionType type)
{
    Type = type;
    EquipPlanSkill();
}
void BattlePlanActionData::EquipPlanSkill() {}
Task<> BattlePlanActionData::Run() { return {}; }
void BattlePlanActionData::Clear()
{
    BattleActionData::Clear();
    Type = EPlanActionType::None;
    TargetPosition = -1;
}

int32_t BattleActiveBehaviorData::TargetCount() const
{
    return static_cast<int32_t>(IsSelectPosition ? TargetsPos.size() : Targets.size());
}
ETargetSelect BattleActiveBehaviorData::GetTargetSelectType() const { return ETargetSelect::None; }
bool BattleActiveBehaviorData::IsAOEAction() const { return false; }
void BattleActiveBehaviorData::EquipSkill(const Ref<BattleSkillData>& card) { SkillData = card; }
void BattleActiveBehaviorData::UnEquipSkill()
{
    SkillData = nullptr;
    Targets.clear();
    TargetsPos.clear();
}
void BattleActiveBehaviorData::ReloadWeapon() {}
Task<> BattleActiveBehaviorData::Run() { return {}; }
void BattleActiveBehaviorData::Clear()
{
    BattleActionData::Clear();
    UnEquipSkill();
    BehaviorType = BattleActiveBehaviorType::None;
    ItemUsageData = nullptr;
    IsSelectPosition = false;
    IsRunning = false;
}
Ref<DiceResultData> BattleActiveBehaviorData::GetTargetCompareSkill(const Ref<BattleRole>&) const { return nullptr; }

void BattleDefenseActionData::SetDefenseType(EDefenseActionType type)
{
    Type = type;
    EquipDefenseSkill();
}
void BattleDefenseActionData::EquipDefenseSkill() {}
void BattleDefenseActionData::ReloadDefense() { ActionCount = 1; }
Task<> BattleDefenseActionData::Run() { return {}; }
Task<> BattleDefenseActionData::MutiLevelAction(Ref<BattleRole>) { return {}; }
void BattleDefenseActionData::Clear()
{
    BattleActionData::Clear();
    Type = EDefenseActionType::None;
}
