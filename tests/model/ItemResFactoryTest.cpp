/*
 * Turns item rows into ItemConfig entries through the factory and checks how the text of their
 * cells is read. Plain usages, checks with their outcomes, extra triggers and links to charge
 * items each come from cells of their own, and a cell's position ties a usage to its button and
 * effects. Blank or malformed cells must not create entries.
 */
#include "skills/items/FixedKeyword.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class ItemResFactoryTest : public Things
{
protected:
    // Row 7 is written first and then looked up, so the result shows what the factory made of
    // exactly this fill.
    template <class F>
    Ref<ItemConfig> Read(F fill)
    {
        Describe(7, fill);
        return Factory().Find(7);
    }
    static std::vector<EDiceResult> Outcomes(const OrderedMap<EDiceResult, ItemKeywords>& outcomes)
    {
        std::vector<EDiceResult> result;
        for (const auto& [outcome, keywords] : outcomes)
            result.push_back(outcome);
        return result;
    }
};

TEST_F(ItemResFactoryTest, ARowWithoutChecksHasOnePlainUsage)
{
    // The line break inside a group is ignored and the bar at the end opens no third group. The
    // second cell makes no second usage, because no check goes with it.
    auto item = Read([](auto& row) { row.SuccessEffect = {"effect:attr,\nid:1|effect:attr,id:1|", "effect:attr"}; });
    ASSERT_EQ(item->NormalUsageKeywords.Count(), 1u);
    const auto& [usage, keywords] = item->NormalUsageKeywords.EntryAt(0);
    EXPECT_EQ(usage->Index, 0);
    EXPECT_EQ(usage->ButtonLocKey, "item_use_tip_shiyong");
    EXPECT_EQ(keywords.Count(), 2u) << "equal groups stay two";
    EXPECT_TRUE(item->SkillUsageKeywordsTable.IsEmpty());
}

TEST_F(ItemResFactoryTest, ChecksHaveTheirOutcomesInOneOrder)
{
    auto item = Read([](auto& row) {
        // The blank first cell gives the plain usage, and the other three become checks that keep
        // their cell number as Index. Effects exist for cells 0 and 1 only, so the check at 2 has
        // no outcomes. Its button is named, while the check at 1 gets the default for checks.
        row.CheckSkill = {"", "Check:skill,\nid:603", "Check:attr,id:4", "Check:luck"};
        row.ButtonKey = {"", "", "try_it"};
        row.SuccessEffect = {"effect:attr", "effect:attr"};
        row.GreatFailureEffect = row.FailureEffect = row.GreatSuccessEffect = row.SuccessEffect;
    });
    EXPECT_EQ(item->NormalUsageKeywords.Count(), 1u);
    ASSERT_EQ(item->SkillUsageKeywordsTable.Count(), 3u);
    const auto& [medicine, outcomes] = item->SkillUsageKeywordsTable.EntryAt(0);
    EXPECT_EQ(medicine->Index, 1);
    EXPECT_EQ(medicine->Skill, EExploreSkill::Medicine);
    EXPECT_EQ(medicine->ButtonLocKey, "item_use_tip_jiandingshiyong");
    using enum EDiceResult;
    EXPECT_THAT(Outcomes(outcomes), ElementsAre(Success, GreatSuccess, Fail, GreatFail));

    const auto& [will, nothing] = item->SkillUsageKeywordsTable.EntryAt(1);
    EXPECT_EQ(will->Attribute, EHeroAttribute::POW);
    EXPECT_EQ(will->ButtonLocKey, "try_it");
    EXPECT_TRUE(nothing.IsEmpty());
    EXPECT_EQ(item->SkillUsageKeywordsTable.EntryAt(2).first->Skill, EExploreSkill::None);
}

TEST_F(ItemResFactoryTest, TheLastFilledExtraCellCounts)
{
    auto item = Read([](auto& row) {
        // The blank last cell is passed over, and the middle one replaces the first instead of
        // adding to it. Case matters for the module, so Battle with a capital counts as Any, while
        // the trigger Use is still understood.
        row.ItemExtraEffect = {"trigger:attack",
                               "trigger:equip,module:battle|trigger:Use,module:Battle|trigger:useskill,triggerparam:301,"
                               "module:map",
                               "\n"};
    });
    std::vector<std::tuple<ESkillTriggerType, ESkillModuleType, std::string>> triggers;
    for (const auto& [trigger, keyword] : item->ExtraKeywords)
        triggers.emplace_back(trigger->TriggerType, trigger->ModuleType, trigger->TriggerParam);
    EXPECT_THAT(triggers, ElementsAre(std::tuple(ESkillTriggerType::Equip, ESkillModuleType::Battle, ""),
                                      std::tuple(ESkillTriggerType::Use, ESkillModuleType::Any, ""),
                                      std::tuple(ESkillTriggerType::UseSkill, ESkillModuleType::Map, "301")));
}

TEST_F(ItemResFactoryTest, ThingsThatWouldLiveOnEachOtherDoNot)
{
    // Of these four cells only 9:2 has the form of two numbers, so one link remains, and the
    // others are dropped without an error.
    Describe(8, [](auto& row) { row.BindItemDiscount = {"9:2", "10", "1:2:3", "x:1"}; });
    EXPECT_EQ(Factory().Find(8)->BindChargeItems.Count(), 1u);
    Describe(9, [](auto& row) { row.BindItemDiscount = {"7:1"}; });
    // Row 7 comes last and would close the circle 7, 8, 9, 7. That link and the one to itself are
    // refused with an error each, while 5:1 stays although no row 5 exists.
    auto last = Read([](auto& row) { row.BindItemDiscount = {"7:1", "8:1", "5:1"}; });
    EXPECT_EQ(last->BindChargeItems.Count(), 1u);
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("7:1"), HasSubstr("8:1")));
}

TEST_F(ItemResFactoryTest, FindsAndMakesItems)
{
    // The attribute has to be written as 5: row 2 has only 05 and isn't found.
    Describe(1, [](auto& row) { row.ItemAttr = {"05", "5"}; });
    Describe(2, [](auto& row) { row.ItemAttr = {"05"}; });
    EXPECT_THAT(Factory().GetItemsByAttribute(5), ElementsAre(Factory().Find(1)));
    EXPECT_EQ(Factory().GetData(2)->Id, 2);
    EXPECT_FALSE(Factory().GetData(3));
    // Unknown ids are skipped, so three ids give two items.
    EXPECT_EQ(Factory().GetData("1,3,2").size(), 2u);
    Describe(1, [](auto& row) { row.Icon = "new"; });
    EXPECT_EQ(Factory().Items.size(), 2u) << "a row that comes again fills the same entry";
}
