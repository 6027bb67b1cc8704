/*
 * Plays through the larger screens: settings, confirmation, title, save, credits, hall and the
 * buttons for settings and speed. The fixture creates the root, the sound, the sheets and the
 * shared panels for each test and keeps the settings panel in _settings. A test then creates what
 * else it needs, presses buttons by their path and waits for the animations. The parts affect each
 * other through Preferences, Time::Scale and open panels, so some checks look at a different part
 * from the one that was pressed.
 */
#include "core/config/SheetManager.h"
#include "core/worlds/GameWorld.h"
#include "engine/draw/Camera.h"
#include "engine/files/Preferences.h"
#include "engine/task/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "tests/Panels.h"
#include "ui/UIRoot.h"
#include "ui/hall/UIHallNpcDialogPanel.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/settings/UIDevListPanel.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"

class ScreensTest : public Game
{
protected:
    ScreensTest()
    {
        Finish(UIRoot::CreateInstance());
        Finish(AudioManager::CreateInstance());
        Finish(SheetManager::Instance()->Install());
        InputListenerManager::CreateInstance();
        // The confirmation panel has to be there before data is erased, because that button asks
        // its question through it.
        Finish(UIMsgConfirmPanel::CreateInstance());
        Finish(UIGameSetPanel::CreateInstance());
        _settings = UIGameSetPanel::Instance();
    }

    Ref<UIGameSetPanel> _settings;
};

TEST_F(ScreensTest, TheFirstStartHasItsOwnValues)
{
    // With no margin stored, ResetValue sets the other defaults and marks the start as done, but
    // doesn't write a margin of its own.
    _settings->ResetValue();
    EXPECT_EQ(Preferences::GetFloat("IsFirstStart"), 1);
    EXPECT_TRUE(AudioManager::Instance()->VoiceEnable());
    EXPECT_EQ(AudioManager::Instance()->BgmVolume(), 0.5f);
    EXPECT_EQ(Preferences::GetFloat("MapPanelSize"), 1);
    EXPECT_FALSE(Preferences::Has("AdaptationValue"));

    // -1 lies outside the margins reported here, so an event that isn't raised would be noticed.
    float told = -1;
    _settings->SetScreenAdaptation.Add([&](float value) { told = value; });
    Preferences::Set("AdaptationValue", 0.4f);
    _settings->ResetValue();
    EXPECT_EQ(told, 0.4f);
    EXPECT_EQ(_settings->AdaptationValue, 0.4f);
    Preferences::Set("AdaptationValue", 40.0f); // it would push all screens out of sight
    _settings->ResetValue();
    EXPECT_EQ(told, 1);
}

TEST_F(ScreensTest, DefaultsLeaveTheVoiceAndTheSizeAlone)
{
    // The voice, the size and the margin begin away from their defaults. That way a value that was
    // kept can be told from one that was reset: the margin goes from 0.4 to 1, while the voice
    // stays off and the size stays at 0.25.
    AudioManager::Instance()->SetVoiceEnable(false);
    Preferences::Set("MapPanelSize", 0.25f);
    Preferences::Set("AdaptationValue", 0.4f);
    Forget(_settings->Open(false, 0));
    Seconds(0.5f);
    Tap("UIGameSetPanel/Anim_Content/Right/BG/Trans_BasicSetting/Button_Initialization");
    EXPECT_EQ(_settings->AdaptationValue, 1);
    EXPECT_EQ(AudioManager::Instance()->BgmVolume(), 0.5f);
    EXPECT_FALSE(AudioManager::Instance()->VoiceEnable());
    EXPECT_EQ(Preferences::GetFloat("MapPanelSize"), 0.25f);
}

