/*
 * Keeps what is remembered of a unit walking on the map: it moves the room key along as rooms are
 * entered, resets the states on UnInstall and marks which fields are Saved.
 */
#include "map/BaseRoleModel.h"

#include "engine/data/Fields.h"
#include "map/BattleRoom.h"
#include "map/RoleModel.h"
#include "model/UnitRecordData.h"

// EnterRoom writes to the record unchecked, so there has to be one from the start.
BaseRoleModel::BaseRoleModel() : CurrentRecordData(Make<RoleRecordData>()) {}

Ref<UnitRecordData> BaseRoleModel::ViewData() const
{
    return CurrentRecordData;
}

Task<> BaseRoleModel::UnInstall()
{
    CurrentState = EAlertState::None;
    State = EMapRoleState::Idle;
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    return {};
}

Task<> BaseRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool)
{
    // Before RoomKey changes: going from room "a" to "b" leaves LastRoomKey "a" and RoomKey "b".
    // With no room or no Data, RoomKey stays and both are "a".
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

Task<> BaseRoleModel::CancelPerformanceStatus()
{
    PerformanceStateName.clear();
    return {};
}

void BaseRoleModel::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    f("CurrentRecordData", CurrentRecordData, Saved);
    f("CurrentState", CurrentState, Saved);
    // The one field here that is not marked Saved.
    f("Dir", Dir);
    f("State", State, Saved);
    f("TriggerAuthority", TriggerAuthority, Saved);
    f("PerformanceStateName", PerformanceStateName, Saved);
    f("Target", Target, Saved);
    f("CurrentNestElement", CurrentNestElement, Saved);
    f("CurrentTriggerElement", CurrentTriggerElement, Saved);
}
