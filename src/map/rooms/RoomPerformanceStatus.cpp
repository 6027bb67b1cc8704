#include "map/rooms/RoomPerformanceStatus.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/BaseRoleModel.h"

REGISTER_CLASS(RoomPerformanceStatus);

Task<> RoomPerformanceStatus::Use(Ref<BaseRoleModel>) { return {}; }
Task<> RoomPerformanceStatus::Cancel(Ref<BaseRoleModel>) { return {}; }
void RoomPerformanceStatus::OnLate() {}

void RoomPerformanceStatus::Describe(Fields& f)
{
    Component::Describe(f);
    f("Key", Key);
    f("Dir", Dir);
    f("AnimName", AnimName);
    f("IsLoopAnim", IsLoopAnim);
    f("LeaveAnimName", LeaveAnimName);
    f("IsLoopLeaveAnim", IsLoopLeaveAnim);
    f("EnterNode", EnterNode);
    f("LeaveNode", LeaveNode);
    f("EnterQueue", EnterQueue);
}
