/*
 * Fights the story's battles through the panels a player would use, and checks how they end and
 * what remains on the map. MeetTheLatecomer and MeetTheCompany bring a fight about, NextTurn and
 * Strike carry it on round by round, and ComeHome waits until the map is back and checks that all
 * is in order. Skills, breath and life states are set by hand to lead a fight to the wanted end.
 * Where luck could still draw it out, the rounds are bounded. VictoryTest puts the game away
 * between the victory and its news, for each of four opponents.
 */
#include "core/config/GameConstants.h"
#include "core/config/SheetManager.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/Application.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/items/ItemData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "skills/buffs/BuffHelper.h"
#include "tests/journeys/Fights.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/things/BattleElements.h"

using testing::AllOf;
using testing::HasSubstr;

namespace {

// Where the map offers what can be done. It has to be out of sight during a fight.
const std::string Options = "UIOptionOperationPanel/Anim_Content";

// Somebody wet and polite, on Low Street at night.
class FightTest : public Fights
{
protected:
    void MeetTheLatecomer()
    {
        // Found first, because Tire below needs the guest.
        Guest = FindTheLatecomer();
        // Enough breath for a long evening, on both sides.
        auto data = BattleHelper::HeroData();
        // The maximum is raised along with it, so that 60 is full health and not more than he can
        // have.
        data->Hp = data->MaxHp = 60;
        Tire(60);
        data->SetSan(data->MaxSan);
        // At the pump, which he was about to mend.
        Hero()->Trans()->SetPosition({-2.7f, 0.8f, 0});
        // The offer to mend is checked before the guest comes near, so that its absence after the
        // fight begins means something.
        WalkTo(-2.8f, 0.9f);
        EXPECT_THAT(ReadText(Options), HasSubstr("Mend"));
        // Close enough to start the fight, so this comes after everything else is prepared.
        Guest->Trans()->SetPosition(Hero()->Trans()->Position() + Vec3{0.6f, 0, 0});
        Until([&] { return BattleHelper::IsInBattle(); });
        Seconds(1);
        EXPECT_FALSE(Sees(Options));
    }
    // Sets health and its maximum alike: with 60 he lasts for many rounds, with 5 only a few
    // blows. Needs a guest, and a fight with the company has none.
    void Tire(uint32_t hp) { Guest->Role->Data->Hp = Guest->Role->Data->MaxHp = hp; }
    void TapItem(const std::string& list, int32_t id)
    {
        // Skips children without an item element and places that are empty, and taps the first
        // that holds the id. If there is none, the failure is noted but the test goes on.
        for (auto& place : Find(list)->Children())
            if (auto slot = place->Get<UIBattleItemElement>(); slot && slot->Data && slot->Data->Id == id) {
                TapThis(Ref<SceneObject>(place), "/Button_Click");
                return Seconds(0.2f);
            }
        ADD_FAILURE() << "there is no thing " << id;
    }
    // After the words that lead to it.
    void BeginFight()
    {
        // At most 200 steps of 0.1, so 20 seconds. Whenever a line of dialogue waits it is tapped
        // away, and the loop ends as soon as the hero can choose.
        for (int i = 0; i < 200 && !IsChoosing(); ++i) {
            Seconds(0.1f);
            if (Sees(Page + "Anim_DialogTip"))
                Tap(Page + "FrontBlack/Image_TriggerSelect");
        }
        // Leaves only this method when it fails; the test that called it goes on.
        ASSERT_TRUE(IsChoosing());
    }
    // The lamp has gone out for a breath, and he comes out of the gatehouse.
    void MeetTheCompany(bool isNoticed = false)
    {
        Arrive("gatehouse");
        // Written before he enters the street, since what he meets there depends on them.
        for (auto* key : {"shore_night", "latecomer_came", "met_tamsin"})
            RecordHelper::SaveRecord(key, ERecordType::World, nullptr);
        auto street = BattleHelper::MapContent()->GetRoom("street");
        // The other branch of the room has to be in place before he enters it.
        Finish(street->SwitchBranch(1, true));
        Finish(Hero()->EnterRoom(street, {1.6f, 1, 0}, false));
        EXPECT_THAT(Read(), HasSubstr("Three of them stand on the steps"));
        if (isNoticed) {
            // The skill is made to fail, so that standing still gets him noticed. This way he
            // starts the fight with a buff that the other way doesn't give.
            Able(EExploreSkill::Stealth, false);
            Do("Stand still");
            EXPECT_THAT(Read(), HasSubstr("has taken your hand"));
            Do("Pull your hand away");
            EXPECT_TRUE(BuffHelper::HaveBuff(BattleHelper::HeroInfo(), GameConstants::BANPLANSKILL_BUFF_ID));
        } else
            Do("Hammer on Dorcas");
        BeginFight();
        EXPECT_EQ(BattleHelper::FightContent()->CurWaveEnemies.size(), 3u);
        // She has to be the last of the allies.
        EXPECT_EQ(BattleHelper::FightContent()->Allies.back(), Dorcas());
        EXPECT_TRUE(Knows("seen_dorcas"));
    }
    // Looked up at each call and not kept, so it needs a map on which she is present.
    static Ref<BattleRole> Dorcas() { return BattleHelper::GetTarNpcModel("dorcas")->Role; }
    void ComeHome()
    {
        // Both have to hold: the fight may be over before he can be moved again.
        Until([&] { return Hero()->IsEnableControl() && !BattleHelper::IsInBattle(); }, 60);
        EXPECT_EQ(GameWorld::Instance()->FightResult, EFightResult::HeroWin);
        EXPECT_TRUE(BattleHelper::Record()->MapRoot->Owner()->IsActive());
        EXPECT_FALSE(UIBattlePanel::HasInstance());
        // No guest is fine, too: the company has none, and a weak pointer is empty once its object
        // is gone.
        EXPECT_TRUE(!Guest || !Guest->Owner()->IsActive()) << "whoever is beaten is gone";
    }

