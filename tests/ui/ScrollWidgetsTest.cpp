/*
 * Checks the widgets around scroll views: lists that settle on a child, clicks told from drags,
 * swipes, arrows and pages. Each test builds its scene from JSON, moves the content or the
 * pointer, or calls the widget directly, and then looks at positions, active objects or collected
 * events. Wrong setups and throwing listeners don't end a test; they are read back through
 * Errors().
 */
#include "ui/widgets/ScrollWidgets.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "services/InputListenerManager.h"
#include "tests/Game.h"
#include "ui/widgets/UICenterOnDrag.h"

using testing::ElementsAre;

class ScrollWidgetsTest : public Game
{
protected:
    // Where the content stands when each child is in the middle.
    std::vector<float> Centers(const Ref<UICenterOnDrag>& list)
    {
        std::vector<float> result;
        auto content = Find("Content")->Rect();
        for (size_t i = 0; i < content->Owner()->Children().size(); ++i) {
            list->SetCenterChildItem(static_cast<int32_t>(i));
            // Centering is animated, so the position is read only when the list has had time to
            // settle. Rounding removes what little is left of the way.
            Seconds(3);
            const Vec3 at = content->LocalPosition();
            result.push_back(std::round(list->Dir == ScrollDir::Vertical ? at.Y : at.X));
        }
        return result;
    }
};

TEST_F(ScrollWidgetsTest, ListsComeToRestOnAChild)
{
    Show(R"([{"Name": "List", "Rect": {"Pivot": [0, 1], "Size": [500, 100]}, "Image": {},
        "ScrollView": {"Content": "Content", "Horizontal": true, "Vertical": false, "Inertia": false},
        "UICenterOnDrag": {"ForceCenter": true}, "Children": [
        {"Name": "Content", "Rect": {"AnchorMin": [0, 1], "AnchorMax": [0, 1], "Pivot": [0, 1], "Size": [420, 100]},
         "HorizontalLayoutGroup": {"Spacing": 10}, "Children": [
            {"Name": "A"}, {"Name": "B", "Rect": {"Size": [200, 100]}}, {"Name": "C"}]}]}])");
    auto list = Get<UICenterOnDrag>("List");
    // The middle of the list is at 250. The children are 100, 200 and 100 wide with gaps of 10,
    // which puts their middles at 50, 210 and 370. The content therefore stands at 250 - 50 = 200,
    // 250 - 210 = 40 and 250 - 370 = -120.
    EXPECT_THAT(Centers(list), ElementsAre(200, 40, -120));

    std::vector<int> told;
    list->OnCenterElement.Add([&](int32_t index) { told.push_back(index); });
    // Centers has left the list on C, at -120. The drag takes it to about 50, where B with its 40
    // is nearest. C is told first, as the drag begins there, and B follows.
    Drag("List", {170, 0});
    EXPECT_THAT(told, ElementsAre(2, 1));
    EXPECT_EQ(list->CurCenterChildItem(), Find("B"));
    // The child in the middle has its full size and the others are drawn at 0.9.
    EXPECT_EQ(Find("B")->Trans()->LocalScale().X, 1);
    EXPECT_EQ(Find("A")->Trans()->LocalScale().X, 0.9f);
    Seconds(3);
    EXPECT_NEAR(Find("Content")->Trans()->LocalPosition().X, 40, 0.02f);
}

TEST_F(ScrollWidgetsTest, GridsComeToRestOnACellAndWrongLayoutsAreReported)
{
    Show(
        R"([{"Name": "List", "Rect": {"Pivot": [0, 1], "Size": [100, 400]}, "ScrollView": {"Content": "Content", "Inertia": false},
        "UICenterOnDrag": {"ForceCenter": true, "Dir": "Vertical"}, "Children": [
        {"Name": "Content", "Rect": {"AnchorMin": [0, 1], "AnchorMax": [0, 1], "Pivot": [0, 1]},
         "GridLayoutGroup": {"CellSize": [100, 80], "Spacing": [0, 20], "Columns": 1}, "Children": [
            {"Name": "A"}, {"Name": "B"}, {"Name": "C"}, {"Name": "D"}]}]}])");
    // Y points up and the middle of the list is at -200. Cells of 80 with gaps of 20 have their
    // middles at -40, -140, -240 and -340, so the content stands at -200 + 40 = -160 and then 100
    // higher for each further cell.
    EXPECT_THAT(Centers(Get<UICenterOnDrag>("List")), ElementsAre(-160, -60, 40, 140));

    Show(R"([{"Name": "Wrong", "ScrollView": {"Content": "Column"}, "UICenterOnDrag": {}, "Children": [
        {"Name": "Column", "VerticalLayoutGroup": {}, "Children": [{"Name": "A"}]}]},
        {"Name": "Alone", "UICenterOnDrag": {}}])");
    EXPECT_THAT(Errors(), ElementsAre("Horizontal ScrollView is using VerticalLayoutGroup", "ScrollRect is null"));
    // After the report the widget stays without a child in the middle, and choosing one has no
    // effect instead of failing.
    Get<UICenterOnDrag>("Wrong")->SetCenterChildItem(0);
    EXPECT_FALSE(Get<UICenterOnDrag>("Wrong")->CurCenterChildItem());
}

