#pragma once

#include "battle/dice/CheckDiceData.h"
#include "engine/task/Task.h"

#include <vector>

class BattleSkillData;
class ItemData;

// What a role means to do in a round, with the check for it.
class BattleActionData : public Object
{
public:
    Weak<BattleRole> Self;
    Ref<DiceResultData> RollDice = Make<DiceResultData>();

    virtual Task<> Install(Ref<BattleRole> role);
    virtual Task<> UnInstall() { return {}; }
    virtual Task<> Run() { return {}; }
    virtual void Clear();
};

// How it stands and moves.
class BattlePlanActionData final : public BattleActionData
{
public:
    EPlanActionType Type = EPlanActionType::None;
    int32_t TargetPosition = -1; // where ChangePosition leads; below 0 nowhere

    void SetPlan(EPlanActionType type);
    // Makes the check fit the plan.
    void EquipPlanSkill();
    // Names the plan, and how it went, to the player: where extra dice come from.
    static std::string OrginOf(EPlanActionType plan, EDiceResult result);
    Task<> Run() override;
    void Clear() override;

private:
    Task<> Move();
};

// The use of an item that somebody chose.
class BattleItemUsageData final : public Object
{
public:
    Ref<ItemData> Item;
    EItemUsageType UsageType = EItemUsageType::Normal;
    int32_t Id = 0;
    int32_t NormalUsageIndex = 0;
};

// What it does to others, or for them: a card or an item. How that goes is in ActiveBehavior.cpp.
class BattleActiveBehaviorData final : public BattleActionData
{
public:
    BattleActiveBehaviorType BehaviorType = BattleActiveBehaviorType::None;
    Ref<BattleSkillData> SkillData;
    Ref<BattleItemUsageData> ItemUsageData;
    // It aims at places, not at roles.
    bool IsSelectPosition = false;
    std::vector<Weak<BattleRole>> Targets;
    std::vector<TargetPositionData> TargetsPos;
    bool IsRunning = false;

    int32_t TargetCount() const;
    ETargetSelect GetTargetSelectType() const;
    // It reaches everybody on a side at once.
    bool IsAOEAction() const;
    void EquipSkill(const Ref<BattleSkillData>& card);
    // The card that was chosen can't be played any more. Forgets the targets too.
    void UnEquipSkill();
    // Makes the check fit the card and the weapons in hand; after every change of a weapon.
    void ReloadWeapon();
    Task<> Run() override;
    void Clear() override;

    // The check that opposes the card on this target; none for none.
    Ref<DiceResultData> GetTargetCompareSkill(const Ref<BattleRole>& target) const;

private:
    // 0 for a card that works without a roll.
    void SetCardCheck(int32_t id);
    bool IsSurprised(const Ref<BattleRole>& target) const;
};

// How it meets the attacks of the others.
class BattleDefenseActionData final : public BattleActionData
{
public:
    // How many attacks of this round it can still meet.
    int32_t ActionCount = 1;
    EDefenseActionType Type = EDefenseActionType::None;

    void SetDefenseType(EDefenseActionType type);
    void EquipDefenseSkill();
    void ReloadDefense();
    Task<> Run() override;
    // Strikes back.
    Task<> MutiLevelAction(Ref<BattleRole> target);
    void Clear() override;
};
