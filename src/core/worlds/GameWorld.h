#pragma once

#include "battle/Kinds.h"
#include "core/Kinds.h"
#include "core/objects/Singleton.h"
#include "engine/task/Task.h"

#include <functional>
#include <string>
#include <vector>

class BattleFightContent;
class BattleMapContent;
class BattleNpcRole;
class BattleOverCheckData;
class BattleRole;
class FightCreateInfo;
class GameWorldRecord;
class SavedTree;
class StageConfig;
namespace sheets {
struct MissionSheet;
}

// The running story. Whoever only wants to know something asks BattleHelper: the first use of Instance() here creates a
// world, and as long as there is none the player is in the hall.
//
// Every task that the story starts ends with it, and every task of a battle with the battle. Those who end them go on.
class GameWorld final : public Singleton<GameWorld>
{
public:
    static constexpr bool AutoCreate = true;

    GameWorld();

    Ref<BattleFightContent> FightContent;
    Ref<BattleMapContent> MapContent;
    Weak<GameWorldRecord> WorldRecord;
    // Of the last battle that was left.
    EFightResult FightResult = EFightResult::None;
    // Of the tags that play a scene right now.
    std::vector<std::string> PlotKeys;
    EGameworldState GameworldState = EGameworldState::None;
    // Until the map is back after a battle.
    bool IsWaitBattleOverCheck = false;

    bool PlotState() const { return !PlotKeys.empty(); }
    // What the map does about a battle starts in this one, or it would end with the battle.
    const Ref<Span>& StorySpan() const { return _span; }

    // --- The story (GameWorld.cpp) ---

    // Begins the story that was chosen in the hall. If it can't begin, the player is back there.
    Task<> Install();
    // Goes on with a saved one, where none runs. False if that can't be; then the player is back in the hall.
    Task<bool> Restore(SavedTree saved);
    // Takes everything down at once. Another story may follow in the next frame.
    void UnInstall();
    void Uninitialize() override;
    Task<> EnterModule();
    // The map must be clear.
    Task<> SetStage(Ref<StageConfig> stage);
    // The investigator comes to where the stage begins.
    Task<> EnterStart();
    Task<> CreateCharacer();
    // How the investigator looks on the map; a template that isn't there changes nothing.
    void ReplaceHeroModel(const std::string& path);
    Task<> ClearMap();
    // From the newest save of the investigator, or from the hall if he has none.
    void ReStartGame();

    // --- Battles (GameBattles.cpp) ---

    // Until the battle is over and the map is back.
    Task<> EnterBattle(Ref<FightCreateInfo> info);
    Task<> EnterBattle(int32_t missionId, Ref<BattleOverCheckData> overCheck, bool autoCloseLoading);
    Task<> EnterBattle(int32_t missionId, std::vector<Ref<BattleRole>> allies, std::vector<Ref<BattleNpcRole>> enemies,
                       Ref<BattleOverCheckData> overCheck, bool autoCloseLoading);
    Task<> EnterBattle(Ref<sheets::MissionSheet> mission, std::vector<Ref<BattleRole>> allies,
                       std::vector<Ref<BattleNpcRole>> enemies, Ref<BattleOverCheckData> overCheck, bool autoCloseLoading);
    // The map is still hidden after it.
    Task<> ExitBattle();
    // For a battle that can't begin or go on: the map is back as if there had been none.
    Task<> AbandonBattle();

    // --- Time, in hours (GameTime.cpp) ---

    // One step of the investigator.
    Task<> AddGameTimeByGrid();
    Task<> AddGameTime(float change);
    // Whoever waits for the time hears of it, one after the other.
    Task<> SetGameTime(float time);

private:
    void BeginSpan();
    Task<> Build();
    Task<bool> Revive(SavedTree saved);
    void LeaveBattle();
    static void ForgetScripts();
    void RemoveRooms(const Ref<GameWorldRecord>& record);
    // Whatever fails in one piece, the others have to go: half a world could never be left.
    static void TakeDown(const std::function<void()>& piece);

    Ref<Span> _span, _battle;
};
