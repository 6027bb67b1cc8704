/*
 * Sends people along ways, to points and through doors, and checks where they arrive and what is
 * restored afterwards. The fixture provides the rooms, and Begin has to run before a test looks up
 * rooms or people. Moves are tasks: Finish waits for one, Forget lets it run on, and IsDone right
 * after the call shows that it had nothing to do. Later moves depend on earlier ones, since the
 * room, the rooms already visited and the settings of the path finder stay with the person.
 */
#include "engine/draw/Camera.h"
#include "engine/physics/Collider.h"
#include "engine/ways/PathFollower.h"
#include "map/people/BaseAI.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "model/records/UnitRecordData.h"
#include "tests/map/Village.h"

using testing::ElementsAre;

namespace {

class RoleMovesTest : public Village
{
protected:
    RoleMovesTest()
    {
        // The hero is born in the yard. The attic belongs to the stage, but its door leads
        // nowhere, so nobody can walk there.
        Resources::Give("GameModule/Chapter1/Shore.json", R"({"$type": "StageConfig", "Data": {"Name": "shore", "Rooms": [
            {"Key": "yard", "Type": "Born", "ArtPath": "Rooms/Yard"}, {"Key": "parlour", "ArtPath": "Rooms/Parlour"},
            {"Key": "attic", "ArtPath": "Rooms/Attic"}]}})");
        GiveRoom("Attic", "nowhere", "");
    }
    // Points in the order in which somebody passes them.
    std::vector<float> Passed(const Ref<NpcRoleModel>& who, std::vector<float> points, float seconds)
    {
        // A point counts within 0.06, and not again until another one has been passed: whoever
        // lingers at 0.5 for ten frames adds it once. Points should therefore lie more than 0.12
        // apart. Time is counted as 0.02 s a frame.
        std::vector<float> passed;
        for (float time = 0; time < seconds; time += 0.02f) {
            Frames();
            for (float x : points)
                if (std::abs(who->Trans()->Position().X - x) < 0.06f && (passed.empty() || passed.back() != x))
                    passed.push_back(x);
        }
        return passed;
    }
    void AddWay(std::vector<float> points)
    {
        auto way = SceneObject::Create("Way", Room("yard")->RoomArt->DesignRoot->Common.Lock())->Add<RoomPatrolWay>();
        way->Key = "round";
        for (float x : points) {
            auto point = SceneObject::Create("Point", way->Owner());
            point->Trans()->SetPosition({x, 0, 0});
            way->Nodes.push_back(point->Trans());
        }
        // Comes last, so that the room is set up anew when the way already has its key and all its
        // nodes.
        Room("yard")->RoomArt->ActiveBranch(0);
    }
};

TEST_F(RoleMovesTest, ARoundLeadsFromTheNearestPointToTheFarthest)
{
    Begin();
    AddWay({-1, 0.5f, 0});
    auto tamsin = Tamsin();
    auto walk = tamsin->MoveWayPath("round", false, false);
    // The nodes were listed as -1, 0.5, 0 but are passed as 0.5, 0, -1, so distance decides and
    // not the list.
    EXPECT_THAT(Passed(tamsin, {-1, 0, 0.5f}, 3), ElementsAre(0.5f, 0, -1));
    EXPECT_TRUE(walk.IsDone());
    EXPECT_FALSE(tamsin->CurrentRecordData->IsFindWay);
    // A walk may change this distance for its own purpose and has to put it back, or later walks
    // would stop too early or too late.
    EXPECT_FLOAT_EQ(tamsin->PathFind->EndReachedDistance, 0.2f);

    auto loop = tamsin->MoveWayPath("round", true, false);
    // One pass has three points, so more than six means that he has gone on after the second pass.
    EXPECT_GT(Passed(tamsin, {-1, 0, 0.5f}, 5).size(), 6u);
    Finish(tamsin->MoveTarget(Node("well")->Trans(), false, true));
    // The round notices only in a later frame that another walk has replaced it.
    Frames(2);
    EXPECT_TRUE(loop.IsDone()) << "whoever is sent somewhere gives up his round";
    EXPECT_NEAR(tamsin->Trans()->Position().X, 0, 0.06f);
    EXPECT_FLOAT_EQ(tamsin->PathFind->EndReachedDistance, 0.2f);
}

