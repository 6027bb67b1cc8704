/*
 * Moves time forward step by step and checks when the screen is dark, when a tip's task ends and
 * which steps have run. The fixture creates the UI root, the element pool and the tip panel; its
 * tips carry an option that writes their text into a shared list, so the list shows which tips got
 * as far as their options. Tests about bubbles begin a story first, to have a hero whose head can
 * carry one.
 */
#include "core/objects/PoolResManager.h"
#include "core/worlds/Launcher.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/flow/CallbackOption.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "tests/core/Story.h"
#include "ui/UIRoot.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What is told over the picture: on a dark screen, and in bubbles.
class NarrationTest : public Story
{
protected:
    NarrationTest()
    {
        Finish(UIRoot::CreateInstance());
        Finish(PoolResManager::CreateInstance());
        Finish(UIScreenTipPanel::CreateInstance());
        InputListenerManager::CreateInstance();
        _screen = UIScreenTipPanel::Instance();
    }
    // Makes a tip that lasts two seconds and has one option. With a step given, the option throws
    // that text as its error before it writes anything, so the tip leaves no entry in Done.
    ScreenTipData Tip(const std::string& text, const std::string& step = "")
    {
        ScreenTipData data;
        data.Des = text;
        data.Duration = 2;
        data.Opts = {Make<CallbackOption>([this, text, step] {
            if (!step.empty())
                throw std::runtime_error(step);
            Done.push_back(text);
        })};
        return data;
    }
    bool IsDark() { return Find("UIScreenTipPanel/Anim_Content/Content/Trans_Black")->IsActiveInTree(); }
    Ref<UIDialogBoxElement> Bubble(const Ref<Transform>& head)
    {
        auto bubble = PoolResManager::Instance()->Pool_Dialog->Alloc<UIDialogBoxElement>();
        bubble->Install(head, {});
        return bubble;
    }
    void TapAnywhere()
    {
        Input::PutTouch(1, Touch::Began, {5, 5});
        Frames(2);
        Input::PutTouch(1, Touch::Ended, {5, 5});
        Frames(2);
    }

    std::vector<std::string> Done;
    Ref<UIScreenTipPanel> _screen;
};

} // namespace

TEST_F(NarrationTest, TipsFollowEachOtherInTheDark)
{
    auto first = _screen->AutoShowTip(Tip("one|two"));
    auto second = _screen->AutoShowTip(Tip("three"));
    Seconds(2.9f); // the first line comes, and is read
    EXPECT_THAT(Done, IsEmpty());
    Seconds(2.3f);
    EXPECT_THAT(Done, ElementsAre("one|two"));
    // 5.2 seconds in, the first option has run, yet its task isn't done: a recorded text doesn't
    // mean that the caller may go on. By 8.4 seconds both tasks are done.
    EXPECT_TRUE(!first.IsDone() && IsDark() && _screen->IsRun);
    Seconds(3.2f);
    EXPECT_TRUE(first.IsDone() && second.IsDone() && !_screen->IsRun);
    Seconds(1.1f);
    EXPECT_FALSE(IsDark());
}

// Sleeping may bring a dream.
class Dreams final : public BaseOption
{
    // Shows a tip from inside another tip's option and hands back its task, so the outer tip waits
    // for it. If the inner one queued behind the outer, the two would wait for each other for
    // ever. It has no options and so leaves no trace in Done.
    Task<> Run(Ref<MapUnitElement>) override
    {
        ScreenTipData dream;
        dream.Des = "a dream";
        dream.Duration = 1;
        return UIScreenTipPanel::Instance()->AutoShowTip(dream);
    }
};

TEST_F(NarrationTest, WhatHappensInTheDarkMayHaveWordsOfItsOwn)
{
    auto sleep = Tip("you sleep");
    sleep.Opts.insert(sleep.Opts.begin(), Make<Dreams>());
    auto told = _screen->AutoShowTip(sleep);
    Seconds(10);
    EXPECT_TRUE(told.IsDone() && !IsDark());
    EXPECT_THAT(Done, ElementsAre("you sleep"));
}

TEST_F(NarrationTest, ARoomThatIsEnteredInTheDarkIsToldOfBeforeItIsLight)
{
    auto way = Tip("you go in"), hall = Tip("the hall is cold");
    hall.IsClickBack = true;
    // The options are replaced, so "you go in" isn't recorded. The first starts the hall's tip
    // without waiting for it, the second waits for a dream; the hall was asked for first and has
    // to be read first, though it stays until it is tapped.
    way.Opts = {Make<CallbackOption>([&] { Forget(_screen->AutoShowTip(hall)); }), Make<Dreams>()};
    auto told = _screen->AutoShowTip(way);
    Seconds(10);
    EXPECT_EQ(ReadText("Trans_TarTextGroup"), "the hall is cold");
    Tap("Trans_Black/Button_Action");
    Seconds(1.5f);
    EXPECT_EQ(ReadText("Trans_TarTextGroup"), "a dream");
    Seconds(3);
    EXPECT_TRUE(told.IsDone() && !IsDark());
    EXPECT_THAT(Done, ElementsAre("the hall is cold"));
}

TEST_F(NarrationTest, AFailingStepLeavesNobodyInTheDark)
{
    auto told = _screen->AutoShowTip(Tip("one", "broken"));
    Seconds(5);
    EXPECT_TRUE(told.IsDone() && !_screen->IsRun && !IsDark());
    EXPECT_EQ(Errors().size(), 1u);
}

