#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"

class BattleRole;
class BuffData;
class ItemData;

// What a battle tells the player, line by line.
class BattleLogRecorder final : public Object
{
public:
    void AddRepairItemLog(const Ref<BattleRole>&, const Ref<ItemData>&, EDiceResult) {}
    void AddUseItemLog(const Ref<BattleRole>& /*source*/, const Ref<BattleRole>& /*target*/, const Ref<ItemData>&,
                       EDiceResult, const std::string& /*checkName*/, bool /*isEmptyPosition*/)
    {
    }
    void AddValueChangeLog(const std::string& /*attrName*/, const std::string& /*preValue*/,
                           const std::string& /*afterValue*/, const std::string& /*roleName*/, bool /*isCurHpChange*/)
    {
    }
    void AddBuffEffectLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
    void AddBuffTriggeredLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
    void AddClearBuffLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
    // While a role acts, what comes of it is gathered, and told together.
    void SetRoleActionPeriod(bool /*inPeriod*/) {}
    // The changes that follow are this buff's work.
    void SetBuffAttrChange(bool /*isBuffAttrChange*/, const Ref<BuffData>&, const Ref<BattleRole>& /*target*/) {}
    void ResetActionString() {}
};