TEST_F(ScrollWidgetsTest, AShortWayIsStillAClick)
{
    Show(R"([{"Name": "List", "Image": {}, "ScrollViewEventControl": {}}])");
    int clicks = 0;
    auto list = Get<ScrollViewEventControl>("List");
    list->ClickEvent.Add([&](const PointerEvent&) { ++clicks; });
    // Returns the clicks so far and not those of this way alone. The second 1 therefore means that
    // 8.01 pixels added none, while exactly 8 still count as a click.
    auto way = [&](float pixels) {
        list->OnPointerDown({.Position = {100, 100}});
        list->OnPointerUp({.Position = {100 + pixels, 100}});
        return clicks;
    };
    EXPECT_EQ(way(8), 1);
    EXPECT_EQ(way(8.01f), 1);
}

TEST_F(ScrollWidgetsTest, ASwipeTellsOnceUntilTheFingerIsLifted)
{
    InputListenerManager::CreateInstance();
    Show(R"([{"Name": "Page", "Image": {}, "ScrollView": {"Content": "Content", "Horizontal": true, "Vertical": false},
        "UIScrollSlider": {}, "Children": [{"Name": "Content", "Rect": {"Size": [120, 100]}}]}])");
    std::vector<UIScrollSlider::SliderDir> told;
    Get<UIScrollSlider>("Page")->Install([&](auto direction) { told.push_back(direction); });
    // One drag gives one entry, however far it goes on after the direction is clear. Lifting the
    // finger makes the widget ready to tell the next.
    Drag("Page", {-60, 0});
    Seconds(1);
    Drag("Page", {60, 0});
    EXPECT_THAT(told, ElementsAre(UIScrollSlider::SliderDir::Left, UIScrollSlider::SliderDir::Right));
}

TEST_F(ScrollWidgetsTest, ArrowsTellWhereTheListGoesOn)
{
    Show(R"([{"Name": "List", "ScrollView": {"Content": "Content", "Horizontal": true, "Inertia": false},
        "ScrollRectArrowTool": {"UpArrow": "Up", "DownArrow": "Down", "LeftArrow": "Left", "RightArrow": "Right"}, "Children": [
            {"Name": "Content", "Rect": {"AnchorMin": [0, 1], "AnchorMax": [0, 1], "Pivot": [0, 1]}},
            {"Name": "Up"}, {"Name": "Down"}, {"Name": "Left"}, {"Name": "Right"}]}])");
    // Content of 300 is larger than the list, so an arrow shows on a side where something is left:
    // at the top only down, in the middle both, at the bottom only up. Content of 50 fits and
    // needs none.
    for (auto [position, size, up, down] : {std::tuple(1.0f, 300.0f, false, true), std::tuple(0.5f, 300.0f, true, true),
                                            std::tuple(0.0f, 300.0f, true, false), std::tuple(1.0f, 50.0f, false, false)}) {
        Find("Content")->Rect()->SetSizeDelta({size, size});
        // Horizontally 0 is the left end, while vertically 1 is the top. Turning the value round
        // makes left go with up and right with down, so one pair of expectations serves both
        // directions.
        Get<ScrollView>("List")->SetNormalizedPosition({1 - position, position});
        Frames(2);
        EXPECT_EQ(Find("Up")->IsActive(), up) << position << " " << size;
        EXPECT_EQ(Find("Down")->IsActive(), down) << position << " " << size;
        EXPECT_EQ(Find("Left")->IsActive(), up) << position << " " << size;
        EXPECT_EQ(Find("Right")->IsActive(), down) << position << " " << size;
    }
}

TEST_F(ScrollWidgetsTest, PagesEndWithTheLastObject)
{
    Show(
        R"([{"Name": "Pages", "UIPageSwitchContainer": {"Lenth": 3, "Objs": ["0", "1", "2", "3", "4", "5", "6"]}, "Children": [
        {"Name": "0"}, {"Name": "1"}, {"Name": "2"}, {"Name": "3"}, {"Name": "4"}, {"Name": "5"}, {"Name": "6"}]},
        {"Name": "Next", "Image": {}, "Button": {"OnClick": "../Pages:MoveRight"}}])");
    auto shown = [&] {
        std::string result;
        for (auto& object : Find("Pages")->Children())
            if (object->IsActive())
                result += object->Name();
        return result;
    };
    Frames();
    std::vector<std::string> pages{shown()};
    // Seven objects in threes make three pages, the last with a single object. The third press has
    // nowhere to go and must leave that page as it is.
    for (int i = 0; i < 3; ++i) {
        Tap("Next");
        pages.push_back(shown());
    }
    EXPECT_THAT(pages, ElementsAre("012", "345", "6", "6"));
    auto pager = Get<UIPageSwitchContainer>("Pages");
    pager->MoveLeft();
    EXPECT_EQ(shown(), "345");
    // The pager stands on its second page here, so the 0 below shows that installing an empty list
    // starts from the beginning.
    pager->Install({});
    EXPECT_EQ(pager->Index, 0);
}

TEST_F(ScrollWidgetsTest, AFailingListenerDoesNotStopTheFrame)
{
    Show(R"([{"Name": "List", "Rect": {"Size": [100, 100]}, "ScrollView": {"Content": "Content"}, "Children": [
        {"Name": "Content", "Rect": {"Size": [100, 400]}}]}])");
    Get<ScrollView>("List")->OnChange.Add([](Vec2) { throw std::runtime_error("torn"); });
    // Moving the content makes the scroll view call its listener during the next frame. The
    // exception has to end up in the error list, and Frames has to return normally.
    Find("Content")->Rect()->SetAnchoredPosition({0, 50});
    Frames();
    EXPECT_THAT(Errors(), testing::Contains(testing::HasSubstr("torn")));
}
