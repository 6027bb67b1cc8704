#include "ui_battle/UIBattleOverPanel.h"

#include "core/worlds/GameWorld.h"
#include "engine/data/Classes.h"

REGISTER_CLASS(UIBattleOverPanel);

Task<> UIBattleOverPanel::Open(bool autoCloseLoading)
{
    if (GameWorld::HasInstance())
        GameWorld::Instance()->IsWaitBattleOverCheck = false;
    return {};
}

void UIBattleOverPanel::Close() {}
