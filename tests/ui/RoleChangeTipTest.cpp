/*
 * Checks a panel that reports changed attributes: in what order its messages appear, when the task
 * behind a message is done and how the text of a change is rewritten. Tell builds a message and
 * returns the task of Open, so several can overlap on the shared _panel. GoOn presses the close
 * button, while Read and IsSeen look at the result. The waits belong to the checks, because a
 * press counts only once the text is written, and closing takes time as well.
 */
#include "model/records/ChangeInfoData.h"
#include "tests/Panels.h"
#include "tests/model/Investigator.h"
#include "ui/UIRoot.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

using testing::HasSubstr;
using testing::Not;

class RoleChangeTipTest : public Investigator
{
protected:
    RoleChangeTipTest()
    {
        Finish(UIRoot::CreateInstance());
        _panel = StandIn<UIRoleChangeInfoTipPanel>();
        // Amounts are put into this pattern: "Luck falls 2" is read back as "Luck falls by 2".
        auto by = Make<sheets::LocalizationSheet>();
        by->Key = "ui_changepanel_by";
        by->Chinese = by->English = "by {0}";
        Tables->LocalizationSheet.Add(by);
    }

    Task<> Tell(const char* title, int lines = 1, const char* change = "Dodge by 1D3")
    {
        auto message = Make<ChangeInfoData>();
        message->TitleStr = title;
        for (int i = 0; i < lines; ++i)
            message->CreatAttrData(EHeroAttribute::STR, 50, 40 + i, change);
        return _panel->Open(message, false);
    }
    std::string Read() { return ReadText("UIRoleChangeInfoTipPanel"); }
    bool IsSeen(const std::string& name) { return Find("UIRoleChangeInfoTipPanel/Anim_Content/" + name)->IsActiveInTree(); }
    void GoOn() { Tap("UIRoleChangeInfoTipPanel/Anim_Content/Button_CloseBtn"); }

    Ref<UIRoleChangeInfoTipPanel> _panel;
};

TEST_F(RoleChangeTipTest, MessagesWaitForEachOther)
{
    auto first = Tell("first", 3), second = Tell("second", 5, "Luck falls [1D4]=1");
    Frames(2);
    GoOn(); // too early: it is still being written
    Seconds(1);
    EXPECT_THAT(Read(), HasSubstr("first\nDodge by 1-3\n50\n40"));
    EXPECT_TRUE(IsSeen("ScrollView_CenterScroll"));
    GoOn();
    // The press has only begun to close the message. Its task is done when that has run its
    // course, and then the second message opens.
    EXPECT_FALSE(first.IsDone());
    Seconds(1.5f);
    EXPECT_TRUE(first.IsDone() && !second.IsDone());
    EXPECT_THAT(Read(), HasSubstr("second\nLuck falls by 1\n"));
    EXPECT_THAT(Read(), Not(HasSubstr("first")));
    EXPECT_TRUE(IsSeen("Image_DownTips"));

    // Whoever closes everything doesn't lose what is still to come.
    auto third = Tell("third", 1, "Luck falls 2");
    _panel->Close();
    Seconds(1.5f);
    EXPECT_TRUE(second.IsDone());
    EXPECT_THAT(Read(), HasSubstr("third\nLuck falls by 2\n"));
    GoOn();
    Seconds(1);
    EXPECT_TRUE(third.IsDone() && !_panel->IsOpen);

    // An amount that can't be read is left out, so the values follow straight after "Luck falls".
    Forget(Tell("fourth", 1, "Luck falls ·-1D3"));
    Seconds(1);
    EXPECT_THAT(Read(), HasSubstr("fourth\nLuck falls\n50\n40"));
}

TEST_F(RoleChangeTipTest, AStoryIsToldToItsEndFirst)
{
    auto story = StandIn<UIScreenTipPanel>();
    // While IsRun is true the message is put off: its task is done at once, yet the panel opens
    // only after IsRun is false again.
    story->IsRun = true;
    EXPECT_TRUE(Tell("wet feet").IsDone()) << "the story itself may wait for it";
    Seconds(1);
    EXPECT_FALSE(_panel->IsOpen);
    story->IsRun = false;
    Seconds(1);
    EXPECT_THAT(Read(), HasSubstr("wet feet"));

    // The next one belongs to a story that has ended meanwhile.
    auto late = Tell("too late");
    // "too late" still waits behind "wet feet" here. Its task must be done all the same, without
    // the panel opening for it.
    BattleHelper::Record()->Owner()->Destroy();
    GoOn();
    Seconds(1);
    EXPECT_TRUE(late.IsDone() && !_panel->IsOpen);
}

TEST_F(RoleChangeTipTest, ABlowIsSeenNotRead)
{
    auto message = Make<ChangeInfoData>(EChangeType::Attr);
    message->CreatExtraData(ERoleExtraAttribute::CurrentSan, 50, 40, "");
    message->CreatExtraData(ERoleExtraAttribute::CurrentHp, 9, 4, "");
    auto told = _panel->Open(message, false);
    Frames(3);
    EXPECT_TRUE(Find("Trans_MaskPanel")->IsActiveInTree());
    EXPECT_FALSE(Find("UIRoleChangeInfoTipPanel/Anim_Content")->IsActive());
    // Nobody presses anything: a message of this type closes itself.
    Seconds(2.5f);
    EXPECT_TRUE(told.IsDone() && !_panel->IsOpen);
}
