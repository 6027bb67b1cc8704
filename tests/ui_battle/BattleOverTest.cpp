/*
 * Follows the way from a decided battle back to the map: who is told of the result, in what order,
 * and which panels are open meanwhile. The fixture loads triggers that write down words, sets up a
 * battle that is already decided and opens the closing panel, whose task the tests either finish
 * at once or keep while they look at what happens on the way. Reading the words also removes them,
 * so each check sees only what was added since the last one. Derived fixtures give the opponent
 * other triggers, which show a page, hand over an item or make people walk.
 */
#include "battle/fight/BattleFightContent.h"
#include "services/InputListenerManager.h"
#include "story/UINarratorPanel.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Leaving the battle writes "leave" and starts a separate delay of four seconds before "later".
// Where "later" turns up among the other words therefore tells how much time has passed.
const char* const Well = R"({"Triggers": [
    {"Type": "BattleLeave", "Funcs": [#leave, {"$type": "RoleUsePerformanceStatus", "IsHero": true,
        "Opts": [{"$type": "DelayOption", "Duration": 4}, #later]}]},
    {"Type": "BattleWin", "Funcs": [#won]}, {"Type": "BattleFail", "Funcs": [#lost]}]})";
// The triggers are named from the hero's side: when he wins, hers for a win says that she is
// beaten, and when he fails, she is victorious.
const char* const Her = R"({"Triggers": [
    {"Type": "BattleWin", "Funcs": [#beaten]}, {"Type": "BattleFail", "Funcs": [#victorious]}]})";

class BattleOverTest : public Script
{
protected:
    explicit BattleOverTest(const char* her = Her) : Script(Well, her)
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UILoadingPanel::CreateInstance());
        Finish(UIBattleOverPanel::CreateInstance());
    }
    // A battle against Tamsin that has just been decided.
    static Task<> End(EFightResult result, bool autoCloseLoading = true)
    {
        auto world = GameWorld::Instance();
        // The map is left first, as it would be for a real battle, so that its return can be
        // observed.
        world->MapContent->LeaveMap();
        auto fight = world->FightContent = Make<BattleFightContent>();
        fight->CreateInfo = Make<FightCreateInfo>();
        fight->CreateInfo->Enemeys = {Cast<BattleNpcRole>(Tamsin()->Role)};
        fight->Allies = {BattleHelper::HeroInfo()};
        // The result and the waiting flag have to be set before the panel opens, because the panel
        // works on a battle that is over. The caller has to keep or finish the returned task.
        fight->CurrentResult = result;
        world->IsWaitBattleOverCheck = true;
        return UIBattleOverPanel::Instance()->Open(autoCloseLoading);
    }
    static bool IsMapShown() { return BattleHelper::Record()->MapRoot->Owner()->IsActive(); }
};

TEST_F(BattleOverTest, TheWayBackTellsEverybodyInTurn)
{
    auto ending = End(EFightResult::HeroWin);
    Seconds(0.5f);
    EXPECT_FALSE(ReadText("UIBattleOverPanel").empty());
    // The second call finishes while the first is still at work, and the battle is still there
    // afterwards.
    Finish(UIBattleOverPanel::Instance()->Open(true)); // a second time changes nothing
    EXPECT_TRUE(BattleHelper::IsInBattle());
    // The flag falls when the map is already visible, though the first task may still have
    // something to do.
    Until([&] { return !GameWorld::Instance()->IsWaitBattleOverCheck; });
    EXPECT_TRUE(IsMapShown());
    Finish(std::move(ending));
    // She is told twice, once in the battle and once on the map, and the general trigger for the
    // win comes last.
    EXPECT_THAT(Words(), ElementsAre("leave", "beaten", "beaten", "won"));
    EXPECT_FALSE(BattleHelper::IsInBattle() || UIBattleOverPanel::Instance()->IsOpen);
    // The delay of four seconds outlasts the way back, so its word arrives only now.
    Seconds(5);
    EXPECT_THAT(Words(), ElementsAre("later"));
    EXPECT_FALSE(UILoadingPanel::Instance()->IsOpen);
}

TEST_F(BattleOverTest, ADefeatMayBeTheEnd)
{
    // Called this way, the loading panel stays open after the task is done and is left to the
    // caller.
    Finish(End(EFightResult::EnemeyWin, false));
    EXPECT_THAT(Words(), ElementsAre("leave", "victorious", "victorious", "lost"));
    EXPECT_TRUE(IsMapShown() && UILoadingPanel::Instance()->IsOpen);
    EXPECT_EQ(GameWorld::Instance()->GameworldState, EGameworldState::None);

    auto ending = End(EFightResult::EnemeyWin);
    // He dies after the panel has been opened but before its task is finished, so his state must
    // be looked at late on the way.
    BattleHelper::HeroData()->SetLifeState(ELifeState::Death);
    Finish(std::move(ending));
    Seconds(1);
    EXPECT_EQ(GameWorld::Instance()->GameworldState, EGameworldState::HeroDead);
    // The words and errors of this part are taken out without being checked.
    Words();
    Errors(); // this village has no room to die in
}

TEST_F(BattleOverTest, NobodyComesBackWithoutHisMind)
{
    auto ending = End(EFightResult::HeroWin);
    BattleHelper::HeroData()->SetSan(0);
    // Losing his mind has no effect on the world while the way back is still running. The state
    // changes only after it, as the check below shows.
    EXPECT_EQ(GameWorld::Instance()->GameworldState, EGameworldState::None);
    Finish(std::move(ending));
    Seconds(1);
    EXPECT_EQ(GameWorld::Instance()->GameworldState, EGameworldState::HeroDead);
    Words();
    Errors();
}

class LastWordsTest : public BattleOverTest
{
protected:
    // Her trigger shows a page, waits a second and only then writes its word, so the word proves
    // that the page has been closed.
    LastWordsTest()
        : BattleOverTest(R"({"Triggers": [{"Type": "BattleWin", "Funcs": [
            {"$type": "ShowNarratorOption", "DesKey": "She sits down."}, {"$type": "DelayOption", "Duration": 1}, #beaten]}]})")
    {
        Finish(UINarratorPanel::CreateInstance());
    }
    void TurnPage()
    {
        // The mark for going on appears when the page can be left; a tap before that would not be
        // the one that closes it.
        Until([this] { return Find("ScrollView_Content/Image/Trans_Contiue")->IsActiveInTree(); });
        Seconds(1);
        Tap("UINarratorPanel/Anim_Content/Image_CloseBtn");
    }
};

TEST_F(LastWordsTest, AreReadBeforeTheCurtainFalls)
{
    auto ending = End(EFightResult::HeroWin);
    TurnPage();
    EXPECT_TRUE(BattleHelper::IsInBattle());
    // The battle goes away only after the first page was closed and her word was written, and by
    // then the loading panel covers the change.
    Until([] { return !BattleHelper::IsInBattle(); });
    EXPECT_TRUE(UILoadingPanel::Instance()->IsOpen) << "nobody sees how the map comes back";
    TurnPage(); // on the map she tells it again
    Finish(std::move(ending));
    // Reading the pages takes longer than the delay of four seconds, so "later" comes between her
    // two words here, unlike in the plain win.
    EXPECT_THAT(Words(), ElementsAre("leave", "beaten", "later", "beaten", "won"));
}

// What the beaten bring is told while the battle is still there.
class SpoilsTest : public BattleOverTest
{
protected:
    SpoilsTest()
        : BattleOverTest(R"({"Triggers": [{"Type": "BattleWin", "Funcs": [
            {"$type": "AddItemOption", "Id": 5001}, #beaten]}]})")
    {
        Finish(UIRoleChangeInfoTipPanel::CreateInstance());
    }
};

TEST_F(SpoilsTest, AreLookedAtBeforeTheCurtainFalls)
{
    auto ending = End(EFightResult::HeroWin);
    auto panel = UIRoleChangeInfoTipPanel::Instance();
    for (bool isInBattle : {true, false}) { // on the map she gives another one
        Until([&] { return panel->IsOpen; });
        // Time passes without a tap, and the panel has to hold up everything behind it: the battle
        // in the first pass, the map in the second.
        Seconds(2);
        EXPECT_EQ(BattleHelper::IsInBattle(), isInBattle);
        EXPECT_FALSE(UILoadingPanel::Instance()->IsOpen);
        Tap("UIRoleChangeInfoTipPanel/Anim_Content/Button_CloseBtn");
        // Without waiting for the panel to close, the next pass would find the same panel still
        // open and take it for the second one.
        Until([&] { return !panel->IsOpen; });
    }
    Finish(std::move(ending));
    EXPECT_THAT(Words(), ElementsAre("leave", "beaten", "later", "beaten", "won"));
}

// The map waits for them, and they for the map.
class DepartureTest : public BattleOverTest
{
protected:
    // The walking steps stand before her word in the list. If one of them waited for a map that
    // isn't there, the word would never be written during the battle.
    DepartureTest()
        : BattleOverTest(R"({"Triggers": [{"Type": "BattleWin", "Funcs": [
            {"$type": "ForceHeroMoveOption", "Pos": [-1, 0, 0]}, {"$type": "SetNpcMoveTarget", "Path": [[2, 0, 0]], "IsLock": true},
            {"$type": "NpcMoveHeroNearby"}, #beaten]}]})")
    {
    }
};

TEST_F(DepartureTest, NobodyWalksBeforeTheMapIsBack)
{
    Finish(End(EFightResult::HeroWin));
    EXPECT_THAT(Words(), ElementsAre("leave", "beaten", "beaten", "won"));
    // He has arrived by the time the task is done, within a tenth of the target -1.
    EXPECT_NEAR(BattleHelper::MapHero()->Trans()->Position().X, -1, 0.1f);
}

} // namespace
