#include "events/talk/BranchContent.h"
#include "services/InputListenerManager.h"
#include "tags/TagsConfig.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Presses the left button.
class Yes final : public UIMsgConfirmPanel
{
public:
    // Calls the first callback before returning and keeps the text that came for that button, so a
    // test can compare what the button says with what it does.
    Task<> ShowOpt(std::string, std::string yes, std::string, std::function<void()> confirm, std::function<void()>) override
    {
        Label = yes;
        confirm();
        return {};
    }
    std::string Label;
};

// Listens to what is told.
class Listener final : public UIMapEventPanel
{
public:
    // Keeps the dialogue without playing it, so pages can be examined as the step built them.
    Task<> Open(Ref<BranchContent> branch, Ref<MapUnitElement>) override
    {
        Told = branch;
        return {};
    }
    Ref<BranchContent> Told;
};

// Takes the first option after a second.
class Chooser final : public UIOptionOperationPanel
{
public:
    // Needs at least one option in the view. The second of delay gives a test time to look at the
    // state while the question is open.
    Task<bool> Open(Ref<MapUnitElement>, Ref<OperationViewData> view, bool) override
    {
        co_await Seconds(1);
        co_await view->Options[0].Callback();
        co_return true;
    }
};

class TalkTest : public Script
{
};

TEST_F(TalkTest, TheFirstDialogueThatHoldsBegins)
{
    auto panel = StandIn<Listener>();
    auto dialogue = [](const std::string& name, const std::string& fields) {
        return Format(R"({"Data": {"Name": "{0}", {1}}})", name, fields);
    };
    // "empty" has no pages, and "no" fails its check because the well is not the hero. "yes" is
    // the first that can begin, and "later" shows that the search stops there.
    Run(R"({"$type": "SelectContentsGroupOption", "SelectContents": [)" + dialogue("empty", R"("Contents": [])") + "," +
        dialogue("no", R"("Contents": [{}], "Checks": [{"$type": "IsHeroCheck"}])") + "," +
        dialogue("yes", R"("Contents": [{}])") + "," + dialogue("later", R"("Contents": [{}])") + "]}");
    // Told stays null if no dialogue was opened, so the test has to stop here before reading from
    // it.
    ASSERT_TRUE(panel->Told);
    EXPECT_EQ(panel->Told->Name, "yes");
}

TEST_F(TalkTest, ATextOverTheWholeScreenClosesWithItsLastPage)
{
    auto panel = StandIn<Listener>();
    Run(R"({"$type": "ShowFullScreenEventInfoOption", "Name": "lake", "DesList": ["a", "b", "c"],
        "OverrideRoleSpeaks": ["StoryRole", "BlackRole"]})");
    ASSERT_TRUE(panel->Told);
    ASSERT_THAT(panel->Told->Contents, SizeIs(3));
    std::vector<bool> closes;
    for (auto& page : panel->Told->Contents)
        closes.push_back(page->IsConfirmClose);
    EXPECT_THAT(closes, ElementsAre(false, false, true));
    EXPECT_EQ(panel->Told->Contents[1]->OverrideSpeaker, ESpeakerRole::BlackRole);
    // There are two speakers for three pages. The page beyond the end of that list gets None.
    EXPECT_EQ(panel->Told->Contents[2]->OverrideSpeaker, ESpeakerRole::None);
}