TEST_F(NarrationTest, TheEndOfTheStoryEndsItsTelling)
{
    auto data = Tip("one");
    data.IsClickBack = true;
    auto told = _screen->AutoShowTip(data);
    auto waits = _screen->AutoShowTip(Tip("two"));
    // With this the closing has three things to end: a tip that waits for a tap, one queued behind
    // it, and a colour.
    Forget(_screen->OpenScreen(1, {0, 0, 0, 0}));
    Seconds(1.5f);
    Launcher::CloseAllUI();
    Frames(2);
    EXPECT_TRUE(told.IsDone() && waits.IsDone() && !_screen->IsRun && !IsDark());
    EXPECT_FALSE(Find("Trans_White")->IsActive());
    Seconds(5);
    EXPECT_THAT(Done, IsEmpty());
}

TEST_F(NarrationTest, AColourThatComesIsNotHiddenByOneThatLeaves)
{
    Forget(_screen->OpenScreen(0.1f, {0, 0, 0, 1}));
    Seconds(0.2f);
    Forget(_screen->CloseScreen(0.5f));
    Seconds(0.2f);
    // The first colour starts to leave at 0.2 seconds and would be gone at 0.7; this one starts at
    // 0.4, in the middle of it. If the end of the old fade switched the layer off, the new colour
    // would be missing at the check at 1.4 seconds.
    Forget(_screen->OpenScreen(0.5f, {1, 1, 1, 0}));
    Seconds(1);
    EXPECT_TRUE(Find("Trans_White")->IsActive());
    Finish(_screen->CloseScreen(0.1f));
    EXPECT_FALSE(Find("Trans_White")->IsActive());
}

TEST_F(NarrationTest, ABubbleWritesAndWaits)
{
    Begin();
    auto model = BattleHelper::MapHero()->Model.Lock();
    auto bubble = Bubble(model->Trans_Head.Lock());
    auto said = bubble->ShowContent(model, {}, {.Des = "<b>Is it late?</b>\nNo."});
    Seconds(0.3f);
    auto text = Get<Text>("Text_Content_Base/Text_Content");
    EXPECT_LT(text->VisibleCharacters, 8u);
    TapAnywhere();
    // A tap during the writing lifts the limit on visible characters: the line has 11, so a value
    // above 100 means that it is shown whole.
    EXPECT_GT(text->VisibleCharacters, 100u);
    Seconds(2);
    EXPECT_EQ(bubble->GroupArr.size(), 2u);
    EXPECT_EQ(ReadText("Text_Content_Base/Text_Content"), "Is it late?");
    TapAnywhere();
    Seconds(1);
    EXPECT_EQ(ReadText("Text_Content_Base/Text_Content"), "No.");
    EXPECT_TRUE(BattleHelper::IsAsking());
    TapAnywhere();
    EXPECT_TRUE(said.IsDone() && !bubble->IsActive);

    said = Bubble(model->Trans_Head.Lock())->ShowContent(model, {}, {.Time = 1, .Des = "Late."});
    Seconds(1);
    EXPECT_FALSE(BattleHelper::IsAsking() || said.IsDone()) << "it goes by itself";
    Seconds(1);
    EXPECT_TRUE(said.IsDone());
}

TEST_F(NarrationTest, ABubbleGoesWithItsSpeaker)
{
    Begin();
    Finish(AudioManager::CreateInstance());
    auto model = BattleHelper::MapHero()->Model.Lock();
    auto bubble = Bubble(model->Trans_Head.Lock());
    auto said = bubble->ShowContent(model, {}, {.Des = "I must go."});
    Seconds(1.5f);
    AudioManager::Instance()->CurrentPlayVoiceId = 1000; // which is heard
    model->Owner()->SetActive(false);
    Frames(3);
    EXPECT_TRUE(said.IsDone() && !bubble->IsActive);
    EXPECT_FALSE(AudioManager::Instance()->IsPlayVoiceing());

    model->Owner()->SetActive(true);
    bubble = Bubble(model->Trans_Head.Lock());
    bubble->ShowExpression(EExpression::Doubt, 1);
    Seconds(0.5f);
    EXPECT_EQ(Get<UIImageSwitch>("ImageSwitch_Expression")->CurIndex, 3);
    Seconds(1);
    EXPECT_FALSE(bubble->IsActive);
}

TEST_F(NarrationTest, WhatSomebodyFeltDoesNotEndWhatHeSaysNext)
{
    Begin();
    auto model = BattleHelper::MapHero()->Model.Lock();
    Forget(model->ShowExpression(EExpression::Doubt));
    Seconds(0.5f);
    // Switching the speaker off ends the bubble of his expression before its time. Nothing left
    // over from it may close the next text, which has no Time and waits for a tap.
    for (bool isThere : {false, true}) {
        model->Owner()->SetActive(isThere);
        Frames(3);
    }
    auto said = model->ShowDialog({.Des = "Late."}, false);
    Seconds(2);
    EXPECT_FALSE(said.IsDone()) << "nobody has read it";
}

TEST_F(NarrationTest, BetweenTwoTipsItStaysDark)
{
    auto mask = Get<Image>("UIScreenTipPanel/Anim_Content/Content/Trans_Black/Image_Mask");
    Forget(_screen->AutoShowTip(Tip("one")));
    auto second = _screen->AutoShowTip(Tip("two"));
    Seconds(1.5f);
    // Looks at each frame and not just at the end, as a single lighter frame between the tips
    // would show as a flicker.
    for (; !second.IsDone(); Frames(1))
        ASSERT_EQ(mask->Alpha(), 1);
}
