/*
 * Drives the event dialogue panel together with the menu that offers its answers. A test fills the
 * branch with pages, opens it and keeps the returned task, which is done when the talk is over. In
 * between it waits for what stands on the screen, taps or answers, and lets time pass where the
 * moment itself matters. Answers and closing steps write their labels into a shared list, so its
 * content shows what ran and in what order. Tests that open the branch repeatedly with other pages
 * clear the old ones first.
 */
#include "engine/draw/Camera.h"
#include "engine/task/Time.h"
#include "engine/ui/ScrollView.h"
#include "events/MapEventHelper.h"
#include "events/flow/CallbackOption.h"
#include "events/talk/BranchContent.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/core/Story.h"
#include "ui/UIRoot.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Makes an answer unavailable in the menu. The panel's own buttons offer such an answer all the
// same, so tests of those can't rely on this check to take an answer away.
class Never final : public BaseBranchCheck
{
    bool IsReach(const Ref<MapUnitElement>&) override { return false; }
};

class DialogueTest : public Story
{
protected:
    DialogueTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIOptionOperationPanel::CreateInstance());
        Finish(UIMapEventPanel::CreateInstance());
        _panel = UIMapEventPanel::Instance();
        _menu = UIOptionOperationPanel::Instance();
        Begin();
        _room = AddRoom("kitchen");
        BattleHelper::Record()->SetCurrentActiveRoom(_room);
        _branch->IsNoMoveCamera = true;
    }

    // The page is in the branch as soon as this returns, and the caller gets the same object, so
    // options can still be set on it before Open(). An id lets an answer jump to the page by name.
    Ref<ShowContent> AddPage(const std::string& text, const std::string& id = "")
    {
        auto page = Make<ShowContent>();
        page->ShowStrs = {text};
        page->Id = id;
        _branch->Contents.push_back(page);
        return page;
    }
    Ref<BaseOption> Note(const std::string& what)
    {
        return Make<CallbackOption>([this, what] { Done.push_back(what); });
    }
    Ref<OptionData> Answer(const std::string& label)
    {
        auto answer = Make<OptionData>();
        answer->Description = label;
        answer->Funcs = {Note(label)};
        return answer;
    }
    Task<> Open()
    {
        // The talk needs to know which node began it, so this is set before the panel opens. The
        // branch is read at the call: whoever replaces it first opens the new one.
        BattleHelper::Record()->CurrentTriggerNode = _room->Nodes[0].Lock();
        return _panel->Open(_branch);
    }
    std::string Shown() { return ReadText("Anim_TextDes/Text_Des"); }
    // Until it waits for a tap.
    void Read(const std::string& text)
    {
        // Text and tip are both needed. The text may be there before a tap is accepted, and the
        // tip alone doesn't tell which page it belongs to.
        Until([&] { return Find("Anim_DialogTip")->IsActiveInTree() && Shown() == text; });
        EXPECT_EQ(Shown(), text);
        Tap("Image_TriggerSelect");
    }

    std::vector<std::string> Done;
    Ref<BranchContent> _branch = Make<BranchContent>();
    Ref<BattleRoom> _room;
    Ref<UIMapEventPanel> _panel;
    Ref<UIOptionOperationPanel> _menu;
};

} // namespace

TEST(DialogueGroups, ShowTwoLinesOrOnePart)
{
    // Without the flag two lines make a group, so three lines give "a\nb" and "c", and an empty
    // line counts as one of the two. With the flag the text is cut at "|" instead, however many
    // lines a part has, and the empty part between two bars is dropped.
    EXPECT_THAT(UIMapEventPanel::Groups("a\nb\nc", false), ElementsAre("a\nb", "c"));
    EXPECT_THAT(UIMapEventPanel::Groups("a\n\nc", false), ElementsAre("a\n", "c"));
    EXPECT_THAT(UIMapEventPanel::Groups("a\nb||c", true), ElementsAre("a\nb", "c"));
}

