#pragma once

#include "battle/Kinds.h"
#include "core/Kinds.h"
#include "core/Singleton.h"
#include "engine/task/Task.h"

#include <string>
#include <vector>

class BattleFightContent;
class BattleMapContent;
class BattleNpcRole;
class BattleOverCheckData;
class BattleRole;
class FightCreateInfo;
class GameWorldRecord;
class StageConfig;

// The running story. Whoever only wants to know something asks BattleHelper: the first use of Instance() here creates a
// world, and as long as there is none the player is in the hall.
class GameWorld final : public Singleton<GameWorld>
{
public:
    static constexpr bool AutoCreate = true;

    GameWorld();

    Ref<BattleFightContent> FightContent;
    Ref<BattleMapContent> MapContent;
    Weak<GameWorldRecord> WorldRecord;
    EFightResult FightResult = EFightResult::None;
    // Of the tags that play a scene right now.
    std::vector<std::string> PlotKeys;
    EGameworldState GameworldState = EGameworldState::None;
    bool IsWaitBattleOverCheck = false;

    bool PlotState() const { return !PlotKeys.empty(); }

    Task<> Install();
    void UnInstall();
    void Uninitialize() override;
    Task<> SetStage(Ref<StageConfig> stage);

    // How the investigator looks on the map; a template that isn't there changes nothing.
    void ReplaceHeroModel(const std::string& path);

    // Until the battle is over and the map is back.
    Task<> EnterBattle(Ref<FightCreateInfo> info);
    Task<> EnterBattle(int32_t missionId, std::vector<Ref<BattleRole>> allies, std::vector<Ref<BattleNpcRole>> enemies,
                       Ref<BattleOverCheckData> overCheck, bool autoCloseLoading);
    Task<> ExitBattle();

    // In hours.
    Task<> AddGameTime(float change);
    Task<> SetGameTime(float time);
};
