/*
 * Checks where TextLayout puts characters, links and the caret, by asking it for rectangles rather
 * than comparing pictures. The fixture switches Font to fixed metrics, so widths can be worked out
 * by hand: at size 10 a Chinese character takes 10 units and a Latin letter 5. Set hands text,
 * style and box to the one Layout, and the tests then question it. A change to Style has no effect
 * before the next Set.
 */
#include "engine/text/TextLayout.h"
#include "engine/base/Text.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Chinese is one em wide here, all else half an em.
class TextLayoutTest : public testing::Test
{
protected:
    TextLayoutTest()
    {
        // The switch is static and outlives the fixture, so the destructor has to turn it back for
        // the tests that follow.
        Font::UseFixedMetrics(true);
        Style.Size = 10;
        // With Overflow the box height drops no lines, which leaves the breaking tests to depend
        // on width alone.
        Style.Vertical = EVerticalOverflow::Overflow;
    }
    ~TextLayoutTest() override { Font::UseFixedMetrics(false); }

    void Set(std::string_view text, float width, float height = 100)
    {
        Layout.SetText(text);
        Layout.SetStyle(Style);
        Layout.SetBox({0, 0, width, height});
    }

    // What stands on each line, found by where the characters are.
    std::vector<std::string> Lines(std::string_view text, float width, float height = 100)
    {
        Set(text, width, height);
        std::vector<std::string> lines;
        // Y grows upwards, so a lower Y means a new line. Starting far above makes the first
        // character open one, and lines.back() is never asked of an empty vector.
        float y = 1e9f;
        auto characters = ToCharacters(text);
        for (size_t i = 0; i < characters.size(); ++i) {
            auto place = Layout.CharacterRect(i);
            // Characters on lines that were left out have an empty rectangle, and so they are
            // missing from the result.
            if (place == Rect{})
                continue;
            if (place.Y < y)
                lines.emplace_back();
            y = place.Y;
            lines.back() += FromCharacters({&characters[i], 1});
        }
        return lines;
    }

    TextLayout Layout;
    TextStyle Style;
};

TEST_F(TextLayoutTest, LinesBreakByTheRulesOfTheLanguage)
{
    struct Case
    {
        const char* Text;
        float Width;
        std::vector<std::string> Lines;
    } cases[] = {
        {"雾中的灯塔", 30, {"雾中的", "灯塔"}},
        {"雾中灯，灭了", 30, {"雾中", "灯，灭", "了"}},
        {"他说：“走”吧", 40, {"他说：", "“走”吧"}},
        {"the old lamp", 30, {"the ", "old ", "lamp"}},
        {"the old    lamp", 35, {"the old    ", "lamp"}},
        {"half-light", 30, {"half-", "light"}},
        {"unbreakable", 25, {"unbre", "akabl", "e"}},
        {"第12夜to", 25, {"第12", "夜to"}},
        {"a\n\nb\n", 50, {"a\n", "\n", "b\n"}},
        {"灯", 1, {"灯"}},
        // No word stays alone on the last line of a broad text.
        {"塔姆辛在你身后说，我早就已经到了。", 160, {"塔姆辛在你身后说，", "我早就已经到了。"}},
        {"塔姆辛在你身后说我早就已经到了。", 150, {"塔姆辛在你身后说我早就已", "经到了。"}},
        // Nor does a clause begin at the end of a line, unless that would take another line.
        {"灯油每月都退回来整整一桶，塔姆辛数过三遍一桶也没少。",
         140,
         {"灯油每月都退回来整整一桶，", "塔姆辛数过三遍一桶也没少。"}},
        {"灯油每月都退回来整整一桶，塔姆辛数过三遍一桶也没有少了。",
         140,
         {"灯油每月都退回来整整一桶，塔", "姆辛数过三遍一桶也没有少了。"}},
        {"The boats come home by the old lamp and by it", 220, {"The boats come home by the old lamp ", "and by it"}},
        {"", 50, {}},
    };
    // Spaces may hang over the edge: "the old" fills 35 units and its four spaces stay on that
    // line. A comma can't begin a line, so 灯 goes down with it although it would fit. A box
    // narrower than one character still gets one on each line.
    for (const auto& [text, width, lines] : cases)
        EXPECT_EQ(Lines(text, width), lines) << text;
}