TEST_F(DialogueTest, GoesFromTapToTapAndFromAnswerToPage)
{
    // Three lines make two groups, so this page takes two taps before the menu comes.
    AddPage("one\ntwo\nthree")->Options = {Answer("stay"), Answer("leave")};
    AddPage("follows")->IsConfirmClose = true;
    _branch->Contents[1]->ConfirmFuncs = {Note("closed")};
    auto talk = Open();
    Seconds(0.9f);
    // If this early tap were kept, it would skip the first group and the next Read would wait in
    // vain.
    Tap("Image_TriggerSelect"); // before there was a word to read
    Read("one\ntwo");
    Read("three");
    Until([&] { return _menu->CacheElements.size() == 2; });
    // Answers as the menu would. "stay" has no jump of its own, so the talk goes on with the next
    // page, whose confirmation closes the panel and runs "closed".
    _menu->SetActionData(_menu->Data->Options[0]);
    Read("follows");
    Until([&] { return talk.IsDone(); });
    EXPECT_THAT(Done, ElementsAre("stay", "closed"));
    EXPECT_FALSE(_panel->IsOpen || Find("UIMapEventPanel/Anim_Content")->IsActive());
}

TEST_F(DialogueTest, NobodyHasReadWhatHasJustBegun)
{
    AddPage("one");
    AddPage("two")->IsConfirmClose = true;
    // The pause before a tap counts has to hold at triple speed as well.
    for (float speed : {1.0f, 3.0f}) {
        Time::SetScale(speed);
        auto talk = Open();
        Read("one");
        Until([&] { return Shown() == "two"; });
        Seconds(0.4f);
        // Comes 0.4 seconds after the text appeared, too soon to have been read. Had it counted,
        // this last page would have closed the panel within the following second.
        Tap("Image_TriggerSelect");
        Seconds(1);
        EXPECT_TRUE(_panel->IsOpen) << speed;
        Read("two");
        Until([&] { return talk.IsDone(); });
    }
}

TEST_F(DialogueTest, ClosingEndsWhateverWaits)
{
    // Round 0 closes shortly after the opening, round 1 after 1.5 seconds, and round 2 while the
    // panel's own buttons wait for an answer. The task must end each time, or whoever awaits the
    // talk would hang.
    for (int when = 0; when < 3; ++when) {
        _branch->Contents.clear();
        _branch->IsUseOrginSelect = when == 2;
        AddPage("first")->Options = {Answer("go")};
        AddPage("never shown");
        auto talk = Open();
        Seconds(when == 0 ? 0.3f : 1.5f);
        if (when == 2) {
            Read("first");
            Until([&] { return Find("TabButtons_SelectBox/Rows")->IsActive(); });
        }
        Forget(_panel->Close());
        Seconds(1);
        EXPECT_TRUE(talk.IsDone()) << when;
        EXPECT_FALSE(_menu->IsOpen || Find("UIMapEventPanel/Anim_Content")->IsActive()) << when;
    }
    // Being closed is no answer, so "go" must not have run in any round.
    EXPECT_THAT(Done, IsEmpty());
}

TEST_F(DialogueTest, OneThatOpensWhileAnotherLeavesStays)
{
    AddPage("old");
    auto old = Open();
    Seconds(1.5f);
    Forget(_panel->Close());
    Frames(3);
    // A new branch instead of a refilled one, so that TriggerBranch can tell the two talks apart.
    // It opens three frames into the closing of the old talk, whose late end must not shut it.
    _branch = Make<BranchContent>();
    _branch->IsNoMoveCamera = true;
    AddPage("new");
    auto talk = Open();
    Until([&] { return Shown() == "new"; });
    EXPECT_TRUE(old.IsDone() && _panel->IsOpen && _panel->TriggerBranch == _branch);
}

