/*
 * Plays the shore's rooms through the real interface and compares what a player would read with
 * the records behind it. Arrive comes first, since it loads the scene, puts him into a room and
 * seeds the dice; WalkTo then brings him before something, Do chooses its row, and Read taps
 * through what follows and returns the text. Read stops at a question or when he can move again,
 * and an Answer or the next walk relies on that. What has to outlast a talk is compared through
 * Knows, which looks up a world record by its key.
 */
#include "tests/journeys/Shore.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "story/UINarratorPanel.h"
#include "tags/TagsConfig.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_explore/talk/UIMapEventPanel.h"

using testing::AllOf;
using testing::HasSubstr;

// The first evening.
class ShoreTest : public Shore
{
};

TEST_F(ShoreTest, FindsWhatIsWrongWithTheOil)
{
    Arrive("jetty");
    WalkTo(4.9f, 1.0f);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("You'll be from the county."));
    Answer("Sign for the three cans");
    EXPECT_THAT(Read(), HasSubstr("reads your name back"));
    EXPECT_TRUE(Knows("signed_cans"));
    // He answers more than one question.
    Answer("Ask about the oil");
    EXPECT_THAT(Read(), HasSubstr("There are still three."));
    Answer("Ask about the crossing");
    EXPECT_THAT(Read(), HasSubstr("You'd hear supper."));
    Answer("What does your grandfather say to you?");
    EXPECT_THAT(Read(), HasSubstr("Since April"));
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), testing::Not(HasSubstr("the crossing")));
    Answer("Leave him to his work");
    Read();
    // Read also gives up after 1200 rounds of a tenth of a second, so its return alone doesn't
    // prove that the talk has ended.
    EXPECT_TRUE(Hero()->IsEnableControl());

    // Lost, and each check only once; the other one is won.
    WalkTo(3.7f, 1.0f);
    // Without any skill the loss doesn't hang on the roll, and the record has to stay unwritten
    // until the second check is won.
    Able(EExploreSkill::Scout, false);
    Do("Searching");
    EXPECT_THAT(Read(), HasSubstr("as cans do"));
    EXPECT_FALSE(Knows("oil_watered"));
    Able(EExploreSkill::ScienceTechnology, true);
    Do("Science"); // the menu has come back
    EXPECT_THAT(Read(), AllOf(HasSubstr("hush"), HasSubstr("Clue found: Watered oil")));
    EXPECT_TRUE(Knows("oil_watered"));

    // It stands in his notebook from now on.
    Tap("Anim_ButtonMenu/BG/Button_OpenMenu");
    Seconds(0.5f);
    Tap("Anim_ButtonMenu/BG/Button_ClueDetailInfo");
    Seconds(1);
    EXPECT_THAT(ReadText("UIClueInfoPanel"), AllOf(HasSubstr("one of them is half lake"), HasSubstr("Leads to: Crewe's")));
    Tap("Anim_ButtonMenu/BG/Button_CloseMenu");
    Seconds(0.5f);

    WalkTo(-7.9f, 0.8f);
    Do("Low Street");
    // The key may change while the loading panel still covers the street, so both are waited for,
    // as GoTo does.
    Until([&] { return RoomKey() == "street" && !UILoadingPanel::Instance()->IsOpen; });
    Until([&] { return Hero()->IsEnableControl(); }, 5); // the first arrival is written down
    Seconds(0.5f);
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), HasSubstr("the jetty")) << "the way back";
}

