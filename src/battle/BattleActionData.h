#pragma once

#include "battle/CheckDiceData.h"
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

    virtual void Clear() {}
};

class BattlePlanActionData final : public BattleActionData
{
public:
    EPlanActionType Type = EPlanActionType::None;
    int32_t TargetPosition = -1;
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

    // After every change of a weapon.
    void ReloadWeapon() {}
    // The card that was chosen can't be played any more.
    void UnEquipSkill() { SkillData = nullptr; }
};

class BattleDefenseActionData final : public BattleActionData
{
public:
    int32_t ActionCount = 1;
    EDefenseActionType Type = EDefenseActionType::None;

    void ReloadDefense() { ActionCount = 1; }
};
