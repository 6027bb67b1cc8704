/*
 * Tells stories on the full-screen panels and checks how they are read, interrupted and ended. A
 * narrator, a paged passage, a first person view and the closing account are opened by script
 * steps or directly, and the tests then move them on with taps and waits. A telling is a task that
 * ends when the player has read it, when another telling cuts it short or when the story itself is
 * left, and in each case the hero must get his control back. The panels are shared between
 * tellings, so many checks look for remains of the one before.
 */
#include "core/objects/PoolResManager.h"
#include "core/worlds/Launcher.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "events/places/SwitchDeathRoomOption.h"
#include "model/records/GameAchievement.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "story/UIModuleClearPanel.h"
#include "story/UINarratorPanel.h"
#include "story/UIStoryTimePanel.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

// A story that is told, page by page and line by line, and what remains of it in the end.
class StoryScreensTest : public Script
{
protected:
    // Creates the root before the panels, and the audio manager because the tests also ask whether
    // a voice is still playing. The option menu and the first person view are left to the tests
    // that use them.
    StoryScreensTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(PoolResManager::CreateInstance());
        Finish(AudioManager::CreateInstance());
        Finish(UIScreenTipPanel::CreateInstance());
        Finish(UINarratorPanel::CreateInstance());
        Finish(UIStoryTimePanel::CreateInstance());
        Finish(UIModuleClearPanel::CreateInstance());
        Finish(UILoadingPanel::CreateInstance());
        Finish(UISavePanel::CreateInstance());
        Finish(UIDetailedTipPanel::CreateInstance());
    }
    // Once, anywhere.
    void TapScreen()
    {
        Input::PutTouch(1, Touch::Began, {640, 600});
        Frames(2);
        Input::PutTouch(1, Touch::Ended, {640, 600});
        Frames(2);
    }
    // Paths start below the object that holds the views. An object that doesn't exist is as unseen
    // as one that is switched off, so this can also be asked after panels or worlds have been
    // taken down.
    bool IsSeen(const std::string& path)
    {
        auto object = Scene::Find("UIRoot/Canvas/Views/" + path);
        return object && object->IsActiveInTree();
    }
    // Hands back the running task instead of waiting for it, so that a test can tap, interrupt the
    // step, and ask when it was done.
    Task<> Start(const std::string& step) { return Read<BaseOption>(step)->Enter(Node("well"), true); }
};

// Two pages: the first has two lines, the first of them with a picture and three seconds to
// itself, and the second page has one. The word "after" marks the moment when the passage is over.
const std::string Passage = R"({"$type": "ShowStoryTimePanelOption", "Options": [#after], "MutiDescList": [
    {"Infos": [{"Desc": "The water came.", "Duartion": 3, "CG": {"Type": "LeftToRight", "Tex": "UI/Shared/Panel"}}, {"Desc": "Nobody got up."}]},
    {"Infos": [{"Desc": "Fifty-five years."}]}]})";

} // namespace