TEST_F(ShoreTest, NightFallsAndSomebodyWalksTheStreet)
{
    Arrive("house");
    WalkTo(1.1f, 1.1f);
    Do("lodgers' book");
    EXPECT_THAT(Read(), HasSubstr("Very comfortable."));
    Answer("Sign");
    EXPECT_THAT(Read(), HasSubstr("It is a dash."));
    EXPECT_TRUE(Knows("signed_book"));
    WalkTo(3.9f, 1.1f);
    Do("Sleep");
    EXPECT_THAT(Read(), AllOf(HasSubstr("has been warmed"), HasSubstr("whether it is late")));
    EXPECT_TRUE(Knows("shore_night"));

    // The cellar is locked: it costs strength to try, and then it opens.
    Able(EExploreSkill::SleightOfHand, true);
    WalkTo(5.5f, 1.1f);
    // The strength is taken away and kept in one step, to try the lock without any. If he had 5,
    // power holds 5 and he has 0; once it is put back below, the try that opens the door must
    // leave 4.
    const float power = std::exchange(BattleHelper::HeroData()->StagePower, 0);
    Do("Pick the lock");
    EXPECT_TRUE(Sees("UIMsgConfirmPanel/Anim_Content"));
    // The message has to hold him in place: the key is down for half a second, and even the
    // smallest step would break the exact comparison.
    const Vec3 door = Hero()->Trans()->Position();
    Input::PutKey(EKey::Left, true);
    Seconds(0.5f);
    Input::PutKey(EKey::Left, false);
    EXPECT_EQ(Hero()->Trans()->Position(), door) << "he is too tired";
    TapAnywhere();
    Seconds(0.5f);
    BattleHelper::HeroData()->StagePower = power;
    Do("Pick the lock");
    Read();
    EXPECT_EQ(BattleHelper::HeroData()->StagePower, power - 1);
    Do("the cellar");
    Until([&] { return RoomKey() == "cellar" && !UILoadingPanel::Instance()->IsOpen; });

    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("street"), {-8, 0.4f, 0}, false));
    EXPECT_THAT(Read(), HasSubstr("He goes from door to door"));
    auto guest = BattleHelper::GetTarNpcModel("latecomer");
    ASSERT_TRUE(guest && guest->Owner()->IsActiveInTree());
    const Vec3 place = guest->Trans()->Position();
    Seconds(2);
    EXPECT_NE(guest->Trans()->Position(), place) << "he is on his round";

    // He can be answered, and stands waiting for it.
    Until([&] { return Sees("UIOptionOperationPanel/Anim_Content"); }, 60);
    Seconds(1);
    Do("Answer him");
    EXPECT_THAT(Read(), HasSubstr("Is it late?"));
    Answer("Supper is nearly ready");
    EXPECT_THAT(Read(), HasSubstr("is a place laid?"));
    Answer("At number nine");
    EXPECT_THAT(Read(), HasSubstr("Who is still out?"));
    Answer("Only you");
    EXPECT_THAT(Read(), HasSubstr("once for each answer"));
    EXPECT_FALSE(guest->Owner()->IsActiveInTree());
    EXPECT_TRUE(Hero()->IsEnableControl());
}

TEST_F(ShoreTest, TheWindowLeadsOutByDayToo)
{
    Arrive("house");
    Able(EExploreSkill::Motion, true);
    WalkTo(-4.8f, 1.1f);
    // Arrive has seeded the dice with 1. The new seed comes after the walk and right before the
    // attempt, so that nothing drawn on the way shifts this roll.
    Random::General() = Random(3);
    Do("Climb out of the window");
    EXPECT_THAT(Read(), HasSubstr("behind the net rack"));
    EXPECT_EQ(RoomKey(), "street");
}

// However briefly he looked into them.
TEST_F(ShoreTest, AfterHisPapersHeCanDoWhatHeCouldBefore)
{
    // Remembers the whole text of the menu, opens and closes the papers, and wants the same text
    // back, so a missing, added or reordered row would show. While the papers are open the menu
    // has to be hidden. With 0 seconds there is no pause after the opening, so the close meets
    // papers that have hardly begun to unfold.
    auto lookIntoPapers = [this](float seconds) {
        const std::string offered = ReadText("UIOptionOperationPanel/Anim_Content");
        Tap("Anim_ButtonMenu/BG/Button_OpenMenu");
        Seconds(seconds);
        EXPECT_FALSE(Sees("UIOptionOperationPanel/Anim_Content"));
        Tap("Anim_ButtonMenu/BG/Button_CloseMenu");
        Seconds(1);
        EXPECT_EQ(ReadText("UIOptionOperationPanel/Anim_Content"), offered);
    };
    Arrive("jetty");
    for (float x : {4.9f, 3.7f, -7.9f}) { // somebody, something and a door
        WalkTo(x, 1.0f);
        lookIntoPapers(1);
        lookIntoPapers(0);
    }
    // What he stands at is gone when he has left it.
    Tap("Anim_ButtonMenu/BG/Button_OpenMenu");
    Tap("Anim_ButtonMenu/BG/Button_CloseMenu");
    // He leaves straight after the close, without the second that lookIntoPapers waits, so the
    // offer mustn't come back late for a place where he no longer stands.
    WalkTo(-4, 0.2f);
    EXPECT_FALSE(Sees("UIOptionOperationPanel/Anim_Content"));

    // Somebody who asks from afar still does.
    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("house"), {3.1f, 1.1f, 0}, false));
    WalkTo(3.2f, 1.1f);
    Do("Write up your notes");
    EXPECT_FALSE(Sees("UIOptionOperationPanel/Anim_Content")) << "not over the notes";
    Read();
    Do("Sleep");
    Read();
    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("street"), {-8, 0.4f, 0}, false));
    Read();
    Until([&] { return Sees("UIOptionOperationPanel/Anim_Content"); }, 60);
    Seconds(1);
    lookIntoPapers(1);
    Do("Answer him");
    EXPECT_THAT(Read(), HasSubstr("Is it late?"));
}

