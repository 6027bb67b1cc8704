#pragma once

#include "engine/base/Object.h"

class BattleRole;

// Everything that a role is and has: an investigator, an NPC, a monster.
class RoleData : public Object
{
public:
    int32_t Id = 0;
    Weak<BattleRole> Role;
};

class HeroRoleData final : public RoleData
{
};

class NpcRoleData final : public RoleData
{
};