// One narrator serves several tellers in the order they came. A text is read in groups of two
// lines, so three lines make two groups, and the hero can't be moved until the last teller has
// been heard.
TEST_F(StoryScreensTest, ANarratorIsReadGroupByGroup)
{
    auto panel = UINarratorPanel::Instance();
    auto told = panel->Open("One.\nTwo.\nThree.", nullptr, ESpeakerRole::None);
    EXPECT_THAT(panel->GroupArr, ElementsAre("One.\nTwo.", "Three."));
    EXPECT_FALSE(BattleHelper::MapHero()->IsEnableControl());
    // Two more arrive while the first is being read, one by a step and one by a direct call. Both
    // have to line up in the same queue.
    auto next = Start(R"({"$type": "ShowNarratorOption", "DesKey": "Four."})"),
         last = panel->Open("Five.", nullptr, ESpeakerRole::None);
    Seconds(0.1f);
    auto text = Get<Text>("Text_NarrText/Text_NarrText_Base");
    // After a tenth of a second only the first few letters have been written.
    EXPECT_LT(text->VisibleCharacters, 5u);
    Tap("Content/Button_BreakBtn");
    Seconds(0.5f);
    // The button shows the rest at once. The whole text has fewer than twenty characters, so a
    // count above 100 means that the limit is lifted, not that so many letters are there.
    EXPECT_GT(text->VisibleCharacters, 100u);
    EXPECT_EQ(ReadText("Trans_Contiue/Text_Contiue"), "轻触继续");
    Tap("UINarratorPanel/Anim_Content/Image_CloseBtn");
    Seconds(2);
    // The second group is added below the first and doesn't replace it. The telling isn't done
    // yet, since this group has still to be tapped away.
    EXPECT_EQ(text->Content(), "One.\nTwo.\nThree.");
    EXPECT_FALSE(told.IsDone());
    for (auto* others : {"Four.", "Five."}) {
        auto words = Find("UINarratorPanel/Anim_Content/Content/ScrollView_Content/Viewport/Rect_Vertical")->Rect();
        words->SetAnchoredPosition({0, 500}); // as a long tale leaves them
        Tap("UINarratorPanel/Anim_Content/Image_CloseBtn");
        EXPECT_TRUE(told.IsDone());
        Frames(2);
        // The next text has to begin at the top, wherever the reader had scrolled the one before.
        EXPECT_NEAR(words->AnchoredPosition().Y, 0, 0.1f);
        Seconds(2);
        EXPECT_EQ(text->Content(), others);
    }
    Tap("UINarratorPanel/Anim_Content/Image_CloseBtn");
    EXPECT_TRUE(next.IsDone() && last.IsDone() && !panel->IsOpen && BattleHelper::MapHero()->IsEnableControl());
}

