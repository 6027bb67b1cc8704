/*
 * Tests the message box, the hints and the loading curtain through the tasks they return. A call
 * such as Show or ShowOpt gives back a task that is done when the player has answered or the panel
 * has gone, so the tests tap, press keys or let time pass and ask IsDone() in between. The box and
 * the hints take one request after another, and several tests are about what becomes of those
 * still waiting.
 */
#include "engine/files/Resources.h"
#include "tests/Panels.h"
#include "ui/UIRoot.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"

using testing::ElementsAre;

class MessagesTest : public Game
{
protected:
    MessagesTest()
    {
        // The root is made before the panels, and each one is finished before the next begins, so
        // the instances can be taken right after.
        Finish(UIRoot::CreateInstance());
        Finish(UIMsgConfirmPanel::CreateInstance());
        Finish(UIMsgHintPanel::CreateInstance());
        Finish(UILoadingPanel::CreateInstance());
        _box = UIMsgConfirmPanel::Instance();
        _hint = UIMsgHintPanel::Instance();
        _curtain = UILoadingPanel::Instance();
    }
    bool IsShown(const std::string& path) { return Find(path)->IsActiveInTree(); }

    Ref<UIMsgConfirmPanel> _box;
    Ref<UIMsgHintPanel> _hint;
    Ref<UILoadingPanel> _curtain;
};

TEST_F(MessagesTest, AMessageStaysUntilItIsTapped)
{
    auto shown = _box->Show("购买成功");
    // There is no time limit on a message: after five seconds it still waits for the tap.
    Seconds(5);
    EXPECT_FALSE(shown.IsDone());
    EXPECT_EQ(ReadText("UIMsgConfirmPanel"), "购买成功");
    EXPECT_TRUE(IsShown("UIMsgConfirmPanel/Anim_Content/Trans_Content/Waits"));
    Tap("UIMsgConfirmPanel/Anim_Content");
    EXPECT_TRUE(shown.IsDone());
    EXPECT_FALSE(IsShown("UIMsgConfirmPanel/Anim_Content"));
}

TEST_F(MessagesTest, AQuestionTakesItsAnswerFromTheButtons)
{
    struct Case
    {
        const char* Button;
        std::vector<std::string> Said;
    };
    for (auto& [button, expected] : {Case{"Button_Y", {"yes"}}, Case{"Button_N", {"no"}}}) {
        std::vector<std::string> said;
        auto asked = _box->ShowOpt(
            "leave?", "yes", "no",
            [&] {
                // The action runs while the box is still open, which is why this is checked inside
                // it and not after the tap.
                said.push_back("yes");
                EXPECT_TRUE(IsShown("UIMsgConfirmPanel/Anim_Content"));
            },
            [&] { said.push_back("no"); });
        Seconds(0.5f);
        EXPECT_EQ(ReadText("UIMsgConfirmPanel"), "leave?\nno\nyes");
        // A touch outside the box must not count as an answer, neither yes nor no.
        Input::PutTouch(1, Touch::Began, {5, 5}); // beside the box
        Frames(2);
        Input::PutTouch(1, Touch::Ended, {5, 5});
        Frames(2);
        EXPECT_FALSE(asked.IsDone());
        Tap(std::string("UIMsgConfirmPanel/Anim_Content/Trans_Content/") + button);
        EXPECT_TRUE(asked.IsDone());
        EXPECT_EQ(said, expected);
    }
}

TEST_F(MessagesTest, QuestionsWaitForEachOther)
{
    std::vector<int> said;
    auto first = _box->ShowOpt("first", "", "", [&] { said.push_back(1); }, nullptr);
    auto second = _box->ShowOpt("second", "", "", [&] { said.push_back(2); }, nullptr);
    auto third = _box->Show("third");
    Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y");
    EXPECT_TRUE(first.IsDone() && !second.IsDone());
    // The next question appears a frame after the first is answered, not in the same moment.
    Frames();
    EXPECT_EQ(ReadText("UIMsgConfirmPanel/Anim_Content/Trans_Content/Text_Content"), "second");
    // Close ends the question that is shown and the message that waits behind it. Both tasks
    // finish, but no action runs, so 2 is never added.
    _box->Close();
    Frames(2);
    EXPECT_TRUE(second.IsDone() && third.IsDone());
    EXPECT_THAT(said, ElementsAre(1));
    EXPECT_FALSE(IsShown("UIMsgConfirmPanel/Anim_Content"));
}