TEST_F(DialogueTest, WithoutAnythingToChooseItGoesOnOrEnds)
{
    for (bool ownButtons : {false, true})
        for (bool hasNext : {true, false}) {
            _branch->Contents.clear();
            _branch->IsUseOrginSelect = ownButtons;
            // The menu drops an answer whose check fails. The panel's own buttons ignore checks,
            // so there an empty label is what leaves nothing to choose.
            auto impossible = Answer(ownButtons ? "" : "fly");
            impossible->Checks = {Make<Never>()};
            AddPage("first")->Options = {impossible};
            // A page with an id isn't reached by simply going on. Under "elsewhere" it therefore
            // counts as no next page, and the talk ends with one error.
            AddPage("next", hasNext ? "" : "elsewhere")->IsConfirmClose = true;
            auto talk = Open();
            Read("first");
            if (hasNext)
                Read("next");
            Until([&] { return talk.IsDone() && !_panel->IsOpen; });
            EXPECT_EQ(Errors().size(), hasNext ? 0u : 1u);
        }
}

// Whoever has begun it may add something, or end it. After that nobody would.
TEST_F(DialogueTest, WhereNothingLeadsOnItEndsWithItsScript)
{
    for (bool hasAnswer : {true, false}) {
        _branch->Contents.clear();
        auto page = AddPage("well?");
        if (hasAnswer)
            page->Options = {Answer("yes")};
        // Held in an optional so that the test decides when the script ends. While it lives the
        // panel stays open although the talk is done, because the script may still add something;
        // reset() takes that chance away.
        std::optional<MapEventHelper::Telling> script(std::in_place);
        auto talk = Open();
        Read("well?");
        if (hasAnswer) {
            Until([&] { return _menu->IsOpen; });
            _menu->SetActionData(_menu->Data->Options[0]);
        }
        Until([&] { return talk.IsDone(); });
        Seconds(1);
        EXPECT_TRUE(_panel->IsOpen);
        script.reset();
        Frames(2);
        EXPECT_FALSE(_panel->IsOpen);
        EXPECT_EQ(Errors().size(), 1u);
    }
}

TEST_F(DialogueTest, WithoutPagesItHasWhatItsScriptAdds)
{
    // A null page counts as no page, so Open() finishes without a tap and the text below comes
    // from the script alone.
    _branch->Contents = {nullptr};
    std::optional<MapEventHelper::Telling> script(std::in_place);
    Finish(Open());
    Forget(_panel->ShowDialogContent(nullptr, false, "well?"));
    Read("well?");
    script.reset();
    Frames(2);
    EXPECT_FALSE(_panel->IsOpen);
    EXPECT_EQ(Errors().size(), 2u);
}

TEST_F(DialogueTest, AQuestionStaysUntilItIsAnswered)
{
    AddPage("well?")->Options = {Answer("yes")};
    auto talk = Open();
    Read("well?");
    Until([&] { return _menu->IsOpen; });
    // Closing the menu answers nothing, so it must be back shortly afterwards. The ASSERT guards
    // the next step, which answers from the menu's data.
    _menu->Close();
    Seconds(0.3f);
    ASSERT_TRUE(_menu->IsOpen);
    _menu->SetActionData(_menu->Data->Options[0]);
    Until([&] { return talk.IsDone(); });
    EXPECT_THAT(Done, ElementsAre("yes"));
}

TEST_F(DialogueTest, WhatIsToldHasNoSpeaker)
{
    _branch->Name = "Reuben";
    AddPage("He rows.")->OverrideName = ShowContent::Nobody;
    auto question = AddPage("");
    // AddPage puts in an empty string; without any string the page before stays on the screen
    // behind the menu.
    question->ShowStrs.clear();
    question->Options = {Answer("ask")};
    question->Options[0]->Funcs = {Make<CallbackOption>([this] { Forget(_panel->ShowSessionContent("said")); })};
    AddPage("Aye.", "said")->IsConfirmClose = true;
    auto talk = Open();
    auto plate = Find("Trans_ContentName");
    Until([&] {
        // Checked inside the condition, so a name plate that flashes up while the test waits is
        // caught too.
        EXPECT_FALSE(plate->IsActiveInTree()); // not for a moment
        return Find("Anim_DialogTip")->IsActiveInTree();
    });
    Read("He rows.");
    Until([&] { return _menu->IsOpen; });
    EXPECT_FALSE(plate->IsActiveInTree()) << "he still rows";
    _menu->SetActionData(_menu->Data->Options[0]);
    Until([&] { return Shown() == "Aye."; });
    EXPECT_EQ(ReadText("Trans_ContentName"), "Reuben");
    Read("Aye.");
}

