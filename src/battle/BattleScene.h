#pragma once

#include "engine/draw/Camera.h"
#include "engine/task/Task.h"

class BattleRole;

// The place where a battle is seen.
class BattleScene final : public Component
{
public:
    Weak<class Camera> Camera;

    // The role looks different from now on, in this battle.
    Task<> ReplaceRoleModel(Ref<BattleRole>, std::string /*path*/) { return {}; }
};
