#pragma once

#include "engine/scene/Component.h"
#include "map/Kinds.h"

// Keys that move the hero.
class RoleInputControl final : public Component
{
public:
    static void OnSwitchTarMoveType(ERoleMoveType) {}
};