// Tellers who wait in line must not push into a script that has just gone on to a question. They
// get their turn once it is answered, and leaving the story ends them all, even one who was never
// heard.
TEST_F(StoryScreensTest, WhoTellsNextLeavesAQuestionOpen)
{
    Finish(UIOptionOperationPanel::CreateInstance());
    auto panel = UINarratorPanel::Instance();
    auto menu = UIOptionOperationPanel::Instance();
    auto asked = Start(R"({"$type": "ListOption", "Opts": [{"$type": "ShowNarratorOption", "DesKey": "One."},
                          {"$type": "ShowSelectPanelOption", "Options": [{"Description": "Two?", "Funcs": [#answered]}]}]})");
    auto next = panel->Open("Three.", nullptr, ESpeakerRole::None),
         last = panel->Open("Four.", nullptr, ESpeakerRole::None);
    Seconds(2);
    Tap("UINarratorPanel/Anim_Content/Image_CloseBtn");
    Seconds(1);
    // The tap ended "One." and the menu is open. "Three." must hold back, although the narrator is
    // free. The next line reads the menu's data, so the test stops here if nothing was asked.
    ASSERT_TRUE(menu->IsAsked() && !panel->IsOpen);
    menu->SetActionData(menu->Data->Options[0]);
    Finish(std::move(asked));
    EXPECT_THAT(Words(), ElementsAre("answered"));
    Seconds(1);
    EXPECT_TRUE(panel->IsOpen);
    Launcher::CloseAllUI();
    Frames(3);
    EXPECT_TRUE(last.IsDone() && !panel->IsOpen) << "it was told in another story";
}

// Lines gather on a page one by one, and a new page starts empty. The options of the passage run
// only after its last page has been left.
TEST_F(StoryScreensTest, APassageIsToldPageByPage)
{
    auto told = Start(Passage);
    // The first line has three seconds to itself, so the second is missing now and there two
    // seconds later.
    Seconds(3);
    EXPECT_THAT(ReadText("CanvasGroup_DescContent"), AllOf(HasSubstr("The water came."), Not(HasSubstr("Nobody"))));
    Seconds(2);
    EXPECT_THAT(ReadText("CanvasGroup_DescContent"), HasSubstr("Nobody got up."));
    // The first tap only completes the page. Turning it takes the button.
    TapScreen(); // who can't wait
    Seconds(0.2f);
    Tap("Button/Button_ContinueButton");
    Seconds(1.5f);
    EXPECT_THAT(ReadText("CanvasGroup_DescContent"), AllOf(HasSubstr("Fifty-five"), Not(HasSubstr("water"))));
    TapScreen();
    EXPECT_THAT(Words(), IsEmpty());
    Tap("Button/Button_ContinueButton");
    Finish(std::move(told));
    EXPECT_THAT(Words(), ElementsAre("after"));
    Seconds(2);
    EXPECT_FALSE(UIStoryTimePanel::Instance()->IsOpen || IsSeen("UIStoryTimePanel/Anim_Content"));
}

// When a passage starts behind the loading curtain, its dark must be full from the beginning. If
// it faded in, the scene would show for a moment as the curtain opens.
TEST_F(StoryScreensTest, APassageBeginsInTheDarkOfTheCurtain)
{
    Finish(UILoadingPanel::Instance()->OpenLoading());
    auto told = Start(Passage);
    Frames();
    EXPECT_EQ(Get<Image>("UIStoryTimePanel/Anim_Content/Image_Dark")->Alpha(), 1);
}

// A second passage takes the panel from the first. The first one ends at once and still runs its
// options, so that a script waiting for it can go on, and none of its text may remain on the page.
TEST_F(StoryScreensTest, OneScriptCutsAnotherShort)
{
    auto first = Start(Passage);
    Seconds(2);
    auto second = Start(R"({"$type": "ShowStoryTimePanelOption", "MutiDescList": [{"Infos": [{"Desc": "Listen."}]}]})");
    Seconds(3);
    EXPECT_TRUE(first.IsDone());
    EXPECT_THAT(Words(), ElementsAre("after")) << "what it was to do is done";
    EXPECT_EQ(ReadText("CanvasGroup_DescContent"), "Listen.\n");
    TapScreen();
    Tap("Button/Button_ContinueButton");
    Finish(std::move(second));
}

// A view can be turned only once it is there, and showing it a second time must not add a second
// one. The picture starts at a height of 140, and turning to index 2 moves it to -30.
TEST_F(StoryScreensTest, HeSeesWithHisOwnEyes)
{
    Finish(UIFirstPersonPanel::CreateInstance());
    const std::string show =
        R"({"$type": "ShowFirestPersonPanel", "FirstPersonElement": "GameModule/Chapter1/Prefabs/ViewBelow"})";
    // Left open after the index, so that each call adds its number and the bracket.
    const std::string turn = R"({"$type": "SwitchFirestPersonPanel", "Time": 1, "Index": )";
    Run(turn + "1}"); // there is nothing to see yet
    Run(show);
    Run(show);
    EXPECT_THAT(Find("UIFirstPersonPanel/Anim_Content/Trans_Content")->Children(), SizeIs(1));
    auto height = [&] { return Find("ViewBelow/Picture")->Trans()->LocalPosition().Y; };
    EXPECT_EQ(height(), 140);
    Run(turn + "1}");
    Run(turn + "2}");
    EXPECT_EQ(height(), -30);
    Launcher::CloseAllUI();
    EXPECT_FALSE(UIFirstPersonPanel::Instance()->IsOpen || IsSeen("UIFirstPersonPanel/Anim_Content"));
}

// However a player leaves, and whenever.
TEST_F(StoryScreensTest, WhatIsToldEndsWithTheStory)
{
    // Four kinds of telling, three ways to leave and three moments: while it opens, in the middle,
    // and later on. After each the task must be done, the hero free, the screens gone and no voice
    // heard.
    const std::string tellings[] = {
        Passage,
        R"({"$type": "ShowNarratorOption", "DesKey": "One.\nTwo.\nThree."})",
        R"({"$type": "NpcShowDialogOption", "TarSpeakName": "tamsin", "Data": {"Des": "Tea?"}})",
        R"({"$type": "ShowBlackScreenOption", "Des": "It was late.|Very late."})",
    };
    const std::function<void()> leave[] = {
        [&] { SaveAndLoad(); },
        [] { Launcher::CloseAllUI(); },
        [&] {
            // The world goes while the telling is still under way. A new one has to begin before
            // the checks, as they ask its hero whether he can be moved.
            GameWorld::DestroyInstance();
            Frames(2);
            Begin();
        },
    };
    for (auto& telling : tellings)
        for (auto& leaves : leave)
            for (float moment : {0.1f, 1.0f, 4.0f}) {
                const bool isSaid = telling.find("NpcShow") != telling.npos;
                auto told = Start(telling);
                Seconds(moment);
                // Recognized by address, so the loop has to take the functions by reference. Of
                // the 36 combinations this leaves out three.
                if (isSaid && &leaves == &leave[1])
                    continue; // bubbles belong to people, and people stay
                leaves();
                Seconds(2);
                SCOPED_TRACE(telling + ToText(moment));
                EXPECT_TRUE(told.IsDone());
                EXPECT_TRUE(BattleHelper::MapHero()->IsEnableControl());
                EXPECT_FALSE(IsSeen("UIStoryTimePanel/Anim_Content") || IsSeen("UINarratorPanel/Anim_Content") ||
                             IsSeen("UIScreenTipPanel/Anim_Content/Content/Trans_Black"));
                EXPECT_FALSE(AudioManager::Instance()->IsPlayVoiceing());
            }
}

// Closing the screens normally ends one telling, and this script has a second to follow. Once the
// hero is dead the whole script has to end by itself, without a tap.
TEST_F(StoryScreensTest, WhoeverDiesHearsNoMoreOfIt)
{
    auto told = Start(R"({"$type": "NpcEachDialogOption", "Dialogs": [{"IsNarrator": true, "DesKey": "One."},
        {"IsNarrator": true, "DesKey": "Two."}]})");
    Seconds(1);
    // Set before the screens close, so that the script already finds him dead when its first
    // telling is cut off.
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead;
    Launcher::CloseAllUI();
    Seconds(1);
    EXPECT_TRUE(told.IsDone());
}

// Fills the records of a finished story by hand and lets the ending read them. The account shows
// the ending first and the details after a tap, while the world it tells of has already been taken
// down.
TEST_F(StoryScreensTest, TheEndGivesAnAccount)
{
    auto records = GameAchievement::RoleAchievement();
    auto hero = BattleHelper::HeroData();
    // Three great successes with the same skill, all by the hero. They give him a single entry of
    // experience and not three.
    for (int i = 0; i < 3; ++i) {
        auto check = Make<SkillDiceRecord>();
        check->Id = static_cast<int32_t>(EExploreSkill::Listen);
        check->TriggerId = hero->Id;
        check->DiceResult = EDiceResult::GreatSuccess;
        records->SkillDiceRecords.push_back(check);
    }
    // The same fight is listed twice, and one enemy occurs twice in it, so the account has to cope
    // with repeated entries.
    auto fight = Make<BattleRecord>();
    fight->Enemies = {2, 2, 99999};
    fight->FightResult = EFightResult::HeroWin;
    records->BattleRecords = {fight, fight};
    records->ClueGetRecords = {Make<ClueGetRecord>("oil", true, "It was water.")};

    Run(R"({"$type": "ModuleClearOption", "ModuleClearName": "Late", "ModuleClearDes": "Nobody got up."})");
    Seconds(2);
    auto panel = UIModuleClearPanel::Instance();
    EXPECT_TRUE(panel->IsOpen && !GameWorld::HasInstance());
    EXPECT_THAT(HallWorld::Instance()->GetCurrentRole()->Experience, ElementsAre(1));
    // The name in the step is a key, and "Late" appears as the title of the module and its ending.
    // The description is shown as it was given.
    EXPECT_THAT(ReadText("UIModuleClearPanel"), AllOf(HasSubstr("低街的灯 \n结局之一"), HasSubstr("Nobody got up.")));
    Tap("Button_ContinueButton");
    EXPECT_THAT(ReadText("Trans_DetailedInformation"),
                AllOf(HasSubstr("送走了晚归人"), HasSubstr("如有神助"), HasSubstr("oil"), Not(HasSubstr("读取"))));
    EXPECT_THAT(panel->Highlights, SizeIs(2));
    EXPECT_FALSE(IsSeen("Trans_DetailedInformation/Buttons/Button_LoadSave"));

    // It stands there anew for the next one.
    auto view = Find("ScrollView_Result")->Get<ScrollView>();
    // Forty line breaks make the text longer than its view, so there is something to scroll. A
    // vertical position of 1 is the top and 0 the bottom. Each pass leaves the view at the bottom,
    // and the next opening has to put it back to the top.
    for (int end = 0; end < 2; ++end) {
        panel->Close();
        Finish(panel->Open("Later", "Somebody did." + std::string(40, '\n') + "So they say."));
        EXPECT_THAT(ReadText("UIModuleClearPanel"), HasSubstr("Somebody did."));
        EXPECT_FLOAT_EQ(view->NormalizedPosition().Y, 1);
        view->SetNormalizedPosition({});
    }
}