TEST_F(ScreensTest, HelpIsDoneWhenItIsClosed)
{
    // Opened for help, the panel returns a task that lasts as long as it is open, so a caller can
    // wait until the player has finished reading.
    auto help = _settings->Open(true, 1);
    Seconds(1);
    EXPECT_FALSE(help.IsDone());
    EXPECT_EQ(ReadText("Text_HelpTitle"), "检定");
    auto page = [this] { return ReadText("Text_Explain"); };
    const auto first = page();
    // Two steps to the left lead back to the first page, so the pages form a ring and the first
    // one is no dead end.
    Tap("Buttons/Button_Left");
    EXPECT_NE(page(), first);
    Tap("Buttons/Button_Left");
    EXPECT_EQ(page(), first);
    Tap("UIGameSetPanel/Anim_Content/Right/Button_Quit");
    Frames(2);
    EXPECT_TRUE(help.IsDone());

    // A topic that isn't there chooses none, and no page is left from before.
    Forget(_settings->Open(true, 99));
    Seconds(0.5f);
    EXPECT_EQ(ReadText("Trans_GameHelp/Left"), "想知道什么？");
    // The picture must stop as well, or the one of the earlier topic would stay beside the
    // question.
    EXPECT_FALSE(Get<Image>("Image_Help")->IsRunning());
    _settings->Close();
}

TEST_F(ScreensTest, ErasingAsksBeforeItActs)
{
    Preferences::Set("IsCareTip", 1);
    Forget(_settings->Open(false, 0));
    Seconds(0.5f);
    // No is answered before yes. The check ahead of each answer shows that neither the button
    // alone nor the refusal in the first round has erased anything.
    for (auto* answer : {"Button_N", "Button_Y"}) {
        Tap("UIGameSetPanel/Anim_Content/Right/BG/Trans_BasicSetting/Button_ResetData");
        Seconds(0.5f);
        EXPECT_TRUE(Preferences::Has("IsCareTip"));
        Tap(std::string("UIMsgConfirmPanel/Anim_Content/Trans_Content/") + answer);
    }
    EXPECT_FALSE(Preferences::Has("IsCareTip"));
}

TEST_F(ScreensTest, TheTitleDoesntFlashUpForWhoeverCantWait)
{
    Finish(UILoginPanel::CreateInstance());
    Finish(UILoginPanel::Instance()->Open());
    // The start is pressed soon after opening. A veil that jumped to one end of its fade would
    // miss the tolerance below, which leaves room for a fade that goes on during the press.
    Seconds(0.8f);
    auto veil = Get<Image>("UILoginPanel/Anim_Content/Veil");
    const float before = veil->Alpha();
    Tap("UILoginPanel/Anim_Content/Button_Start");
    EXPECT_NEAR(veil->Alpha(), before, 0.2f);
}

TEST_F(ScreensTest, ScenesOfTheStoryCanRunFaster)
{
    Finish(UISetAndTimeCtrlPanel::CreateInstance());
    auto buttons = UISetAndTimeCtrlPanel::Instance();
    const std::string content = "UISetAndTimeCtrlPanel/Anim_Content/";
    Preferences::Set("MapPanelSize", 0.0f);
    Frames(2);
    EXPECT_FALSE(Find(content + "Button_Setting")->IsActive()) << "not before the title was left";
    buttons->ActiveSetbtn(true);
    EXPECT_FALSE(buttons->IsOpen);

    GameWorld::Instance()->PlotKeys = {"scene"};
    Frames(2);
    // Presses switch between 3 and 1. The last one leaves 3, so that opening the settings has a
    // speed to bring back to 1.
    for (float scale : {3, 1, 3}) {
        Tap(content + "Button_SpeedUp");
        EXPECT_EQ(Time::Scale(), scale);
    }
    Seconds(0.7f);
    for (auto* button : {"Button_SpeedUp", "Button_Setting"})
        EXPECT_EQ(Find(content + button)->Trans()->LocalScale().X, 0.75f)
            << button << " is as large as the player wants it";
    Forget(_settings->Open(false, 0));
    Frames(2);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(Find(content + "Button_Setting")->IsActive() || Find(content + "Button_SpeedUp")->IsActive());
    _settings->Close();
    Frames(2);
    EXPECT_TRUE(Find(content + "Button_Setting")->IsActive() && Find(content + "Button_SpeedUp")->IsActive());

    Tap(content + "Button_Setting");
    Seconds(0.7f);
    // The animation of the press has to end at the chosen 0.75, not at 1 and not at a size grown
    // from the last press.
    EXPECT_EQ(Find(content + "Button_Setting")->Trans()->LocalScale().X, 0.75f) << "it swells once";
    // The world holds the plot key set above, so it is ended here and the key doesn't outlive the
    // test.
    GameWorld::DestroyInstance();
}

