#include "map/people/BaseRoleModel.h"

#include "engine/data/Fields.h"
#include "engine/ways/PathFollower.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/RoleData.h"
#include "model/UnitRecordData.h"

BaseRoleModel::BaseRoleModel() : CurrentRecordData(Make<RoleRecordData>()) {}

Ref<UnitRecordData> BaseRoleModel::ViewData() const
{
    return CurrentRecordData;
}

void RoleMoveStateData::Describe(Fields& f)
{
    f("MoveType", MoveType);
    f("MoveSound", MoveSound);
}

Task<> BaseRoleModel::Install(Ref<BattleRoom> room) { return MapUnitElement::Install(std::move(room)); }
void BaseRoleModel::OnLate() {}
void BaseRoleModel::SetMoveStateData(ERoleMoveType) {}
ERoleMoveType BaseRoleModel::GetCurrentStateData() const { return ERoleMoveType::Walk; }
Ref<RoleData> BaseRoleModel::GetRoleData() const { return nullptr; }
void BaseRoleModel::SetSeekerLayer(ESeekerType) {}
Ref<GridGraph> BaseRoleModel::GetPathGraph() const { return nullptr; }
void BaseRoleModel::FreshDir() {}
void BaseRoleModel::SetMoveTaget(const Ref<Transform>& target) { Target = target; }
void BaseRoleModel::SetFindWay(std::vector<Vec3>, bool) {}
void BaseRoleModel::SetFindWay(const std::string&, bool) {}
void BaseRoleModel::ClearFindWay() {}
void BaseRoleModel::FindNearestUnit() {}
Ref<MapUnitElement> BaseRoleModel::_GetNestUnit(const std::vector<Ref<Collider>>&, const std::vector<Ref<MapUnitElement>>&) { return nullptr; }
bool BaseRoleModel::CheckDetectionTarget(const Ref<BaseRoleModel>&) const { return true; }
void BaseRoleModel::OnTriggerEvent(ENpcTriggerType) {}

Task<> BaseRoleModel::UnInstall()
{
    CurrentState = EAlertState::None;
    State = EMapRoleState::Idle;
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    return {};
}

Task<> BaseRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool)
{
    CurrentRecordData->LastRoomKey = RoomKey;
    if (room && room->Data)
        RoomKey = room->Data->Key;
    Trans()->SetPosition(pos);
    return {};
}

void BaseRoleModel::EnterState(EMapRoleState state, bool)
{
    State = state;
}

void BaseRoleModel::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    f("CurrentRecordData", CurrentRecordData, Saved);
    f("CurrentState", CurrentState, Saved);
    f("Dir", Dir);
    f("State", State, Saved);
    f("TriggerAuthority", TriggerAuthority, Saved);
    f("PerformanceStateName", PerformanceStateName, Saved);
    f("Target", Target, Saved);
    f("CurrentNestElement", CurrentNestElement, Saved);
    f("CurrentTriggerElement", CurrentTriggerElement, Saved);
}
