/*
 * Checks which actions a thing offers in its present state, and what running a use or a craft does
 * to the hero and his bag. Actions and Bag reduce the results to types and ids, in their order, so
 * that a test can compare whole lists.
 */
#include "model/items/ItemActions.h"
#include "core/config/GameData.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using testing::IsEmpty;

class ItemActionsTest : public Things
{
protected:
    using Type = EItemUsageType;

    std::vector<EItemUsageType> Actions(const ItemData& item)
    {
        std::vector<EItemUsageType> types;
        for (auto& action : ItemActions::Of(item))
            types.push_back(action.Type);
        return types;
    }
    std::vector<int32_t> Bag() const
    {
        std::vector<int32_t> ids;
        for (auto& item : Hero->BagItems)
            ids.push_back(item->Id);
        return ids;
    }
};

TEST_F(ItemActionsTest, OfferWhatTheStateOfTheThingAllows)
{
    // The row allows everything at once, so that what disappears later is due to the state of the
    // thing. Of the three effects the first belongs to battles, the second becomes the normal use,
    // and the third, with its check on an attribute, becomes the attribute use.
    Describe(1, [](auto& row) {
        row.ClickUseLimit = 1;
        row.Tag = {"CanWeapon", "CanMake", "CanImprove", "CanDecrypt"};
        row.ItemAttr = {"16"}; // Unimproved
        row.ChargeCount = row.MaxChargeCount = 2;
        row.CheckSkill = {"", "", "Check:attr,id:3"};
        row.SuccessEffect = {"module:battle,effect:attr,id:1,value:1", "effect:attr,id:1,value:1",
                             "effect:attr,id:1,value:1"};
    });
    auto item = Give(1);
    EXPECT_THAT(Actions(*item),
                ElementsAre(Type::Equip, Type::Normal, Type::Attribute, Type::Make, Type::Improve, Type::Decrype));
    const auto use = ItemActions::Of(*item)[1];
    EXPECT_EQ(use.NormalUsageIndex, 1) << "the first one is for battles";
    Finish(ItemActions::Run(Owner, item, use));
    EXPECT_EQ(Strength(), 51);

    // In the hand, equipping and making remain. Without charges making goes too, and back in the
    // bag nothing is left. Breaking it opens repair, which a ClickUseLimit of 0 takes away again.
    item->InState = EItemInState::InHand;
    EXPECT_THAT(Actions(*item), ElementsAre(Type::Equip, Type::Make));
    item->SetChargeCount(0);
    EXPECT_THAT(Actions(*item), ElementsAre(Type::Equip)) << "it can still be taken off";
    item->InState = EItemInState::InBag;
    EXPECT_THAT(Actions(*item), IsEmpty());
    item->Break();
    EXPECT_THAT(Actions(*item), ElementsAre(Type::Repair));
    item->Config->Sheet->ClickUseLimit = 0;
    EXPECT_THAT(Actions(*item), IsEmpty());
}

TEST_F(ItemActionsTest, TwoThingsBecomeOneOrOneIsSpoilt)
{
    for (int32_t id = 1; id <= 5; ++id)
        Describe(id, [](auto&) {});
    const auto item = [](std::vector<int32_t> ids) { return ItemCraftElement{ItemCraftType::Item, std::move(ids)}; };
    GameData::Instance()->ItemCraftTable[1] = {item({1}), item({2}), item({3, 4})};
    auto dice = StandIn<LoadedDice>();
    auto craft = [&](EDiceResult result, bool isAny) {
        Hero->BagItems.clear();
        // The pair is handed over as 2 and 1 while the recipe says 1 and 2, so the order must not
        // matter. Thing 5 belongs to no recipe and has to survive.
        std::vector pair{Give(2), Give(1)};
        Give(5);
        dice->Next = result;
        const auto results = ItemActions::ResultsOf(pair[0], pair[1]);
        EXPECT_EQ(results[0].size(), 2u);
        Finish(ItemActions::Craft(Owner, pair, results[0], isAny));
        // Gone since: nothing is made of it once more.
        Finish(ItemActions::Craft(Owner, pair, results[0], isAny));
        return Bag();
    };
    auto& chance = BattleHelper::Record()->Random;
    // Without isAny the first result, 3, is made. With it chance chooses, and the answer 1 means
    // the second result, 4. On a failure the answer 0 spoils the first of the pair, which is 2, so
    // 1 remains.
    EXPECT_THAT(craft(EDiceResult::Success, false), ElementsAre(5, 3));
    chance.Answer({1});
    EXPECT_THAT(craft(EDiceResult::GreatSuccess, true), ElementsAre(5, 4));
    chance.Answer({0});
    EXPECT_THAT(craft(EDiceResult::Fail, false), ElementsAre(1, 5));
}
