#pragma once

#include "skills/BuffData.h"

namespace BuffHelper {

// With `param` as the number of layers; empty is one. A role may be immune.
Task<> AddBuff(Ref<BattleRole> unit, Ref<BattleRole> source, int32_t id, std::string param);
Task<> RemoveBuff(Ref<BattleRole> unit, int32_t id);
// Puts the buff to rest, or wakes it.
void ActiveBuff(const Ref<BattleRole>& unit, int32_t id, bool active);
// Takes such a buff away too.
Task<> AddImmunizationBuff(Ref<BattleRole> unit, int32_t id);
void RemoveImmunizationBuff(const Ref<BattleRole>& unit, int32_t id);
bool CheckBuffActive(const Ref<BattleRole>& unit, int32_t id);
bool HaveBuff(const Ref<BattleRole>& unit, int32_t id);

} // namespace BuffHelper
