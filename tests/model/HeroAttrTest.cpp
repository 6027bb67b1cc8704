/*
 * Checks the values derived from a hero's attributes, the limits on a change, and multipliers that
 * come and go without altering the base value.
 */
#include "tests/model/Investigator.h"

class HeroAttrTest : public Investigator
{
};

TEST_F(HeroAttrTest, DerivesValuesInSinglePrecision)
{
    // Points are a fifth of the value rounded up: 42 / 5 = 8.4 gives 9, while 50 must give exactly
    // 10, where a result a hair too high would give 11. The neighbours 42 and 43, 49 and 50, 56
    // and 57 stand on both sides of a step in damage or recovery.
    struct
    {
        int32_t Attribute;
        uint32_t Points;
        int32_t Damage;
        int32_t Recovery;
    } cases[] = {{42, 9, 1, 1},  {43, 9, 2, 1},  {49, 10, 2, 1}, {50, 10, 2, 2},
                 {52, 11, 2, 2}, {56, 12, 2, 2}, {57, 12, 4, 2}};
    for (auto& [value, points, damage, recovery] : cases) {
        SCOPED_TRACE(value);
        HeroAttr attributes;
        for (auto& entry : NamesOf<EHeroAttribute>())
            attributes.SetValue(static_cast<EHeroAttribute>(entry.Value), value);
        EXPECT_EQ(attributes.MaxHp(), points);
        EXPECT_EQ(attributes.MaxMp(), points);
        EXPECT_EQ(attributes.InitAddDamage(), damage);
        EXPECT_EQ(attributes.SanRecoverRate(), recovery);
    }
}

TEST_F(HeroAttrTest, KeepsAChangeWithinItsLimits)
{
    AddRow<sheets::VoroSttrSheet>(Tables->VoroSttrSheet, [](auto& row) {
        row.Id = 1;
        row.HighestNum = 90;
    });
    HeroAttr attributes;
    attributes.SetValue(EHeroAttribute::STR, 85);
    attributes.AddValue(EHeroAttribute::STR, 10);
    EXPECT_EQ(attributes.STR(), 90);
    attributes.AddValue(EHeroAttribute::STR, -100);
    EXPECT_EQ(attributes.STR(), 0);
    // DEX has no row and so no upper limit: 85 + 10 stays 95, where STR stopped at 90.
    attributes.SetValue(EHeroAttribute::DEX, 85);
    attributes.AddValue(EHeroAttribute::DEX, 10);
    EXPECT_EQ(attributes.DEX(), 95);
}

// A drug, a curse and a faint, gone in another order than they came.
TEST_F(HeroAttrTest, MultipliersLeaveNoTrace)
{
    HeroAttr attributes;
    attributes.SetValue(EHeroAttribute::INT, 45);
    attributes.AddRatio(EHeroAttribute::INT, 1.5f);
    EXPECT_EQ(attributes.INT(), 67);
    attributes.AddRatio(EHeroAttribute::INT, 0);
    EXPECT_EQ(attributes.INT(), 0);
    attributes.AddRatio(EHeroAttribute::INT, 1.1f);
    // 45 * 1.5 = 67.5 is cut to 67. With 1.5 and 0 returned, 1.1 remains and 49.5 is cut to 49. A
    // ratio of 0 can't be undone by dividing the result, so the base must outlive it.
    attributes.ReturnRatio(EHeroAttribute::INT, 1.5f);
    attributes.ReturnRatio(EHeroAttribute::INT, 0);
    EXPECT_EQ(attributes.INT(), 49);
    attributes.ReturnRatio(EHeroAttribute::INT, 1.1f);
    EXPECT_EQ(attributes.INT(), 45);
}