TEST_F(ScreensTest, TheGearLeavesEveryWayOutFree)
{
    Finish(UISetAndTimeCtrlPanel::CreateInstance());
    Finish(UISavePanel::CreateInstance());
    UISetAndTimeCtrlPanel::Instance()->ActiveSetbtn(true);
    // The root has to follow the margin before ResetValue reports the stored 1, or the frame would
    // miss that event.
    UIRoot::Instance()->AddOutBoundAdaptate();
    Preferences::Set("AdaptationValue", 1.0f); // the widest margins push it towards the middle
    Preferences::Set("IsFirstStart", 1.0f);
    _settings->ResetValue();
    UISavePanel::Instance()->Open();
    Seconds(0.5f);
    // A gear lying over this button would take the press, and the save panel would stay open.
    Tap("UISavePanel/Anim_Content/Button_Close");
    EXPECT_FALSE(UISavePanel::Instance()->IsOpen);
    Frames(2);
    EXPECT_TRUE(Find("Anim_Content/Button_Setting")->IsActive());
}

TEST_F(ScreensTest, TheCreditsRollUntilSomebodyTouchesThem)
{
    Finish(UIDevListPanel::CreateInstance());
    auto credits = UIDevListPanel::Instance();
    credits->Open();
    Frames();
    // The position is 1 at the top and 0 at the bottom, so rolling credits make it smaller.
    auto place = [this] { return Get<ScrollView>("ScrollView_List")->NormalizedPosition().Y; };
    const float top = place();
    Seconds(2);
    const float rolled = place();
    EXPECT_LT(rolled, top);
    Tap("UIDevListPanel/Anim_Content/ScrollView_List");
    // Taken after the touch, because the list may have moved on between the last reading and the
    // press.
    const float touched = place();
    Seconds(1);
    EXPECT_FLOAT_EQ(place(), touched);
    credits->Close();
    credits->Open();
    Frames();
    // The list stood no higher than rolled when it was closed, so a higher place means that it
    // began anew.
    EXPECT_GT(place(), rolled);
    EXPECT_TRUE(Find("Anim_AvatarOne")->IsActiveInTree() && Find("Anim_AvatarTwo")->IsActiveInTree());
}

TEST_F(ScreensTest, AHallThatIsClosedWhileItOpensStaysClosed)
{
    Finish(UIHallPanel::CreateInstance());
    auto hall = UIHallPanel::Instance();
    // The task is kept and not awaited, so that Close comes while the hall is still opening. It is
    // finished afterwards because a late step of the opening could still show the panel or create
    // the dialogue.
    auto opened = hall->Open();
    hall->Close();
    Finish(std::move(opened));
    Seconds(0.5f);
    EXPECT_FALSE(hall->IsOpen || Find("UIHallPanel/Anim_Content")->IsActive() || UIHallNpcDialogPanel::HasInstance());
    Finish(hall->Open());
    EXPECT_TRUE(hall->IsOpen && Find("UIHallPanel/Anim_Content")->IsActive());
}

TEST_F(ScreensTest, WhatCanBePressedInTheHallShinesUnderThePointer)
{
    Finish(UIHallPanel::CreateInstance());
    auto opened = UIHallPanel::Instance()->Open();
    // While the hall is loading there may be no such object yet, which counts as not shining, just
    // like an inactive or a faint one.
    auto shines = [] {
        auto shine = Scene::Find("resPool/HallScene/Module");
        return shine && shine->IsActive() && shine->Get<Image>()->Alpha() > 0.5f;
    };
    Until(shines); // all of them for a moment, which may be over before the rest is loaded
    Finish(std::move(opened));
    // The shine of the opening has to be over first, or it could be mistaken for the one under the
    // pointer.
    Until([&] { return !shines(); });
    auto camera = UIRoot::Instance()->UICamera;
    Input::PutMouse(camera->WorldToScreen(Find("HallScene/Module_Button")->Rect()->WorldCenter()).Flat());
    Seconds(0.5f);
    EXPECT_TRUE(shines());
    // Long enough to tell a shine that lasts as long as the pointer stays from one that fades by
    // itself.
    Seconds(8);
    EXPECT_TRUE(shines());
    Input::PutMouse({640, 5});
    Seconds(0.5f);
    EXPECT_FALSE(shines());
}
