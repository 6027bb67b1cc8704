/*
 * Loads an NPC's sheet data before installing it on a role.
 */
#include "model/roles/NpcRoleData.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(NpcRoleData);

void NpcRoleData::Install(int32_t sheetId, const Ref<BattleRole>& role)
{
    LoadConfigData(sheetId);
    Install(role);
}
