#include "map/rooms/BattleArtRoomDoor.h"

#include "core/helpers/OperationViewData.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "map/people/BaseRoleModel.h"

REGISTER_CLASS(BattleArtRoomDoor);

Ref<OperationViewData> BattleArtRoomDoor::GetOptions() { return OpenDoorOpt(); }
Ref<OperationViewData> BattleArtRoomDoor::OpenDoorOpt() { return MapNodeElement::GetOptions(); }
Task<> BattleArtRoomDoor::EnterRoom(Ref<BaseRoleModel>) { return {}; }
void BattleArtRoomDoor::LeaveNode() { MapNodeElement::LeaveNode(); }
void BattleArtRoomDoor::OnStarted() {}

void BattleArtRoomDoor::Describe(Fields& f)
{
    MapNodeElement::Describe(f);
    f("Checks", Checks);
    f("FailOpts", FailOpts);
    f("SelfKey", SelfKey);
    f("TargetKey", TargetKey);
    f("ConsumeActionPower", ConsumeActionPower);
    f("LockValue", LockValue);
    f("IsNoAttractEnemey", IsNoAttractEnemey);
    f("ShieldType", ShieldType);
    f("IsNeedItemId", IsNeedItemId);
    f("AfterOpts", AfterOpts);
    f("BeforeOpts", BeforeOpts);
}