    // Weak, for he belongs to the map and may vanish with his defeat. Only MeetTheLatecomer sets
    // it.
    Weak<NpcRoleModel> Guest;
};

TEST_F(FightTest, IsWonByTaps)
{
    MeetTheLatecomer();
    ASSERT_TRUE(NextTurn());
    auto hero = BattleHelper::HeroInfo();

    // Another weapon, another place, and a way to meet the blow.
    Finish(hero->Data->AddItem(1003, ""));
    Open("Button_ItemInfo");
    TapItem("Trans_ItemInfoElementRoot", 1003);
    Choose("Trans_ItemInfoButtonRoot", "Main hand");
    // An ASSERT, because the next line reads through the weapon in the first hand.
    ASSERT_TRUE(hero->Data->Weapons[0]);
    EXPECT_EQ(hero->Data->Weapons[0]->Id, 1003);
    Open("Button_PlanPhase");
    // Pulls the row of buttons along so that those further on can be tapped; the half second lets
    // it come to rest.
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    // The second place, counted from 0. The button tells of the choice at once, but the hero
    // stands at position 1 only after the round has been played, which is why that is checked
    // after NextTurn.
    TapThis(Ref<SceneObject>(Find("Trans_ChangePosition/BG/Places")->Children()[1]), "/Button_ChoosePosition");
    EXPECT_THAT(ReadText(Battle + "BottomButtons/Button_PlanPhase"), HasSubstr("Change places"));
    Open("Button_DefensePhase");
    Choose("Trans_SwitchButtonRoot/Viewport/Content", "Dodge");
    Strike();
    ASSERT_TRUE(NextTurn());
    EXPECT_EQ(hero->PositionInBattle, 1);

    // A cup of tea, while he waits politely.
    Finish(hero->Data->AddItem(2001, ""));
    Open("Button_ActionPhase");
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    TapItem("Trans_ItemElementRoot", 2001);
    Choose("Trans_SelectItemButtonRoot", "Drink");
    // Drinking has found its one target without a tap on anybody.
    EXPECT_EQ(hero->CurrentBehaviourData->TargetCount(), 1);
    Open("Button_NextPhase");
    Able(EExploreSkill::Combat, true);
    Tire(5);
    // Counted before the turn is played, for the sip is taken only in the course of it. The first
    // round below compares.
    const int32_t sips = hero->Data->FindInBag(2001)->ChargeCount();
    // NextTurn is asked first and says no when the fight is over; the 60 only stops a fight that
    // never ends.
    for (int round = 0; NextTurn() && round < 60; ++round) {
        if (round == 0)
            EXPECT_LT(hero->Data->FindInBag(2001)->ChargeCount(), sips);
        Strike();
    }
    EXPECT_THAT(Read(), HasSubstr("Ten past seven"));
    ComeHome();
    EXPECT_THAT(ReadText(Options), HasSubstr("Mend")) << "he still stands there";
}

TEST_F(FightTest, WhoeverIsWetThroughIsDriedByATorch)
{
    MeetTheLatecomer();
    ASSERT_TRUE(NextTurn());
    auto hero = BattleHelper::HeroInfo();
    Finish(hero->Data->AddItem(1006, ""));
    // Into the first hand, before any blow is struck.
    Finish(hero->Data->FindInBag(1006)->EquipWeapon(hero, 0));
    Able(EExploreSkill::Combat, true);
    // Asks the guest's role anew each time, so the loop below sees the buff go.
    auto isSoaked = [this] { return BuffHelper::HaveBuff(Guest->Role, 201); };
    EXPECT_TRUE(isSoaked());
    for (int round = 0; round < 20 && isSoaked(); ++round) {
        Strike();
        // The fight has to go on as long as he is wet. With the 60 he was given, he should outlast
        // these blows.
        ASSERT_TRUE(NextTurn());
    }
    EXPECT_FALSE(isSoaked());
}

TEST_F(FightTest, IsWonWithAFriend)
{
    MeetTheCompany();
    Beat();
    EXPECT_THAT(Read(), HasSubstr("three puddles"));
    ComeHome();
    EXPECT_FALSE(Dorcas()->IsDeath());
}

TEST_F(FightTest, WhoeverIsTappedIsHelped)
{
    MeetTheCompany();
    ASSERT_TRUE(NextTurn());
    Open("Button_ActionPhase");
    Choose("Trans_SwitchButtonRoot/Viewport/Content", "First aid");
    const auto hero = BattleHelper::HeroInfo();
    // The hero is converted so that both entries have one type. Cancelling at the end of each
    // round leaves no target behind for the next.
    for (auto& role : {Ref<BattleRole>(hero), Dorcas()}) {
        TapThis(role->Model->Owner(), "/Scale/Trans_Center");
        // An ASSERT, since front() on an empty list must not be reached.
        ASSERT_EQ(hero->CurrentBehaviourData->TargetCount(), 1);
        EXPECT_EQ(hero->CurrentBehaviourData->Targets.front(), role);
        Tap("Button_CancelSelect");
    }
}

class VictoryTest : public FightTest, public testing::WithParamInterface<std::pair<std::string, std::string>>
{
protected:
    void Meet(const std::string& whom)
    {
        // Two of the four have their own way into the fight and return here; the others begin with
        // talk.
        if (whom == "Latecomer")
            return MeetTheLatecomer();
        if (whom == "Company")
            return MeetTheCompany();
        Arrive("chapel");
        // These are for the usher. The dog gets a single answer further down, in another room.
        std::vector<std::string> answers{"Sit down", "Stay where you are", "paid for my ticket"};
        if (whom == "Usher")
            WalkTo(2.6f, 0.7f);
        else {
            RecordHelper::SaveRecord("met_tamsin", ERecordType::World, nullptr);
            Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("jetty"), {-7.5f, 0.7f, 0}, false));
            answers = {"The boat hook"};
        }
        // The words come before the answers each time, so they are read first.
        for (auto& answer : answers) {
            Read();
            Do(answer);
        }
    }
};

