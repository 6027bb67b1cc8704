#pragma once

#include "skills/buffs/BuffData.h"

// Gives buffs to roles and takes them away, on the map as in battles. Where a role has several buffs of an id, the
// first is meant.
namespace BuffHelper {

// With `param` as the number of layers; empty is one. A role may be immune.
Task<> AddBuff(Ref<BattleRole> unit, Ref<BattleRole> source, int32_t id, std::string param);
// The same for a buff that was made already.
Task<> AddBuff(Ref<BattleRole> unit, Ref<BuffData> data, Ref<BattleRole> source, int32_t layer);
Task<> RemoveBuff(Ref<BattleRole> unit, int32_t id);
// Puts the buff to rest, or wakes it.
void ActiveBuff(const Ref<BattleRole>& unit, int32_t id, bool active);
// Takes such a buff away too.
Task<> AddImmunizationBuff(Ref<BattleRole> unit, int32_t id);
void RemoveImmunizationBuff(const Ref<BattleRole>& unit, int32_t id);
bool HaveImmunizationBuff(const Ref<BattleRole>& unit, int32_t id);
// None if the role doesn't have it.
Ref<BuffData> GetBuff(const Ref<BattleRole>& unit, int32_t id);
bool CheckBuffActive(const Ref<BattleRole>& unit, int32_t id);
bool HaveBuff(const Ref<BattleRole>& unit, int32_t id);
// The dead keep only what outlasts them. Does nothing to the living.
Task<> ClearBuffAfterDeath(Ref<BattleRole> unit);

// Where things happen right now: in a battle, or on the map.
ESkillModuleType CurrentModule();
// Whoever shows the role's buffs does so anew.
void FreshShown(const Ref<BattleRole>& unit);

} // namespace BuffHelper
