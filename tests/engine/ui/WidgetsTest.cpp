/*
 * Drives the widgets as a player would, by taps, drags and keys sent through the Game helpers, and
 * checks what their events tell. Most tests follow one pattern: show a tree from JSON, add
 * listeners that count or record, act, then compare the record. Tap fails the test by itself when
 * its target is hidden or covered, so some tests expect that very failure. Several rules depend on
 * time, so the frames and seconds between the steps are part of what is tested.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/Game.h"

#include <gtest/gtest-spi.h>

using testing::ElementsAre;
using testing::IsEmpty;

class WidgetsTest : public Game
{
};

TEST_F(WidgetsTest, TapsWhatIsSeen)
{
    Show(R"([
        {"Name": "Low", "Image": {}, "Button": {}, "Children": [{"Name": "Label", "Text": {"Content": "Low"}}]},
        {"Name": "High", "Active": false, "Image": {}, "Button": {}},
        {"Name": "Cut", "Rect": {"At": [200, 0], "Size": [50, 50]}, "Mask": {}, "Children": [
            {"Name": "Out", "Rect": {"At": [100, 0]}, "Image": {}, "Button": {}}]}])");
    int low = 0, high = 0;
    Get<Button>("Low")->OnClick.Add([&] { ++low; });
    Get<Button>("High")->OnClick.Add([&] { ++high; });
    Tap("Low");
    // The label has no button of its own, so the tap goes up to its parent.
    Tap("Low/Label");
    EXPECT_EQ(low, 2);
    // The macro catches the failure Tap reports and passes only if there is exactly one with this
    // text.
    EXPECT_NONFATAL_FAILURE(Tap("High"), "High is not active");
    // The mask reaches 25 units from its middle, while Out begins 50 units from it, so no part of
    // Out is seen.
    EXPECT_NONFATAL_FAILURE(Tap("Out"), "can't be touched");

    Find("High")->SetActive(true);
    Tap("High");
    EXPECT_EQ(high, 1);
    // Both have the same place, and the later sibling lies on top.
    EXPECT_NONFATAL_FAILURE(Tap("Low"), "Low is covered by Screen/Canvas/High");
    // A canvas of its own lifts it over later siblings; a group lets touches through.
    Find("Low")->Add<Canvas>()->SortingOrder = 1;
    Tap("Low");
    EXPECT_EQ(low, 3);
    // Low still lies on top and is still seen, but the tap now goes through to High.
    Find("Low")->Add<CanvasGroup>()->TakesPointer = false;
    Tap("High");
    EXPECT_EQ(high, 2);
}

TEST_F(WidgetsTest, TextsTakeTouchesOnTheirLinksOnly)
{
    Show(R"([{"Name": "Page", "Image": {}, "Button": {}, "Children": [
        {"Name": "Words", "Text": {"Content": "<a href=lamp>举灯</a>", "Alignment": "MiddleCenter"}}]}])");
    std::vector<std::string> said;
    Get<Button>("Page")->OnClick.Add([&] { said.push_back("page"); });
    Get<Text>("Words")->OnLink.Add([&](auto& target) { said.push_back(target); });
    Tap("Words");
    // With the link gone the text takes no touch, and the same tap reaches the button behind it.
    // While there was a link, the page heard nothing.
    Get<Text>("Words")->SetContent("举灯");
    Tap("Words");
    EXPECT_THAT(said, ElementsAre("lamp", "page"));
}

TEST_F(WidgetsTest, ATextIsWrittenAsFastOnASlowDevice)
{
    Show(R"([{"Name": "Words", "Text": {"Content": "Nobody has asked for supper yet, and it is getting late."}}])");
    auto text = Get<Text>("Words");
    bool isEnough = false;
    Task<> writing;
    for (int framesInSecond : {60, 5}) {
        // The earlier task is kept to see that a second Write on the same text ends it. In the
        // first round it is an empty task, which counts as done.
        auto before = std::move(writing);
        writing = text->Write(0.045f, 4, [&] { return isEnough; });
        for (int i = 0; i < framesInSecond; ++i)
            Frame::Step(1.0f / framesInSecond);
        // 4 characters stand there from the start, and one second at 0.045 each adds 22. With 5
        // frames a second each frame is worth 4.4 characters, so the fraction has to be carried
        // over: rounding down each time would give only 20.
        EXPECT_EQ(text->VisibleCharacters, 4 + 22);
        EXPECT_TRUE(before.IsDone()) << "it was written anew";
    }
    EXPECT_FALSE(writing.IsDone());
    // The writing asks this itself, so it ends on the next frames and shows the whole text at
    // once.
    isEnough = true;
    Frames();
    EXPECT_TRUE(writing.IsDone());
    EXPECT_EQ(text->VisibleCharacters, TextLayout::All);
}

TEST_F(WidgetsTest, ButtonsAreUsedOnlyWhenTheyCan)
{
    Show(R"([{"Name": "Panel", "CanvasGroup": {}, "Children": [{"Name": "Go", "Image": {}, "Button": {}}]}])");
    auto button = Get<Button>("Go");
    int clicks = 0;
    button->OnClick.Add([&] { ++clicks; });
    // Gives the clicks of this one tap, so each step can be read without the sum before it.
    auto tap = [&] {
        int before = clicks;
        Tap("Go");
        return clicks - before;
    };
    EXPECT_EQ(tap(), 1);
    button->SetInteractable(false);
    EXPECT_EQ(tap(), 0);
    EXPECT_LT(Get<Graphic>("Go")->Tint.A, 1);
    button->Click(); // code may
    // One from the first tap and one from the code; the tap on the disabled button added none.
    EXPECT_EQ(clicks, 2);
    button->SetInteractable(true);
    Get<CanvasGroup>("Panel")->IsInteractable = false;
    EXPECT_EQ(tap(), 0);
    Get<CanvasGroup>("Panel")->IsInteractable = true;
    button->SetEnabled(false);
    EXPECT_EQ(tap(), 0);
    button->SetEnabled(true);
    // The button is destroyed from within its own event and must survive until that event is
    // through. The pointer must not be used after this tap.
    button->OnClick.Add([&] { Find("Panel")->Destroy(); });
    EXPECT_EQ(tap(), 1);
}

TEST_F(WidgetsTest, WhereASecondTapWouldUndoTheFirstItDoesNothing)
{
    Show(R"([
        {"Name": "Free", "Rect": {"At": [-100, 0], "Size": [80, 20]}, "Image": {}, "Button": {}},
        {"Name": "Panel", "SingleTap": {}, "Children": [
            {"Name": "Opens", "Rect": {"Size": [80, 20]}, "Image": {}, "Button": {}},
            {"Name": "Reads", "Rect": {"At": [100, 0], "Size": [80, 20]}, "Image": {}, "Button": {}, "SingleTap": {"Enabled": false}}]}])");
    // Opens is held back by the SingleTap of its panel, but only for a short time: after 0.4
    // seconds a second tap counts. Reads lies in the same panel and is exempt through a disabled
    // SingleTap of its own, so it neither waits nor makes Opens wait.
    const struct
    {
        const char *First, *Second;
        float Between;
        int Counts;
    } cases[] = {
        {"Opens", "Opens", 0, 1}, {"Opens", "Opens", 0.4f, 2}, {"Free", "Free", 0, 2},
        {"Reads", "Reads", 0, 2}, {"Reads", "Opens", 0, 2},
    };
    int taps = 0;
    for (auto name : {"Free", "Opens", "Reads"})
        Get<Button>(name)->OnClick.Add([&] { ++taps; });
    for (auto& [first, second, between, counts] : cases) {
        SCOPED_TRACE(std::string(first) + ", " + second);
        taps = 0;
        // Lets the wait from the case before run out, or the first tap could be lost.
        Seconds(1);
        Tap(first);
        Seconds(between);
        Tap(second);
        EXPECT_EQ(taps, counts);
    }
}

TEST_F(WidgetsTest, WhatComesUnderATappingFingerIsSeenBeforeItIsChosen)
{
    Show(R"([
        {"Name": "Page", "Rect": {"Size": [80, 20]}, "Image": {}},
        {"Name": "Answers", "Active": false, "SingleTap": {}, "Surprise": {}, "Children": [
            {"Name": "Here", "Rect": {"Size": [80, 20]}, "Image": {}, "Button": {}},
            {"Name": "There", "Rect": {"At": [0, 50], "Size": [80, 20]}, "Image": {}, "Button": {}}]}])");
    int taps = 0;
    for (auto name : {"Here", "There"})
        Get<Button>(name)->OnClick.Add([&] { ++taps; });
    // A quick finger on the tapped spot is ignored at first: at 10, 16 and 20 frames a try it is
    // heard after 110, 112 and 120 frames. One that waits 30 frames is heard at once. So is a tap
    // on another spot, or one long after the page was tapped.
    const struct
    {
        float Before; // the page was tapped
        const char* Answer;
        int Frames, Tries; // of a steady finger, until it is heard
    } cases[] = {{0, "Here", 10, 11}, {0, "Here", 16, 7}, {0, "Here", 20, 6},
                 {0, "Here", 30, 1},  {0, "There", 5, 1}, {1.1f, "Here", 5, 1}};
    for (auto& [before, answer, frames, tries] : cases) {
        SCOPED_TRACE(std::string(answer) + " " + std::to_string(frames));
        Find("Answers")->SetActive(false);
        Tap("Page");
        Seconds(before);
        Find("Answers")->SetActive(true);
        taps = 0;
        int tried = 0;
        // The limit of 20 ends the loop if no tap is ever heard, and the comparison below then
        // fails.
        for (; taps == 0 && tried < 20; ++tried) {
            // With the three frames of the tap itself, one try takes exactly the frames of the
            // case.
            Frames(frames - 3); // a tap takes three
            Tap(answer);
        }
        EXPECT_EQ(tried, tries);
    }
}

TEST_F(WidgetsTest, NobodyAnswersWhatHeCannotHaveSeen)
{
    Show(R"([
        {"Name": "Dice", "Rect": {"Size": [80, 20]}, "Image": {}},
        {"Name": "Continue", "Active": false, "Rect": {"Size": [80, 20]}, "Image": {}, "Button": {}}])");
    int taps = 0;
    Get<Button>("Continue")->OnClick.Add([&] { ++taps; });
    // What appears by itself must have been there for a moment before a tap on it counts: 0.1
    // seconds are too few, 0.25 are enough. What appears right after a tap was asked for and
    // counts at once.
    const struct
    {
        float Before, Tapped; // it comes after the last tap, and is tapped after it came
        int Counts;
    } cases[] = {{0.5f, 0.1f, 0}, {0.5f, 0.25f, 1}, {0, 0.1f, 1}}; // the last one he has called himself
    for (auto& [before, tapped, counts] : cases) {
        Find("Continue")->SetActive(false);
        Tap("Dice");
        Seconds(before);
        Find("Continue")->SetActive(true);
        taps = 0;
        // No target is named. Dice and Continue share one place, so the tap lands on what has just
        // appeared.
        TapAgain(tapped);
        EXPECT_EQ(taps, counts) << before << ", " << tapped;
    }
}

TEST_F(WidgetsTest, OfAGroupOneToggleIsOnAndTheOthersSaySoFirst)
{
    Show(R"([{"Name": "Tabs", "Rect": {"Size": [300, 20]}, "ToggleGroup": {}, "HorizontalLayoutGroup": {}, "Children": [
        {"Name": "A", "Rect": {"Size": [100, 20]}, "Image": {}, "Toggle": {"Group": ".."}},
        {"Name": "B", "Rect": {"Size": [100, 20]}, "Image": {}, "Toggle": {"Group": ".."}}]}])");
    std::vector<std::string> said;
    for (std::string name : {"A", "B"})
        Get<Toggle>(name)->OnChange.Add([&said, name](bool isOn) { said.push_back(name + (isOn ? "+" : "-")); });
    // Hands over what was said and empties the record, so each check sees only what is new.
    auto heard = [&] { return std::exchange(said, {}); };

    EXPECT_FALSE(Get<ToggleGroup>("Tabs")->Selected());
    Tap("A");
    Tap("B");
    // A is off before B says it is on, so no listener hears of two that are on.
    EXPECT_THAT(heard(), ElementsAre("A+", "A-", "B+"));
    Tap("B");
    Get<Toggle>("B")->SetOn(true);
    // A toggle that is on stays on when tapped, as the group doesn't allow all to be off, and
    // setting it to what it is tells nothing.
    EXPECT_THAT(heard(), IsEmpty());
    Get<Toggle>("A")->SetOnSilently(true);
    // Silence covers the whole group: B goes off too, and neither of them tells.
    EXPECT_FALSE(Get<Toggle>("B")->IsOn());
    EXPECT_THAT(heard(), IsEmpty());
    Get<ToggleGroup>("Tabs")->AllowsAllOff = true;
    Tap("A");
    EXPECT_THAT(heard(), ElementsAre("A-"));
}

TEST_F(WidgetsTest, SlidersFollowTheFingerAndTellEachValueOnce)
{
    Show(R"([{"Name": "Volume", "Rect": {"Size": [200, 20]}, "Image": {},
        "Slider": {"Handle": "Way/Handle", "Maximum": 10, "WholeNumbers": true},
        "Children": [{"Name": "Way", "Rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 1], "Size": [0, 0]}, "Children": [
            {"Name": "Handle", "Rect": {"Size": [10, 20]}, "Image": {}}]}]}])");
    auto slider = Get<Slider>("Volume");
    std::vector<float> values;
    slider->OnChange.Add([&](float value) { values.push_back(value); });
    Tap("Volume");
    // A tap in the middle of 0 to 10 gives 5.
    EXPECT_THAT(values, ElementsAre(5));
    Drag("Handle", {40, 0});
    // 40 of 200 units are worth 2 of the 10, which makes 7, and the handle then stands at -100 +
    // 0.7 * 200 = 40.
    EXPECT_EQ(slider->Value(), 7);
    EXPECT_NEAR(Find("Handle")->Trans()->Position().X, 40, 0.1);
    values.clear();
    slider->SetValue(7.2f);
    slider->SetValue(99);
    // 7.2 is rounded to the 7 it already has and isn't told; 99 is cut to the maximum.
    EXPECT_THAT(values, ElementsAre(10));
}

TEST_F(WidgetsTest, DropdownsOpenAListOverEverything)
{
    Show(R"([{"Name": "Language", "Rect": {"Size": [100, 20]}, "Image": {},
        "Dropdown": {"Caption": "Caption", "List": "List", "Options": ["中文", "English", "Latin"]},
        "Children": [{"Name": "Caption", "Text": {}},
            {"Name": "List", "Rect": {"At": [0, -50], "Size": [100, 80]}, "Image": {},
             "VerticalLayoutGroup": {}, "Children": [
                {"Name": "Row", "Rect": {"Size": [100, 20]}, "Image": {}, "Toggle": {}, "Children": [
                    {"Name": "Label", "Text": {}}]}]}]}])");
    auto dropdown = Get<Dropdown>("Language");
    std::vector<int> values;
    dropdown->OnChange.Add([&](int value) { values.push_back(value); });
    Tap("Language");
    // The row in the JSON is the pattern, and the opened list has one for each option.
    EXPECT_EQ(ReadText("Dropdown List"), "中文\nEnglish\nLatin");
    auto rows = Find("Dropdown List")->AllInChildren<Toggle>();
    EXPECT_TRUE(rows[0]->IsOn());
    // Tap finds its target by name, so the row needs one that no other row has.
    rows[1]->Owner()->SetName("Second");
    Tap("Second");
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_THAT(values, ElementsAre(1));
    EXPECT_EQ(ReadText("Language"), "English");

    dropdown->Open();
    // While the list is open a cover lies over everything, even the dropdown itself. A tap on it
    // closes the list and chooses nothing.
    EXPECT_NONFATAL_FAILURE(Tap("Language"), "is covered by");
    Tap("Dropdown Cover");
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(values.size(), 1);

    Find("Language")->Rect()->SetAnchoredPosition({0, -170}); // low on the screen there is no room below
    dropdown->Open();
    // Gives the list a frame to find its place. Tap would fail if the last row hung off the
    // screen.
    Frames();
    Find("Dropdown List")->AllInChildren<Toggle>()[2]->Owner()->SetName("Last");
    Tap("Last");
    EXPECT_THAT(values, ElementsAre(1, 2));
}

TEST_F(WidgetsTest, FieldsTakeWhatTheSystemPutsTogether)
{
    Show(R"([{"Name": "Name", "Rect": {"Size": [100, 20]}, "Image": {}, "InputField": {"Line": "Line", "CharacterLimit": 4},
        "Children": [{"Name": "Line", "Rect": {"Size": [100, 20]}, "Text": {}}]}, {"Name": "Else", "Rect": {"At": [0, 80]}, "Image": {}}])");
    auto field = Get<InputField>("Name");
    std::vector<std::string> said;
    field->OnChange.Add([&](auto& content) { said.push_back(content); });
    field->OnEnd.Add([&](auto& content) { said.push_back("end " + content); });
    Type("x"); // nobody listens yet
    Tap("Name");
    Input::PutComposition("wu");
    Frames();
    // What is still being composed is shown in the line but not told, so "wu" is missing from the
    // record below.
    EXPECT_EQ(ReadText("Name"), "wu");
    Type("雾\n镇");
    Press(EKey::Left);
    Press(EKey::Backspace);
    // The line break was dropped, and Left put the caret between the two characters, so Backspace
    // took 雾. The typed tag stands before 镇 and is shown as it is, not read as markup.
    Type("<b>");
    EXPECT_EQ(ReadText("Name"), "<b>镇");
    // The field already holds its 4 characters, so nothing is added and nothing told.
    Type("more");
    Tap("Else");
    EXPECT_FALSE(field->IsEditing());
    EXPECT_THAT(said, ElementsAre("雾镇", "镇", "<b>镇", "end <b>镇"));
    field->SetContent("<b>镇");
    // Setting the content it already has tells nobody.
    EXPECT_EQ(said.size(), 4);
}
