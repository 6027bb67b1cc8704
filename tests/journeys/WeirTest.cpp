/*
 * Plays a small test story from the title to its end, and checks its content in a test of its own.
 * The fixture points the content folder elsewhere when it is constructed, before Start loads the
 * first scene and goes on to the hall. From there Make fills in the pages of a character, SetOut
 * chooses a story and who goes, and WalkTo, Do, Read and Answer carry the play from room to room.
 * PutAwayAndComeBack interrupts and reloads the game in between, and the lines after it look for
 * what has to survive.
 */
#include "core/worlds/HallWorld.h"
#include "engine/Application.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/files/Folders.h"
#include "engine/motion/Animator.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/SaveManager.h"
#include "tests/journeys/Fights.h"
#include "tools/templates/Check.h"
#include "ui_character/SkillElements.h"

#include <cstdlib>

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// A small story that only the tests know, in tests/weir/. It does what the shipped one never does.
class WeirTest : public Fights
{
protected:
    WeirTest() { setenv("HOLLOWMERE_CONTENT", (Folders::Content() + "/../tests/weir").c_str(), true); }
    ~WeirTest() override
    {
        // Closed first, so that the program still finds its story while it ends; the variable
        // belongs to the whole process and would otherwise reach the tests that follow.
        Close();
        unsetenv("HOLLOWMERE_CONTENT");
    }

    void Start()
    {
        Preferences::Set("IsCareTip", 1);
        Preferences::Set("ELanguageType", 1);
        Forget(Scene::Load("First"));
        EnterHall();
        Random::General() = Random(1); // the same dice each time
    }
    // Taps the first entry that contains the words. If none does, it reports a failure with what
    // the list holds and goes on, since ADD_FAILURE doesn't stop the test.
    void Pick(const std::string& list, const std::string& words)
    {
        for (auto& entry : std::vector(Find(list)->Children()))
            if (Says(*entry, words)) {
                TapThis(Ref<SceneObject>(entry), "/Button_Click");
                return Seconds(0.5f);
            }
        ADD_FAILURE() << words << " is not in " << ReadText(list);
    }
    // Somebody new, along all the pages.
    void Make(const std::string& profession)
    {
        const std::string page = "UICreateCharacterPanel/Anim_Content/";
        auto turn = [&](const std::string& from, const std::string& button) {
            Seconds(0.5f);
            Tap(page + from + "/Buttons/Image/" + button);
            Seconds(0.7f);
        };
        WaitFor("UICreateCharacterPanel/Anim_Content");
        Pick("Trans_Professions/Viewport/Content", profession);
        turn("Trans_CreateRole", "Button_Determine");
        // Siblings 0, 1 and 2 of a group can be tapped; later ones are passed over.
        for (auto& skill : Find(page + "Trans_AddSkills/BG/Trans_Groups")->AllInChildren<UISkillStripElement>()) {
            if (!skill->Owner()->IsActiveInTree() || skill->Owner()->SiblingIndex() > 2)
                continue; // out of sight
            TapThis(skill->Owner(), "/Button_Click");
            // Points go in until the button refuses, so the first skills get as much as they can
            // take and later ones may get none.
            while (Get<Button>("Button_AddPoint")->Interactable())
                Tap("ButtonChangePoints/Button_AddPoint");
        }
        turn("Trans_AddSkills", "Button_SkillDetermine");
        Tap("Luck/Image/Button_Luck");
        if (Sees(page + "Trans_Information/Right/UP/Message/Name")) { // which one keeps in the middle of a story
            Tap("Message/Name/Image");
            Type("Ada");
            Press(EKey::Enter);
        }
        if (Sees(page + "Trans_Information/Trans_Speciali/Button_Speciality")) // none in the middle of a story
            Tap("Trans_Speciali/Button_Speciality");
        turn("Trans_Information", "Button_Over");
        const std::string take = "Trans_WithButton/Trans_Root_ButtonElement/Viewport/Buttons/UIInfoButtonElement";
        // Walks over a copy of each pool, since taking a thing may change the list itself. The
        // break leaves only the inner loop, but the second pool then stops at its first check too,
        // as the button can be pressed by then.
        for (auto* pool : {"Trans_CommnItems", "Trans_CareerItems"})
            for (auto& thing : std::vector(Find(pool)->Children())) {
                if (Get<Button>("Buttons/Button_Complicate")->Interactable())
                    break;
                TapThis(Ref<SceneObject>(thing));
                Seconds(0.3f);
                if (Sees("UICommonInfoPanel/Anim_Content/Content/Trans_RightRange/" + take))
                    Tap(take + "/Button_Click");
            }
        Tap("Buttons/Button_Complicate");
        Seconds(2);
    }
    // From the timetable.
    void SetOut(const std::string& story, const std::string& who)
    {
        Tap("HallScene/Module_Button");
        WaitFor("UIChooseModulePanel/Anim_Content");
        // Turns one page at most, so the story has to be on the page shown or on the next one.
        if (ReadText("UIChooseModulePanel").find(story) == std::string::npos) {
            Tap("Trans_SwitchButtons/Right/Button_Right");
            Seconds(1);
        }
        Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
        WaitFor("UIModuleDetailsPanel/Anim_Content");
        Tap("StartButton/Button_New");
        WaitFor("UILibraryPanel/Anim_Content");
        Pick("ScrollView_Cards/Viewport/Rect_RolesContent", who);
        Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
        // Either panel may come or stay away, so neither is waited for: about once a second,
        // whatever is there is tapped away, until a hero exists or the 60 run out.
        Until(
            [&] {
                Seconds(1);
                for (auto* button :
                     {"UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y",                // his old saves may go
                      "UIGameStartTipPanel/CanvasGroup_Content/Trans_EnterTip/Button_Close"}) // the very first time
                    if (Sees(button))
                        Tap(button);
                return bool(Hero());
            },
            60);
    }
    // Sounds that go on until somebody ends them.
    int Loops()
    {
        // Only the effects group counts. With the wheel turning the result is 1, and it has to be
        // 0 once a reload has ended that sound.
        const auto sources = Scene::Find("AudioManager")->AllInChildren<AudioSource>();
        return static_cast<int>(std::ranges::count_if(
            sources, [](auto& each) { return each->Loop && each->IsPlaying() && each->Group == ESoundGroup::Effects; }));
    }
    // Empty when the menu is hidden, so that text left in a hidden panel doesn't pass for an
    // offer.
    std::string Offered() { return Sees("UIOptionOperationPanel/Anim_Content") ? ReadText("UIOptionOperationPanel") : ""; }
    // What there is to buy, after what is said.
    std::string LookAround()
    {
        WaitFor("UIMapShopPanel/Anim_Content");
        // What is said before the goods may take more than one tap, so it is tapped on until the
        // way out shows and the button for going on is gone.
        Until([&] {
            if (Sees("UIMapShopPanel/Anim_Content/Button_UpBtn"))
                Tap("UIMapShopPanel/Anim_Content/Button_UpBtn");
            return Sees("UIMapShopPanel/Anim_Content/Trans_Right/Button_Exit") &&
                   !Sees("UIMapShopPanel/Anim_Content/Button_UpBtn");
        });
        const std::string all = ReadText("UIMapShopPanel");
        Tap("UIMapShopPanel/Anim_Content/Trans_Right/Button_Exit");
        Until([&] { return Hero()->IsEnableControl(); });
        Seconds(1);
        return all;
    }
    // He turns to something else, and later goes on; if the program has ended meanwhile, from the title.
    void PutAwayAndComeBack(bool hasEnded = true)
    {
        // Nothing is saved by name here: the pause is announced, and the nearest save found
        // afterwards is what he comes back to. Key and story are copied before Close, because a
        // new start knows neither, and they are set again before loading. With false the program
        // keeps running and the save is loaded over the game.
        Application::Paused().Raise();
        const std::string key = HallWorld::Instance()->CurrentRoleKey;
        const int32_t story = HallWorld::Instance()->CurrentModuleId;
        if (hasEnded) {
            Close();
            Start();
            HallWorld::Instance()->CurrentModuleId = story;
            HallWorld::Instance()->CurrentRoleKey = key;
        }
        ASSERT_TRUE(Finish(SaveManager::Instance()->LoadData(SaveManager::Instance()->FindNearistSave(key))));
        Seconds(1);
    }
};

