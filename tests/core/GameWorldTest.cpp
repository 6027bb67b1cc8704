/*
 * Plays stories from beginning to end and checks what a GameWorld sets up and what goes when it
 * ends. Begin starts a story, and the tests then reach its hero, record and map through
 * BattleHelper. Coroutines that are started on the way write into a shared log, which tells
 * whether they outlived the world or the battle they belonged to.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/worlds/Launcher.h"
#include "model/records/GameAchievement.h"
#include "tests/core/Story.h"

using testing::Contains;
using testing::HasSubstr;

namespace {

// The log is taken by value, so the coroutine holds a share of it for as long as it exists. The
// wait before the entry leaves time to end the world in between.
Task<> Remember(std::shared_ptr<std::vector<std::string>> log, std::string what)
{
    co_await Seconds(0.1f);
    log->push_back(what);
}

class GameWorldTest : public Story
{
};

TEST_F(GameWorldTest, BeginsWhatWasChosenInTheHall)
{
    Begin();
    auto record = BattleHelper::Record();
    EXPECT_EQ(record->CurrentStage->Data->Name, "shore");
    EXPECT_EQ(BattleHelper::HeroData()->Id, 1);
    EXPECT_NE(BattleHelper::HeroData(), HallWorld::Instance()->GetCurrentRole()->BaseData) << "the library keeps its own";
    EXPECT_EQ(BattleHelper::HeroData()->Role, BattleHelper::HeroInfo());
    EXPECT_TRUE(record->MapRoot->Owner()->IsActive());

    // The same path keeps the model that is there; another path replaces it, and the old one is
    // destroyed, so look becomes empty.
    auto look = BattleHelper::MapHero()->Model.Lock();
    GameWorld::Instance()->ReplaceHeroModel("Charator/Prefabs/Model_Hero_001");
    EXPECT_EQ(BattleHelper::MapHero()->Model, look);
    Resources::Give("Coat.json", R"({"Name": "Coat"})");
    GameWorld::Instance()->ReplaceHeroModel("Coat");
    EXPECT_FALSE(look);
}

TEST_F(GameWorldTest, ComesBackToTheHallIfItCantBegin)
{
    // A lone brace is no complete JSON, so the model can't be loaded. The half-begun world is then
    // taken down again.
    Resources::Give("Charator/Prefabs/Model_Hero_001.json", "{");
    Begin();
    EXPECT_FALSE(GameWorld::HasInstance());
    EXPECT_THAT(Errors(), Contains(HasSubstr("the investigator has no model")));
}

// Nothing of an old story runs on in a new one; whoever ended it does.
TEST_F(GameWorldTest, TakesEverythingOfItsOwnAlong)
{
    Begin();
    auto log = std::make_shared<std::vector<std::string>>();
    auto kitchen = AddRoom("kitchen");
    auto art = kitchen->RoomArt.Lock();
    Forget(Remember(log, "old"));
    GameWorld::Instance()->PlotKeys = {"scene"};
    // The log is a parameter and not a capture, because captures live in the lambda object while
    // parameters are kept in the coroutine itself. This one is run by the test, so it goes on
    // after the world is destroyed and can write "left".
    auto leave = [](std::shared_ptr<std::vector<std::string>> log) -> Task<> {
        co_await NextFrame();
        GameWorld::DestroyInstance();
        co_await NextFrame();
        log->push_back("left");
    };
    Finish(leave(log));
    EXPECT_FALSE(art);
    EXPECT_EQ(BattleHelper::Record(), nullptr);
    Begin();
    EXPECT_FALSE(GameWorld::Instance()->PlotState());
    // This waits as long as the old entry would have, and started later. If the old coroutine were
    // still running, "old" would stand before "new".
    Finish(Remember(log, "new"));
    EXPECT_THAT(*log, testing::ElementsAre("left", "new"));
}

// A step takes the story down and would give gold to whoever comes next.
TEST_F(GameWorldTest, AScriptEndsWithTheStoryThatItLeaves)
{
    auto leave = [](std::shared_ptr<std::vector<std::string>> log, bool isRestart) -> Task<> {
        if (isRestart)
            GameWorld::Instance()->ReStartGame();
        else
            Forget(Launcher::BackToTitle());
        // The script belongs to the story it has just left, so it ends in this wait and the gold
        // is never given. Without the colons the name would mean the fixture's own Seconds, which
        // is used below.
        co_await ::Seconds(0.1f);
        log->push_back("gold");
    };
    auto log = std::make_shared<std::vector<std::string>>();
    Begin();
    Finish(SaveManager::Instance()->AutoSave());
    for (bool isRestart : {true, false}) {
        auto old = BattleHelper::Record();
        Forget(leave(log, isRestart));
        // A restart is over when the old record is gone and the new story has a hero; on the way
        // to the title no hero follows. The second after it is ten times the script's wait.
        Until([&] { return !old && (!isRestart || BattleHelper::HeroData()); });
        Seconds(1);
        EXPECT_THAT(*log, testing::IsEmpty()) << isRestart;
    }
}

TEST_F(GameWorldTest, ABattleLastsUntilTheMapIsBack)
{
    Begin();
    auto world = GameWorld::Instance();
    Finish(world->EnterBattle(-1, {}, {}, nullptr, true));
    EXPECT_THAT(Errors(), Contains("找不到配置"));

    // This task is kept and not finished here, as it lasts as long as the battle. A second call
    // during that time reports the repetition and returns at once.
    auto battle = world->EnterBattle(1, {}, {}, nullptr, true);
    Until([&] { return world->IsWaitBattleOverCheck; });
    Finish(world->EnterBattle(1, {}, {}, nullptr, true));
    EXPECT_THAT(Errors(), Contains("重复战斗：1"));
    EXPECT_FALSE(BattleHelper::Record()->MapRoot->Owner()->IsActive());

    auto log = std::make_shared<std::vector<std::string>>();
    // Begun during the battle, this goes with it, so the log later holds the step on the map
    // alone.
    Forget(Remember(log, "a blow that the player has tapped"));

    // ExitBattle writes the result into the battle record, so there has to be one.
    GameAchievement::AddRecord(Make<BattleRecord>());
    world->FightContent->CurrentResult = EFightResult::HeroWin;
    Finish(world->ExitBattle());
    EXPECT_FALSE(BattleHelper::IsInBattle());
    EXPECT_EQ(world->FightResult, EFightResult::HeroWin);
    EXPECT_EQ(GameAchievement::RoleAchievement()->BattleRecords[0]->FightResult, EFightResult::HeroWin);
    EXPECT_FALSE(battle.IsDone());
    Finish(Remember(log, "a step on the map"));
    EXPECT_THAT(*log, testing::ElementsAre("a step on the map"));
    // ExitBattle alone doesn't end the task of EnterBattle. It waits for this flag to be cleared.
    world->IsWaitBattleOverCheck = false;
    Finish(std::move(battle));
}

} // namespace
