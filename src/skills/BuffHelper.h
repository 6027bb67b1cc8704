#pragma once

#include "skills/BuffData.h"

namespace BuffHelper {

// With `param` as the number of layers; empty is one. A role may be immune.
Task<> AddBuff(Ref<BattleRole> unit, Ref<BattleRole> source, int32_t id, std::string param);
Task<> RemoveBuff(Ref<BattleRole> unit, int32_t id);
bool HaveBuff(const Ref<BattleRole>& unit, int32_t id);

} // namespace BuffHelper
