/*
 * Runs item keywords against the investigator's bag, the charges of items and their armour. The
 * fixture lays down three kinds of item, and its helpers read a keyword text, hand it to
 * CommonSkill and finish the task before a test looks at the result. A keyword without an id works
 * on the item handed in as own, one with an id on items of that kind.
 */
#include "skills/CommonSkill.h"

#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"
#include "tests/model/Things.h"

class CommonItemChangeTest : public Things
{
protected:
    static constexpr int32_t Candle = 11, Rope = 12, Letter = 13;

    CommonItemChangeTest()
    {
        for (int32_t id : {Candle, Rope, Letter}) {
            auto row = Make<sheets::ItemWeaponSheet>();
            row->ID = id;
            row->ChargeCount = 2;
            row->MaxChargeCount = 5;
            // Only Letter carries StoryProp, which keeps it in the bag when a keyword would take
            // it away.
            if (id == Letter)
                row->ItemAttr = {ToText(static_cast<int32_t>(EItemAttr::StoryProp))};
            Tables->ItemWeaponSheet.Add(row);
            Factory().RefreshCard(row);
        }
    }

    static Ref<BaseKeyword> Keyword(const char* text) { return ReadKeyword<FixedKeyword>(text, EKeywordFamily::Item); }
    void Change(const char* keywords, Ref<ItemData> own = nullptr)
    {
        Finish(CommonSkill::ItemChange(Owner, {Owner}, Keyword(keywords), own));
    }
    void Charge(const char* keywords, Ref<ItemData> own = nullptr)
    {
        Finish(CommonSkill::ItemChargeChange(Owner, {Owner}, Keyword(keywords), own));
    }
    std::vector<int32_t> Bag() const
    {
        std::vector<int32_t> ids;
        for (const auto& item : Hero->BagItems)
            ids.push_back(item->Id);
        return ids;
    }
};

TEST_F(CommonItemChangeTest, ItemsComeAndGo)
{
    auto own = Give(Candle);
    Change("value:1", own);
    // No row has the id 99, so the next change adds nothing and reports no failure.
    Change("id:12,value:2");
    Change("id:99,value:1");
    Give(Letter);
    EXPECT_EQ(Bag(), (std::vector{Candle, Candle, Rope, Rope, Letter}));

    Change("value:-1", own);
    Change("id:13,value:-1");
    // Asking for five when there are two takes the two and stops there.
    Change("id:12,value:-5");
    EXPECT_EQ(Bag(), (std::vector{Candle, Letter})) << "what the story needs stays";
    EXPECT_EQ(Places(*Hero, own), 0);

    Change("id:12,value:1");
    // The answer 1 picks the second candidate, which is the Rope just added and not the Letter.
    BattleHelper::Record()->Random.Answer({1});
    Change("id:-1,value:-1");
    EXPECT_EQ(Bag(), (std::vector{Candle, Letter}));
}

TEST_F(CommonItemChangeTest, ItemsCanBeMadeUselessAndUsefulAgain)
{
    auto first = Give(Rope), second = Give(Rope), candle = Give(Candle);
    for (const auto& item : {first, second, candle})
        item->CanUse = true;
    // With an id the switch reaches both ropes, and without one only the candle handed in. 1
    // forbids use and 2 allows it again.
    Change("id:12,switch:1");
    Change("switch:1", candle);
    EXPECT_FALSE(first->CanUse || second->CanUse || candle->CanUse);
    Change("switch:2", candle);
    EXPECT_TRUE(candle->CanUse);
}

TEST_F(CommonItemChangeTest, ChargesChangeOnTheItemItselfOrOnTheFirstOfAKind)
{
    auto own = Give(Candle), rope = Give(Rope), otherRope = Give(Rope);
    Charge("othervalue:-1", own);
    Charge("effect:item,id:12,othervalue:2", own);
    // A value that is no number changes nothing: the rope stays at 2 + 2 = 4, and the second rope
    // is not reached at all.
    Charge("effect:item,id:12,othervalue:many", own);
    EXPECT_EQ(own->ChargeCount(), 1);
    EXPECT_EQ(rope->ChargeCount(), 4);
    EXPECT_EQ(otherRope->ChargeCount(), 2);
}

TEST_F(CommonItemChangeTest, ArmourIsReplacedOnTheItemAndAddedToWornThings)
{
    auto coat = Give(Candle);
    Finish(CommonSkill::ArmorChange(Keyword("value:5,hittype:1"), coat));
    // The 3 takes the place of the 5 where adding would give 8. The unknown hittype 9 below leaves
    // it alone.
    Finish(CommonSkill::ArmorChange(Keyword("value:3,hittype:1"), coat));
    Finish(CommonSkill::ArmorChange(Keyword("value:3,hittype:9"), coat));
    EXPECT_EQ(coat->Armor.HotWeaponArmor, 3);

    Hero->Equips = {coat};
    // The coat leaves the bag so that it can be found only among the worn things. otherparam is
    // its id, 11, and two runs of 2 add up to 4.
    Hero->BagItems.clear();
    auto effect = Cast<FixedKeyword>(Keyword("other:changeequiparmor,otherparam:11,othervalue:2,hittype:3"))->CreateSkill();
    for (int i = 0; i < 2; ++i)
        Finish(effect->Run(nullptr, Owner, {Owner}));
    EXPECT_EQ(coat->Armor.MagicArmor, 4);
}
