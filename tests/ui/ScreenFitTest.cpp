/*
 * Checks how parts of the screen adapt to the window's shape and to the player's settings for
 * margin and size. The tests change the window, a preference or a parent's transform, let frames
 * pass so that the widgets can react, and compare scales, sizes and text sizes. The window is
 * shared between tests, so the fixture puts its size back at the end.
 */
#include "ui/widgets/ScreenFit.h"
#include "engine/data/Template.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "tests/Panels.h"
#include "ui/UIRoot.h"
#include "ui/settings/UIGameSetPanel.h"

class ScreenFitTest : public Game
{
protected:
    ~ScreenFitTest() override { Window::Resize(1280, 720); }
};

TEST_F(ScreenFitTest, PanelsKeepClearOfTheNotch)
{
    Finish(UIRoot::CreateInstance());
    Finish(UIGameSetPanel::CreateInstance());
    auto settings = UIGameSetPanel::Instance();
    auto frame = UIRoot::Instance()->OutBoundPanel->Owner()->Rect();
    settings->AdaptationValue = 0.5f;
    UIRoot::Instance()->AddOutBoundAdaptate();
    // The frame loses 30 units of width times the value: 0.5 gives -15, and 1 gives -30 below. The
    // first value is read when the adaptation is added, the second arrives through the event.
    EXPECT_EQ(frame->SizeDelta(), (Vec2{-15, 0}));
    Frames();
    settings->SetScreenAdaptation.Raise(1);
    EXPECT_EQ(frame->SizeDelta(), (Vec2{-30, 0}));
}

TEST_F(ScreenFitTest, ThingsGrowWithTheScreenAndThePlayersWish)
{
    Show(
        R"([{"Name": "Map", "UIScreenRatioAdjust": {}}, {"Name": "Bar", "UIAutoAdjustSize": {"OrginSize": 2, "SizeRange": [0, 0.5]}},
             {"Name": "Label", "Text": {}, "UIAutoFrontSize": {"SizeRange": [1, 4]}}])");
    // 16:9 needs no scaling. Other shapes grow by how far they are from it, on either side: (16/9)
    // / (4/3) = 4/3, and 2 / (16/9) = 1.125.
    for (auto [width, height, scale] :
         {std::tuple(1280, 720, 1.0f), std::tuple(1024, 768, 4 / 3.0f), std::tuple(2000, 1000, 1.125f)}) {
        Window::Resize(width, height);
        Frames();
        EXPECT_FLOAT_EQ(Find("Map")->Trans()->LocalScale().X, scale);
    }
    EXPECT_EQ(Get<Text>("Label")->Size(), 18); // without a wish
    // With no stored wish the upper end of the range counts: 2 * (1 + 0.5) = 3.
    EXPECT_EQ(Find("Bar")->Trans()->LocalScale().Y, 3);
    // The wish picks an addition between 1 and 4 to a base of 14: 0 gives 15, 0.5 gives 16.5 and
    // so 16, 0.8333333 gives 17.5 and so 18, and 7 is held at the end of the range.
    for (auto [wish, size] :
         {std::pair(0.0f, 15.0f), std::pair(0.5f, 16.0f), std::pair(0.8333333f, 18.0f), std::pair(7.0f, 18.0f)}) {
        Preferences::Set("MapPanelSize", wish);
        Frames();
        EXPECT_EQ(Get<Text>("Label")->Size(), size) << wish; // halves go to the even number
    }
}

TEST_F(ScreenFitTest, ACanvasStaysWithTheSideThatFits)
{
    std::string page;
    // 0 follows the width and 1 the height, which takes over for the window wider than 16:9.
    for (auto [width, height, fits] :
         {std::tuple(1280, 720, 0.0f), std::tuple(1024, 768, 0.0f), std::tuple(2000, 1000, 1.0f)}) {
        Window::Resize(width, height);
        page = "Page" + ToText(width);
        Show(Format(R"([{"Name": "Eye{0}", "Transform": {}, "Camera": {}}, {"Name": "Page{0}", "Rect": {},
            "Canvas": {"Camera": "../Eye{0}"}, "CustomCanvasScaler": {"_canvasScaler": "."}}])",
                    width));
        Frames(2);
        EXPECT_EQ(Get<Canvas>(page)->MatchWidthOrHeight, fits);
    }
    Find(page)->SetParent(nullptr); // a canvas of its own fills the screen
    // The screen is narrow now, and still its height counts.
    Window::Resize(720, 720);
    Frames(2);
    // 720 pixels of height make 360 units, a factor of 2, and the same factor gives the width.
    EXPECT_EQ(Find(page)->Rect()->Size(), (Vec2{360, 360}));
}

TEST_F(ScreenFitTest, TextsAreNeverMirrored)
{
    Show(R"([{"Name": "Figure", "Children": [{"Name": "Name", "UIFrozenRotation": {"IsFrozenRotation": true}}]}])");
    auto place = Find("Name")->Trans();
    for (float side : {-1.0f, 1.0f}) {
        Find("Figure")->Trans()->SetLocalScale({side, 1, 1});
        Find("Figure")->Trans()->SetLocalAngles({0, 0, 30});
        Frames();
        // Without the widget the parent's turn of 30 degrees would leave about 0.87 here, and
        // -0.87 when mirrored.
        EXPECT_GT(place->Pose().Right.X, 0.99f);
    }
}

TEST_F(ScreenFitTest, SmallTypeIsSetLarger)
{
    Show(
        R"([{"Name": "Small", "Text": {"Size": 10}, "FrontAutoSize": {}}, {"Name": "Large", "Text": {"Size": 11}, "FrontAutoSize": {}},
             {"Name": "Full", "Text": {"Size": 8}, "FrontAutoSize": {}, "Children": [{"Name": "Child"}]}])");
    // Type of size 10 is doubled while the scale is halved and the rect doubled, so it takes up
    // the same room as before.
    EXPECT_EQ(Get<Text>("Small")->Size(), 20);
    EXPECT_EQ(Find("Small")->Rect()->LocalScale().X, 0.5f);
    EXPECT_EQ(Find("Small")->Rect()->Size(), (Vec2{200, 200}));
    EXPECT_EQ(Get<Text>("Large")->Size(), 11);
    // An object with children is left alone, since halving its scale would shrink them too.
    EXPECT_EQ(Get<Text>("Full")->Size(), 8);
}

TEST_F(ScreenFitTest, ControlsFollowTheChosenSize)
{
    Show(R"([{"Name": "Corner"}, {"Name": "Row", "Rect": {"At": [0, 90]}}])");
    auto close = Template::Load("UI/Shared/Close")->Create(Find("Corner"))->Trans();
    auto button = Template::Load("UI/Shared/Button")->Create(Find("Row"))->Trans();
    // The wish of 0 comes last, so the touch below starts from 0.75 and has to return to that and
    // not to 1.
    for (auto [wish, size] : {std::pair(1.0f, 1.0f), std::pair(0.0f, 0.75f)}) {
        Preferences::Set("MapPanelSize", wish);
        Frames();
        EXPECT_EQ(close->LocalScale().X, size);
        EXPECT_EQ(button->LocalScale().X, size);
    }
    // It still gives way under the finger.
    Input::PutTouch(1, Touch::Began, Vec2(640, 360));
    Frames(2);
    EXPECT_LT(close->LocalScale().X, 0.75f);
    Input::PutTouch(1, Touch::Ended, Vec2(640, 360));
    Frames(2);
    EXPECT_FLOAT_EQ(close->LocalScale().X, 0.75f);
}
