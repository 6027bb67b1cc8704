/*
 * Checks the borders of text handling: numbers to text and back, placeholders, splitting, UTF-8
 * and UTF-16 with broken input, and enum names. The Try functions and ParseEnum answer false to
 * what they can't read, while ParseInt throws.
 */
#include "engine/base/Text.h"
#include "engine/base/Enum.h"

#include <gmock/gmock.h>

#include <limits>

using testing::ElementsAre;

namespace {
enum class ETaste { Sweet = 1, Sour = 4 };
// The names are known only through this list, so an enumerator left out here would have none.
BOOST_DESCRIBE_ENUM(ETaste, Sweet, Sour)
} // namespace

TEST(Text, WritesFloatsAsShortAsTheyReadBack)
{
    // The fewest digits that read back as the same float, but without the sign of zero and with
    // 100000 written out.
    for (auto [value, text] : std::vector<std::pair<float, const char*>>{{33.f / 34 * 100, "97.05882"},
                                                                         {0.1f, "0.1"},
                                                                         {-0.f, "0"},
                                                                         {-2.5f, "-2.5"},
                                                                         {100000, "100000"},
                                                                         {1e30f, "1e+30"}})
        EXPECT_EQ(ToText(value), text);
    EXPECT_EQ(Format("{0}/{1}", std::numeric_limits<int64_t>::min(), true), "-9223372036854775808/True");
}

TEST(Text, ReadsWholeNumbersOnly)
{
    int32_t number = 7;
    // A failed parse must leave the number as it was. 2147483648 is one more than an int32_t
    // holds.
    for (auto text : {"", " ", "+", "+-5", "1x", "1.5", "2147483648", "1 2"}) {
        EXPECT_FALSE(TryParse(text, number)) << text;
        EXPECT_EQ(number, 7);
    }
    // Space around the number and a leading plus are allowed.
    EXPECT_TRUE(TryParse(" +12\r\n", number));
    EXPECT_EQ(number, 12);
    float real = 7;
    for (auto text : {"", "nan", "inf", "1e99", "0x10", "1,5"})
        EXPECT_FALSE(TryParse(text, real)) << text;
    EXPECT_EQ(ParseFloat("-1.5e2"), -150);
    EXPECT_THROW(ParseInt("many"), std::invalid_argument);
}

TEST(Text, FormatLeavesWhatItCannotFill)
{
    // Doubled braces are no escape: in {{0}} the inner pair is filled and the outer one stays. An
    // index too large for a number stays as text too and doesn't spoil the {1} after it.
    for (auto [format, text] :
         std::vector<std::pair<const char*, const char*>>{{"{1}{0}", "ba"},
                                                          {"{0:F2}", "a"},
                                                          {"{2} {0}", "{2} a"},
                                                          {"{", "{"},
                                                          {"{0", "{0"},
                                                          {"{{0}}", "{a}"},
                                                          {"{x} {-1} {} }", "{x} {-1} {} }"},
                                                          {"{99999999999999999999999}{1}", "{99999999999999999999999}b"}})
        EXPECT_EQ(Format(format, "a", "b"), text);
    // Filled-in text isn't searched for placeholders again.
    EXPECT_EQ(Format("{0}", "{0}"), "{0}");
}

TEST(Text, SplitsJoinsAndTrims)
{
    EXPECT_THAT(Split("a,,b,", ","), ElementsAre("a", "", "b", ""));
    // Empty text is one empty part, not none, and an empty separator leaves the text whole.
    EXPECT_THAT(Split("", ","), ElementsAre(""));
    EXPECT_THAT(Split("ab", ""), ElementsAre("ab"));
    EXPECT_EQ(Trim(" \t\u3000 雾 谷\u3000\n"), "雾 谷");
    // What was put in isn't searched again, or this would never end.
    EXPECT_EQ(ReplaceAll("aaa", "a", "aa"), "aaaaaa");
}

TEST(Text, BrokenBytesReadAsOneMarkEach)
{
    // Bytes that could begin a character but break off share one mark, as E9 9B do; bytes that fit
    // nowhere get one each, as ED A0 80 do. A letter that follows is not swallowed.
    for (auto [text, characters] : std::vector<std::pair<std::string, std::u32string>>{
             {"a\u00e9雾\U0001F56F", U"a\u00e9雾\U0001F56F"},
             {"\x80z", U"\uFFFDz"},
             {"\xC0\xAF", U"\uFFFD\uFFFD"},                     // overlong
             {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},           // half a pair
             {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last character
             {"\xE9\x9B", U"\uFFFD"},                           // cut short
             {"\xE9\x9Bz", U"\uFFFDz"}}) {
        EXPECT_EQ(ToCharacters(text), characters);
        EXPECT_EQ(CountCharacters(text), characters.size());
        // The candle lies beyond 16 bits, so it goes through a pair of units and must come back as
        // one character.
        EXPECT_EQ(FromUtf16(ToUtf16(text)), FromCharacters(characters));
    }
    EXPECT_EQ(FromUtf16(u"\xD83Dx"), "\uFFFDx");
    // Counts characters, not bytes; these take three bytes each.
    EXPECT_EQ(FirstCharacters("雾谷镇", 2), "雾谷");
    EXPECT_EQ(FirstCharacters("雾", 9), "雾");
}

TEST(Enum, ReadsNamesAndNumbers)
{
    ETaste taste{};
    EXPECT_TRUE(ParseEnum("Sour", taste));
    EXPECT_EQ(taste, ETaste::Sour);
    EXPECT_TRUE(ParseEnum("1", taste));
    EXPECT_EQ(EnumText(taste), "Sweet");
    // A value without a name is written as its number.
    EXPECT_EQ(EnumText(ETaste(9)), "9");
    EXPECT_FALSE(ParseEnum("sour", taste));
}
