/*
 * Plays a first visit through the window, from the care notice and the hall through the settings
 * and the developers' list to signing out, then starts the game again and looks for what was kept.
 * The test runs once in Chinese and once in English, and In picks the words to expect. The volume
 * and interface size read in the first half are compared with those of the second, so the order of
 * the steps matters.
 */
#include "engine/Application.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "services/AudioManager.h"
#include "tests/journeys/Screens.h"
#include "ui/settings/UIGameSetPanel.h"

using testing::HasSubstr;

// From the icon to the waiting room and home again, by what a player sees and taps. On the next evening everything is as
// he left it.
class FirstEveningTest : public Screens, public testing::WithParamInterface<ELanguageType>
{
protected:
    // The canvases lie side by side in one world: in an upright window none may reach into another.
    void ExpectNothingShowsThrough()
    {
        // Upright and very narrow, which is the shape in which a canvas would reach furthest up or
        // down into its neighbour.
        Window::Resize(360, 1600);
        Frames(2);
        // The height test lets a pair through in one order only and leaves out a camera compared
        // with itself. For a pair that passes, the top of the lower view has to stay below the
        // bottom edge of the upper one.
        for (auto* a : Camera::Running())
            for (auto* b : Camera::Running())
                if (a->Trans()->Position().Y < b->Trans()->Position().Y)
                    EXPECT_LT(a->View().Top(), b->View().Y) << a->Owner()->Path() << ", " << b->Owner()->Path();
        Window::Resize(1280, 720);
        Frames(2);
    }
    void OpenSettings()
    {
        Tap("UISetAndTimeCtrlPanel/Anim_Content/Button_Setting");
        WaitFor("UIGameSetPanel/Anim_Content");
    }
    void Choose(ELanguageType language)
    {
        Tap("Dropdown_Language");
        auto rows = Find("Dropdown List")->AllInChildren<Toggle>();
        // The enum value serves as the row number, so the rows must stand in the order of
        // ELanguageType. The row gets a name of its own because Tap finds things by path.
        rows[static_cast<int>(language)]->Owner()->SetName("Wanted");
        Tap("Dropdown List/Wanted");
    }
    std::string In(const char* chinese, const char* english)
    {
        return GetParam() == ELanguageType::English ? english : chinese;
    }
};

TEST_P(FirstEveningTest, EndsAsItBegan)
{
    // The load is not waited for; the notice appearing is the sign that it is done.
    Forget(Scene::Load("First"));
    WaitFor("UICareTipPanel/Anim_Content/Button_Close");
    EXPECT_THAT(ReadText("UICareTipPanel"), HasSubstr("开始之前"));
    Tap("UICareTipPanel/Anim_Content/Button_Close");
    EnterHall();

    // Mrs. Pell greets whoever comes, and goes on with her work after a tap.
    Until([&] { return Sees("UIHallNpcDialogPanel/Trans_Content/Text_NextStepTip"); });
    EXPECT_THAT(ReadText("UIHallNpcDialogPanel"), HasSubstr("末班船还没开"));
    EXPECT_LT(Get<Canvas>("UIHallNpcDialogPanel")->SortingOrder, Get<Canvas>("UICharacterInfoPanel")->SortingOrder)
        << "her words cover what he reads about a passenger";
    Tap("HallScene/Pell");
    Seconds(0.5f);
    EXPECT_FALSE(Sees("UIHallNpcDialogPanel/Trans_Content"));

    ExpectNothingShowsThrough();
    OpenSettings();
    Choose(GetParam());
    EXPECT_THAT(ReadText("UIGameSetPanel"), HasSubstr(In("音乐", "Music")));
    Drag("Slider_BgmVolume/Area/Handle", {-20, 0});
    // Read back from the game and not computed from the drag, because the second start has to show
    // exactly the same numbers.
    const float volume = AudioManager::Instance()->BgmVolume();
    EXPECT_LT(volume, 0.45f);
    Drag("Slider_UISize/Area/Handle", {-40, 0});
    const float size = Get<Slider>("Slider_UISize")->Value();
    EXPECT_LT(size, 0.8f);
    // The size slider has to reach the other widgets too, so a button's scale is measured and not
    // just the slider's value.
    EXPECT_LT(Find("UIGameSetPanel/Anim_Content/Right/Button_Quit")->Trans()->LocalScale().X, 0.95f);
    Tap("Toggle_GameHelp");
    EXPECT_THAT(ReadText("Trans_GameHelp/Left"), HasSubstr(In("拖动屏幕左侧", "Drag on the left")));
    Tap("Buttons/Button_Right");
    EXPECT_THAT(ReadText("Trans_GameHelp/Left"), HasSubstr(In("费力的事", "Hard work")));
    Press(EKey::Escape);
    EXPECT_FALSE(Sees("UIGameSetPanel/Anim_Content"));

    Tap("HallScene/Developer_Button");
    WaitFor("UIDevListPanel/Anim_Content");
    EXPECT_THAT(ReadText("UIDevListPanel"), HasSubstr(In("留言簿", "Visitors' book")));
    Press(EKey::Escape);
    EXPECT_FALSE(Sees("UIDevListPanel/Anim_Content"));
    Tap("HallScene/SignOut_Button");
    // Signing out is seen by the flag alone; the test itself then closes the game and starts it
    // again.
    EXPECT_TRUE(Application::IsQuitting());

    Close();
    Forget(Scene::Load("First"));
    WaitFor("UILoginPanel/Anim_Content");
    // The notice was closed on the first evening, so this start goes straight to the login.
    EXPECT_FALSE(Sees("UICareTipPanel"));
    EnterHall();
    OpenSettings();
    // Read before anything is chosen in the settings, so the language can only come from what was
    // stored.
    EXPECT_THAT(ReadText("UIGameSetPanel"), HasSubstr(In("音乐", "Music")));
    EXPECT_EQ(AudioManager::Instance()->BgmVolume(), volume);
    EXPECT_EQ(Get<Slider>("Slider_BgmVolume")->Value(), volume);
    EXPECT_EQ(Get<Slider>("Slider_UISize")->Value(), size);
    EXPECT_EQ(Get<Dropdown>("Dropdown_Language")->Value(), static_cast<int>(GetParam()));
}

INSTANTIATE_TEST_SUITE_P(InEachLanguage, FirstEveningTest,
                         testing::Values(ELanguageType::SimpleChinese, ELanguageType::English),
                         [](auto& info) { return EnumText(info.param); });