TEST_F(DialogueTest, HasButtonsOfItsOwn)
{
    _branch->IsUseOrginSelect = true;
    auto page = AddPage("well?");
    page->Options = {Answer("yes"), Answer("no")};
    page->Options[1]->Checks = {Make<Never>()}; // these are offered all the same
    // The second button goes first, which also proves that a failing check doesn't block it. Done
    // therefore reads "no", "yes".
    for (std::string button : {"Tab2", "Tab1"}) {
        auto talk = Open();
        Read("well?");
        Until([&] { return Find("TabButtons_SelectBox/Rows")->IsActive(); });
        EXPECT_EQ(ReadText("TabButtons_SelectBox"), "yes\nno");
        Tap("Rows/" + button);
        Until([&] { return talk.IsDone(); });
    }
    EXPECT_THAT(Done, ElementsAre("no", "yes"));
}

// Somebody else's roll hides it while he reads, or thinks about his answer.
TEST_F(DialogueTest, WhatHeHasNotReadOrAnsweredComesBack)
{
    _branch->IsUseOrginSelect = true;
    AddPage("well?")->Options = {Answer("yes")};
    auto talk = Open();
    // The panel is hidden and shown once while it waits for a tap and once while it waits for an
    // answer. Both must still work afterwards.
    for (auto* asking : {"Anim_DialogTip", "TabButtons_SelectBox/Rows"}) {
        Until([&] { return Find(asking)->IsActiveInTree(); });
        Finish(_panel->CloseAnim());
        Finish(_panel->OpenAnim());
        Find(asking)->Name() == "Rows" ? Tap("Rows/Tab1") : Read("well?");
    }
    Until([&] { return talk.IsDone(); });
    EXPECT_THAT(Done, ElementsAre("yes"));
}

// The same finger scrolls it and goes on.
TEST_F(DialogueTest, ALongDocumentIsReadToItsEnd)
{
    std::string part;
    // Long enough that each of the two parts has to be scrolled. The "|" below separates them.
    for (int i = 0; i < 60; ++i)
        part += "All that the lake has taken. ";
    auto page = AddPage("One. " + part + "|Two. " + part);
    page->IsScreenTextShow = true;
    page->Options = {Answer("yes")};
    auto talk = Open();
    auto view = Get<ScrollView>("ScrollView_Track");
    const Vec2 middle = UIRoot::Instance()->UICamera->WorldToScreen(view->Trans()->Position()).Flat();
    for (std::string begins : {"One.", "Two."}) {
        Until(
            [&] { return Find("Anim_DialogTip")->IsActiveInTree() && ReadText("Text_TrackContent").starts_with(begins); });
        EXPECT_EQ(view->NormalizedPosition().Y, 1);
        Input::PutTouch(7, Touch::Began, middle); // the other thumb rests there, and then scrolls along
        Frames();
        Drag("ScrollView_Track", {0, 100});
        Input::PutTouch(7, Touch::Held, middle + Vec2{0, 40});
        Seconds(1);
        EXPECT_LT(view->NormalizedPosition().Y, 0.9f);
        // The drag ended on the view where a tap would go on, yet the same part must still be
        // there. Only the Tap below may turn to the next one.
        EXPECT_TRUE(ReadText("Text_TrackContent").starts_with(begins));
        EXPECT_EQ(Shown(), Localized("ui_common_eventpanel_clickover"));
        Tap("ScrollView_Track");
    }
    Until([&] { return _menu->IsOpen; });
    EXPECT_EQ(Shown(), "") << "a tap doesn't go on any more";
    Input::PutTouch(7, Touch::Ended, middle);
    // The panel goes first: as long as the talk is open, a menu that is closed without an answer
    // comes back.
    Forget(_panel->Close());
    _menu->Close();
    Until([&] { return talk.IsDone(); });
}
