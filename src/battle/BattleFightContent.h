#pragma once

#include "battle/BattleLogRecorder.h"
#include "battle/FightCreateInfo.h"
#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"

class BattlePlayerRole;
class BattleScene;

// A running battle.
class BattleFightContent final : public Object
{
public:
    Weak<BattleScene> CurrentScene;
    Ref<BattlePlayerRole> Hero;
    std::vector<Ref<BattleRole>> Allies;
    std::vector<std::vector<Ref<BattleNpcRole>>> EnemyWaves;
    std::vector<Ref<BattleNpcRole>> CurWaveEnemies;
    // By slot; nobody stands where it maps to none.
    OrderedMap<int32_t, Ref<BattleRole>> AlliesPos;
    OrderedMap<int32_t, Ref<BattleRole>> EnemiesPos;
    EFightPhase CurrentPhase = EFightPhase::None;
    EFightResult CurrentResult = EFightResult::None;
    Ref<FightCreateInfo> CreateInfo;
    Ref<BattleLogRecorder> LogRecorder = Make<BattleLogRecorder>();
    int32_t CurWave = 0;
    int32_t TotalWave = 0;
    int32_t Round = 0;

    // The battle then runs by itself, up to its over panel.
    void Install(const Ref<FightCreateInfo>& info);
    void UnInstall();
    // Ends the battle if it is decided.
    Task<> CheckFightOver(bool /*includeRound*/) { return {}; }

private:
    Task<> Run();
};
