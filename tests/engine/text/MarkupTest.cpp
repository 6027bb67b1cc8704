/*
 * Checks what counts as markup by running StripMarkup and CountVisible over one table, then steps
 * a MarkupReader through nested and unclosed tags.
 */
#include "engine/text/Markup.h"
#include "engine/base/Text.h"

#include <gmock/gmock.h>

namespace {

TEST(Markup, OnlyKnownTagsAreTags)
{
    struct Case
    {
        const char* Text;
        const char* Visible;
    } cases[] = {
        {"plain 文字", "plain 文字"},
        {"<color=#FF0000>红</color>色", "红色"},
        {"<b><i><size=20>大</size></i></b>", "大"},
        {"<a href=7>[力量]</a> <A HREF=\"8\">[体质]</A>", "[力量] [体质]"},
        {"<b><color=#12345678>crossed</b> tags</color>", "crossed tags"},
        {"<color=red>no such colour</color>", "no such colour"},
        {"stray</b> and <b>unclosed", "stray and unclosed"},
        {"1 < 2 > 0, <3, <>, </>, <boss>, <b, <a>, <color>", "1 < 2 > 0, <3, <>, </>, <boss>, <b, <a>, <color>"},
        {"<color=#FF0000\n>", "<color=#FF0000\n>"},
        {"<\u2060b>typed<\u2060/b>", "<b>typed</b>"},
        {"", ""},
    };
    for (const auto& [text, visible] : cases) {
        EXPECT_EQ(StripMarkup(text), visible);
        EXPECT_EQ(CountVisible(text), CountCharacters(visible)) << text;
    }
}

TEST(Markup, InnermostTagDecides)
{
    MarkupReader reader("a<color=#FF0000>b<color=#00FF0080>c</color>d</color><size=x>e<a href=9>f");
    std::string colors;
    while (reader.Next())
        colors += !reader.Color ? '-' : reader.Color->R > 0 ? 'r' : 'g';
    EXPECT_EQ(colors, "-rgr--");
    // <size=x> is swallowed as a tag but sets no size.
    EXPECT_EQ(reader.Size, 0);
    // The reader gives 0 while the target is "9", so Link isn't the target itself.
    EXPECT_EQ(reader.Link, 0);
    EXPECT_THAT(reader.Links(), testing::ElementsAre("9"));
    EXPECT_EQ(ParseColor("#00FF0080"), (Color{0, 1, 0, 128 / 255.0f}));
}

} // namespace
