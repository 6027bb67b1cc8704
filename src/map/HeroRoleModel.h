#pragma once

#include "map/BaseRoleModel.h"

// The investigator on the map.
class HeroRoleModel final : public BaseRoleModel
{
public:
    EPlayerState CurrentPlayerState = EPlayerState::None;

    // The look is there already. Without a room he stands nowhere yet.
    Task<> Install(Ref<BattleRoom> room) override;
    void Reload() override;
    // Whether the player may act now.
    bool IsEnableControl() const { return CurrentPlayerState == EPlayerState::None; }
};
