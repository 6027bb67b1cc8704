/*
 * Tests the steps that steer other steps: choosing, listing, waiting, and repeating by the hour.
 * Each script is read from JSON in which #word stands for a step that says that word, so the words
 * that come back show what ran and in which order. While a script runs it holds the hero in the
 * state Action, and several tests check that he is let go at the right moment, also after a
 * failure.
 */
#include "core/config/ConfigureFactory.h"
#include "events/flow/CallbackOption.h"
#include "tests/events/Script.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const std::string No = R"({"$type": "IsHeroCheck"})"; // of a well

class FlowTest : public Script
{
};

TEST_F(FlowTest, StepsChooseWhatRuns)
{
    // A CheckOption without checks succeeds. A switch runs the first entry that holds and no later
    // one. BaseOpts runs where Opts is missing. A prefix before the type's name makes no
    // difference, and an unknown prefab runs nothing.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {R"({"$type": "CheckOption", "SuccessOpts": [#a, #b], "FailOpts": [#c]})", {"a", "b"}},
        {R"({"$type": "CheckOption", "Checks": [)" + No + R"(], "SuccessOpts": [#a], "FailOpts": [#c]})", {"c"}},
        {R"({"$type": "CheckSwitchOption", "CheckOptions": [{"Checks": [)" + No +
             R"(], "Options": [#a]}, {"Options": [#b]}, {"Options": [#c]}]})",
         {"b"}},
        {R"({"$type": "GamePlayEvent.ListOption", "BaseOpts": [#b]})", {"b"}},
        {R"({"$type": "ListOption", "Opts": [#a], "BaseOpts": [#b]})", {"a"}},
        {R"({"$type": "RandomOption", "Opts": [#a]})", {"a"}},
        {R"({"$type": "UsePrefabsOption", "PrefabKey": "greet"})", {"hello"}},
        {R"({"$type": "UsePrefabsOption", "PrefabKey": "nobody's"})", {}},
    };
    // Has to be in place before the loop, because the prefab steps look up "greet" when they run.
    ConfigureFactory::Instance()->PrefabOptSets = {{"greet", {Read<BaseOption>("#hello")}}};
    for (auto& [step, words] : cases)
        EXPECT_EQ(Run(step), words) << step;
}

// The list goes on after it, and the hero is free again.
TEST_F(FlowTest, AStepThatFailsIsLoggedAndOver)
{
    // Two steps can't run at all, the others meet a null in their list. The null costs one error
    // and nothing more: the #a behind it is still said.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {R"({"$type": "RandomOption"})", {"on"}},
        {R"({"$type": "CallbackOption"})", {"on"}},
        {R"({"$type": "CheckOption", "SuccessOpts": [null, #a]})", {"a", "on"}},
        {R"({"$type": "HeroIsUnBlock", "Opts": [null, #a]})", {"a", "on"}},
        {R"({"$type": "UnBlockOptions", "Opts": [null, #a]})", {"a", "on"}},
    };
    for (auto& [step, words] : cases) {
        EXPECT_EQ(Run(std::string(R"({"$type": "ListOption", "Opts": [)") + step + ", #on]}"), words);
        EXPECT_THAT(Errors(), SizeIs(1)) << step;
        EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::None);
    }
}

TEST_F(FlowTest, ADelayFollowsTheTimeOfTheGame)
{
    auto waiting = Read<BaseOption>(R"({"$type": "DelayOption", "Duration": 2})")->Enter(Node("well"), true);
    Seconds(1.9f);
    // Not done at 1.9 seconds, done at 2.1: the two calls lie on either side of the 2 asked for.
    EXPECT_FALSE(waiting.IsDone());
    EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::Action);
    Seconds(0.2f);
    EXPECT_TRUE(waiting.IsDone());
}

TEST_F(FlowTest, OfTwoScriptsTheLongerHoldsHimToItsEnd)
{
    auto shorter = Read<BaseOption>(R"({"$type": "DelayOption", "Duration": 1})")->Enter(Node("well"), true),
         longer = Read<BaseOption>(R"({"$type": "DelayOption", "Duration": 2})")->Enter(Node("well"), true);
    // When the shorter script ends, it must not free the hero while the longer one still holds
    // him.
    Finish(std::move(shorter));
    EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::Action);
    Finish(std::move(longer));
    EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::None);
}

TEST_F(FlowTest, HoursComeBackAfterTheirInterval)
{
    // The slots are hours of the day. Post also needs 30 hours since its last time. The text
    // closes the object itself, so what is put before it only opens one.
    const std::string slots = R"("Funcs": [
        {"Tag": "tea", "TimeSlot": [1, 8], "Actions": [#tea]},
        {"Tag": "post", "TimeSlot": [8], "Interval": 30, "Actions": [#post]}]})";
    // Both steps share their slots but differ in $id, so each remembers its own times. The first
    // runs one entry that fits, the second, as "Multiple", runs all of them.
    const std::string one = R"({"$type": "TimeCheckOption", "$id": 7, )" + slots,
                      all = R"({"$type": "TimeCheckOption", "$id": 8, "TriggerType": "Multiple", )" + slots;
    // A reference into the record, so setting it moves the clock of the game.
    auto& now = BattleHelper::Record()->GameTime;
    auto at = [&](float time, const std::string& step) {
        now = time;
        return Run(step);
    };
    // 25.5 is half past one on the second day, within hour 1. At 26 it is hour 2, which has no
    // entry. 32 is hour 8, where both fit and the first wins.
    EXPECT_THAT(at(25.5f, one), ElementsAre("tea"));
    EXPECT_THAT(at(26, one), IsEmpty());
    EXPECT_THAT(at(32, one), ElementsAre("tea"));
    EXPECT_THAT(at(32, all), ElementsAre("tea", "post"));
    // 56.5 is hour 8 again, but only 24.5 hours after the post at 32. At 80 it has been 48 hours,
    // and it comes again.
    EXPECT_THAT(at(56.5f, all), ElementsAre("tea")) << "the post came yesterday";
    EXPECT_THAT(at(80, all), ElementsAre("tea", "post"));

    // The action asks for the record that this very step keeps under "walk". It is known only if
    // the step records its run before its actions start.
    const std::string saving = R"({"$type": "TimeCheckOption", "_baseKey": "walk", "Funcs": [{"TimeSlot": [8], "Actions": [
        {"$type": "CheckOption", "Checks": [{"$type": "RecordCheck", "Type": "Element", "ElementKey": "walk"}], "SuccessOpts": [#known]}]}]})";
    EXPECT_THAT(at(80, saving), ElementsAre("known")) << "or a save among its actions brings them again";
}

} // namespace
