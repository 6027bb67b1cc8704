#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

class RoleModel;

// What floats over a role: its state in a battle, and the numbers it gains and loses.
class HUDElement final : public Component
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/Common/HUDElement";

    void Install(const Ref<RoleModel>&) {}
    void UnInstall() {}
    // As a hit or as a healing, over this place of the model.
    Task<> ShowHudNum(int, Ref<Transform>, bool) { return {}; }
    void FollowRolePos() {}
};
