/*
 * Takes the player from the map into a battle and back. The EnterBattle overloads lead to the one
 * with a FightCreateInfo, which claims FightContent, opens the loading curtain, leaves the map,
 * installs the fight in a span of its own and waits until IsWaitBattleOverCheck is cleared.
 * LeaveBattle takes the fight down and keeps its result in FightResult. ExitBattle also clears the
 * hero's battle data, and AbandonBattle brings the map back after a failed start.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "model/records/GameAchievement.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "ui_battle/UIBattlePanel.h"

// Gives none when the tables aren't there or lack the id; EnterBattle then logs it and starts no
// battle.
static Ref<sheets::MissionSheet> Mission(int32_t id)
{
    auto tables = SheetManager::Instance()->MainSheet;
    return tables ? tables->MissionSheet.Find(id) : nullptr;
}

Task<> GameWorld::EnterBattle(int32_t missionId, Ref<BattleOverCheckData> overCheck, bool autoCloseLoading)
{
    return EnterBattle(Mission(missionId), {}, {}, std::move(overCheck), autoCloseLoading);
}

Task<> GameWorld::EnterBattle(int32_t missionId, std::vector<Ref<BattleRole>> allies,
                              std::vector<Ref<BattleNpcRole>> enemies, Ref<BattleOverCheckData> overCheck,
                              bool autoCloseLoading)
{
    return EnterBattle(Mission(missionId), std::move(allies), std::move(enemies), std::move(overCheck), autoCloseLoading);
}

Task<> GameWorld::EnterBattle(Ref<sheets::MissionSheet> mission, std::vector<Ref<BattleRole>> allies,
                              std::vector<Ref<BattleNpcRole>> enemies, Ref<BattleOverCheckData> overCheck,
                              bool autoCloseLoading)
{
    if (auto hero = BattleHelper::MapHero())
        hero->EnterState(EMapRoleState::Idle, true);
    auto info = Make<FightCreateInfo>();
    info->MissionCfg = std::move(mission);
    info->Allies = std::move(allies);
    // With no allies named, the hero fights alone.
    if (info->Allies.empty())
        info->Allies = {BattleHelper::HeroInfo()};
    info->Enemeys = std::move(enemies);
    info->OverCheck = std::move(overCheck);
    info->AutoCloseLoading = autoCloseLoading;
    return EnterBattle(std::move(info));
}

Task<> GameWorld::EnterBattle(Ref<FightCreateInfo> info)
{
    if (!info->MissionCfg) {
        Log::Error("找不到配置");
        // Or whoever asked for the battle takes the last one's for it.
        FightResult = EFightResult::None;
        co_return;
    }
    // One battle at a time: a second request returns without touching the running one or
    // FightResult.
    if (FightContent) {
        Log::Error("重复战斗：" + ToText(info->MissionCfg->ID));
        co_return;
    }
    FightResult = EFightResult::None;
    // Claimed before the first wait, so a request that comes while the curtain opens is already
    // turned away.
    auto fight = FightContent = Make<BattleFightContent>();
    co_await Curtain::Open();
    IsWaitBattleOverCheck = true;
    bool hasFailed = false;
    try {
        MapContent->LeaveMap();
        if (auto audio = AudioManager::Instance())
            audio->SetBgmFadeInOut({"Sound/Audio/BGM/" + info->MissionCfg->BGM, 1}, 1.5f);
        _battle = Make<Span>(_span);
        Span::SetCurrent(_battle); // what the player starts by his taps
        Span::Scope inside(_battle);
        fight->Install(info);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "the battle can't begin");
        hasFailed = true;
    }
    // A handler can't contain co_await, so the failure is only noted there and the way back is
    // taken here.
    if (hasFailed)
        co_await AbandonBattle();
    // UnInstall clears the flag as well, so the end of the story also meets this condition.
    co_await Until([world = Ref<GameWorld>(this)] { return !world->IsWaitBattleOverCheck || !HasInstance(); },
                   Wait::AtEndOfFrame);
}

Task<> GameWorld::ExitBattle()
{
    LeaveBattle();
    auto hero = BattleHelper::HeroInfo();
    if (!hero)
        co_return;
    hero->CurrentPlanActionData->Clear();
    hero->CurrentBehaviourData->Clear();
    hero->CurrentDefenseData->Clear();
    if (hero->Data)
        co_await hero->Data->ReloadBuffFX();
}

Task<> GameWorld::AbandonBattle()
{
    co_await ExitBattle();
    MapContent->RefreshBindNpcModel();
    MapContent->EnterMap();
    MapContent->BackRoomBgm();
    co_await Curtain::Close();
    // Cleared last, so whoever waits for it goes on with the map back and the curtain closed.
    IsWaitBattleOverCheck = false;
}

static void RememberEnd(EFightResult result)
{
    auto hero = BattleHelper::HeroData();
    auto records = hero ? GameAchievement::RoleAchievement() : nullptr;
    if (!records || records->BattleRecords.empty() || !records->BattleRecords.back())
        return;
    records->BattleRecords.back()->EndLifeState = hero->LifeState();
    records->BattleRecords.back()->FightResult = result;
}

void GameWorld::LeaveBattle()
{
    UIBattlePanel::DestroyInstance();
    if (auto fight = FightContent) {
        FightResult = fight->CurrentResult;
        // Each step has its own TakeDown, so a failure in the record doesn't keep the fight from
        // being uninstalled.
        TakeDown([&] { RememberEnd(fight->CurrentResult); });
        TakeDown([&] { fight->UnInstall(); });
        FightContent = nullptr;
    }
    // _battle is emptied before End runs, so a further call finds nothing left to end.
    if (auto battle = std::exchange(_battle, nullptr))
        battle->End();
}