TEST_F(WeirTest, IsWrittenWell)
{
    EXPECT_THAT(CheckContent(), IsEmpty());
    Errors();
}

TEST_F(WeirTest, IsPlayedFromItsBeginningToItsEnd)
{
    Start();
    Tap("HallScene/Library_Button");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_CreateRole");
    Make("Reporter");
    WaitFor("UILibraryPanel/Anim_Content");
    Press(EKey::Escape);
    Seconds(0.5f);
    SetOut("The Weir House", "Ada");
    EXPECT_THAT(Read(), HasSubstr("its wheel is turning"));
    EXPECT_EQ(Loops(), 1);

    // --- The yard ---
    WalkTo(2.2f, 0.9f);
    Do("Talk");
    Read();
    Answer("Show her the key"); // which he hasn't got
    Until([&] { return Hero()->IsEnableControl(); });
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("nothing leads on")));

    WalkTo(-4, 1.1f);
    Do("Look closer");
    EXPECT_THAT(Read(), HasSubstr("Nobody has swept"));
    EXPECT_THAT(Offered(), HasSubstr("Rummage")) << "a script offers them again";
    WalkTo(-2.8f, 0.75f);
    EXPECT_EQ(Offered(), "") << "and he may walk away from it";

    WalkTo(-1.45f, 1.1f);
    Do("Turn its arm");
    // The arm's reply stands in the menu itself, so Offered is used and not Read, and a tap clears
    // it.
    EXPECT_THAT(Offered(), HasSubstr("rusted"));
    TapAnywhere();
    Seconds(1);
    Do("See where it points");
    Seconds(1);
    Pick("Trans_MapBtnContent", "Hob's stall");
    Tap("Tran_SelectPanel/Button_EnterBtn");
    EXPECT_THAT(LookAround(), Not(HasSubstr("left"))) << "it is shut";
    EXPECT_TRUE(BattleHelper::Record()->CurrentActiveRoom()->IsActive()) << "he stands where he set out";
    WalkTo(0.3f, 0.9f);
    Do("What do you sell?");
    EXPECT_THAT(LookAround(), HasSubstr("3 left")) << "this one is open";
    Do("Talk");
    Read();
    Answer("Good night");
    Until([&] { return Offered() != ""; });
    Do("Talk"); // at once, and then the game is put away
    PutAwayAndComeBack(false);
    EXPECT_TRUE(Knows("met_hob")) << "the first talk is kept";
    EXPECT_EQ(Loops(), 0) << "the wheel of the other time";

    WalkTo(-4, 1.1f);
    Do("Rummage");
    Read();
    WalkTo(2.2f, 0.9f);
    Do("Talk");
    Read();
    Answer("Show her the key");
    EXPECT_THAT(Read(), HasSubstr("I was going anyway"));
    EXPECT_TRUE(Knows("hob_alone")) << "written whenever anything is";
    Do("Let her go ahead");
    Seconds(1);
    auto art = BattleHelper::Record()->CurrentActiveRoom()->RoomArt;
    EXPECT_EQ(art->VirtualCam->Follow, Hero()->Model->Trans_Center) << "she walks off, and he stays";

    // --- The mill: the mat before its door gives, and that is all ---
    WalkTo(3.9f, 1.1f);
    Seconds(1);
    GoTo("the mill", "weir_mill");
    Read();
    EXPECT_EQ(BattleHelper::GetTarNpcModel("wren")->RoomKey, "weir_mill");
    EXPECT_THAT(Offered(), HasSubstr("the yard")) << "she doesn't stand in the door";
    WalkTo(-3, 1.1f);
    Do("Light the lamp");
    WalkTo(1, 1.1f);
    Able(EExploreSkill::Scout, true);
    Random::General().Answer({30});
    Do("Search");
    const std::string learnt = Read();
    EXPECT_THAT(learnt, AllOf(HasSubstr("turns like a page"), HasSubstr("Occult lore rises")));
    // Splitting gives one piece more than there are matches: with one clue and one rise both give
    // 2, and a rise told twice would give 3 against 2.
    EXPECT_EQ(Split(learnt, "Occult lore").size(), Split(learnt, "Clue found").size()) << "each is told once";
    WalkTo(-1.2f, 1.1f);
    Able(EExploreSkill::Stealth, true);
    Random::General().Answer({30});
    Do("Crouch behind the sacks");
    EXPECT_THAT(Read(), HasSubstr("You smell of bread"));

    PutAwayAndComeBack();
    // These three show what he did before the restart: his crouch, the lamp he lit and the opened
    // wall.
    EXPECT_EQ(Hero()->Model->Anim->State(), "Hide");
    EXPECT_TRUE(Find("Hook/Lamplight"));
    EXPECT_EQ(Get<Animator>("Wall/Stone")->State(), "Open");

    // --- The loft has one door ---
    WalkTo(4.7f, 1.1f);
    GoTo("the loft", "weir_loft");
    Read();
    WalkTo(-1.2f, 1.1f);
    Do("Wash the flour off your face");
    // The same pages in the middle of a story; Make skips the name and the speciality by itself
    // when they aren't shown.
    Make("Country doctor");
    EXPECT_EQ(Hero()->CurrentRecordData->Res, RoleModel::PathOf(BattleHelper::HeroData()->Res)) << "he looks so, too";
    WalkTo(1.4f, 1.1f);
    Do("Look closer");
    Read();
    Do("Follow the flour down");
    Until([&] { return RoomKey() == "weir_mill" && Hero()->IsEnableControl(); });
    Seconds(1);
    GoTo("the loft", "weir_loft");
    PutAwayAndComeBack();
    // Looked at only after the reload, so the camera has to be set from the save and can't be left
    // over.
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoom()->RoomArt->Cam->RendererIndex, 3) << "he has seen too much";
    WalkTo(2.6f, 0.6f);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("looks at your hands"));
    Answer("Strike first");
    Until([] { return BattleHelper::IsInBattle(); });
    ASSERT_TRUE(NextTurn());
    Beat();
    Until([&] { return Hero()->IsEnableControl(); }, 60);
    EXPECT_TRUE(Knows("eel_beaten"));
    // The same look at the same place led to the way down before; with the eel beaten it ends the
    // story.
    WalkTo(1.4f, 1.1f);
    Do("Look closer");
    Read();
    Until([&] { return Sees("UIModuleClearPanel/Anim_Content"); });
    Seconds(4);
    EXPECT_THAT(ReadText("UIModuleClearPanel"), HasSubstr("The wheel stands still"));
    Tap("Button_ContinueButton");
    Seconds(1);
    Tap("Buttons/Button_BackToTitle");
    WaitFor("UIHallPanel/Anim_Content");

    // Whoever is back from one story may go on to the next.
    SetOut("The Lamp at Low Street", "Ada");
    EXPECT_THAT(Read(), HasSubstr("Nobody has come to meet you"));
}

} // namespace
