/*
 * Checks the places and sizes that canvas, layout groups and scroll views give their children.
 * Each test shows a small tree written as JSON, lets frames pass or rebuilds at once, and compares
 * rectangles through PlaceOf, which measures downwards from the parent's upper left corner. Fixed
 * font metrics make the text heights the same on every machine. The expected numbers follow from
 * the sizes, paddings and spacings in the JSON.
 */
#include "engine/ui/Layout.h"
#include "engine/draw/Window.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/Game.h"

class LayoutTest : public Game
{
protected:
    // The metrics are fixed before a test shows anything, so no text is measured with a real font
    // first.
    LayoutTest() { Font::UseFixedMetrics(true); }
    ~LayoutTest() override { Font::UseFixedMetrics(false); }

    // From the upper left corner of the parent, in rounded to hundredths.
    Rect PlaceOf(const std::string& path)
    {
        auto rect = Find(path)->Rect();
        auto parent = rect->Owner()->Parent()->Rect()->LocalRect();
        auto own = rect->LocalRect();
        Vec2 at = rect->LocalPosition().Flat();
        auto rounded = [](float value) { return std::round(value * 100) / 100; };
        // Local rectangles are measured from the pivot and Y grows upwards, so X adds the distance
        // to the left edge and Y is taken from the top. In a parent of 100 by 200 with its pivot
        // in the middle, a child of 20 by 10 at (10, 80) gives X = 10 - 10 + 50 = 50 and Y = 100 -
        // 80 - 5 = 15.
        return {rounded(at.X + own.X - parent.X), rounded(parent.Top() - at.Y - own.Top()), rounded(own.Width),
                rounded(own.Height)};
    }
};

TEST_F(LayoutTest, CanvasKeepsTheReferenceScreenWhole)
{
    Show("[]");
    // The smaller of the two scales wins, so 640 by 360 units always fit. For 2400 by 1080 it is
    // 3, which leaves 800 by 360; for 1024 by 768 it is 1.6, which leaves 640 by 480.
    for (auto [width, height, units] :
         {std::tuple{1280, 720, Vec2{640, 360}}, {2400, 1080, {800, 360}}, {1024, 768, {640, 480}}}) {
        Window::Resize(width, height);
        Frames();
        EXPECT_EQ(Find("Canvas")->Rect()->Size(), units);
    }
}

TEST_F(LayoutTest, LinesGiveTheirChildrenPlacesAndSizes)
{
    Show(R"([{"Name": "Column", "Rect": {"Size": [100, 200]}, "ContentSizeFitter": {},
        "VerticalLayoutGroup": {"Padding": {"Left": 5, "Right": 5, "Top": 7}, "Spacing": 3, "ControlsWidth": true,
                                "ExpandsWidth": true, "ControlsHeight": true},
        "Children": [
            {"Name": "Words", "Text": {"Content": "雾雾雾雾雾雾雾雾雾雾", "Size": 10}},
            {"Name": "Off", "Active": false},
            {"Name": "Free", "Rect": {"At": [0, 1]}, "LayoutElement": {"IgnoresLayout": true}},
            {"Name": "Row", "HorizontalLayoutGroup": {"ChildAlignment": "MiddleRight"}, "Children": [
                {"Name": "A", "Rect": {"Size": [20, 10]}}, {"Name": "B", "Rect": {"Size": [30, 20]}}]}]}])");
    float words = PlaceOf("Words").Height;
    EXPECT_GT(words, 20); // 90 units are too narrow for ten characters of ten
    EXPECT_EQ(PlaceOf("Words"), (Rect{5, 7, 90, words}));
    // The top padding of 7 and one spacing of 3 make the 10. Off and Free take no part, so they
    // add no spacing either.
    EXPECT_EQ(PlaceOf("Row"), (Rect{5, 10 + words, 90, 20}));
    // The two children take 50 of the 90 units, so on the right they begin at 40. A is centred in
    // the row's height of 20, which comes from B.
    EXPECT_EQ(PlaceOf("A"), (Rect{40, 5, 20, 10}));
    EXPECT_EQ(PlaceOf("B"), (Rect{60, 0, 30, 20}));
    // 7 above, the words, 3 between and 20 for the row. There is no padding below.
    EXPECT_EQ(PlaceOf("Column").Height, 30 + words);

    // Every change counts, and whoever can't wait for the frame needn't.
    Get<Text>("Words")->SetContent("雾");
    Find("Off")->SetActive(true);
    Get<VerticalLayoutGroup>("Column")->Spacing = 0;
    // Without this the new places would be there only after the next frame.
    Layout::Rebuild(Find("Column"));
    float line = PlaceOf("Words").Height;
    EXPECT_LT(line, words);
    // Off now stands between them with its default height of 100, and the spacing is gone.
    EXPECT_EQ(PlaceOf("Row").Y, 7 + line + 100);
    Find("B")->Rect()->SetHeight(40);
    Frames();
    EXPECT_EQ(PlaceOf("Row").Height, 40);
}

