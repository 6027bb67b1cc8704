#pragma once

#include "map/BaseRoleModel.h"

// The investigator on the map.
class HeroRoleModel final : public BaseRoleModel
{
public:
    EPlayerState CurrentPlayerState = EPlayerState::None;

    // Whether the player may act now.
    bool IsEnableControl() const { return CurrentPlayerState == EPlayerState::None; }
};
