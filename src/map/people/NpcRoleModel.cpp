#include "map/people/NpcRoleModel.h"

#include "battle/BattleRole.h"
#include "core/helpers/OperationViewData.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/BaseAI.h"
#include "map/rooms/BattleRoom.h"
#include "model/NpcRoleData.h"
#include "ui/effects/FXEnemyWarnTip.h"

REGISTER_CLASS(NpcRoleModel);

Ref<NpcRoleData> NpcRoleModel::NpcData() const
{
    return Role ? Role->NpcData() : nullptr;
}

Ref<FXEnemyWarnTip> NpcRoleModel::WarnTip() { return _warnTip.Lock(); }
void NpcRoleModel::SetWarnTipDisplay(bool) {}
Task<> NpcRoleModel::FreshAlertState() { return {}; }
void NpcRoleModel::EnterAIState(EAlertState) {}
void NpcRoleModel::LookAtPos(Vec3) {}
void NpcRoleModel::LookAtHero(bool) {}
void NpcRoleModel::BackToDir() {}
Task<> NpcRoleModel::DeletNpcItem(int32_t) { return {}; }
Task<> NpcRoleModel::Install(Ref<BattleRoom> room) { return BaseRoleModel::Install(std::move(room)); }
Task<> NpcRoleModel::UnInstall() { return BaseRoleModel::UnInstall(); }
Ref<OperationViewData> NpcRoleModel::GetOptions() { return nullptr; }
void NpcRoleModel::EnterState(EMapRoleState state, bool isAnim) { BaseRoleModel::EnterState(state, isAnim); }
void NpcRoleModel::OnLate() {}

Task<> NpcRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool)
{
    return BaseRoleModel::EnterRoom(std::move(room), pos, false);
}

void NpcRoleModel::Reload()
{
    if (Role)
        Role->Reload();
    BaseRoleModel::Reload();
}

void NpcRoleModel::Describe(Fields& f)
{
    BaseRoleModel::Describe(f);
    f("Role", Role, Saved);
    f("NpcType", NpcType);
    f("LinkData", LinkData);
    f("AI", AI);
    f("UpTarPos", UpTarPos, Saved);
    f("RestUpPos", RestUpPos, Saved);
}
