/*
 * Checks how enemies notice the hero, go after him and start a fight, and what hiding, a hero who
 * is busy and a save change about it. The fixture puts two people and the start point into the
 * yard, and Begin makes enemies of them once the world stands. The tests then change distances,
 * hide states or the player's state, let some time pass and read the alert state, so the length of
 * each wait matters.
 */
#include "battle/fight/BattleFightContent.h"
#include "map/people/MapNpcLink.h"
#include "model/records/UnitRecordData.h"
#include "tests/map/Village.h"
#include "ui/effects/FXEnemyWarnTip.h"

namespace {

// Two who mean the hero no good: one near the door, one a few steps from him.
class AlertTest : public Village
{
protected:
    AlertTest()
    {
        // The hero starts at -2, which leaves Drowned 2 away from him and Wet 4.8; the distances
        // in the tests are chosen around these two numbers.
        GiveRoom("Yard", "parlour door", Enemy("Wet", 2.8f) + "," + Enemy("Drowned", 0) + R"(,
            {"Name": "Start", "Transform": {"Position": [-2, 0, 0]}, "MapNodeElement": {"NodeData": {"Tag": "StartPoint"}}})");
    }
    // They wait until he has arrived.
    void Begin()
    {
        Village::Begin();
        for (auto& npc : Room("yard")->Npcs)
            npc->NpcType = ENpcType::Enemey;
    }
    // The name is also the RoleKey by which Npc finds him. Only {0} and {1} are filled in; the
    // other braces belong to the JSON.
    static std::string Enemy(const std::string& name, float x)
    {
        return Format(R"({"Name": "{0}", "Transform": {"Position": [{1}, 0, 0]}, "MapNpcLink": {"CurrentData": {
            "Model": "Charator/Prefabs/Model_Latecomer", "RoleKey": "{0}", "RoleConfigId": 2}}})",
                      name, x);
    }
    static Ref<NpcRoleModel> Npc(const std::string& key) { return BattleHelper::MapContent()->GetNpcRoleModel(key); }
    static RoleExploseStateData& Hidden() { return BattleHelper::HeroData()->ExploseStateData; }
};

TEST_F(AlertTest, WhoeverNoticesTheHeroComesAfterHimAndFights)
{
    Begin();
    auto near = Npc("Drowned"), far = Npc("Wet");
    // Drowned is 2 away and notices within 3; Wet is 4.8 away and just misses with 4.5.
    near->NpcData()->AlertDis = 3;
    far->NpcData()->AlertDis = 4.5f;
    Seconds(0.3f);
    EXPECT_EQ(near->CurrentState, EAlertState::Alert);
    EXPECT_TRUE(near->WarnTip()->Owner()->IsActiveInTree());
    EXPECT_EQ(far->CurrentState, EAlertState::Wait) << "he is too far away";

    far->NpcData()->AlertDis = 9;
    // About 1.26 from where the hero started, well within the new 9, so the second one joins in
    // too.
    far->Trans()->SetPosition({-0.8f, 0.4f, 0});
    Until([] { return BattleHelper::IsInBattle(); }, 5);
    EXPECT_GT(Distance(near->Trans()->Position(), BattleHelper::MapHero()->Trans()->Position()), 0.3f);
    EXPECT_EQ(BattleHelper::Record()->CurrentTriggerNode, near);
    EXPECT_EQ(near->CurrentState, EAlertState::Wait);
    auto fight = BattleHelper::FightContent();
    Until([&] { return bool(fight->CreateInfo); }, 5);
    // One of them set off the fight, but both are in it; their order isn't fixed.
    EXPECT_THAT(fight->CreateInfo->Enemeys, testing::UnorderedElementsAre(near->Role, far->Role));
}

TEST_F(AlertTest, NobodyFindsWhoHidesWell)
{
    Begin();
    Hidden().HideState = ERoleHideState::Stealth | ERoleHideState::Disguise;
    Seconds(1);
    EXPECT_EQ(Npc("Drowned")->CurrentState, EAlertState::None);

    Npc("Wet")->NpcData()->ExploseStateData.DetectionState = ERoleDetectionState::IgnoreDisguise;
    // About 2.06 from the hero, hardly further than Drowned, so distance isn't what keeps him from
    // noticing. He sees through the disguise, but stealth is on as well and hides the hero from
    // him.
    Npc("Wet")->Trans()->SetPosition({0, 0.5f, 0});
    Npc("Drowned")->NpcData()->ExploseStateData.DetectionState = ERoleDetectionState::IgnoreStealth;
    Seconds(0.3f);
    EXPECT_EQ(Npc("Drowned")->CurrentState, EAlertState::Alert);
    EXPECT_EQ(Npc("Wet")->CurrentState, EAlertState::None) << "who sneaks needs no mask";

    // One step ends the stealth; the disguise stays on.
    BattleHelper::MapHero()->HeroMove(1, 0);
    EXPECT_EQ(Hidden().HideState, ERoleHideState::Disguise);
}

TEST_F(AlertTest, HeGivesUpAndTakesUpHisRound)
{
    Begin();
    auto npc = Npc("Drowned");
    Seconds(0.3f);
    ASSERT_EQ(npc->CurrentState, EAlertState::Alert);
    Hidden().HideState = ERoleHideState::Stealth;
    Seconds(0.3f);
    // Wait, not None as with those who hadn't noticed anybody: he had been alert before.
    EXPECT_EQ(npc->CurrentState, EAlertState::Wait);
    EXPECT_FALSE(npc->WarnTip()->Owner()->IsActive());
    EXPECT_EQ(npc->State, EMapRoleState::Idle);
    EXPECT_TRUE(npc->RestUpPos);
}

TEST_F(AlertTest, HeWaitsWhileThePlayerCantAct)
{
    Begin();
    auto npc = Npc("Drowned");
    Seconds(0.4f);
    BattleHelper::MapHero()->CurrentPlayerState = EPlayerState::Action;
    Frames(2);
    EXPECT_FALSE(npc->WarnTip()->Owner()->IsActive());
    // Taken after the two frames, so what he walked before the player was busy doesn't count.
    const Vec3 place = npc->Trans()->Position();
    Seconds(1);
    EXPECT_EQ(npc->Trans()->Position(), place);
    EXPECT_FALSE(BattleHelper::IsInBattle());
}

TEST_F(AlertTest, ASaveKnowsWhoIsAfterWhom)
{
    Begin();
    Seconds(0.3f);
    Npc("Drowned")->NpcData()->RoleName = "known";
    BattleHelper::MapHero()->SetMoveStateData(ERoleMoveType::Run);
    SaveAndLoad();
    // Looked up again, as the world has been loaded anew; his target below must be the hero of
    // this world, not of the one before.
    auto npc = Npc("Drowned");
    ASSERT_TRUE(npc);
    EXPECT_EQ(npc->NpcData()->RoleName, "known");
    EXPECT_EQ(npc->NpcType, ENpcType::Enemey);
    EXPECT_EQ(npc->Target, BattleHelper::MapHero()->Trans());
    EXPECT_TRUE(npc->WarnTip()->Owner()->IsActiveInTree());
    EXPECT_EQ(npc->Owner()->Get<MapNpcLink>()->CurrentRoleModel, npc->Model);
    EXPECT_EQ(BattleHelper::MapHero()->GetCurrentStateData(), BattleHelper::MapHero()->CurrentMoveData->MoveType);
    Until([] { return BattleHelper::IsInBattle(); }, 5);
}

} // namespace
