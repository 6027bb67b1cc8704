/*
 * Checks how a text of dice and numbers joined by plus signs becomes a range, a roll and a shown
 * string, and what an object keeps when it is given further texts.
 */
#include "model/roles/DiceValueData.h"

#include "tests/Game.h"

using namespace testing;

class DiceValueDataTest : public Game
{
};

TEST_F(DiceValueDataTest, ReadsTermsAndKnowsItsRange)
{
    struct Case
    {
        const char* Text;
        int32_t Min, Max;
        const char* Shown;
    };
    // The bounds add up term by term: 2D6+1D4+2 runs from 2 + 1 + 2 = 5 to 12 + 4 + 2 = 18. A
    // negative group turns its bounds round, so 2D4+-1D3+-1 has its least at 2 - 3 - 1 = -2.
    for (const auto& [text, min, max, shown] : {
             Case{"1D3", 1, 3, "1-3"},
             {"1d6", 1, 6, "1-6"},
             {"2D6+1D4+2", 5, 18, "5-18"},
             {"3", 3, 3, "3"},
             {"1D6+1+1", 2, 7, "2-7"}, // the last plain number counts
             {"1D6-1", 1, 2, "1-2"},   // no die has 6-1 faces
             {"1D7", 1, 2, "1-2"},
             {"0D6", 0, 0, "0"},
             {"1D100", 1, 100, "1-100"},
             {"-1D3", -3, -1, "-3--1"},
             {"2D4+-1D3+ -1 ", -2, 6, "-2-6"},
         }) {
        SCOPED_TRACE(text);
        DiceValueData dice{text};
        EXPECT_EQ(dice.GetMinValue(), min);
        EXPECT_EQ(dice.GetValue(true), max);
        EXPECT_EQ(dice.GetShowValueString(), shown);
    }
}

TEST_F(DiceValueDataTest, RollsEachDieOnceAndSubtractsNegativeGroups)
{
    Random::General().Answer({6, 2, 3});
    // The generator is shared, so the count is taken as a difference. The two D6 use up 6 and 2,
    // the D4 uses 3.
    const auto before = Random::General().Draws();
    EXPECT_EQ(DiceValueData{"2D6+-1D4+1"}.GetValue(), 6 + 2 - 3 + 1);
    EXPECT_EQ(Random::General().Draws() - before, 3u);
}

TEST_F(DiceValueDataTest, FreshReplacesAndAddAppends)
{
    DiceValueData dice;
    EXPECT_TRUE(dice.IsEmptyDice());
    dice.AddDiceValue("1+1");
    EXPECT_EQ(dice.AddValue, 2);
    dice.FreshDiceValue("1D3");
    dice.AddDiceValue("1D4+1");
    EXPECT_EQ(dice.GetShowValueString(), "3-8");
    dice.FreshDiceValue("");
    EXPECT_EQ(dice.GetShowValueString(), "0");
    EXPECT_FALSE(dice.IsEmptyDice()) << "it still knows the text it once had";

    EXPECT_ANY_THROW(dice.FreshDiceValue("1D6++2"));
    // Nothing is rolled back on a throw: the 1D6 read before the empty term stays in the list.
    EXPECT_EQ(dice.Dices.size(), 1u);
    EXPECT_ANY_THROW(dice.FreshDiceValue("xD6"));
}
