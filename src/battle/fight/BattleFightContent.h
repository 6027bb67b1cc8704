#pragma once

#include "battle/fight/BattleLogRecorder.h"
#include "battle/fight/FightCreateInfo.h"
#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

#include <memory>

class BattlePlayerRole;
class BattleScene;
class ItemData;

// What an enemy leaves behind: an item, or some of a currency.
class BattleEnemyItemData final : public Object
{
public:
    Ref<ItemData> Item;
    ERoleExtraAttribute ExtraAttr = ERoleExtraAttribute::None;
    std::string Count;
};

// A running battle: it begins and ends in BattleFightContent.cpp, its rounds are in Rounds.cpp, and who stands where in
// Waves.cpp.
//
// Whatever fails in it, the player gets the map back.
class BattleFightContent final : public Object
{
public:
    Weak<BattleScene> CurrentScene;
    Ref<BattlePlayerRole> Hero;
    std::vector<Ref<BattleRole>> Allies;
    // Those that are not beaten yet, the current one first.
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
    // Whom the player looks at.
    Weak<BattleRole> CurrentSelectLookRole;
    bool IsOpenEnemeyDes = false;
    std::vector<int32_t> EnemyRewardIdList;
    std::vector<Ref<BattleEnemyItemData>> EnemyItemsList;
    // Who acts next, the first one first.
    std::vector<Ref<BattleRole>> SequenceList;

    // The battle then runs by itself, up to its over panel.
    void Install(const Ref<FightCreateInfo>& info);
    void UnInstall();
    // The investigator can still change his mind about this round.
    bool IsChoosing() const;
    // The result stands.
    bool IsFightOver() const { return _isFightOver; }
    // Ends the battle if it is decided.
    Task<> CheckFightOver(bool includeRound);
    Task<> EnterPhase(EFightPhase phase);
    // The player is content with what he chose.
    void OnActionOver();

    // None for an empty slot, and for one that doesn't exist.
    Ref<BattleRole> GetPositionRole(int32_t index, bool isAlly) const;
    // -1 for none.
    int32_t GetRolePositionIndex(const Ref<BattleRole>& role, bool isAlly) const;
    // The others close up and make room.
    Task<> ChangeRolePosition(Ref<BattleRole> role, int32_t targetPosition);

private:
    // --- From the request to the way back ---

    Task<> Conduct();
    Task<> Prepare();
    Task<> Run();
    Task<> Close();
    Task<> GiveUp();
    void TakePart();
    void Remember() const;
    bool IsLost(bool includeRound) const;
    bool IsWon(bool includeRound) const;
    Task<> AskWhetherToGo();

    // --- A round ---

    // Everybody who fights right now, the investigator's side first.
    std::vector<Ref<BattleRole>> Fighters() const;
    Task<> Look();
    Task<> Preprepare();
    Task<> Choose();
    Task<> Resolve();
    Task<> EnterActionStage(Ref<BattleRole> role, std::shared_ptr<int> decided);
    Task<> TriggerRound(EBuffTriggerType trigger);
    Task<> MakePlans();
    void CheckActionSequence();
    Task<> OnCalculationResult();
    Task<> WakeComatose();
    Task<> ClearConfused();
    void DropStaleChoice();
    Task<> ConfirmChoice();

    // --- Who stands where ---

    void NameEverybody() const;
    void FormWaves();
    static void TakeSlots(OrderedMap<int32_t, Ref<BattleRole>>& slots, const std::vector<Ref<BattleRole>>& roles);
    Task<> UpdateCurrentWaveEnemies();
    void ClearDeadRole();
    void TakeAway(const Ref<BattleRole>& role);
    void UpdateEnemyItems(const std::vector<Ref<BattleNpcRole>>& roles);
    Task<> UpdateRoleItems(Ref<BattleRole> role);

    bool _isFightOver = false;
    bool _isAsking = false;
};
