/*
 * Checks small widgets one at a time: pictures, buttons, labels, links and text animations. Most
 * scenes are built from JSON, where a component finds its partners by name or path and a button
 * names the method it calls. The tests then press, drag, wait or call a method directly, and
 * compare fill, text, size or active state. The trembling at the end needs no scene, as it is a
 * plain function of time.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "tests/Game.h"
#include "ui/widgets/ButtonWidgets.h"
#include "ui/widgets/Elements.h"
#include "ui/widgets/HyperlinkText.h"
#include "ui/widgets/SquareDisplay.h"
#include "ui/widgets/TextAnimations.h"
#include "ui/widgets/UIImageSwitch.h"

using testing::ElementsAre;

class SmallWidgetsTest : public Game
{
};

TEST_F(SmallWidgetsTest, AnImageSwitchFitsItsPictures)
{
    Show(
        R"([{"Name": "Switch", "Image": {}, "UIImageSwitch": {"IsAdjustSize": true, "AdjustSize": [200, 200], "ImageObjs": ["A", "B"]},
              "Children": [{"Name": "A"}, {"Name": "B"}]}])");
    auto picture = Get<UIImageSwitch>("Switch");
    EXPECT_TRUE(Find("A")->IsActive() && !Find("B")->IsActive());
    // Pairs of a picture's own size and the size expected on screen. Pictures shrink in proportion
    // until they fit into 200 by 200, so 300 by 150 becomes 200 by 100, but 120 by 80 isn't
    // enlarged. The first pair only fills index 0, which the loop below leaves out.
    const Vec2 sizes[][2] = {{{1, 1}, {}}, {{300, 150}, {200, 100}}, {{150, 300}, {100, 200}}, {{120, 80}, {120, 80}}};
    for (auto& size : sizes) {
        picture->Sprites.push_back(Make<Sprite>(Make<Texture>(1, 1)));
        picture->Sprites.back()->Size = size[0];
    }
    for (int i : {1, 2, 3}) {
        picture->SetImage(i);
        EXPECT_EQ(picture->RectTrans()->Size(), sizes[i][1]);
    }
    // Picture 3 has no object to go with it, since ImageObjs ends at index 1.
    EXPECT_FALSE(picture->GetObj());
    picture->SetImage(1);
    EXPECT_EQ(picture->GetObj(), Find("B"));
    EXPECT_TRUE(!Find("A")->IsActive() && Find("B")->IsActive());
}

TEST_F(SmallWidgetsTest, AButtonRecovers)
{
    Show(
        R"([{"Name": "Go", "Image": {}, "Button": {"OnClick": "Enter"}, "UIButtonCD": {"Image_CD": "CD", "IntervalTime": 2},
              "Children": [{"Name": "CD", "Image": {"Type": "Filled", "TakesPointer": false}}]}])");
    auto cooling = Get<Image>("CD");
    EXPECT_EQ(cooling->FillAmount, 0);
    Tap("Go");
    Seconds(1);
    // The fill falls from 1 to 0 over the 2 seconds of IntervalTime, so half is left after one.
    // Until it is empty the button lets the pointer through.
    EXPECT_NEAR(cooling->FillAmount, 0.5f, 0.02f);
    EXPECT_FALSE(Get<Image>("Go")->TakesPointer);
    Seconds(1.1f);
    EXPECT_EQ(cooling->FillAmount, 0);
    Tap("Go");
    EXPECT_GT(cooling->FillAmount, 0.9f);
    // Switched off in the middle of its pause, the button must take the pointer again, or it would
    // stay dead when it is shown later. The cooling picture itself must go on ignoring it.
    Find("Go")->SetActive(false);
    EXPECT_TRUE(Get<Image>("Go")->TakesPointer && !cooling->TakesPointer);
}

TEST_F(SmallWidgetsTest, AButtonForStartingAnewDoesNothingElse)
{
    Show(R"([{"Name": "Go", "Image": {}, "Button": {"OnClick": "../Ball:Enter"}, "UIRestartButton": {}},
             {"Name": "Ball", "UIButtonCD": {"Image_CD": "CD", "IntervalTime": 2}, "Children": [{"Name": "CD", "Image": {"Type": "Filled"}}]}])");
    Get<Button>("Go")->Click();
    Frames();
    // Ball's Enter would have filled this picture, so 0 means that the listener set in the scene
    // wasn't called.
    EXPECT_EQ(Get<Image>("CD")->FillAmount, 0);
}

TEST_F(SmallWidgetsTest, ASquareShowsWhatItHolds)
{
    const std::string names[] = {"ImageGrey", "ImageRed", "ImageBlueLeft", "HalfBlue",
                                 "HalfGrey",  "HalfRed",  "BlueAndRed",    "GreyAndBlue"};
    // Each name serves both as a field of the component and as the child that this field points
    // to.
    std::string fields, children;
    for (auto& name : names) {
        fields += (fields.empty() ? "\"" : ", \"") + name + "\": \"" + name + "\"";
        children += (children.empty() ? "" : ", ") + ("{\"Name\": \"" + name + "\", \"Image\": {}}");
    }
    Show("[{\"Name\": \"Square\", \"SquareDisplay\": {" + fields + "}, \"Children\": [" + children + "]}]");
    struct Case
    {
        int State;
        bool IsRight;
        float Value, Mix;
        std::string Shown;
    };
    // A half on its own, or two halves together, has a picture of its own, while other amounts are
    // put together from fills: 0.75 of red and 0.25 of blue, for example. State 4 shows nothing.
    for (auto& [state, isRight, value, mix, expected] : {
             Case{0, true, 0.25f, 0, "ImageGrey 0.25 "},
             Case{0, false, 0.5f, 0, "HalfGrey "},
             Case{1, false, 1, 0, "ImageRed 1 "},
             Case{1, false, 0.5f, 0, "HalfRed "},
             Case{1, true, 0.25f, 0.75f, "ImageRed 0.75 ImageBlueLeft 0.25 "},
             Case{1, true, 1, 0.75f, "ImageBlueLeft 1 "},
             Case{1, true, 0.5f, 0, "HalfBlue "},
             Case{1, true, 0.5f, 0.5f, "BlueAndRed "},
             Case{2, false, 0.5f, 0, "HalfBlue "},
             Case{2, true, 1, 0, "ImageBlueLeft 1 "},
             Case{3, false, 0.5f, 0.5f, "HalfGrey "},
             Case{3, true, 0.5f, 0.5f, "GreyAndBlue "},
             Case{3, true, 0.25f, 1, "ImageGrey 1 ImageBlueLeft 0.25 "},
             Case{4, true, 1, 1, ""},
         }) {
        // One square goes through all the cases, so Fresh also has to switch off what the case
        // before has left.
        Get<SquareDisplay>("Square")->Fresh(state, isRight, value, mix);
        std::string shown;
        // The text follows the order of names, not the order of drawing. A fill is written only
        // for names that begin with "Image".
        for (auto& name : names)
            if (auto image = Get<Image>(name); image->Enabled())
                shown += name + (name.starts_with("Image") ? " " + ToText(image->FillAmount) : "") + " ";
        EXPECT_EQ(shown, expected) << state << isRight << value << mix;
    }
}

TEST_F(SmallWidgetsTest, AFloatingButtonOpensWithATapAndMovesWithADrag)
{
    Show(R"([{"Name": "Ball", "Image": {}, "DragMovePos": {"Obj_Active": "../Menu"}}, {"Name": "Menu", "Active": false}])");
    // A drag ends with the finger being lifted too, and that must not count as the tap that opens
    // the menu.
    Drag("Ball", {60, 40});
    EXPECT_NEAR(Find("Ball")->Rect()->AnchoredPosition().X, 60, 1);
    EXPECT_FALSE(Find("Menu")->IsActive());
    Tap("Ball");
    EXPECT_TRUE(Find("Menu")->IsActive() && !Find("Ball")->IsActive());
}

TEST_F(SmallWidgetsTest, ValuesFillTheLabelsThatThereAre)
{
    Show(
        R"([{"Name": "Row", "UITextValueElement": {"Texts": ["A", "B"]}, "Children": [{"Name": "A", "Text": {}}, {"Name": "B", "Text": {}}]}])");
    // There are three values but two labels, so the last value is dropped.
    Get<UITextValueElement>("Row")->SetValue(7, "two", 3.5f);
    EXPECT_EQ(ReadText("Row"), "7\ntwo");
}

TEST_F(SmallWidgetsTest, NamesInATextLeadSomewhere)
{
    Show(
        R"([{"Name": "Text", "Rect": {"Size": [300, 20]}, "HyperlinkText": {"Content": "a b ", "Alignment": "UpperLeft"}}])");
    auto text = Get<HyperlinkText>("Text");
    text->AddHyperlinkText("7", "Key");
    EXPECT_EQ(ReadText("Text"), "a b [Key]");
    std::string link;
    text->SetHyperlinkTextClickCallBack([&](const std::string& target) { link = target; });
    // The place of the link is taken from the laid out lines and turned into world coordinates, so
    // the click doesn't depend on the widths of the letters.
    auto area = text->Lines().Links().at(0).Areas.at(0);
    text->OnPointerClick({.World = text->Trans()->ToWorld(Vec3(area.Center()))});
    EXPECT_EQ(link, "7");
}

TEST_F(SmallWidgetsTest, LinesAreWrittenReadAndTakenAway)
{
    Show(
        R"([{"Name": "Line", "Text": {}, "UILabelShowAnim": {"MoveDir": "Right", "Data": {"Content": "第三夜来", "ShowType": "Step"}}},
              {"Name": "Go", "Button": {"OnClick": "../Line:Show"}}, {"Name": "World", "Text": {}, "TextShowAnim": {"Content": "abc", "Speed": 0.1}}])");
    EXPECT_EQ(ReadText("World"), "");
    // The second round shows that Show starts from scratch: the line is active again, writes from
    // its first character and moves from its first place.
    for (int time = 0; time < 2; ++time) {
        Get<Button>("Go")->Click();
        Seconds(0.6f);
        EXPECT_EQ(ReadText("Line"), "第三");
        EXPECT_EQ(ReadText("World"), "abc");
        Seconds(3);
        EXPECT_EQ(ReadText("Line"), "第三夜来");
        // 3.6 seconds have passed since the click, at 15 units a second.
        EXPECT_NEAR(Find("Line")->Rect()->AnchoredPosition().X, 15 * 3.6f, 1);
        Seconds(2);
        EXPECT_FALSE(Find("Line")->IsActive());
    }
}

TEST_F(SmallWidgetsTest, TremblingStaysWithinItsAmplitude)
{
    // Zero octaves is the edge case, with nothing to add up. A result that isn't a number would
    // fail as well, because comparing it with 4 is false.
    for (int octaves : {0, 1, 3})
        for (float time = 0; time < 50; time += 0.37f) {
            // Steps of 0.37 meet the noise at changing fractions instead of at whole numbers
            // alone.
            Vec3 moved = UINoiseAnimComponent::Shake2D(octaves, 4, 0.98f, 0.2f, time);
            ASSERT_TRUE(std::abs(moved.X) <= 4 && std::abs(moved.Y) <= 4) << octaves << " " << time;
        }
}
