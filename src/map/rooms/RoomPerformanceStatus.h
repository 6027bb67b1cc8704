#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"

class BaseRoleModel;

// A place where somebody sits, leans, sleeps or works.
class RoomPerformanceStatus final : public Component
{
public:
    std::string Key;
    ERoleDir Dir = ERoleDir::Left;
    std::string AnimName;
    bool IsLoopAnim = true;
    std::string LeaveAnimName;
    bool IsLoopLeaveAnim = false;
    Weak<Transform> EnterNode, LeaveNode;
    std::vector<Weak<Transform>> EnterQueue; // seats, in the order of arrival

    Task<> Use(Ref<BaseRoleModel> role);
    Task<> Cancel(Ref<BaseRoleModel> role);
    void OnStarted() override;
    void OnLate() override;

    void Describe(Fields& f) override;

private:
    Ref<BaseRoleModel> RoleAt(const Transform& place, int index) const; // in the order of arrival
    void Pose(const BaseRoleModel& role) const;

    std::vector<Weak<BaseRoleModel>> _roles;
};
