/*
 * Sends the hero and Tamsin about by script and checks where they end up, whether the steps that
 * wait for their arrival go on, and whether the player gets control back. The constructor adds a
 * patrol way to the yard, and Run() starts a step at the well, drives it to its end and hands over
 * the words it left. Tests that need two things under way at once start the steps themselves and
 * let frames pass in between. Places are compared with a tolerance after a walk, but exactly where
 * somebody was put.
 */
#include "engine/ways/PathFollower.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcBehaviours.h"
#include "map/people/RoleModel.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "tests/events/Script.h"
#include "ui/widgets/PlaySpriteAnimation.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class WalksTest : public Script
{
protected:
    WalksTest()
    {
        // A way of a single point at x = -1, so whoever walks "round" ends there.
        auto way = SceneObject::Create("Way", Room("yard")->RoomArt->DesignRoot->Common.Lock())->Add<RoomPatrolWay>();
        way->Key = "round";
        auto point = SceneObject::Create("Point", way->Owner());
        point->Trans()->SetPosition({-1, 0, 0});
        way->Nodes.push_back(point->Trans());
        // Comes after the way has been added; the test with the bench keeps the same order.
        Room("yard")->RoomArt->ActiveBranch(0);
        Hero = BattleHelper::MapHero();
    }
    // Hides the Run() of Script for the tests below.
    std::vector<std::string> Run(const std::string& step)
    {
        auto running = Read<BaseOption>(step)->Enter(Node("well"), true);
        // Either the step is over already or the player has no control while it runs.
        EXPECT_FALSE(Hero->IsEnableControl() && !running.IsDone());
        Finish(std::move(running));
        // Whatever held the hero must have let go of him once the step is over.
        EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::None) << step;
        return Words();
    }
    static float X(const Ref<BaseRoleModel>& who) { return who->Trans()->Position().X; }

    Ref<HeroRoleModel> Hero;
};

