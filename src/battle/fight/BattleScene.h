#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/Camera.h"
#include "engine/task/Task.h"

#include <vector>

class BattleRole;
class TargetGroup;

// The place where a battle is seen. Everybody stands on the anchor of his slot, a little beside it where others do too.
class BattleScene final : public Component
{
public:
    Weak<class Camera> Camera;
    Weak<class TargetGroup> TargetGroup; // whom the camera keeps in view
    std::vector<Weak<Transform>> AllyPos, EnemyPos;
    OrderedMap<int32_t, Vec2> AllyPositionTable, EnemyPositionTable;

    Task<> Install();
    void UnInstall();
    Task<> SetRolePosition(std::vector<Ref<BattleRole>> roles, bool isAlly);
    void SetCamera();
    // Everybody goes to the slot that he has now.
    Task<> UpdateRolePosition();
    // The role looks different from now on, in this battle.
    Task<> ReplaceRoleModel(Ref<BattleRole> role, std::string path);

    void Describe(Fields& f) override;
};
