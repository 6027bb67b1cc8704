/*
 * Leads from the end of a fight back to the map. Open shows a victory for a second before
 * FreshResult notes how the hero died and BackMap does the rest. The order there matters: the
 * roles come round, the scripts about leaving run while the fight is still there, then the world
 * leaves the battle and the units of the room hear how it ended. A script can end the story, so
 * the record is asked for again after them.
 */
#include "ui_battle/UIBattleOverPanel.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "events/places/SwitchDeathRoomOption.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "model/roles/RoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/LocalizationManager.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIBattleOverPanel);

namespace {

// Scripts that a battle's end starts on the map go on after it.
Task<> Tell(Ref<MapUnitElement> unit, ETriggerType type)
{
    Span::Scope onTheMap(GameWorld::HasInstance() ? GameWorld::Instance()->StorySpan() : nullptr);
    return BattleHelper::OnTrigger(std::move(unit), type);
}

// Whatever he was at when they came.
void OfferNearest()
{
    Span::Scope onTheMap(GameWorld::HasInstance() ? GameWorld::Instance()->StorySpan() : nullptr);
    if (auto menu = UIOptionOperationPanel::Existing())
        Forget(menu->OfferNearest());
}

Task<> Tell(std::vector<Ref<MapUnitElement>> units, ETriggerType type)
{
    // The record is asked for anew before each unit, because the script of the one before may have
    // ended the story.
    for (auto& unit : units)
        if (unit && BattleHelper::Record())
            co_await Tell(unit, type);
}

// Those who are told while the battle is still there.
Task<> TellBeforeTheMap(std::vector<Ref<MapUnitElement>> units, Ref<BattleFightContent> fight, ETriggerType end)
{
    co_await Tell(units, ETriggerType::BattleLeave);
    // The beaten have left the wave already; the request still knows them.
    for (auto& enemy : fight->CreateInfo->Enemeys)
        if (auto map = BattleHelper::MapContent())
            if (auto npc = map->FindNpcModel(enemy))
                co_await Tell(npc, end);
}

// Behind the curtain nobody could turn the page: it is up while somebody asks for a tap.
Task<> LiftCurtainFor(Task<> scripts)
{
    bool isUp = false;
    for (; !scripts.IsDone(); co_await NextFrame())
        if (BattleHelper::IsAsking() != isUp) {
            // Reached only when the asking starts or stops. Two questions with no frame between
            // them leave the curtain up.
            isUp = !isUp;
            if (isUp)
                Forget(Curtain::Close());
            else
                co_await Curtain::Open();
        }
    // The scripts may finish while the curtain is still up; it has to come down again before the
    // battle is taken away, unless the story has ended.
    if (isUp && BattleHelper::Record())
        co_await Curtain::Open();
    co_await scripts;
}

// What the log says of his death, and of the blow before it.
std::string HowHeDied(const BattleFightContent& fight)
{
    const auto death = BattleLogRecorder::DescribeState(fight.Hero, ELifeState::Death, false);
    auto& pages = fight.LogRecorder->LogList;
    // Goes from the newest page back and from the last line up, so the latest mention of his death
    // counts. Of the lines "a", "b" and the death, "b" and the death are returned; a death in the
    // first line of a page stands alone.
    for (auto page = pages.rbegin(); page != pages.rend(); ++page) {
        const auto lines = Split(ReplaceAll((*page)->LogContent, "◇", ""), "\n");
        for (size_t i = lines.size(); i-- > 0;)
            if (lines[i].find(death) != std::string::npos)
                return i > 0 ? lines[i - 1] + "\n" + lines[i] : lines[i];
    }
    return "";
}

// Whatever becomes of one of them, everybody has to get home.
Task<> ComeRound(std::vector<Ref<BattleRole>> roles)
{
    for (auto& role : roles)
        try {
            co_await role->SetAbnormalState(EAbnormalState::None);
        } catch (const std::exception& failure) {
            Log::Exception(failure);
        }
}

} // namespace

void UIBattleOverPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Result", Anim_Result);
}

Task<> UIBattleOverPanel::Open(bool autoCloseLoading)
{
    _autoCloseLoading = autoCloseLoading;
    auto fight = BattleHelper::FightContent();
    if (fight && fight->CurrentResult == EFightResult::HeroWin) {
        // IsOpen stays set until BackMap calls Close, so a second call during the victory does not
        // start another way home.
        if (IsOpen)
            co_return;
        IsOpen = true;
        Anim_Result->Owner()->SetActive(true);
        co_await Seconds(1);
        Anim_Result->Owner()->SetActive(false);
    }
    co_await FreshResult();
}

void UIBattleOverPanel::Close()
{
    // BackMap and Uninitialize both come here; the exchange turns a repeated call into nothing.
    if (!std::exchange(IsOpen, false))
        return;
    Anim_Result->Owner()->SetActive(false);
}

Task<> UIBattleOverPanel::FreshResult()
{
    auto fight = BattleHelper::FightContent();
    const auto result = fight ? fight->CurrentResult : EFightResult::None;
    if (result == EFightResult::None)
        co_return;
    // Gathered before BackMap, which changes the state of the roles and leaves the battle.
    const auto story = fight->Hero && fight->Hero->IsDeath() ? HowHeDied(*fight) : "";
    co_await BackMap(result);
    SwitchDeathRoomOption::CheckHero(story);
}

Task<> UIBattleOverPanel::BackMap(EFightResult result)
{
    co_await Curtain::Open();
    Close();
    if (auto panel = UICommonInfoPanel::Existing())
        panel->Close();
    auto fight = BattleHelper::FightContent();
    auto record = BattleHelper::Record();
    if (!fight || !record)
        co_return;
    co_await ComeRound(fight->Allies);
    co_await ComeRound({fight->CreateInfo->Enemeys.begin(), fight->CreateInfo->Enemeys.end()});

    const auto end = result == EFightResult::HeroWin ? ETriggerType::BattleWin : ETriggerType::BattleFail;
    auto room = record->CurrentActiveRoom();
    // Kept from before ExitBattle, so the same units hear BattleLeave now and the result once the
    // map is back. Without an active room the list is empty.
    const auto units = room ? room->AllUnits() : std::vector<Ref<MapUnitElement>>();
    co_await LiftCurtainFor(TellBeforeTheMap(units, fight, end));
    if (!BattleHelper::Record()) // one of them has ended the story
        co_return;

    auto world = GameWorld::Instance();
    co_await world->ExitBattle();
    world->MapContent->RefreshBindNpcModel();
    world->MapContent->EnterMap();
    world->MapContent->BackRoomBgm();
    if (_autoCloseLoading)
        Forget(Curtain::Close());
    co_await Seconds(0.6f);
    // The world is looked up again because it may have gone during the wait. The flag falls before
    // the last scripts start, so it does not stay up while they run.
    if (auto world = GameWorld::Existing())
        world->IsWaitBattleOverCheck = false;
    co_await Tell(units, end);
    OfferNearest();
}