TEST_F(TalkTest, TheLeftButtonOfAQuestionSaysNo)
{
    auto panel = StandIn<Yes>();
    EXPECT_THAT(Run(R"({"$type": "ShowMsgInfoOption", "ConfirmDes": "go", "CancelDes": "stay", "ConfirmOpts": [#went],
        "CancelOpts": [#stayed]})"),
                ElementsAre("stayed"));
    EXPECT_EQ(panel->Label, "stay");
}

TEST_F(TalkTest, AScriptWaitsForTheChoice)
{
    StandIn<Chooser>();
    // The check of the first option fails for the well, so the panel gets "b" as its first one.
    // "on" stands behind the question in the list and may come only after the answer.
    auto list = Read<BaseOption>(R"({"$type": "ListOption", "Opts": [{"$type": "ShowSelectPanelOption", "IsCanMove": true,
        "Options": [{"Checks": [{"$type": "IsHeroCheck"}], "Funcs": [#a]}, {"Funcs": [#b]}]}, #on]})");
    auto running = list->Enter(Node("well"), true);
    Seconds(0.5f);
    EXPECT_THAT(Words(), IsEmpty());
    EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::None) << "he may walk";
    Finish(std::move(running));
    EXPECT_THAT(Words(), ElementsAre("b", "on"));
}

TEST_F(TalkTest, WhatAPageShowsInsteadIsItsOwn)
{
    Finish(UIRoot::CreateInstance());
    InputListenerManager::CreateInstance();
    Finish(UIOptionOperationPanel::CreateInstance());
    Finish(UIMapEventPanel::CreateInstance());
    // Five pages are written here, and the option on the third puts another one in behind it, so
    // six are expected below. "Ben" holds for his own pages only. The added page brings the name
    // "Cid", which then stands on the fifth page, as that one names nobody, in place of "Anna".
    auto talk = Read<BaseOption>(R"({"$type": "ShowContentOption", "Data": {"Name": "Anna", "IsNoMoveCamera": true,
        "IsUseOrginSelect": true, "Contents": [{"ShowStrs": ["one"]}, {"ShowStrs": ["two"], "OverrideName": "Ben"},
        {"ShowStrs": ["three"], "Options": [{"Description": "Read it.", "Funcs": [
            {"$type": "AddEventContentOption", "Name": "Cid", "Str": "Come at nine.", "IsScreenTip": true}]}]},
        {"ShowStrs": ["four"], "OverrideName": "Ben"}, {"ShowStrs": ["five"], "IsConfirmClose": true}]}})")
                    ->Enter(Node("well"), true);
    for (auto* page : {"Anna one", "Ben two", "Anna three", "Come at nine.", "Ben four", "Cid five"}) {
        Seconds(3);
        // Name and text stand on separate lines of the panel, so line breaks become spaces before
        // the comparison.
        EXPECT_THAT(ReplaceAll(ReadText("UIMapEventPanel"), "\n", " "), testing::HasSubstr(page));
        Tap("Image_TriggerSelect");
        Seconds(1);
        // The tap on the page only brings up its option here; choosing it is what adds the next
        // page. Comparing with a std::string compares the text, not the pointers.
        if (page == std::string("Anna three"))
            Tap("TabButtons_SelectBox/Rows/Tab1");
    }
    Finish(std::move(talk));
}

TEST_F(TalkTest, APictureTakesThePlaceOfWhoeverSpeaks)
{
    Finish(UIRoot::CreateInstance());
    InputListenerManager::CreateInstance();
    Finish(UIMapEventPanel::CreateInstance());
    auto talk = Read<BaseOption>(R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true,
        "CharaSprite": "UI/Textures/Icon/HeadIcon/head_nell", "Contents": [{
            "TrackImage": "UI/Textures/Icon/HeadIcon/head_doctor", "IsConfirmClose": true, "TriggerContents": [
                {"$type": "SetContentActiveOption"}, {"$type": "AddEventContentOption", "Str": "Again."}]}]}})")
                    ->Enter(Node("well"), true);
    Until([&] { return Find("Anim_DialogTip")->IsActiveInTree(); });
    // The dialogue has a portrait and the page a picture of its own. Only the picture may be
    // visible, not both.
    EXPECT_TRUE(Find("Image_TrackBust")->IsActiveInTree() && !Find("Image_CharaBust")->IsActiveInTree());
    Tap("Image_TriggerSelect");
    Finish(std::move(talk));
}

TEST_F(TalkTest, AQuestionStaysWhateverSomebodyTreadsOn)
{
    Finish(UIRoot::CreateInstance());
    InputListenerManager::CreateInstance();
    Finish(UIOptionOperationPanel::CreateInstance());
    auto menu = UIOptionOperationPanel::Instance();
    auto asking = Read<BaseOption>(R"({"$type": "ShowSelectPanelOption", "Options": [{"Funcs": [#yes]}]})")
                      ->Enter(Node("well"), true);
    Frames(2);
    // Tamsin treads on the tag at the well while the question is open. Its script leaves "creak"
    // at once but must not close or answer the question.
    Read<TagsConfig>(
        R"({"$type": "TagsConfig", "Tags": [{"Tag": "OnlyTrigger", "Config": {"$id": 1, "$type": "OnlyTriggerConfig",
        "AreaTriggerType": "Npc", "Trigger_Opt": [#creak]}}]})")
        ->TriggerTag(false, Node("well"), Tamsin());
    Frames(2);
    // Still asked after two more frames. Otherwise there would be no option left to choose on the
    // next line.
    ASSERT_TRUE(menu->IsAsked());
    menu->SetActionData(menu->Data->Options[0]);
    Finish(std::move(asking));
    EXPECT_THAT(Words(), ElementsAre("creak", "yes"));
}

TEST_F(TalkTest, NobodyWalksThroughWhomHeTalksWith)
{
    Finish(UIRoot::CreateInstance());
    Finish(UIOptionOperationPanel::CreateInstance());
    auto menu = UIOptionOperationPanel::Instance();
    auto hero = BattleHelper::MapHero();
    // The authored place for whoever talks with her, 0.6 to her left.
    Tamsin()->LinkData->ModelData->PosData = {.IsAuthored = true, .Pos = {-0.6f, 0, 0}};
    const struct
    {
        bool IsSeated;
        // Distances from her along x, before and after. When she stands, he keeps to his side:
        // from -0.4 to -0.6, from 0.4 to 0.6. When she is seated, the authored place counts alone,
        // so from 0.4 he ends at -0.6.
        float From, Stands;
    } cases[] = {{false, -0.4f, -0.6f}, {false, 0.4f, 0.6f}, {true, 0.4f, -0.6f}};
    for (auto& [isSeated, from, stands] : cases) {
        // Read anew for each case, so the result is measured from where she is now.
        const Vec3 there = Tamsin()->Trans()->Position();
        Tamsin()->PerformanceStateName = isSeated ? "bench" : "";
        hero->Trans()->SetPosition(there + Vec3(from, 0));
        hero->CurrentNestElement = Tamsin();
        auto talk = Make<OperationViewData>();
        talk->Options.emplace_back();
        auto asked = menu->Open(Tamsin(), talk, true);
        Frames(2);
        menu->SetActionData(menu->Data->Options[0]);
        Finish(std::move(asked));
        // He starts 0.2 away from the nearest place expected, so with a tolerance of 0.15 a hero
        // who didn't move at all would fail.
        EXPECT_NEAR(hero->Trans()->Position().X, there.X + stands, 0.15f);
    }
}

// As when the clock strikes, and asks him who looks at it.
TEST_F(TalkTest, WhatHeStandsAtMayAskHim)
{
    Finish(UIRoot::CreateInstance());
    Finish(UIOptionOperationPanel::CreateInstance());
    auto menu = UIOptionOperationPanel::Instance();
    auto own = Make<OperationViewData>();
    own->Options.emplace_back().OptionName = "look at it";
    // This menu is left open without an answer, so the script's question arrives while the same
    // unit already has one.
    Forget(menu->Open(Node("well"), own, true));
    auto asking = Read<BaseOption>(R"({"$type": "ShowSelectPanelOption", "Options": [{"Funcs": [#yes]}]})")
                      ->Enter(Node("well"), true);
    Frames(2);
    // The first option has to be the script's by now. "look at it" has no script behind it and
    // would leave no word.
    menu->SetActionData(menu->Data->Options[0]);
    Finish(std::move(asking));
    EXPECT_THAT(Words(), ElementsAre("yes"));
}

TEST_F(TalkTest, AScriptsQuestionWaitsUnderThePapers)
{
    Finish(UIRoot::CreateInstance());
    InputListenerManager::CreateInstance();
    Finish(UIOptionOperationPanel::CreateInstance());
    Finish(UISkillDetailsPanel::CreateInstance());
    auto menu = UIOptionOperationPanel::Instance();
    auto running =
        Read<BaseOption>(R"({"$type": "ListOption", "Opts": [{"$type": "ShowSelectPanelOption", "IsCanMove": true,
        "Options": [{"Funcs": [#a]}, {"Funcs": [#b]}]}, #on]})")
            ->Enter(Node("well"), true);
    Frames(2);
    // From one page to the next.
    menu->PutAside();
    // Putting the menu aside and taking it up again must not answer the question or lose it.
    Forget(menu->TakeUp());
    // Setting the flag is enough to count as an open page; the panel itself needs no content here.
    UISkillDetailsPanel::Instance()->IsOpen = true;
    menu->PutAside();
    // A mere text comes while the page is open. Even after eight seconds neither it nor the
    // waiting question may show the menu.
    menu->Open("It is late.");
    Seconds(8);
    EXPECT_FALSE(menu->IsOpen) << "it would lie over the page";
    EXPECT_THAT(Words(), IsEmpty());
    UISkillDetailsPanel::Instance()->IsOpen = false;
    Seconds(0.5f);
    ASSERT_TRUE(menu->IsChoosing());
    // Two options, two elements: taking the menu up again must not add the rows a second time.
    EXPECT_EQ(menu->CacheElements.size(), 2u);
    // Chooses the second option, so the words also prove that the order of the options survived
    // being put aside.
    menu->SetActionData(menu->Data->Options[1]);
    Finish(std::move(running));
    EXPECT_THAT(Words(), ElementsAre("b", "on"));
}

// Of whoever comes while the notebook lies open. It is closed, or a page is turned before the answer.
TEST_F(TalkTest, QuestionsAskedWhileHeReadsAreAnswered)
{
    Finish(UIRoot::CreateInstance());
    InputListenerManager::CreateInstance();
    Finish(UIDetailedTipPanel::CreateInstance());
    Finish(UIOptionOperationPanel::CreateInstance());
    Finish(UICommonInfoPanel::CreateInstance());
    Finish(UICharacterInfoPanel::CreateInstance());
    Finish(UIClueInfoPanel::CreateInstance());
    Finish(UIMapPanel::CreateInstance());
    Finish(UIMapEventPanel::CreateInstance());
    auto menu = UIOptionOperationPanel::Instance();
    // Shared by both kinds of question. Only "yes" leaves a word, and LeaveEventOption ends the
    // event, so the step can finish after the answer.
    const std::string answers =
        R"("Options": [{"Description": "yes", "Funcs": [#yes, {"$type": "LeaveEventOption"}]}, {"Description": "no"}])";
    // Both rounds use the same panels, so whatever the plain question leaves behind must not
    // disturb the dialogue that follows.
    for (bool isDialogue : {false, true}) {
        Seconds(1);
        // The notebook is opened before the question is asked, so the question comes up while he
        // reads.
        Tap("Button_OpenMenu");
        Seconds(1);
        auto asking =
            Read<BaseOption>(
                isDialogue ? R"({"$type": "ShowContentOption", "Data": {"Contents": [{"ShowStrs": ["Is it late?"], )" +
                                 answers + "}]}}"
                           : R"({"$type": "ShowSelectPanelOption", )" + answers + "}")
                ->Enter(Node("well"), true);
        if (isDialogue) {
            // The tip shows that the page awaits a tap, and that tap leads on to its options.
            Until([&] { return Find("Anim_DialogTip")->IsActiveInTree(); });
            Tap("Image_TriggerSelect");
        } else {
            Seconds(1);
            Tap("Button_ClueDetailInfo");
            Seconds(1);
            Tap("Button_CloseMenu");
        }
        Seconds(1);
        // An answer counts only once the menu is fully laid out, so the test stops here if it
        // didn't come back from under the notebook.
        ASSERT_TRUE(menu->IsComplete) << isDialogue;
        menu->SetActionData(menu->Data->Options[0]);
        Finish(std::move(asking));
        EXPECT_THAT(Words(), ElementsAre("yes"));
    }
}

} // namespace