TEST_F(TextLayoutTest, PreferredSizeHoldsTheText)
{
    for (auto* text : {"The lamp, half-burnt.", "灯塔的灯，又亮了。", "<size=20>大</size>字 small\nsecond"}) {
        Set(text, 1);
        // The box is 1 wide here, and the preferred width must not depend on it. At that width
        // nothing wraps, so 1000 gives the same height, while half of it forces more lines.
        float width = Layout.PreferredWidth();
        EXPECT_GT(Layout.PreferredHeight(width / 2), Layout.PreferredHeight(width));
        EXPECT_EQ(Layout.PreferredHeight(width), Layout.PreferredHeight(1000));
    }
    Set("两行\n字", 1);
    // The longer line has two characters of 10. Two lines of 13 make the 26 below.
    EXPECT_FLOAT_EQ(Layout.PreferredWidth(), 20);
    EXPECT_FLOAT_EQ(Layout.PreferredHeight(100), 26);
}

TEST_F(TextLayoutTest, AlignsInNineWays)
{
    for (int i = 0; i < 9; ++i) {
        Style.Alignment = static_cast<ETextAlignment>(i);
        Set("字 ", 50, 33);
        auto place = Layout.CharacterRect(0);
        // The space at the end isn't counted: the centred character stands at (50 - 10) / 2 = 20,
        // not at 17.5.
        EXPECT_FLOAT_EQ(place.X, static_cast<float>(i % 3) * 20) << i;
        // The top row comes first: 33 - 13 = 20, then 10, then 0.
        EXPECT_NEAR(place.Y, 20 - static_cast<float>(i / 3) * 10, 0.001f) << i;
    }
}

TEST_F(TextLayoutTest, LeavesOutLinesThatDontFit)
{
    Style.Vertical = EVerticalOverflow::Truncate;
    EXPECT_THAT(Lines("一二三四五六", 20, 26), ElementsAre("一二", "三四"));
    // The first line stays even where it is taller than the box.
    EXPECT_THAT(Lines("一二三四五六", 20, 3), ElementsAre("一二"));
    Style.Horizontal = EHorizontalOverflow::Overflow;
    EXPECT_THAT(Lines("一二三四五六", 20, 3), ElementsAre("一二三四五六"));
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSize)
{
    Style.IsBestFit = true;
    Style.MinimumSize = 8;
    Style.MaximumSize = 30;
    Set("雾灯", 40, 100);
    // Two characters of 30 are too wide for 40, but two lines of 39 fit into 100, so the maximum
    // is reached.
    EXPECT_FLOAT_EQ(Layout.CharacterRect(0).Width, 30); // one below the other
    Set("雾灯", 40, 30);
    EXPECT_FLOAT_EQ(Layout.CharacterRect(0).Width, 20);
    Set("lantern", 42, 100);
    // Seven letters of 6 fill 42, which is size 12.
    EXPECT_FLOAT_EQ(Layout.CharacterRect(0).Width, 6); // words stay whole
    Set("雾灯", 4, 4);
    // Nothing fits here, so the minimum is taken and the text runs over.
    EXPECT_FLOAT_EQ(Layout.CharacterRect(0).Width, 8);
}

TEST_F(TextLayoutTest, WrappedLinksAreFoundOnEachLine)
{
    Set("看<a href=7>[力量]</a>和<a href=8>[体质]</a>", 30);
    ASSERT_EQ(Layout.Links().size(), 2u);
    // 看[力 takes 25 of the 30 units, so the first link goes on in the next line and needs an area
    // on each.
    EXPECT_EQ(Layout.Links()[0].Areas.size(), 2u);
    for (size_t i = 0; i < Layout.CharacterCount(); ++i) {
        auto target = Layout.LinkAt(Layout.CharacterRect(i).Center());
        EXPECT_EQ(target.value_or("-"), i >= 1 && i < 5 ? "7" : i >= 6 ? "8" : "-") << i;
    }
    EXPECT_FALSE(Layout.LinkAt({-1, -1}));
}

TEST_F(TextLayoutTest, CaretComesBackToWhereItStands)
{
    Set("雾 lamp\n\n灯塔 ab\n", 30);
    // The text has a wrapped line, an empty line and a line break at its end. The last index
    // stands behind the last character, hence <=.
    for (size_t i = 0; i <= Layout.CharacterCount(); ++i)
        EXPECT_EQ(Layout.CaretAt(Layout.CaretRect(i).Center()), i);
    EXPECT_EQ(Layout.CaretAt({-100, 1000}), 0u);
    EXPECT_EQ(Layout.CaretAt({1000, -1000}), Layout.CharacterCount());
    Set("", 30);
    EXPECT_EQ(Layout.CaretAt({5, 5}), 0u);
    // An empty text has no characters to measure, yet the caret must have a height to be seen.
    EXPECT_GT(Layout.CaretRect(0).Height, 0);
}

} // namespace
