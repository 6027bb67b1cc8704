/*
 * Checks how the scripts of map characters react to signs and to the hero's entering a room, and
 * how such scripts are saved and shared. Give() ties a script to Tamsin and returns the same
 * object, so a test can change it while it is in use. Restless writes down which reactions ran,
 * while Monster() sets up a wanderer that can be lured. Triggers only ask for a reaction, so tests
 * let time pass before they look at the result.
 */
#include "map/people/NpcBehaviours.h"

#include "map/people/MapNpcLink.h"
#include "map/rooms/RoomPatrolWay.h"
#include "model/records/RecordHelper.h"
#include "model/records/UnitRecordData.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"

using testing::ElementsAre;

namespace {

// Reacts as the test tells him.
class Restless final : public BaseAI
{
public:
    std::vector<std::string> Done;
    bool Fails = false;

protected:
    Task<> ActionSign() override
    {
        // Written down before the wait, so the list shows the order in which reactions start. The
        // 0.1 seconds keep this one busy while other triggers arrive.
        Done.push_back("sign");
        co_await Seconds(0.1f);
        // The exchange clears the flag, so just the first reaction after setting it fails.
        if (std::exchange(Fails, false))
            throw std::runtime_error("he stumbles");
    }
    Task<> ActionEnterRoom() override
    {
        Done.push_back("room");
        return {};
    }
    void ActionDeath() override { Done.push_back("death"); }
};

class NpcBehavioursTest : public Village
{
protected:
    template <class T>
    Ref<T> Give(const Ref<T>& script)
    {
        script->Self = Tamsin();
        Tamsin()->AI = script;
        return script;
    }
    // Whoever stands in the parlour hears of it when the hero comes into the yard.
    Ref<RoleAI_NormalMonster> Monster()
    {
        auto monster = Make<RoleAI_NormalMonster>();
        monster->CanMoveRooms = {"parlour", "yard"};
        monster->TriggerActionRooms = {"yard", "parlour"};
        monster->RS_Attract = "lured";
        return Give(monster);
    }
    void Enter(const std::string& room) { Finish(BattleHelper::MapHero()->EnterRoom(Room(room), {-2, 0, 0}, false)); }
};

TEST_F(NpcBehavioursTest, ReactsToOneThingAfterTheOther)
{
    Begin();
    auto script = Give(Make<Restless>());
    script->Fails = true;
    // All three triggers come before the first frame. The two waiting signs become one, so "sign"
    // and "room" remain.
    script->TriggerRecordSign();
    script->TriggerRecordSign();
    script->TriggerEnterRoom();
    Seconds(0.2f);
    EXPECT_THAT(Errors(), ElementsAre(testing::HasSubstr("he stumbles")));
    EXPECT_THAT(script->Done, ElementsAre("sign", "room")) << "and a failure keeps nobody from the next thing";

    script->Done.clear();
    script->TriggerRecordSign();
    // After two frames the first sign is already running, so the second is not merged into it but
    // follows.
    Frames(2);
    script->TriggerRecordSign();
    Seconds(0.5f);
    EXPECT_THAT(script->Done, ElementsAre("sign", "sign"));

    script->Done.clear();
    // While the hero is busy the reaction is held back, not dropped: it comes once his state is
    // None again.
    BattleHelper::MapHero()->CurrentPlayerState = EPlayerState::Action;
    script->TriggerRecordSign();
    Frames(2);
    EXPECT_THAT(script->Done, ElementsAre());
    BattleHelper::MapHero()->CurrentPlayerState = EPlayerState::None;
    Frames(2);
    EXPECT_THAT(script->Done, ElementsAre("sign"));
}

TEST_F(NpcBehavioursTest, AMonsterWandersUntilSomethingLuresIt)
{
    Begin();
    Monster();
    Enter("parlour");
    Seconds(0.5f);
    EXPECT_EQ(Tamsin()->RoomKey, "yard") << "not out of the room that the hero has just left";
    Enter("yard");
    Enter("parlour");
    // The monster keeps out of the way while the hero's last room is its own. With another room
    // written there it may follow him into the parlour.
    BattleHelper::MapHero()->CurrentRecordData->LastRoomKey = "attic";
    Tamsin()->AI->TriggerEnterRoom();
    Until([] { return !Room("yard")->Npcs.size(); }, 5);
    EXPECT_EQ(Room("parlour")->Npcs.size(), 1u);

    auto npc = Room("parlour")->Npcs[0].Lock();
    // The key is the one in RS_Attract, so the sign makes the monster run Opt_Attract. After that
    // the hero's entering must not send it wandering again.
    RecordHelper::SaveRecord("lured", ERecordType::World, npc);
    bool isLured = false;
    Cast<RoleAI_NormalMonster>(npc->AI)->Opt_Attract = Make<Step>([&] { isLured = true; });
    npc->AI->TriggerRecordSign();
    npc->AI->TriggerEnterRoom();
    Seconds(0.2f);
    EXPECT_TRUE(isLured);
    EXPECT_EQ(npc->RoomKey, "parlour");
}

TEST_F(NpcBehavioursTest, ARoundWithoutAnEndEndsWithTheLure)
{
    Begin();
    auto way = SceneObject::Create("Way", Room("yard")->RoomArt->DesignRoot->Common.Lock())->Add<RoomPatrolWay>();
    way->Key = "round";
    way->Nodes = {Node("well")->Trans(), Door("yard door")->Trans()};
    // Activated once the way hangs in the room, so that the branch is set up with the way in
    // place.
    Room("yard")->RoomArt->ActiveBranch(0);
    auto monster = Monster();
    monster->SelfPatrolWays = {"round"};
    // A looping round does not end by itself, so the sign has to break into the running reaction.
    // Waiting for its turn, as Restless does, would take forever.
    monster->IsLoolMove = true;
    bool isLured = false;
    monster->Opt_Attract = Make<Step>([&] { isLured = true; });
    Enter("yard");
    Seconds(0.5f);
    EXPECT_TRUE(Tamsin()->CurrentRecordData->IsFindWay);
    RecordHelper::SaveRecord("lured", ERecordType::World, Tamsin());
    monster->TriggerRecordSign();
    Seconds(0.5f);
    EXPECT_TRUE(isLured);
    EXPECT_FALSE(Tamsin()->CurrentRecordData->IsFindWay);
}

TEST_F(NpcBehavioursTest, ASaveBringsBackWhatAScriptKnows)
{
    Begin();
    Monster()->SelfPatrolWays = {"round"};
    SaveAndLoad();
    // Looked up again, since loading has to make a script of the same type with the same lists.
    // Self must point to the Tamsin who is there now.
    auto script = Cast<RoleAI_NormalMonster>(Tamsin()->AI);
    ASSERT_TRUE(script);
    EXPECT_EQ(script->RS_Attract, "lured");
    EXPECT_THAT(script->TriggerActionRooms, ElementsAre("yard", "parlour"));
    EXPECT_THAT(script->SelfPatrolWays, ElementsAre("round"));
    EXPECT_EQ(script->Self, Tamsin());
}

TEST_F(NpcBehavioursTest, EachHasACopyOfHisOwnUnlessAStepSharesIt)
{
    Resources::Give("Wild.json",
                    R"({"$type": "LevelRoleAIConfig", "Data": {"$type": "RoleAI_NormalMonster", "RS_Attract": "bait"}})");
    Begin();
    auto link = Tamsin()->Owner()->Get<MapNpcLink>()->CurrentData;
    link->AIConifg = Resources::Load<LevelRoleAIConfig>("Wild");
    Tamsin()->TakeRole(*link);
    EXPECT_EQ(Cast<RoleAI_NormalMonster>(Tamsin()->AI)->RS_Attract, "bait");
    // Taking the role copies the script: the values are equal, the object is her own.
    EXPECT_NE(Tamsin()->AI, link->AIConifg->Data);

    // Without a key the step names nobody, and she keeps her own script. With her key she gets the
    // very object of the config, and its Self becomes her.
    auto step = Make<SetNpcAI>();
    step->AIConfig = link->AIConifg;
    Finish(step->Run(nullptr));
    EXPECT_NE(Tamsin()->AI, link->AIConifg->Data) << "whose?";
    step->NpcKey = "tamsin";
    Finish(step->Run(nullptr));
    EXPECT_EQ(Tamsin()->AI, link->AIConifg->Data);
    EXPECT_EQ(Tamsin()->AI->Self, Tamsin());
}

} // namespace
