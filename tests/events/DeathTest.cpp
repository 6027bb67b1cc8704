/*
 * Tests what happens when the hero dies, whether by his values or by a script. The fixture
 * supplies a death room with two nodes that each speak one word, so the words heard tell which
 * node was set going. The tests then check that the room is entered once, that running scripts
 * stop there, and that without a usable room the game world is left.
 */
#include "events/places/SwitchDeathRoomOption.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class DeathTest : public Script
{
protected:
    DeathTest()
    {
        // Format puts the word in first and WithWords then turns #body into a step, so the order
        // matters. The word is also the node's key, which is how Node("body") finds it.
        auto tells = [](const std::string& word) {
            return WithWords(Format(R"({"Name": "Voice", "MapNodeElement": {"Key": "{0}", "RunWorldState": "HeroDead",
                "NodeData": {"MapEventData": {"Triggers": [{"Type": "ActiveBranch", "Funcs": [#{0}]}]}}}})",
                                    word));
        };
        GiveRoom("Die", "", "", "", {"", tells("body"), tells("mind")});
        // The same room is given a second time, under the path where the death room is looked for.
        auto room = Resources::ReadText("Rooms/Die.json");
        Resources::Give("GameModule/Common/Prefabs/Room_Die.json", *room);
    }
    static auto State() { return GameWorld::Instance()->GameworldState; }
};

// Body and mind may go in the same moment.
TEST_F(DeathTest, TheInvestigatorDiesOnce)
{
    auto hero = BattleHelper::HeroData();
    // Sanity goes first and the body follows before any time has passed. The first cause decides,
    // so "mind" is heard and "body" is not.
    hero->SetSan(0);
    hero->SetLifeState(ELifeState::Death);
    Seconds(1);
    EXPECT_EQ(State(), EGameworldState::HeroDead);
    EXPECT_THAT(Words(), ElementsAre("mind"));
    auto& rooms = BattleHelper::Record()->Rooms;
    EXPECT_EQ(std::count_if(rooms.begin(), rooms.end(), [](auto& room) { return room->Data->Key == "DieRoom"; }), 1);
    EXPECT_FALSE(BattleHelper::MapHero()->Owner()->IsActive());
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "DieRoom");
}

TEST_F(DeathTest, TheLivingFallSilent)
{
    EXPECT_THAT(Run(R"({"$type": "ListOption", "Opts": [#a, {"$type": "SwitchDeathRoomOption"}, #b]})"),
                ElementsAre("a", "body"));
    // Going home is still allowed from within the death room, and it ends the game world.
    Run(R"({"$type": "BackToHomeOption"})", Node("body"));
    Seconds(1);
    EXPECT_FALSE(GameWorld::HasInstance());
}

TEST_F(DeathTest, AScriptThatKillsGoesNoFurther)
{
    StandIn<Told>();
    EXPECT_THAT(Run(R"({"$type": "ListOption", "Opts": [#a, {"$type": "ChangeHeroValueOption", "EattrType": "CurrentHp",
                    "ChangeValue": -99}, #b]})"),
                ElementsAre("a"));
}

TEST_F(DeathTest, NoScriptTakesTheDeadAway)
{
    // Without checks a CheckOption takes its SuccessOpts. The step into the parlour comes after
    // the death, so it must not change the room.
    EXPECT_THAT(Run(R"({"$type": "CheckOption", "SuccessOpts": [#a, {"$type": "SwitchDeathRoomOption"},
                    {"$type": "EnterRoomOption", "RoomKey": "parlour"}, #b]})"),
                ElementsAre("a", "body"));
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "DieRoom");
}

TEST_F(DeathTest, WithoutARoomToDieInHeIsHome)
{
    // Replaces the fixture's room with text that can't be read, and has to do so before the sanity
    // falls.
    Resources::Give("GameModule/Common/Prefabs/Room_Die.json", "{");
    BattleHelper::HeroData()->SetSan(0);
    Seconds(2);
    EXPECT_FALSE(GameWorld::HasInstance());
    EXPECT_THAT(Errors(), testing::Contains(HasSubstr("no room to die in")));
}

} // namespace