// Whoever holds the player until somebody has come somewhere must let him come there.
TEST_F(WalksTest, PeopleComeThoughThePlayerHasNoControl)
{
    const struct
    {
        const char* Step;
        bool IsHero;
        // Where the walker has to stand in the end.
        float X;
    } cases[] = {
        {R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "Opts": [#there]})", true, -1},
        {R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "IsNpc": true, "tarNpcKey": "tamsin", "Opts": [#there]})",
         false, -1},
        {R"({"$type": "ListOption", "Opts": [{"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "Path": [[0.5, 0, 0]], "IsLock": true}, #there]})",
         false, 0.5f},
        {R"({"$type": "ListOption", "Opts": [{"$type": "ForceHeroMoveOption", "IsLocal": true, "Pos": [1, 0, 0]}, #there]})",
         true, 1},
        {R"({"$type": "ListOption", "Opts": [{"$type": "HeroMoveNodeNearby", "PosData": {"Pos": [-0.5, 0, 0]}}, #there]})",
         true, -0.5f},
        {R"({"$type": "ListOption", "Opts": [{"$type": "NpcMoveHeroNearby", "SetTarNpc": true, "TarNpcKey": "tamsin", "SetTarPos": true, "Offest": [0.5, 0, 0]}, #there]})",
         false, 0},
    };
    // The rows share one scene. The last one relies on this: the row before left the hero at -0.5,
    // and with an offset of 0.5 Tamsin has to stop at 0.
    for (auto& [step, isHero, x] : cases) {
        EXPECT_THAT(Run(step), ElementsAre("there")) << step;
        Ref<BaseRoleModel> who = Tamsin();
        if (isHero)
            who = Hero;
        EXPECT_NEAR(X(who), x, 0.25f) << step;
        // A mark that stayed behind would keep him in the script's hands after his arrival.
        EXPECT_FALSE(who->CurrentRecordData->IsPlotMove) << step;
    }
}

TEST_F(WalksTest, WhoeverIsBroughtUpToAGalleryStandsOnItsFloor)
{
    Resources::Give("Up.json", R"({"$type": "BattleMapCardData"})");
    // The well now carries the card that Arrive names, which makes it the place where he comes in.
    Node("well")->NodeData = Resources::Load<BattleMapCardData>("Up");
    Node("well")->SeekerLayer = ESeekerType::Hight;
    for (auto* step : {R"({"$type": "EnterRoomOption", "Arrive": "Up"})", R"({"$type": "TeleportRolePosOption"})"}) {
        // Back to the lower layer each time, so the second step can't pass on what the first one
        // did.
        Hero->SetSeekerLayer(ESeekerType::Base);
        Run(step);
        EXPECT_EQ(Hero->SeekerLayer, ESeekerType::Hight) << "nothing up there would be in his reach, not even the way down";
    }
}

TEST_F(WalksTest, HeFollowsAHeroWhoWalksOn)
{
    // They start 2 apart, which leaves her on the way when he moves after three frames.
    Hero->Trans()->SetPosition({-1, 0, 0});
    Tamsin()->Trans()->SetPosition({1, 0, 0});
    auto step = Read<BaseOption>(R"({"$type": "NpcMoveHeroNearby", "SetTarNpc": true, "TarNpcKey": "tamsin"})");
    auto walk = step->Enter(Node("well"), false);
    Frames(3);
    Hero->Trans()->SetPosition({-1, -1, 0});
    Finish(std::move(walk));
    // Had she kept to his old place and stopped 0.9 short of it, she would stand near (-0.1, 0),
    // about 1.35 from where he is now.
    EXPECT_LT(Distance(Hero->Trans()->Position(), Tamsin()->Trans()->Position()), 1);
}

TEST_F(WalksTest, WhoeverComesToADoorStaysOnHisSide)
{
    Hero->Trans()->SetPosition(Node("well")->Trans()->Position());
    auto graph = Hero->GetPathGraph();
    Vec3 door = Hero->Trans()->Position();
    // Feels its way up from the well in steps of 0.05 to the first point where nobody can walk;
    // the hero is then put right there.
    while (graph->IsWalkable(door))
        door.Y += 0.05f;
    Hero->Trans()->SetPosition(door);
    for (float side : {-1.0f, 1.0f}) {
        // She starts 1.5 to one side and a little below, and has to stop 0.9 from him on that same
        // side. Passing over to the other side would miss by 1.8.
        Tamsin()->Trans()->SetPosition(door + Vec3(side * 1.5f, -0.3f));
        Run(R"({"$type": "NpcMoveHeroNearby", "SetTarNpc": true, "TarNpcKey": "tamsin"})");
        EXPECT_NEAR(X(Tamsin()), door.X + side * 0.9f, 0.15f);
    }
}

TEST_F(WalksTest, AScriptMayGoOnMeanwhile)
{
    // Her own speed, to which both ways of ending a walk must return.
    const float speed = Tamsin()->PathFind->MaxSpeed;
    for (int scripts = 0; scripts < 2; ++scripts) { // the second takes the place of the first
        // With IsUnBlock the step ends at once, while she is still walking, so there are no words
        // yet.
        EXPECT_THAT(Run(R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "IsNpc": true, "tarNpcKey": "tamsin",
                            "IsUnBlock": true, "IsSetSpeed": true, "MoveSpeed": 2, "Opts": [#there]})"),
                    IsEmpty());
        // MoveSpeed 2 makes it 4, and it is still 4 with the second walk on top: the change
        // doesn't build up.
        EXPECT_FLOAT_EQ(Tamsin()->PathFind->MaxSpeed, 4);
    }
    Seconds(3);
    // The walk that was replaced also says its word. The second one must not take the raised 4 for
    // her own speed and leave her with it.
    EXPECT_THAT(Words(), ElementsAre("there", "there"));
    EXPECT_FLOAT_EQ(Tamsin()->PathFind->MaxSpeed, speed);

    Run(R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "IsNpc": true, "tarNpcKey": "tamsin", "IsUnBlock": true,
            "IsSetSpeed": true, "MoveSpeed": 2})");
    // Saved in the middle of the walk, when her speed is the borrowed one; after loading she must
    // have her own.
    SaveAndLoad();
    EXPECT_FLOAT_EQ(Tamsin()->PathFind->MaxSpeed, speed);
}

TEST_F(WalksTest, WhoeverIsAfterTheHeroGoesWhereHeIsSent)
{
    // As an enemy with an alert distance of 5 she takes the hero for her target within the 0.3
    // seconds.
    Tamsin()->NpcType = ENpcType::Enemey;
    Tamsin()->GetRoleData()->AlertDis = 5;
    Seconds(0.3f);
    // Without a target the rest would show nothing about somebody in pursuit.
    ASSERT_TRUE(Tamsin()->Target);
    // The second step has no path and must not wait for an arrival; the words show that the list
    // went on after it.
    EXPECT_THAT(Run(R"({"$type": "ListOption", "Opts": [
        {"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "Path": [[2, 0, 0]], "IsLock": true}, #away,
        {"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "IsLock": true}, #nowhere,
        {"$type": "RoleMoveByWayOption", "WayKey": "round", "IsNpc": true, "tarNpcKey": "tamsin",
         "IsTargetNoBreak": true, "Opts": [#round]}]})"),
                ElementsAre("away", "nowhere", "round"));
    EXPECT_NEAR(X(Tamsin()), -1, 0.25f);
}

TEST_F(WalksTest, OfTwoScriptsThatLeadHimBothGoOn)
{
    const std::string
        way = R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "IsUnBlock": true, "Opts": [#first]})",
        force = R"({"$type": "ListOption", "Opts": [{"$type": "ForceHeroMoveOption", "Pos": [1, 0, 0]}, #second]})";
    // Ends at once because of IsUnBlock and leaves the hero walking towards -1 when the other
    // script takes him.
    Run(way);
    Frames(5);
    EXPECT_THAT(Run(force), ElementsAre("first", "second"));
    // The forced move decides where he ends, here as the later script and below as the earlier
    // one.
    EXPECT_NEAR(X(Hero), 1, 0.25f);

    Hero->Trans()->SetPosition({0, 0, 0});
    // Started by hand, since Run() would bring it to its end before the other script could begin.
    auto forced = Read<BaseOption>(force)->Enter(Node("well"), true);
    Frames(5);
    Forget(Read<BaseOption>(way)->Enter(Node("well"), true));
    Finish(std::move(forced));
    EXPECT_THAT(Words(), ElementsAre("first", "second"));
    EXPECT_NEAR(X(Hero), 1, 0.25f);
}

TEST_F(WalksTest, WhoeverIsLedWhileAnotherScriptRunsStaysHeld)
{
    // Tries both orders. The first round leaves him at 1, so leading him to 0 in the second is a
    // real walk.
    for (bool isLedFirst : {false, true}) {
        auto lead = [&](const std::string& x) {
            return Read<BaseOption>(R"({"$type": "ForceHeroMoveOption", "Pos": [)" + x + ", 0, 0]}")
                ->Enter(Node("well"), true);
        };
        auto walk = isLedFirst ? lead("0") : Task<>();
        // Three seconds are meant to outlast the walk, so that one script is still running when
        // the walk is over.
        auto longer = Read<BaseOption>(R"({"$type": "DelayOption", "Duration": 3})")->Enter(Node("well"), true);
        if (!isLedFirst)
            walk = lead("1");
        Finish(std::move(walk));
        // The end of the walk must not free him while the delay still holds him; he is free when
        // the later of the two is done.
        EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::Action) << isLedFirst;
        Finish(std::move(longer));
        EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::None);
    }
}

// The investigator walks about meanwhile, so the other one would go on with his round.
TEST_F(WalksTest, WhoeverWalksHisRoundGoesWhereAScriptSendsHim)
{
    // Gives her a round of her own, which leads to -1.
    auto script = Make<RoleAI_NormalMonster>();
    script->SelfPatrolWays = {"round"};
    script->IsLoolMove = true;
    script->Self = Tamsin();
    Tamsin()->AI = script;
    const float start = X(Tamsin());
    // A step without a path mustn't end her round: shortly after it she has moved on to the left.
    Run(R"({"$type": "SetNpcMoveTarget", "NpcKey": "tamsin"})"); // nowhere
    Seconds(0.2f);
    EXPECT_LT(X(Tamsin()), start);
    for (auto* step : {R"({"$type": "RoleMoveByWayOption", "WayKey": "round", "IsNpc": true, "tarNpcKey": "tamsin"})",
                       R"({"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "Path": [[2, 0, 0]], "IsLock": true})",
                       R"({"$type": "NpcMoveHeroNearby", "SetTarNpc": true, "TarNpcKey": "tamsin"})"}) {
        // UnBlockOptions lets the script run beside the game. Her round would pull her back
        // meanwhile, and #there comes after the walk, so the word shows that she arrived in spite
        // of it.
        Forget(Read<BaseOption>(std::string(R"({"$type": "UnBlockOptions", "Opts": [)") + step + ", #there]}")
                   ->Enter(Node("well"), true));
        Seconds(4);
        EXPECT_THAT(Words(), ElementsAre("there")) << step;
    }
}

TEST_F(WalksTest, HeMayComeToOnePlaceTwice)
{
    // The first and the last point are the same. If the second visit counted as done already, she
    // would stay at 0.5.
    Run(R"({"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "Path": [[2, 0, 0], [0.5, 0, 0], [2, 0, 0]], "IsLock": true})");
    EXPECT_NEAR(X(Tamsin()), 2, 0.3f);
}

TEST_F(WalksTest, WhoeverTurnsIntoADogRunsLikeOne)
{
    constexpr int dog = 24;
    auto link = Make<NpcLinkData>();
    // She keeps her looks and gets another configuration, so the speed has to come from the
    // configuration.
    link->Model = Tamsin()->LinkData->Model;
    link->RoleConfigId = dog;
    // The step finds the link by this key on her own object.
    Tamsin()->Owner()->Add<RoleBindComponent>()->Binds.push_back({"dog", link, nullptr});
    const float before = Tamsin()->PathFind->MaxSpeed;
    Run(R"({"$type": "NpcSwitchModelOption", "NpcKey": "tamsin", "SwitchKey": "dog"})");
    EXPECT_GT(Tamsin()->PathFind->MaxSpeed, before);
    Run(R"({"$type": "ReplaceHeroModelOption", "RoleId": 24})");
    EXPECT_GT(Hero->PathFind->MaxSpeed, before);
}

TEST_F(WalksTest, WhoeverIsTakenElsewhereStaysWhereHeIsPut)
{
    // Still under way when she is taken to the other room.
    auto walk = Tamsin()->AutoMoveToPos({-1, 0, 0}, ETriggerAuthority::OnlyMove, -1);
    Frames(5);
    auto tamsin = Tamsin();
    Finish(tamsin->EnterRoom(Room("parlour"), {2, 0, 0}, false));
    // Its task must come to an end although she will not reach -1 any more.
    Finish(std::move(walk));
    // Exactly 2: a walk that still had hold of her would have moved her.
    EXPECT_FLOAT_EQ(X(tamsin), 2);
}

TEST_F(WalksTest, WhoeverSitsStaysWhereHeIsPut)
{
    auto bench =
        SceneObject::Create("Bench", Room("yard")->RoomArt->DesignRoot->Common.Lock())->Add<RoomPerformanceStatus>();
    bench->Key = "bench";
    bench->Dir = ERoleDir::Right;
    bench->Trans()->SetPosition({2, 0, 0});
    bench->LeaveNode = SceneObject::Create("Before", bench->Owner())->Trans();
    Room("yard")->RoomArt->ActiveBranch(0);
    // Sets her walking to the left, away from the bench, before she is told to sit down.
    Tamsin()->SetFindWay(std::vector<Vec3>{{-1, 0, 0}}, false);
    Frames(5);
    Run(R"({"$type": "RoleUsePerformanceStatus", "NpcKey": "tamsin", "IsUse": true, "StatusKey": "bench"})");
    // Time in which a walk that was not stopped would show.
    Seconds(1);
    EXPECT_FLOAT_EQ(X(Tamsin()), 2) << "he doesn't slide on to where he was going";
    EXPECT_EQ(Tamsin()->Model->SpriteAnim->CurrentPlayAnimKey, "idle");
    Tamsin()->BackToDir();
    EXPECT_EQ(Tamsin()->Dir, ERoleDir::Right) << "after a talk he sits as before";
    // Moved while she still counts as sitting; getting up afterwards must leave her at this place.
    Run(R"({"$type": "FreshNpcPosOption", "NpcKey": "tamsin", "Pos": [0.5, 0, 0]})");
    Run(R"({"$type": "RoleUsePerformanceStatus", "NpcKey": "tamsin"})");
    Frames(3);
    EXPECT_FLOAT_EQ(X(Tamsin()), 0.5f) << "nor back to the bench when he gets up";
}

TEST_F(WalksTest, TheNearestDoorIsTaken)
{
    // With IsLimit he stays in the yard, and the steps in Opts are left out as well.
    EXPECT_THAT(Run(R"({"$type": "RoleMoveNearDoor", "IsHero": true, "IsLimit": true, "Opts": [#door]})"), IsEmpty());
    EXPECT_EQ(Hero->Room(), Room("yard"));
    EXPECT_THAT(Run(R"({"$type": "RoleMoveNearDoor", "TarKey": "tamsin", "Opts": [#door]})"), ElementsAre("door"));
    EXPECT_EQ(BattleHelper::GetTarNpcModel("tamsin")->Room(), Room("parlour"));
    // Nobody walks there now, and nobody waits for it.
    EXPECT_THAT(Run(R"({"$type": "SetNpcMoveTarget", "NpcKey": "tamsin", "Path": [[1, 0, 0]], "IsLock": true})"),
                IsEmpty());
    Run(R"({"$type": "RoleMoveToRoomOption", "MoveRooms": ["parlour"]})");
    EXPECT_EQ(Hero->Room(), Room("parlour"));
}

TEST_F(WalksTest, TheDeadNoLongerComeAlong)
{
    Tamsin()->GetRoleData()->SetLifeState(ELifeState::Death);
    // The step ends without moving her and without running its Opts, so a script doesn't hang on
    // the dead.
    EXPECT_THAT(Run(R"({"$type": "RoleMoveToRoomOption", "IsNpc": true, "NpcKey": "tamsin", "MoveRooms": ["parlour"],
                        "Opts": [#there]})"),
                IsEmpty());
    EXPECT_EQ(Tamsin()->Room(), Room("yard"));
}

TEST_F(WalksTest, PeopleArePutSomewhere)
{
    auto tamsin = Tamsin();
    Run(R"({"$type": "FreshHeroPosOption", "Pos": [0.5, 0, 0], "Dir": "Right"})");
    EXPECT_FLOAT_EQ(X(Hero), 0.5f);
    EXPECT_EQ(Hero->Dir, ERoleDir::Right);
    // Set picks what is taken from the step: with Dir, the 5 is passed over and she stays at 1.
    Run(R"({"$type": "FreshNpcPosOption", "Set": "Dir", "NpcKey": "tamsin", "Pos": [5, 0, 0], "Dir": "Right"})");
    EXPECT_FLOAT_EQ(X(tamsin), 1);
    EXPECT_EQ(tamsin->Dir, ERoleDir::Right);
    Run(R"({"$type": "FreshNpcPosOption", "Set": "Pos", "NpcKey": "tamsin", "Pos": [2, 0, 0]})");
    EXPECT_FLOAT_EQ(X(tamsin), 2);
    // She turns back to the direction that the step gave her, so it was kept as her own.
    tamsin->BackToDir();
    EXPECT_EQ(tamsin->Dir, ERoleDir::Right) << "also when the hero has left her";
    // WorldPos doesn't stand in for a node that isn't found.
    Run(R"({"$type": "TeleportRolePosOption", "NodeKey": "moon", "WorldPos": [9, 9, 9]})");
    EXPECT_THAT(Errors(), testing::SizeIs(2)) << "that there is none, and the failure";
    Run(R"({"$type": "TeleportRolePosOption", "NpcKey": "tamsin", "IsUseInteractivePos": true})");
    EXPECT_EQ(tamsin->Trans()->Position(), Node("well")->InteractiveTip->Trans()->Position());
    // Here the number is the speed itself, whereas MoveSpeed 2 on a patrol way made it 4.
    Run(R"({"$type": "SetRoleMoveSpeedOption", "NpcKey": "tamsin", "Speed": 2})");
    EXPECT_FLOAT_EQ(tamsin->PathFind->MaxSpeed, 2);
}

} // namespace
