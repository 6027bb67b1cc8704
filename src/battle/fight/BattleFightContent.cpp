/*
 * Runs one battle from its request to the way back to the map. Install starts Conduct, which goes
 * through Prepare, the loop of phases in Run and then Close; GiveUp follows after success as well
 * as after a failure, and acts only while the world still holds this battle. CurrentResult steers
 * it all: the loop goes on while it is None, and CheckFightOver sets it once one side has lost.
 * _isFightOver then makes further checks return at once. UnInstall empties the lists and lets the
 * stage go.
 */
#include "battle/fight/BattleFightContent.h"

#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "core/sheets/RoleSheets.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/task/Time.h"
#include "events/places/SwitchDeathRoomOption.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/records/GameAchievement.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_battle/UIBattlePanel.h"

using enum EFightResult;

void BattleFightContent::Install(const Ref<FightCreateInfo>& info)
{
    CreateInfo = info;
    // Nobody waits for this task, so Install returns while the battle is still ahead.
    Forget(Conduct());
}

Task<> BattleFightContent::Conduct()
{
    try {
        co_await Prepare();
        co_await Run();
    } catch (const std::exception& failure) {
        // A co_await is not allowed inside a handler, so the failure is only logged here and the
        // clearing up waits until after the block.
        Log::Exception(failure, "the battle can't go on");
    }
    co_await GiveUp();
}

// --- The beginning ---

void BattleFightContent::TakePart()
{
    // Entries without data go first, because everything below reads Data without asking.
    const auto isNobody = [](auto& role) { return !role || !role->Data; };
    std::erase_if(CreateInfo->Allies, isNobody);
    std::erase_if(CreateInfo->Enemeys, isNobody);
    // This is a list of its own that shares the roles. The enemies of the request stay in
    // CreateInfo, where Remember and GiveUp look for them.
    Allies = CreateInfo->Allies;
    Hero = BattleHelper::HeroInfo();
    for (auto& ally : Allies)
        if (auto npc = Cast<BattleNpcRole>(ally))
            npc->Install(npc->Data);
    for (auto& enemy : CreateInfo->Enemeys) {
        if (auto look = enemy->Model.Lock())
            if (auto npc = Cast<NpcRoleModel>(look->Model))
                npc->SetWarnTipDisplay(false);
        enemy->Install(enemy->Data);
        // A reward of 0 or less means none. Two enemies with the same reward put its id in twice.
        if (auto& row = enemy->Data->Sheet; row && row->Reward > 0)
            EnemyRewardIdList.push_back(row->Reward);
    }
    NameEverybody();
    FormWaves();
}

Task<> BattleFightContent::Prepare()
{
    // IsLost and IsWon read OverCheck without a test, so a request without conditions gets the
    // default ones.
    if (!CreateInfo->OverCheck)
        CreateInfo->OverCheck = Make<BattleOverCheckData>();
    LogRecorder->Install();
    // This has to come before the stage is installed, since the stage reads Allies and
    // CurWaveEnemies to set up its figures.
    TakePart();

    const std::string stage = "Scene/BattleScene/Prefabs/" + CreateInfo->MissionCfg->Res;
    // The callback holds a strong reference, so the battle can't vanish while its stage is
    // loading.
    Ref<BattleFightContent> self(this);
    co_await GameHelper::Alloc<BattleScene>(stage, [self](Ref<BattleScene> scene) { self->CurrentScene = scene; });
    // CurrentScene stays empty if no stage was delivered. The exception ends in Conduct, and
    // GiveUp then leads back to the map.
    if (!CurrentScene)
        throw std::runtime_error("there is no such stage: " + stage);
    co_await CurrentScene->Install();

    co_await UIBattlePanel::CreateInstance();
    co_await Until([] { return !UIBattlePanel::IsLoad(); });
    co_await Curtain::Close();
    Round = CurWave = 1;
    UIBattlePanel::Instance()->UpdateRoundTip(Round);
    co_await UIBattlePanel::Instance()->Open();
    Remember();
}

void BattleFightContent::Remember() const
{
    // This runs before the first phase, so BeginLifeState is the state in which the hero came, not
    // what the rounds made of it.
    auto record = Make<BattleRecord>();
    for (auto& enemy : CreateInfo->Enemeys)
        if (enemy->Data->IsAchievement)
            record->Enemies.push_back(enemy->Data->Id);
    for (auto& ally : Allies) {
        record->Members.push_back(ally->Data->Id);
        if (ally->IsHero)
            record->BeginLifeState = ally->Data->LifeState();
    }
    GameAchievement::AddRecord(record);
}