TEST_F(ShoreTest, WhatHeStandsAtIsOfferedAgainAfterWhatBeganByItself)
{
    Arrive("house");
    WalkTo(3.1f, 1.1f);
    // The narration starts without a row being chosen and is left running; Read taps it away. He
    // hasn't moved, so the offer has to return without a new approach.
    Forget(UINarratorPanel::Instance()->Open("Somebody knocks.", nullptr, ESpeakerRole::None));
    EXPECT_THAT(Read(), HasSubstr("knocks"));
    EXPECT_TRUE(Sees("UIOptionOperationPanel/Anim_Content"));
}

// Wherever he is on his round, and whoever is nearer to the wall.
TEST_F(ShoreTest, TheLatecomerStandsBeforeWhomHeTalksWith)
{
    auto guest = FindTheLatecomer();
    ASSERT_TRUE(guest && guest->Owner()->IsActiveInTree());
    // Each pair is where the hero and the guest stand when the talk begins: 1.5 apart either way
    // round, one above the other, 1.4 apart either way round, and only 0.3 apart. All must end
    // about 0.9 apart on one line, so they have to close up in some cases and draw apart in
    // others.
    for (auto& [hero, other] : std::initializer_list<std::pair<Vec3, Vec3>>{{{-9.3f, 0.8f, 0}, {-7.8f, 0.5f, 0}},
                                                                            {{-7.8f, 0.5f, 0}, {-9.3f, 0.8f, 0}},
                                                                            {{-2, 0.3f, 0}, {-2, 1.2f, 0}},
                                                                            {{3.4f, 0.7f, 0}, {2, 0.7f, 0}},
                                                                            {{2, 0.7f, 0}, {3.4f, 0.7f, 0}},
                                                                            {{-4, 0.5f, 0}, {-3.7f, 0.5f, 0}}}) {
        Hero()->Trans()->SetPosition(hero);
        guest->Trans()->SetPosition(other);
        Forget(guest->LinkData->ModelData->NpcTags->ActiveTagRun(EMapTag::TouchTrigger, guest, -1, ""));
        Frames();
        EXPECT_FALSE(Hero()->IsEnableControl()) << "he can't walk off meanwhile, nor be attacked";
        EXPECT_THAT(Read(), HasSubstr("Is it late?"));
        const Vec3 here = Hero()->Trans()->Position(), there = guest->Trans()->Position();
        SCOPED_TRACE(testing::Message() << here.X << " " << here.Y << " and " << there.X << " " << there.Y);
        EXPECT_NEAR(std::abs(here.X - there.X), 0.9f, 0.1f);
        EXPECT_NEAR(here.Y, there.Y, 0.1f);
        // They have to face each other: with the hero at 2 and the guest at 2.9, he looks right
        // and the guest left.
        EXPECT_EQ(Hero()->Dir, here.X < there.X ? ERoleDir::Right : ERoleDir::Left);
        EXPECT_EQ(guest->Dir, here.X < there.X ? ERoleDir::Left : ERoleDir::Right);
        // Read stops at the question with the talk still open, so it is closed here before the
        // next pair is set down.
        Finish(UIMapEventPanel::Instance()->Close());
        Seconds(1);
    }
}

TEST_F(ShoreTest, FindsHisDoorWhenTheLatecomerHasLeft)
{
    auto guest = FindTheLatecomer();
    // The guest is far off at 3 while the hero walks to -5, and is then set down at -7.2, which
    // leaves 1.6 between them once the hero has walked to -5.6.
    guest->Trans()->SetPosition({3, 0.8f, 0});
    WalkTo(-5, 0.8f);
    guest->Trans()->SetPosition({-7.2f, 0.8f, 0});
    Seconds(0.6f);
    WalkTo(-5.6f, 0.8f);
    Do("Answer him");
    for (auto* answer : {"Not at all", "Not by me", "Only you"}) {
        Read();
        Answer(answer);
    }
    Read();
    ASSERT_FALSE(guest->Owner()->IsActiveInTree());
    Seconds(1);
    // He hasn't walked since the talk, so the door has to be offered where the talk left him, now
    // that the guest is gone.
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), HasSubstr("Go to number nine"));
}

