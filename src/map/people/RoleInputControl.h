#pragma once

#include "engine/scene/Component.h"
#include "map/Kinds.h"

// Whether the hero walks or runs: a shift key changes it, as the button beside the stick does.
class RoleInputControl final : public Component
{
public:
    static void OnSwitchMoveType();
    static void OnSwitchTarMoveType(ERoleMoveType moveType);

    void OnLate() override;
};
