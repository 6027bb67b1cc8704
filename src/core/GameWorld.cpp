/*
 * Holds the state of the running story: map content from construction on, a fight that can be
 * dropped, and a weak link to the world's record. Changes of stage and time are written straight
 * into that record, so it must be set before.
 */
#include "core/GameWorld.h"

#include "battle/BattleFightContent.h"
#include "map/BattleMapContent.h"
#include "model/GameWorldRecord.h"

GameWorld::GameWorld() : MapContent(Make<BattleMapContent>()) {}

Task<> GameWorld::Install()
{
    return {};
}

void GameWorld::UnInstall()
{
    FightContent = nullptr;
    // The link is weak, so the record may be gone already; then there is no owner left to destroy.
    if (WorldRecord)
        WorldRecord->Owner()->Destroy();
    WorldRecord = nullptr;
}

void GameWorld::Uninitialize()
{
    // After an earlier UnInstall() this changes nothing more, as both links are null by then.
    UnInstall();
}

Task<> GameWorld::SetStage(Ref<StageConfig> stage)
{
    WorldRecord->CurrentStage = std::move(stage);
    return {};
}

void GameWorld::ReplaceHeroModel(const std::string&)
{
}

Task<> GameWorld::EnterBattle(Ref<FightCreateInfo>)
{
    return {};
}

Task<> GameWorld::EnterBattle(int32_t, std::vector<Ref<BattleRole>>, std::vector<Ref<BattleNpcRole>>,
                              Ref<BattleOverCheckData>, bool)
{
    return {};
}

Task<> GameWorld::ExitBattle()
{
    FightContent = nullptr;
    return {};
}

Task<> GameWorld::AddGameTime(float change)
{
    // At 10 hours, a change of 1.5 sets 11.5.
    return SetGameTime(WorldRecord->GameTime + change);
}

Task<> GameWorld::SetGameTime(float time)
{
    WorldRecord->GameTime = time;
    return {};
}
