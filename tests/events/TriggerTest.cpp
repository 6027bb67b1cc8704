/*
 * Fires the triggers of one map node, the well, and checks which of them run, in what order and
 * how often. The constructor gives the node its triggers as JSON, and a #word among the Funcs
 * leaves that word for Words() to take out. Tests fire by type, by a change of stage points or by
 * moving the hero, then read the words.
 */
#include "events/MapEventHelper.h"
#include "tests/events/Script.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TriggerTest : public Script
{
protected:
    // The two Reached triggers ask for the same missing record, and the first one saves it. Both
    // would pass if the checks were made up front; made in turn, the second fails.
    TriggerTest()
        : Script(R"({"Triggers": [
            {"Type": "Reached", "Checks": [{"$type": "RecordCheck", "WorldKey": "met", "State": "NoExit"}],
             "Funcs": [#first, {"$type": "SaveRecordOption", "WorldKey": "met"}]},
            {"Type": "Reached", "Checks": [{"$type": "RecordCheck", "WorldKey": "met", "State": "NoExit"}], "Funcs": [#second]},
            {"Type": "UseItem", "Funcs": [#a, {"$type": "SwitchDeathRoomOption"}, #b]},
            {"Type": "UseItem", "Funcs": [#c]},
            {"$id": 1, "Type": "Distance", "Distance": 1, "Funcs": [#near]},
            {"$id": 2, "Type": "Distance", "Distance": 1, "IsContinued": true, "Funcs": [#still]},
            {"$id": 3, "Type": "LeaveDistance", "Distance": 1.5, "Funcs": [#far]},
            {"Type": "StagePointChange", "StagePointChangeType": "Equal", "StagePointChangeValue": -2, "Funcs": [null]},
            {"Type": "StagePointChange", "StagePointChangeType": "LessEqual", "StagePointChangeValue": -1, "Funcs": [#tired]}]})")
    {
    }
    // What happens when the hero has walked there.
    static std::vector<std::string> At(float x)
    {
        BattleHelper::MapHero()->Trans()->SetPosition({x, 0, 0});
        auto well = Node("well");
        // The words are read straight after the call, so what a trigger does has to happen at
        // once.
        Forget(MapEventHelper::OnTriggerDistanceEvent(well->NodeData->MapEventData->Triggers, well));
        return Words();
    }
};

TEST_F(TriggerTest, EachAsksWhenItIsItsTurn)
{
    Finish(BattleHelper::OnTrigger(Node("well"), ETriggerType::Reached));
    EXPECT_THAT(Words(), ElementsAre("first"));
    // At -2 both stage triggers match, but the Equal one holds just a broken entry; at -1
    // LessEqual alone matches, and 0 and 1 are above both.
    for (auto [change, tired] : {std::pair(-2, 1), {-1, 1}, {0, 0}, {1, 0}}) {
        Finish(BattleHelper::OnTriggerStagePoint(Node("well"), change));
        EXPECT_EQ(Words().size(), tired) << change;
    }
    EXPECT_EQ(Errors().size(), 1u) << "a broken one costs the others nothing";
}

TEST_F(TriggerTest, AnHourThatNobodyWaitsForCostsNothing)
{
    constexpr int own = 1; // for going from room to room
    // No trigger above is of type GameTime, so the allowance covers just the passing of the event.
    EXPECT_LE(CountAllocations([] { Forget(BattleHelper::MapContent()->OnTrigger(ETriggerType::GameTime)); }), own);
}

TEST_F(TriggerTest, DeathEndsWhatTheLivingBegan)
{
    Forget(BattleHelper::OnTrigger(Node("well"), ETriggerType::UseItem));
    // Time enough for b, or for c from the other UseItem trigger, to turn up if death didn't stop
    // them.
    Seconds(1);
    EXPECT_THAT(Words(), ElementsAre("a"));
    Errors();
}

// Along the way that he would walk; and after a load he is still where he was.
TEST_F(TriggerTest, WhoComesNearIsNoticedOnce)
{
    // He counts as having left without ever having been near: 2 is beyond 1.5. Staying there says
    // nothing more.
    EXPECT_THAT(At(-2), ElementsAre("far"));
    EXPECT_THAT(At(-2), IsEmpty());
    EXPECT_THAT(At(-0.8f), ElementsAre("near", "still"));
    // Still within 1, so just the trigger with IsContinued speaks again.
    EXPECT_THAT(At(-0.7f), ElementsAre("still"));
    SaveAndLoad();
    // Drops whatever the loading itself set off.
    Words();
    EXPECT_THAT(At(-0.8f), ElementsAre("still"));
    EXPECT_THAT(At(-2), ElementsAre("far"));
    // Having left makes "near" ready to fire again.
    EXPECT_THAT(At(-0.8f), ElementsAre("near", "still"));
    EXPECT_THAT(At(50), IsEmpty()) << "no way leads there";
}

} // namespace
