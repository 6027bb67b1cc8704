#include "map/people/BaseRoleModel.h"

Task<> BaseRoleModel::AutoMoveToPos(Vec3, ETriggerAuthority, float) { return {}; }
Task<> BaseRoleModel::MoveTarget(Ref<Transform>, bool, bool) { return {}; }
Task<> BaseRoleModel::MoveWayPath(std::vector<std::string>, bool) { return {}; }
Task<> BaseRoleModel::MoveWayPath(std::string, bool, bool) { return {}; }
Task<> BaseRoleModel::MoveNextRoom(std::vector<std::string>, bool, bool, bool) { return {}; }
Task<> BaseRoleModel::MoveRoomAndShow(std::string, bool) { return {}; }
Task<> BaseRoleModel::UsePerformanceStatus(std::string) { return {}; }

Task<> BaseRoleModel::CancelPerformanceStatus()
{
    PerformanceStateName.clear();
    return {};
}
