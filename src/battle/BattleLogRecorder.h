#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"

class BattleRole;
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
    void ResetActionString() {}
};
