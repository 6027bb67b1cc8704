/*
 * Adding time, by grid or by amount, ends in SetGameTime, which stores the new time before it
 * fires the trigger, so triggered work sees it.
 */
#include "core/config/BattleConfig.h"
#include "core/worlds/GameWorld.h"
#include "map/BattleMapContent.h"
#include "model/saves/GameWorldRecord.h"

Task<> GameWorld::AddGameTimeByGrid() { return AddGameTime(BattleConfig::Instance()->TimeGridUnit); }

Task<> GameWorld::AddGameTime(float change) { return SetGameTime(WorldRecord->GameTime + change); }

Task<> GameWorld::SetGameTime(float time)
{
    WorldRecord->GameTime = time;
    return MapContent->OnTrigger(ETriggerType::GameTime);
}