// --- From round to round ---

static EFightPhase PhaseAfter(EFightPhase phase)
{
    using enum EFightPhase;
    // The order is None, LookStage, ActionStage, ResultStage, PreprepareStage, and from there
    // ActionStage again. LookStage therefore comes once, before the first round, and
    // PreprepareStage opens each later one.
    switch (phase) {
    case None: return LookStage;
    case ActionStage: return ResultStage;
    case ResultStage: return PreprepareStage;
    default: return ActionStage;
    }
}

Task<> BattleFightContent::Run()
{
    Forget(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnEnterBattle, {}));
    LogRecorder->AddRoundLog(CurWave, Round);
    // Round limits are left out here: with a FailParam of "1", round 1 would already count as lost
    // before anybody had acted.
    co_await CheckFightOver(false); // whom a script sends may have died since
    while (CurrentResult == None) {
        // The number rises on the way out of ResultStage, so PreprepareStage already belongs to
        // the new round.
        if (CurrentPhase == EFightPhase::ResultStage)
            ++Round;
        co_await EnterPhase(PhaseAfter(CurrentPhase));
        // Even a phase that is done at once leaves the game a frame before the next one.
        co_await EndOfFrame();
    }
    // Whoever set it meant it.
    _isFightOver = true;
    co_await Close();
}

Task<> BattleFightContent::Close()
{
    // Fighters hands out a list of its own, so the loop holds even if somebody leaves the battle
    // during the waits.
    for (auto& role : Fighters()) {
        co_await UpdateRoleItems(role);
        co_await role->TriggerBuffs(ESkillModuleType::Battle, EBuffTriggerType::BattleEnd);
    }
    // Nobody takes anything from those who won.
    if (CurrentResult == HeroWin)
        UpdateEnemyItems(CurWaveEnemies);
    co_await EndOfFrame();
    co_await UIBattlePanel::Instance()->Close();
    co_await UIBattleOverPanel::Instance()->Open(CreateInfo->AutoCloseLoading);
}

// --- The end ---

// Does nothing if the over panel has led back already.
Task<> BattleFightContent::GiveUp()
{
    auto world = GameWorld::Existing();
    // If another battle has taken this one's place in the world, it must not be abandoned here.
    if (!world || world->FightContent != Ref<BattleFightContent>(this))
        co_return;
    _isFightOver = true;
    for (auto& role : Fighters())
        role->Data->AbnormalState = EAbnormalState::None;
    // Whoever still stood on the map would begin the same fight again at once.
    for (auto& enemy : CreateInfo->Enemeys)
        enemy->Data->SetLifeState(ELifeState::Death);
    // UnInstall empties Allies, so the loop after the wait needs its own copy to reach them.
    const auto allies = Allies;
    co_await world->AbandonBattle();
    SwitchDeathRoomOption::CheckHero();
    // It ended without its last step.
    for (auto& ally : allies)
        co_await ally->TriggerBuffs(ESkillModuleType::Battle, EBuffTriggerType::BattleEnd);
}

void BattleFightContent::UnInstall()
{
    for (auto& wave : EnemyWaves)
        for (auto& enemy : wave)
            TakeAway(enemy);
    for (auto& ally : Allies)
        TakeAway(ally);
    EnemyWaves.clear();
    CurWaveEnemies.clear();
    Allies.clear();
    AlliesPos.Clear();
    EnemiesPos.Clear();
    SequenceList.clear();
    EnemyRewardIdList.clear();
    EnemyItemsList.clear();
    LogRecorder->UnInstall();
    // The hero lives on after the battle, so he gets the model of his figure on the map back
    // before the stage is recycled.
    if (auto look = BattleHelper::MapHero(); Hero && look)
        Hero->Model = look->Model;
    // There is no stage if the battle failed while loading it.
    if (auto scene = CurrentScene.Lock())
        scene->UnInstall();
}

// --- Who has won ---

// Some are not done when they die.
static bool IsOutOfIt(const Ref<BattleRole>& role)
{
    return role->IsDeath() && !BuffHelper::HaveBuff(role, GameConstants::GOLDENFINGER_BUFF_ID);
}