// Before he has read how it ended: that he reads when he comes back, and only once.
TEST_P(VictoryTest, StaysOneIfTheGameIsPutAway)
{
    Meet(GetParam().first);
    BeginFight();
    Beat();
    // Won, but the closing words are only waiting and haven't been read.
    Until([&] { return Sees(Page + "Anim_DialogTip"); });
    const std::string room = RoomKey();
    // The first time the game is loaded the news must come, the second time nothing, for by then
    // he has read it.
    for (auto& news : {GetParam().second, std::string()}) {
        // Pausing comes before loading in each round, so that the second load sees what was read
        // after the first.
        Application::Paused().Raise();
        Finish(SaveManager::Instance()->LoadData(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave));
        const std::string told = Read();
        // With no news expected the text has to be empty; otherwise the news must occur in it.
        EXPECT_TRUE(news.empty() ? told.empty() : told.find(news) != told.npos) << told;
        EXPECT_EQ(RoomKey(), room);
        EXPECT_TRUE(Hero()->IsEnableControl() && !BattleHelper::IsInBattle());
    }
}

INSTANTIATE_TEST_SUITE_P(Over, VictoryTest,
                         testing::Values(std::pair("Latecomer", "Ten past seven"), std::pair("Company", "three puddles"),
                                         std::pair("Dog", "lies down"), std::pair("Usher", "nine shillings")),
                         [](auto& info) { return info.param.first; });