TEST_F(RoleMovesTest, NobodyWaitsForAWayThatIsNone)
{
    Begin();
    AddWay({});
    auto tamsin = Tamsin();
    // Done without a single frame. A round over no points would otherwise go on for ever, and so
    // would the search through unknown rooms below.
    EXPECT_TRUE(tamsin->MoveWayPath("round", true, false).IsDone());
    EXPECT_TRUE(tamsin->MoveWayPath("unknown", true, false).IsDone());
    EXPECT_TRUE(tamsin->MoveNextRoom({"cellar", "moon"}, false, true, false).IsDone());
    EXPECT_TRUE(tamsin->MoveNextRoom({"cellar", "moon"}, true, true, false).IsDone());
    EXPECT_TRUE(tamsin->MoveRoomAndShow("moon", true).IsDone());
    // Behind the wall, beyond the floor.
    Finish(tamsin->AutoMoveToPos({0, 3, 0}, ETriggerAuthority::OnlyMove, -1));
    // A height of 3 can't be reached, so he stops at about 0.7, where the ground ends, and the
    // task still finishes. The same holds for a target given as an object.
    EXPECT_NEAR(tamsin->Trans()->Position().Y, 0.7f, 0.25f);
    auto moon = SceneObject::Create("Moon", Room("yard")->RoomArt->Owner());
    moon->Trans()->SetPosition({-1, 5, 0});
    Finish(tamsin->MoveTarget(moon->Trans(), false, false));
    EXPECT_NEAR(tamsin->Trans()->Position().X, -1, 0.25f);
}

TEST_F(RoleMovesTest, AWalkOfTheHeroGivesHimBackToThePlayer)
{
    Begin();
    // The hero is not yet under the player's control in the very first frame.
    Frames(2);
    auto hero = BattleHelper::MapHero();
    ASSERT_TRUE(hero->IsEnableControl());
    auto walk = hero->AutoMoveToPos({0, 0, 0}, ETriggerAuthority::OnlyMove, 0.1f);
    // The second call ends at once and changes nothing: the authority checked below is still that
    // of the first.
    EXPECT_TRUE(hero->AutoMoveToPos({3, 0, 0}, ETriggerAuthority::None, 1).IsDone()) << "one at a time";
    EXPECT_FALSE(hero->IsEnableControl());
    EXPECT_EQ(hero->TriggerAuthority, ETriggerAuthority::OnlyMove);
    Finish(std::move(walk));
    // He may stop 0.1 before the target, as asked, and 0.01 is left for rounding.
    EXPECT_NEAR(hero->Trans()->Position().X, 0, 0.11f);
    EXPECT_TRUE(hero->IsEnableControl());
    EXPECT_EQ(hero->TriggerAuthority, ETriggerAuthority::MoveTrigger);
    EXPECT_FLOAT_EQ(hero->PathFind->EndReachedDistance, 0.2f);

    // He is hidden on the way.
    walk = hero->AutoMoveToPos({2, 0, 0}, ETriggerAuthority::OnlyMove, 0.1f);
    Finish(hero->SetActive(false));
    Finish(std::move(walk));
    // Exactly 2, not within 0.1 of it: someone hidden can't walk, so he is put on the target, and
    // the walk ends as usual.
    EXPECT_FLOAT_EQ(hero->Trans()->Position().X, 2);
    EXPECT_FALSE(hero->IsAutoMove);
}

TEST_F(RoleMovesTest, FromRoomToRoomInTheirOrder)
{
    Begin();
    auto tamsin = Tamsin();
    // One call leads through one door. The attic is passed over, the parlour is entered, and the
    // yard is left for another call.
    Finish(tamsin->MoveNextRoom({"attic", "parlour", "yard"}, false, false, false));
    EXPECT_EQ(tamsin->RoomKey, "parlour") << "no door leads to the attic";
    EXPECT_THAT(tamsin->CurrentRecordData->CacheMoveRoom, ElementsAre("parlour"));
    EXPECT_EQ(Room("yard")->Npcs.size(), 0u);
    // The parlour is remembered as visited, so the next in the list is the yard. When both have
    // been visited, the third argument decides whether the list starts again, as it does in the
    // call after this.
    Finish(tamsin->MoveNextRoom({"parlour", "yard"}, false, false, false));
    EXPECT_EQ(tamsin->RoomKey, "yard");
    Finish(tamsin->MoveNextRoom({"parlour", "yard"}, false, true, false));
    EXPECT_EQ(tamsin->RoomKey, "parlour") << "and round again";

    // Both sides are closed to him, so the call ends and he stays where he is.
    Door("yard door")->ShieldType = Door("parlour door")->ShieldType = EDoorShieldType::NoNpc;
    Finish(tamsin->MoveNextRoom({"yard"}, true, true, true));
    EXPECT_EQ(tamsin->RoomKey, "parlour");
}