TEST_F(MessagesTest, AFailingActionDoesNotLockTheBox)
{
    auto asked = _box->ShowOpt("", "", "", [] { throw std::runtime_error("broken"); }, nullptr);
    Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y");
    // The exception comes out of the task, to whoever waits for it, and the box has to be closed
    // all the same.
    EXPECT_THROW(Finish(std::move(asked)), std::runtime_error);
    EXPECT_FALSE(IsShown("UIMsgConfirmPanel/Anim_Content"));
}

TEST_F(MessagesTest, TheBackKeyDeclines)
{
    bool declined = false;
    auto asked = _box->ShowOpt("leave?", "", "", nullptr, [&] { declined = true; });
    auto shown = _box->Show("a message");
    Frames(2);
    // One press answers one request: the question is declined, and the message behind it stays
    // until the second press.
    Press(EKey::Escape);
    EXPECT_TRUE(declined && asked.IsDone());
    EXPECT_FALSE(shown.IsDone());
    // Gives the waiting message time to be shown, so that the next press is meant for it.
    Frames(2);
    Press(EKey::Escape);
    EXPECT_TRUE(shown.IsDone());
}

TEST_F(MessagesTest, HintsGoByThemselvesOrWithATap)
{
    Show(R"([{"Name": "Below", "Image": {}, "Button": {}}])");
    // The second argument decides whether the hint waits for a tap. The quick one is gone between
    // 1.6 and 2 seconds, and the other is then shown for as long as nobody taps.
    auto quick = _hint->ShowPopup("saved", false);
    auto patient = _hint->ShowPopup("read me", true);
    Tap("Below");
    Seconds(1.6f);
    EXPECT_EQ(ReadText("UIMsgHintPanel"), "saved");
    EXPECT_FALSE(quick.IsDone());
    Seconds(0.4f);
    EXPECT_TRUE(quick.IsDone() && _hint->IsOpen);
    Seconds(5);
    EXPECT_EQ(ReadText("UIMsgHintPanel"), "read me");
    Tap("UIMsgHintPanel/Anim_Content/Button_Mask");
    // After the tap the hint takes its time to leave: it is not done after 0.4 seconds, but it is
    // after 0.6.
    Seconds(0.4f);
    EXPECT_FALSE(patient.IsDone());
    Seconds(0.2f);
    EXPECT_TRUE(patient.IsDone() && !_hint->IsOpen);
}

TEST_F(MessagesTest, ClosingHintsDoesNotHideTheNextOne)
{
    auto old = _hint->ShowPopup("old", true);
    // The closing is still under way when the new hint arrives. Its end must not hide what has
    // been shown since.
    auto closed = _hint->Close();
    Frames(2);
    EXPECT_TRUE(old.IsDone());
    Forget(_hint->ShowPopup("new", true));
    Finish(std::move(closed));
    EXPECT_TRUE(_hint->IsOpen);
    EXPECT_EQ(ReadText("UIMsgHintPanel"), "new");
}

TEST_F(MessagesTest, TheCurtainStaysForWhoeverNeedsItLast)
{
    auto opened = _curtain->OpenLoading();
    // Opening takes between 0.8 and 0.86 seconds, and the task is not done before that.
    Seconds(0.8f);
    EXPECT_FALSE(opened.IsDone());
    Seconds(0.06f);
    EXPECT_TRUE(opened.IsDone());
    auto closed = _curtain->CloseLoading(0);
    // The curtain is called back in the middle of closing. The closing task must end rather than
    // hang, and the curtain must be shut afterwards.
    Seconds(0.4f);
    Finish(_curtain->OpenLoading());
    EXPECT_TRUE(closed.IsDone() && _curtain->IsOpen && IsShown("UILoadingPanel/Anim_Content"));
    auto half = Find("UILoadingPanel/Anim_Content/Left")->Trans();
    const Vec3 shut = half->LocalPosition();
    // Opening it once more while it is shut must not play the movement again, so the half is
    // compared at once, before a frame passes.
    Forget(_curtain->OpenLoading());
    EXPECT_EQ(half->LocalPosition(), shut) << "nobody sees what is behind it meanwhile";
    Finish(_curtain->CloseLoading(0));
    EXPECT_TRUE(!_curtain->IsOpen && !IsShown("UILoadingPanel/Anim_Content"));
}
