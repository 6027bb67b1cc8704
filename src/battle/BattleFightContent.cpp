/*
 * Keeps the info a battle is created from; uninstalling changes nothing.
 */
#include "battle/BattleFightContent.h"

#include "battle/BattleRole.h"

void BattleFightContent::Install(const Ref<FightCreateInfo>& info)
{
    CreateInfo = info;
}

void BattleFightContent::UnInstall() {}