// Whoever has looked around needs no weapon.
TEST_F(FightTest, IsAvoidedByTheClever)
{
    Arrive("chapel");
    RecordHelper::SaveRecord("met_tamsin", ERecordType::World, nullptr);
    // Both things go into the bag before either talk, for the answers that avoid a fight need
    // them.
    for (int32_t id : {4002, 5004})
        Finish(BattleHelper::HeroData()->AddItem(id, ""));
    WalkTo(2.6f, 0.7f);
    Do("Sit down");
    EXPECT_THAT(Read(), HasSubstr("Family pew"));
    Do("Show him the seating");
    EXPECT_THAT(Read(), HasSubstr("It is your name"));

    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("jetty"), {-7.5f, 0.7f, 0}, false));
    EXPECT_THAT(Read(), HasSubstr("millstone"));
    Do("Put your bread down");
    EXPECT_THAT(Read(), HasSubstr("delivers it"));
    // Item 5004 was the bread, and putting it down uses it up.
    EXPECT_FALSE(BattleHelper::HeroData()->FindInBag(5004));
    EXPECT_FALSE(BattleHelper::IsInBattle());
    EXPECT_TRUE(Hero()->IsEnableControl());
}

// The story needs both of them.
TEST_F(FightTest, IsLostWithAFriendAndNobodyDies)
{
    MeetTheCompany(true);
    auto hero = BattleHelper::HeroInfo();
    Able(EExploreSkill::Combat, false);
    // Both are set to 0 and near death, health and life state together, so that few further blows
    // decide the fight.
    for (auto& role : {Ref<BattleRole>(hero), Dorcas()}) {
        role->Data->Hp = 0;
        role->Data->SetLifeState(ELifeState::NearDeath);
    }
    // BeginFight has already waited until he can choose, so the first round strikes at once; from
    // the second on NextTurn leads, and ends the loop when the fight is over.
    for (int round = 0; round < 60 && (round == 0 || NextTurn()); ++round)
        Strike();
    EXPECT_EQ(GameWorld::Instance()->FightResult, EFightResult::EnemeyWin);
    EXPECT_THAT(Read(), HasSubstr("as far as the sixth step"));
    // Losing leaves him wounded but with some health, and she lives on.
    EXPECT_EQ(hero->Data->LifeState(), ELifeState::SevereWound);
    EXPECT_GT(hero->Data->Hp, 0u);
    EXPECT_FALSE(Dorcas()->IsDeath());
    EXPECT_EQ(RoomKey(), "street");
}

TEST_F(FightTest, WhoeverDiesIsToldWhy)
{
    MeetTheLatecomer();
    ASSERT_TRUE(NextTurn());
    Able(EExploreSkill::Combat, false);
    // His skill goes as high as it can while the hero's fails, so the blows go one way.
    Guest->Role->Data->FindSkill(EExploreSkill::Combat)->SetValue(InterestSkill::Highest);
    BattleHelper::HeroData()->Hp = 0;
    BattleHelper::HeroData()->SetLifeState(ELifeState::NearDeath);
    for (int round = 0; round < 60 && (round == 0 || NextTurn()); ++round)
        Strike();
    EXPECT_THAT(Read(), AllOf(HasSubstr("Latecomer"), HasSubstr("Nell Harrow won't get up again")));
    Seconds(1);
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), HasSubstr("It can't be that late yet"));
}

