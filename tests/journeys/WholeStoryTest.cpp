/*
 * Plays a story from the hall to its closing panel, mostly through taps, walks, answers and the
 * text on the screen, and then begins it a second time. The fixture knows the two ways in, a new
 * story and a saved one, and the single test leads the hero from room to room. The steps build on
 * one another: the clue from the first room is looked for in the account, and met_tamsin must
 * outlast a death but not a new beginning. A step that is moved or left out can therefore fail a
 * check much further down.
 */
#include "core/worlds/GameWorld.h"
#include "engine/motion/Timeline.h"
#include "engine/task/Time.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleRoom.h"
#include "story/TimeLineControl.h"
#include "story/UIModuleClearPanel.h"
#include "tests/journeys/Shore.h"
#include "ui/messages/UILoadingPanel.h"

using testing::AllOf;
using testing::HasSubstr;

// One evening with the game: from the timetable to the account, and from there to the next beginning.
class WholeStoryTest : public Shore
{
protected:
    // The timetable has one line; Nell comes first in the book.
    void ChooseStory(const std::string& button)
    {
        Tap("HallScene/Module_Button");
        WaitFor("UIChooseModulePanel/Anim_Content");
        Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
        WaitFor("UIModuleDetailsPanel/Anim_Content");
        Tap("StartButton/" + button);
        WaitFor("UILibraryPanel/Anim_Content");
        // Nothing is waited for after this tap, because what follows depends on the button: the
        // caller has to wait for it.
        Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    }
    void Begin()
    {
        ChooseStory("Button_New");
        const std::string advice = "UIGameStartTipPanel/CanvasGroup_Content", story = "UIStoryTimePanel/Anim_Content",
                          question = "UIMsgConfirmPanel/Anim_Content";
        // All three are accepted, since neither the question nor the advice has to come; a wait
        // for one of them alone would use up its sixty seconds when it stays away.
        Until([&] { return Sees(question) || Sees(advice) || Sees(story); }, 60);
        Seconds(1);
        if (Sees(question)) // what was saved will be gone
            Tap(question + "/Trans_Content/Button_Y");
        Until([&] { return Sees(advice) || Sees(story); }, 60);
        Seconds(1);
        if (Sees(advice)) // only the very first time
            Tap(advice + "/Trans_EnterTip/Button_Close");
        Until([&] { return Sees(story); }, 60);
        // Seeded after the menus, so that whatever they have drawn doesn't shift the numbers the
        // story gets.
        Random::General() = Random(1);
    }
    void Continue()
    {
        ChooseStory("Button_Continue");
        WaitFor("UISavePanel/Anim_Content");
        Tap("Trans_Content/Save/Trans_Info/Button_Click");
        Tap("UISavePanel/Anim_Content/Trans_Buttons/Action/Button_Click");
        // The hero may be there while the loading panel still covers him, so both are asked for.
        Until([&] { return Hero() && !Sees("UILoadingPanel/Anim_Content"); }, 60);
        Seconds(1);
    }
    // How far the room's scene gets in one second of the player's.
    float Pace()
    {
        // Taken once, before the second is waited for, so both readings come from the same scene:
        // the difference is about 1 at normal speed and 3 once it is sped up.
        auto scene = BattleHelper::Record()->CurrentActiveRoom()->RoomArt->TimeLine->Owner()->Get<TimelineDirector>();
        const float before = scene->Seconds();
        Seconds(1);
        return scene->Seconds() - before;
    }
};

