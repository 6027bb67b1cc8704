/*
 * Switches the hero between walking and running when a shift key goes down. OnLate tests whether
 * that is allowed, OnSwitchMoveType picks the other gait and OnSwitchTarMoveType sets it. These
 * two are static and make no such test, so whoever calls them directly must do it.
 */
#include "map/people/RoleInputControl.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/input/Input.h"
#include "map/people/HeroRoleModel.h"
#include "ui_explore/hud/UIMapPanel.h"

REGISTER_CLASS(RoleInputControl);

void RoleInputControl::OnSwitchMoveType()
{
    auto hero = BattleHelper::MapHero();
    if (!hero)
        return;
    // Any type other than Walk and Run is left alone.
    const auto type = hero->GetCurrentStateData();
    if (type == ERoleMoveType::Walk)
        OnSwitchTarMoveType(ERoleMoveType::Run);
    else if (type == ERoleMoveType::Run)
        OnSwitchTarMoveType(ERoleMoveType::Walk);
}

void RoleInputControl::OnSwitchTarMoveType(ERoleMoveType moveType)
{
    if (auto hero = BattleHelper::MapHero(); hero && moveType != ERoleMoveType::None)
        hero->SetMoveStateData(moveType);
}

void RoleInputControl::OnLate()
{
    // Only the press counts, so holding the key doesn't switch back and forth.
    if (!Input::WentDown(EKey::LeftShift) && !Input::WentDown(EKey::RightShift))
        return;
    auto hero = BattleHelper::MapHero();
    // The panel may be missing; then its flag doesn't matter and only the button goes without an
    // update.
    auto panel = UIMapPanel::Existing();
    // Who is out of breath walks, whatever he presses.
    if (!hero || !hero->IsEnableControl() || (panel && !panel->IsCanSwitchMoveType))
        return;
    OnSwitchMoveType();
    if (panel)
        panel->UpdataMoveTypeBtn();
}