TEST_F(FightTest, WhoeverTapsOnAndOnSeesThatItIsHisTurn)
{
    MeetTheLatecomer();
    ASSERT_TRUE(NextTurn());
    Strike();
    // Choosing has to stay in sight long enough to be noticed, although the taps of the strike
    // went before.
    EXPECT_GT(SeenFor([&] { return IsChoosing(); }, 0.3f), 1.9);
}

TEST_F(FightTest, WhoeverHoldsTheSpoonAndDiesAloneIsCalledUpAgain)
{
    MeetTheLatecomer();
    auto data = BattleHelper::HeroData();
    Finish(data->AddItem(4003, ""));
    ASSERT_TRUE(NextTurn());
    Open("Button_ActionPhase");
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    TapItem("Trans_ItemElementRoot", 4003);
    Choose("Trans_SelectItemButtonRoot", "Hold it tight");
    // The turn is played out before his health is taken, so that the thing he holds is already at
    // work when he falls.
    Open("Button_NextPhase");
    ASSERT_TRUE(NextTurn());
    Able(EExploreSkill::Combat, false);
    Guest->Role->Data->FindSkill(EExploreSkill::Combat)->SetValue(InterestSkill::Highest);
    data->Hp = 0;
    data->SetLifeState(ELifeState::NearDeath);
    for (int round = 0; round < 60 && data->Hp == 0; ++round) {
        Strike();
        // Must be true each time: dying alone may not end this fight.
        ASSERT_TRUE(NextTurn());
    }
    // Called back with full health and no life state left over.
    EXPECT_EQ(data->Hp, data->MaxHp);
    EXPECT_EQ(data->LifeState(), ELifeState::None);
}

TEST_F(FightTest, WhoeverWinsOutOfHisMindGoesOnFromBefore)
{
    MeetTheLatecomer();
    ASSERT_TRUE(NextTurn());
    // Taken before the last blows, so that he wins the fight with nothing left of it.
    BattleHelper::HeroData()->SetSan(0); // a spoon can do that
    Beat();
    EXPECT_THAT(Read(), HasSubstr("They move up a little"));
    Answer("I am.");
    // The record is asked for first, because there may be none while the game goes back, and the
    // other questions need it.
    Until([&] { return BattleHelper::Record() && RoomKey() != "DieRoom" && Hero() && Hero()->IsEnableControl(); }, 60);
    EXPECT_GT(BattleHelper::HeroData()->San(), 0);
}

// Its place is misspelled.
TEST_F(FightTest, WhatCantBeginLeavesTheMusicAsItWas)
{
    Arrive("street");
    const auto music = AudioManager::Instance()->CurrentBgm;
    // Changes the loaded sheet in memory, for the same mission 1 that is begun on the next line.
    SheetManager::Instance()->MainSheet->MissionSheet.Find(1)->Res = "Nowhere";
    Finish(GameWorld::Instance()->EnterBattle(1, {}, {}, nullptr, true));
    Seconds(5);
    // The failure has to be reported, and the music must be the same as before it.
    EXPECT_THAT(Errors(), testing::Contains(HasSubstr("there is no such stage")));
    EXPECT_EQ(AudioManager::Instance()->CurrentBgm, music);
}

// Somebody who taps everywhere all the time, also while things move, loses nothing but time.
TEST_F(FightTest, SurvivesHastyFingers)
{
    MeetTheLatecomer();
    UISetAndTimeCtrlPanel::Instance()->Owner()->SetActive(false); // or he ends up in another language
    // A fixed seed, so every run taps the same places in the same order.
    Random fingers(7);
    // Up to 600 taps, or fewer if the fight ends under them.
    for (int i = 0; i < 600 && BattleHelper::IsInBattle(); ++i) {
        // Spreads the random values over the whole window, whatever its size.
        const Vec2 place{static_cast<float>(fingers.Value()) * static_cast<float>(Window::Width()),
                         static_cast<float>(fingers.Value()) * static_cast<float>(Window::Height())};
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, place);
            // Waits one, two or three frames in turn, so that taps fall at different moments of
            // whatever moves.
            Frames(1 + i % 3);
        }
    }
    EXPECT_THAT(Errors(), testing::IsEmpty());
    // After all that tapping the fight must still be one that can be won in the ordinary way.
    Able(EExploreSkill::Combat, true);
    Tire(5);
    while (NextTurn())
        Strike();
    Read();
    ComeHome();
}

} // namespace
