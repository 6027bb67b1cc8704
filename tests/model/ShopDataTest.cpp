/*
 * Checks that a visit to a shop works on a clone, and that stock and prices changed there come
 * back at the next visit from a fresh clone.
 */
#include "model/items/ShopData.h"
#include "core/helpers/GameHelper.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Value.h"
#include "tests/model/Investigator.h"

class ShopDataTest : public Investigator
{
protected:
    ShopDataTest()
    {
        Shop->ShopKey = "chandler";
        auto rope = Make<BuyItemData>();
        rope->itemId = 7;
        rope->itemNum = 3;
        rope->Price = 10;
        Shop->ShopItemData->Lines = {rope};
    }

    Ref<ShopData> Shop = Make<ShopData>();
};

TEST_F(ShopDataTest, AShopRemembersItsStockAndPrices)
{
    auto visit = GameHelper::Clone(Shop);
    auto record = ShopViewRecord::Visit(visit);
    auto rope = record->ItemData->Lines[0];
    --visit->ShopItemData->Lines[0]->itemNum;
    // Half of 10 is 5, and half of that is 2.5, which goes up to 3. A second discount from the
    // authored price would give 5.
    record->Discount(rope, 0.5f);
    record->Discount(rope, 0.5f);
    EXPECT_EQ(rope->Price, 3) << "the newest price counts, and halves go up";

    auto& saved = BattleHelper::Record()->ShopViewRecords;
    ASSERT_EQ(saved.size(), 1u);
    // Writing and reading the record back makes the next visit rely on what was saved.
    saved[0] = Cast<ShopViewRecord>(FieldReader(Saved, "save").ReadWhole(FieldWriter(Saved).WriteWhole(saved[0])));

    auto next = GameHelper::Clone(Shop);
    record = ShopViewRecord::Visit(next);
    EXPECT_EQ(next->ShopItemData->Lines[0]->itemNum, 2);
    EXPECT_EQ(next->ShopItemData->Lines[0]->Price, 3);
    EXPECT_EQ(Shop->ShopItemData->Lines[0]->itemNum, 3) << "what was authored stays";
}