TEST_F(LayoutTest, RoomIsSharedOrRunsShort)
{
    Show(R"([{"Name": "Row", "Rect": {"Size": [100, 20]}, "HorizontalLayoutGroup": {"ControlsWidth": true}, "Children": [
        {"Name": "A", "LayoutElement": {"Preferred": [20, -1]}},
        {"Name": "B", "LayoutElement": {"Preferred": [30, -1], "Flexible": [1, 0]}}]}])");
    // The preferred widths take 50, and the 50 left over go to B alone, as only B is flexible. The
    // height isn't controlled and stays at its default.
    EXPECT_EQ(PlaceOf("B"), (Rect{20, 0, 80, 100}));
    Get<LayoutElement>("A")->Preferred.X = 170;
    Frames();
    // 200 are wanted and 100 are there, so each gets half of what it prefers: 85 and 15.
    EXPECT_EQ(PlaceOf("B"), (Rect{85, 0, 15, 100}));
}

TEST_F(LayoutTest, GridsFillRowByRow)
{
    Show(R"([{"Name": "Grid", "Rect": {"Size": [70, 10]}, "ContentSizeFitter": {},
        "GridLayoutGroup": {"CellSize": [20, 10], "Spacing": [5, 2]}, "Children": [{"Name": "0"}, {"Name": "1"},
            {"Name": "2"}, {"Name": "3"}]}])");
    // Three cells and two gaps take 3 * 20 + 2 * 5 = 70, exactly the width, so the fourth cell
    // begins the second row.
    EXPECT_EQ(PlaceOf("2"), (Rect{50, 0, 20, 10}));
    EXPECT_EQ(PlaceOf("3"), (Rect{0, 12, 20, 10}));
    EXPECT_EQ(PlaceOf("Grid").Height, 22);
}

TEST_F(LayoutTest, ListsScrollByFingerBarAndCode)
{
    Show(R"([{"Name": "List", "Rect": {"Size": [100, 100]}, "Image": {}, "Mask": {},
        "ScrollView": {"Content": "Content", "VerticalBar": "Bar"}, "Children": [
            {"Name": "Content", "Rect": {"AnchorMin": [0, 1], "AnchorMax": [1, 1], "Pivot": [0.5, 1], "Size": [0, 300]}},
            {"Name": "Bar", "Rect": {"At": [45, 0], "Size": [10, 100]}, "Image": {},
             "Scrollbar": {"Direction": "BottomToTop", "Handle": "Handle"},
             "Children": [{"Name": "Handle", "Rect": {"Size": [0, 0]}, "Image": {}}]}]}])");
    auto list = Get<ScrollView>("List");
    auto content = Find("Content")->Rect();
    std::vector<float> told;
    list->OnChange.Add([&](Vec2 position) { told.push_back(position.Y); });
    // 1 is the top of the content and 0 its end.
    EXPECT_EQ(list->NormalizedPosition().Y, 1);
    EXPECT_NEAR(Get<Scrollbar>("Bar")->Size(), 1 / 3.0, 0.001);

    // Otherwise the list would glide on after the drag and the position would depend on time.
    list->Inertia = false;
    Drag("List", {0, 50});
    // The content can move by 300 - 100 = 200 units. 0.8 means that 40 of the 50 counted.
    EXPECT_NEAR(list->NormalizedPosition().Y, 0.8, 0.01); // it moves from where the tap became a drag
    EXPECT_NEAR(Get<Scrollbar>("Bar")->Value(), 0.8, 0.01);
    EXPECT_FALSE(told.empty());

    told.clear();
    list->SetNormalizedPosition({0, 0.5f});
    list->SetNormalizedPosition({0, 0.5f});
    // The second call changes nothing and must not be told.
    EXPECT_EQ(told, std::vector{0.5f});
    EXPECT_NEAR(content->AnchoredPosition().Y, 100, 0.01);

    Get<Scrollbar>("Bar")->SetValue(0);
    EXPECT_NEAR(list->NormalizedPosition().Y, 0, 0.001);

    // Too far: it gives way, and comes back.
    PointerEvent event;
    list->OnBeginDrag(event);
    event.World.Y = 50;
    list->OnDrag(event);
    EXPECT_LT(list->NormalizedPosition().Y, 0);
    // Without resistance the 50 units would give -50 / 200 = -0.25.
    EXPECT_GT(list->NormalizedPosition().Y, -0.25);
    list->OnEndDrag(event);
    Seconds(2);
    EXPECT_NEAR(list->NormalizedPosition().Y, 0, 0.001);

    // The newer thumb has it, whatever becomes of the other.
    PointerEvent one{.Touch = 1}, other{.Touch = 2};
    list->OnBeginDrag(one);
    list->OnBeginDrag(other);
    one.World.Y = -80;
    list->OnDrag(one);
    // The first touch lost the list when the second began, so its 80 units move nothing.
    EXPECT_NEAR(list->NormalizedPosition().Y, 0, 0.001);
    list->OnEndDrag(one);
    other.World.Y = -50;
    list->OnDrag(other);
    // Ending the first drag must not end the second, whose 50 units of 200 make 0.25.
    EXPECT_NEAR(list->NormalizedPosition().Y, 0.25, 0.001);
}