TEST_F(ShoreTest, FindsTheChapelAsItWasAfterALoad)
{
    Arrive("chapel");
    Able(EExploreSkill::Read, true);
    WalkTo(0.12f, 1.1f);
    Random::General().Answer({30});
    Do("Read closely");
    EXPECT_THAT(Read(), HasSubstr("You take the book along."));
    // The save is loaded over the running game, so the register and the pose have to come from
    // what was written and not from the scene he left.
    ASSERT_TRUE(Finish(SaveManager::Instance()->AutoSave()));
    auto role = HallWorld::Instance()->GetCurrentRole();
    ASSERT_TRUE(Finish(SaveManager::Instance()->LoadData(role->SaveRecord->AutoSave)));
    Seconds(2);
    EXPECT_TRUE(Find("Register/Empty")->IsActiveInTree());
    EXPECT_EQ(BattleHelper::GetTarNpcModel("pim")->Model->SpriteAnim->CurrentPlayAnimKey, "sit");
}

TEST_F(ShoreTest, DiesAndComesHomeAfterASleep)
{
    Arrive("house");
    WalkTo(3.1f, 1.1f);
    Do("Sleep");
    Read(); // the story is written down when he has read what woke him
    // A copy, because Close ends the world it is read from; after the restart it tells whose save
    // to load.
    const std::string key = HallWorld::Instance()->CurrentRoleKey;
    Close();

    Preferences::Set("IsCareTip", 1);
    Forget(Scene::Load("First"));
    Until([&] { return Sees("UILoginPanel/Anim_Content"); }, 60);
    HallWorld::Instance()->CurrentModuleId = 1;
    HallWorld::Instance()->CurrentRoleKey = key;
    auto save = SaveManager::Instance()->FindNearistSave(key);
    ASSERT_TRUE(save);
    ASSERT_TRUE(Finish(SaveManager::Instance()->LoadData(save)));
    Seconds(2);
    EXPECT_EQ(RoomKey(), "house");
    EXPECT_TRUE(Knows("shore_night") && Hero()->IsEnableControl());
    WalkTo(-5.5f, 1.1f);
    Do("Low Street");
    Until([&] { return RoomKey() == "street" && !UILoadingPanel::Instance()->IsOpen; });
    Read();
    EXPECT_TRUE(BattleHelper::GetTarNpcModel("latecomer")->Owner()->IsActiveInTree()) << "it is still night";

    BattleHelper::HeroData()->SetLifeState(ELifeState::Death);
    EXPECT_THAT(Read(), HasSubstr("what time it is"));
    Answer("Thank them");
    Until([&] { return Sees("UIHallPanel/Anim_Content"); }, 60);
    EXPECT_FALSE(GameWorld::HasInstance());
}

TEST_F(ShoreTest, EndsWithAnAccountAndBeginsAgain)
{
    Arrive("house");
    // These records replace playing the evening, and have to be written before he sleeps: with
    // them the bed asks about the boat, without them it brings the night, as in the tests above.
    for (auto* known : {"shore_night", "latecomer_came", "signed_book"})
        RecordHelper::SaveRecord(known, ERecordType::World, nullptr);
    WalkTo(3.1f, 1.1f);
    Do("Sleep");
    EXPECT_THAT(Read(), HasSubstr("the boat goes in the morning"));
    Answer("Sleep until the boat goes");
    EXPECT_THAT(Read(), HasSubstr("Lamp found in working order"));
    Seconds(2);
    EXPECT_THAT(ReadText("UIModuleClearPanel"), AllOf(HasSubstr("In working order"), HasSubstr("Somebody asked for you")));
    Tap("Button_ContinueButton");
    Tap("Buttons/Button_BackToTitle");
    Until([&] { return Sees("UIHallPanel/Anim_Content"); }, 60);
    EXPECT_THAT(HallWorld::Instance()->GetCurrentRole()->Experience, testing::ElementsAre(1));

    // The next one begins at the beginning.
    Launcher::CloseAllUI();
    Finish(GameWorld::Instance()->Install());
    EXPECT_THAT(Read(), AllOf(HasSubstr("Then somebody did the sum"), HasSubstr("One of them is smoking"),
                              HasSubstr("Nobody has come to meet you")));
    EXPECT_EQ(RoomKey(), "jetty");
    EXPECT_TRUE(Hero()->IsEnableControl());
}
