#pragma once

#include "model/roles/RoleData.h"

// An NPC or a monster.
class NpcRoleData final : public RoleData
{
public:
    using RoleData::Install;
    void Install(int32_t sheetId, const Ref<BattleRole>& role);
};
