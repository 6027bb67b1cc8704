/*
 * Checks that Filter and IsExistBadWords agree on which words are covered, whatever their case or
 * spacing.
 */
#include "services/BadWordHelper.h"

#include "tests/Game.h"

class BadWordHelperTest : public Game
{
};

TEST_F(BadWordHelperTest, CoversWordsHoweverTheyAreWritten)
{
    const std::string lengthy(40, 'z');
    // In lamps, lamp and amps overlap and all five letters go, while x matches before xyz can, so
    // yz stays.
    Finish(BadWordHelper::Init({" Lamp ", "amps", "x", "xyz", "黑灯", "。！", lengthy}));
    for (auto [text, covered] : {
             std::pair<std::string, std::string>{"A lantern.", "A lantern."},
             {"The L.a M-P!", "The *.* *-*!"},
             {"lamps", "*****"},
             {"xyz", "*yz"},
             {"点黑 灯。", "点* *。"},
             {"。！", "。！"},
             {"a " + lengthy, "a " + std::string(40, '*')},
             {"", ""},
         }) {
        EXPECT_EQ(BadWordHelper::Filter(text, '*'), covered);
        EXPECT_EQ(BadWordHelper::IsExistBadWords(text), text != covered) << text;
    }
}