static bool HasSpared(const Ref<BattleRole>& role) { return role->Data->LifeState() == ELifeState::NearDeath; }
static bool IsComatose(const Ref<BattleRole>& role) { return role->CheckComaNeedConCheck(); }

bool BattleFightContent::IsLost(bool includeRound) const
{
    using enum EBattleOverCheck;
    auto& ends = *CreateInfo->OverCheck;
    int32_t rounds = 0;
    // This holds under every condition. It is also true for an empty list, so a side with nobody
    // left has lost.
    if (std::ranges::all_of(Allies, IsOutOfIt))
        return true;
    switch (ends.FailCheckType) {
    // The test above has already answered this one.
    case AllDead: return false;
    case AllComa: return std::ranges::all_of(Allies, IsComatose);
    case AllNearDeathForStory: return std::ranges::all_of(Allies, HasSpared);
    case HeroAgeToZero: return Hero && Hero->Data->Age <= 0;
    // With a FailParam of "5" the battle is lost at the first check in round 5 that includes
    // rounds. A text that is no number never ends it.
    case Rounds: return includeRound && TryParse(ends.FailParam, rounds) && Round >= rounds;
    // Otherwise the hero's end is enough, even while other allies stand.
    default: return Hero && IsOutOfIt(Hero);
    }
}

bool BattleFightContent::IsWon(bool includeRound) const
{
    using enum EBattleOverCheck;
    auto& ends = *CreateInfo->OverCheck;
    int32_t rounds = 0;
    // Waves still to come count as well: one living enemy in the last wave keeps the result open.
    // With no waves left the answer is yes.
    const auto all = [this](bool (*condition)(const Ref<BattleRole>&)) {
        return std::ranges::all_of(EnemyWaves, [=](auto& wave) { return std::ranges::all_of(wave, condition); });
    };
    // Plain death is enough for enemies; the buff that IsOutOfIt respects is not looked at here.
    if (all([](const Ref<BattleRole>& role) { return role->IsDeath(); }))
        return true;
    switch (ends.VictoryCheckType) {
    case AllComa: return all(IsComatose);
    case AllNearDeathForStory: return all(HasSpared);
    case Rounds: return includeRound && TryParse(ends.VictoryParam, rounds) && Round >= rounds;
    default: return false;
    }
}

// They all lie there and breathe. That is the moment to leave, or to go on to the end.
Task<> BattleFightContent::AskWhetherToGo()
{
    // The flag is reset on each way out, also when the panel throws; otherwise CheckFightOver
    // would stay mute for the rest of the battle.
    struct Guard
    {
        Ref<BattleFightContent> Fight;
        ~Guard() { Fight->_isAsking = false; }
    } guard{Ref<BattleFightContent>(this)};
    _isAsking = true;
    // The answer is shared with the callback, which may outlive this coroutine.
    auto goes = std::make_shared<bool>(false);
    auto ends = CreateInfo->OverCheck;
    // Going on sets the condition to None, so the next check doesn't ask again and only the death
    // of all enemies wins.
    co_await UIMsgConfirmPanel::Instance()->ShowOpt(
        "battle_common_battleover_comaevent", "battle_common_battleover_leave", "battle_common_battleover_continue",
        [goes] { *goes = true; }, [ends] { ends->VictoryCheckType = EBattleOverCheck::None; });
    // Someone may have died while the question stood open. If no wave is left, the battle is won
    // whatever the answer was.
    ClearDeadRole();
    if (*goes || EnemyWaves.empty())
        CurrentResult = HeroWin;
}

Task<> BattleFightContent::CheckFightOver(bool includeRound)
{
    if (_isFightOver || _isAsking || !CreateInfo)
        co_return;
    // A result that was set elsewhere is not judged again, only made final below.
    if (CurrentResult == None) {
        ClearDeadRole();
        // Defeat is tested first, so if both sides fall together the enemies win.
        if (IsLost(includeRound))
            CurrentResult = EnemeyWin;
        else if (!IsWon(includeRound))
            co_return;
        else if (CreateInfo->OverCheck->VictoryCheckType == EBattleOverCheck::AllComa && !EnemyWaves.empty())
            co_await AskWhetherToGo();
        else
            CurrentResult = HeroWin;
    }
    // If the player chose to go on, the result is still None and the battle stays open.
    _isFightOver = CurrentResult != None;
}
