#pragma once

#include "engine/task/Task.h"
#include "model/DiceValueData.h"

class BattleRole;
class DiceResultData;
class ItemData;

// A battle card in a role's hand.
class BattleSkillData final : public Object
{
public:
    int32_t Id = 0;

    // Reads the card again by its id.
    void Reload() {}
    // One blow with the weapon. With `isItemUse` the item was used on the target, not swung at it.
    Task<> ActionWeaponEffect(Ref<ItemData> /*weapon*/, Ref<BattleRole> /*source*/, Ref<BattleRole> /*target*/,
                              Ref<DiceResultData> /*rollDice*/, DiceValueData /*finalDiceValue*/, bool /*isItemUse*/)
    {
        return {};
    }
    void Describe(Fields& f) override;
};