// Whatever he sees on the way, and whoever watches him.
TEST_F(RoleMovesTest, WhomAScriptSendsGetsThere)
{
    Begin();
    auto tamsin = Tamsin();
    // An enemy who is waiting has reasons of his own to stand still, and the walk has to prevail
    // over them.
    tamsin->NpcType = ENpcType::Enemey;
    tamsin->CurrentState = EAlertState::Wait;
    tamsin->Trans()->SetPosition({-1, 0, 0});
    Forget(tamsin->MoveNextRoom({"parlour"}, false, false, true));
    float x = 0;
    for (int i = 0; i < 300 && tamsin->RoomKey == "yard"; ++i) {
        // Taken before the frame, so that x keeps his last place in the yard. Near 3 means that he
        // walked from -1 to the door and wasn't simply moved over.
        x = tamsin->Trans()->Position().X;
        Frames();
    }
    EXPECT_NEAR(x, 3, 0.3f);
    Finish(tamsin->MoveRoomAndShow("yard", true));
    EXPECT_EQ(tamsin->RoomKey, "yard");
    EXPECT_TRUE(Room("yard")->IsActive()) << "the hero's room is shown again";

    auto hero = BattleHelper::MapHero();
    Forget(hero->MoveNextRoom({"parlour"}, false, false, true));
    Seconds(5);
    EXPECT_EQ(hero->RoomKey, "parlour") << "although the player is free";
}

TEST_F(RoleMovesTest, WhoeverIsShownElsewhereIsThereWithoutTheHero)
{
    Begin();
    auto tamsin = Tamsin();
    Finish(tamsin->EnterRoom(Room("parlour"), {}, false));
    auto isHeroSeen = [] {
        const int layer = BattleHelper::MapHero()->Model->Owner()->Layer();
        // Looks at the bit of the hero's layer in the mask of the parlour's camera. For layer 8
        // the mask is shifted by 8 and its lowest bit is tested.
        return (Room("parlour")->RoomArt->Cam->CullingMask >> layer & 1) != 0;
    };
    Forget(tamsin->MoveRoomAndShow("yard", true));
    // The parlour is shown first, because he is there, and the hero is left out of the picture.
    // When the yard returns, the parlour's camera must have its mask back.
    Until([] { return Room("parlour")->IsActive(); });
    EXPECT_FALSE(isHeroSeen());
    Until([] { return Room("yard")->IsActive(); });
    EXPECT_TRUE(isHeroSeen());

    // Saved while another room is being looked at. The load has to show the room of the hero and
    // no other.
    Finish(Room("parlour")->LookRoomNode(Door("parlour door")));
    SaveAndLoad();
    EXPECT_TRUE(Room("yard")->IsActive() && !Room("parlour")->IsActive()) << "whoever was shown it is back";
}

TEST_F(RoleMovesTest, WhoRisesIsNotCalledBack)
{
    Begin();
    auto bench =
        SceneObject::Create("Bench", Room("yard")->RoomArt->DesignRoot->Common.Lock())->Add<RoomPerformanceStatus>();
    bench->Trans()->SetPosition({-1, 0, 0});
    bench->Key = "bench";
    bench->LeaveAnimName = "attack";
    // He gets up on the spot, so the walk starts at -1, where x begins below.
    bench->LeaveNode = bench->Trans();
    Room("yard")->RoomArt->ActiveBranch(0);
    auto tamsin = Tamsin();
    Finish(tamsin->UsePerformanceStatus("bench"));
    auto walk = tamsin->MoveTarget(Door("yard door")->Trans(), true, false);
    for (float x = -1; !walk.IsDone(); x = tamsin->Trans()->Position().X) {
        Frames();
        // x is his place one frame earlier. The door lies to the right, so a step back of more
        // than 0.05 would mean that the bench had pulled him to itself again.
        ASSERT_GT(tamsin->Trans()->Position().X, x - 0.05f);
    }
}

} // namespace
