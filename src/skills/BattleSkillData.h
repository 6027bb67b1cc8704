#pragma once

#include "engine/task/Task.h"
#include "model/roles/DiceValueData.h"
#include "skills/Kinds.h"

class BattleActionData;
class BattleRole;
class DiceResultData;
class ItemData;

// A battle card in a role's hand.
class BattleSkillData : public Object
{
public:
    int32_t Id = 0;
    ESkillType Type = ESkillType::None;

    // Reads the card again by its id.
    void Reload() {}
    // One blow with the weapon. With `isItemUse` the item was used on the target, not swung at it.
    Task<> ActionWeaponEffect(Ref<ItemData> /*weapon*/, Ref<BattleRole> /*source*/, Ref<BattleRole> /*target*/,
                              Ref<DiceResultData> /*rollDice*/, DiceValueData /*finalDiceValue*/, bool /*isItemUse*/)
    {
        return {};
    }
    // Whether the role has the weapon that it takes.
    virtual bool CheckCanUse(const Ref<BattleRole>&) const { return false; }
    // One use, by the check in the action's data.
    virtual Task<> UseAction(Ref<BattleRole> /*unit*/, Ref<BattleRole> /*target*/, Ref<BattleActionData> /*action*/)
    {
        return {};
    }
    void Describe(Fields& f) override;
};