TEST_F(WholeStoryTest, IsPlayedFromTheTimetableToTheAccountAndAgain)
{
    Preferences::Set("IsCareTip", 1);
    Preferences::Set("ELanguageType", 1);
    Forget(Scene::Load("First"));
    EnterHall();
    Begin();
    EXPECT_THAT(Read(), AllOf(HasSubstr("Then somebody did the sum"), HasSubstr("Nobody has come to meet you")));
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), HasSubstr("Talk")) << "he still stands beside Reuben";

    WalkTo(4.9f, 1.0f);
    Do("Talk");
    Read();
    Answer("Later");
    Read();
    Answer("Ask about the oil");
    EXPECT_THAT(Read(), HasSubstr("There are still three."));
    Answer("Leave him to his work");
    Read();
    WalkTo(3.7f, 1.0f);
    Able(EExploreSkill::ScienceTechnology, true);
    Do("Science");
    EXPECT_THAT(Read(), HasSubstr("Clue found: Watered oil"));
    Able(EExploreSkill::Psychology, true);
    WalkTo(4.9f, 1.0f);
    Do("Talk");
    Read();
    Answer("Sign for two");
    EXPECT_THAT(Read(), HasSubstr("one of lake"));
    Answer("the third can");
    Read();
    Answer("Who waters it?");
    EXPECT_THAT(Read(), HasSubstr("That one's honest"));
    WalkTo(-7.9f, 0.8f);
    GoTo("Low Street", "street");
    WalkTo(-5.65f, 1.2f);
    GoTo("number nine", "house");

    // Able gets false here, unlike at the other calls, and what the drawer holds is expected all
    // the same.
    Able(EExploreSkill::SleightOfHand, false);
    WalkTo(1.1f, 1.2f);
    Do("Pick the lock");
    EXPECT_THAT(Read(), HasSubstr("The drawer holds"));
    WalkTo(3.1f, 1.1f);
    Do("Sleep");
    EXPECT_THAT(Read(), HasSubstr("whether it is late"));

    // A scene plays by itself, and as fast as he likes.
    WalkTo(-5.5f, 1.1f);
    GoTo("Low Street", "street");
    Until([&] { return Sees("UISetAndTimeCtrlPanel/Anim_Content/Button_SpeedUp"); });
    Seconds(1);
    EXPECT_NEAR(Pace(), 1, 0.1f);
    Tap("UISetAndTimeCtrlPanel/Anim_Content/Button_SpeedUp");
    EXPECT_NEAR(Pace(), 3, 0.2f);
    EXPECT_THAT(Read(), HasSubstr("He goes from door to door"));
    // The speed belongs to the scene: once it has been read to its end, time runs as before.
    EXPECT_EQ(Time::Scale(), 1);

    // Whoever stands behind the nets isn't seen.
    Able(EExploreSkill::Stealth, true);
    Do("Stand behind the nets");
    EXPECT_THAT(Read(), HasSubstr("Good evening"));
    auto guest = BattleHelper::GetTarNpcModel("latecomer");
    Until([&] { return guest->Trans()->Position().X < -7; }, 60);
    WalkTo(1.65f, 1.2f);
    GoTo("the gatehouse", "gatehouse");
    WalkTo(-0.6f, 1.0f);
    Do("Talk");
    Read();
    Answer("What does it light?");
    Read();
    Answer("Drink your tea");
    Read();
    Answer("Don't breathe");
    EXPECT_THAT(Read(), HasSubstr("honest oil"));

    // Death doesn't wait until a lamp has been thought about. What he had done before is written down.
    WalkTo(0.62f, 1.25f);
    Do("See to the lamp");
    EXPECT_THAT(Read(), HasSubstr("wo fingers of oil"));
    // Set on the hero's data directly, while the lamp's question is still unanswered, so that
    // death comes at a known moment.
    BattleHelper::HeroData()->SetLifeState(ELifeState::Death);
    EXPECT_THAT(Read(), HasSubstr("what time it is"));
    Answer("Thank them");
    WaitFor("UIHallPanel/Anim_Content");
    Continue();
    EXPECT_EQ(RoomKey(), "gatehouse");
    // Control shows that neither the death nor the open question came back with the save; the flag
    // shows that his talk in the gatehouse did.
    EXPECT_TRUE(Hero()->IsEnableControl() && Knows("met_tamsin"));

    WalkTo(0.62f, 1.25f);
    Do("See to the lamp");
    Read();
    Answer("Fill it");
    Read();
    Answer("write the letter");
    Read();
    Answer("It lights supper");
    Read();
    // HasInstance is asked first, so that the wait itself doesn't call for the panel before the
    // story has brought it.
    Until([] { return UIModuleClearPanel::HasInstance() && UIModuleClearPanel::Instance()->IsOpen; });
    Seconds(4);
    EXPECT_THAT(ReadText("UIModuleClearPanel"), AllOf(HasSubstr("The lamp is lit"), HasSubstr("forty gallons")));
    Tap("Button_ContinueButton");
    Seconds(1);
    EXPECT_THAT(ReadText("UIModuleClearPanel"), HasSubstr("Watered oil"));
    Tap("Buttons/Button_BackToTitle");
    WaitFor("UIHallPanel/Anim_Content");

    Begin();
    EXPECT_THAT(Read(), HasSubstr("Then somebody did the sum"));
    EXPECT_EQ(RoomKey(), "jetty");
    // The flag was there after Continue, so its absence shows that a new story doesn't inherit
    // what the last one knew.
    EXPECT_TRUE(Hero()->IsEnableControl() && !Knows("met_tamsin"));
}
