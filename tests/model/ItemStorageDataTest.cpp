/*
 * Takes items out of a container and checks that the loss is noted in the container's own record,
 * while the shared ItemStorageData keeps its full list. What is left is worked out from both,
 * separately for each key passed as text. Taking something also hides its object in the scene.
 */
#include "model/items/ItemStorageData.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ItemStorageDataTest : public Game
{
protected:
    ItemStorageDataTest()
    {
        Drawer->CurrentRecordData = Make<UnitRecordData>();
        Drawer->SceneItems.resize(4);
        for (auto& item : Drawer->SceneItems)
            item.Bind = SceneObject::Create("Item");
        Storage->Items = {5, 5, 7};
        Storage->Golds = {Make<GoldData>()};
        Storage->Golds[0]->Id = 7;
    }
    // Lists the hidden scene items in the order in which they were recorded, so tests can see
    // which went first.
    std::vector<int32_t> Hidden() const
    {
        std::vector<int32_t> hidden;
        for (auto& item : Drawer->CurrentRecordData->SceneItemActive)
            if (!item.IsActive)
                hidden.push_back(item.Index);
        return hidden;
    }

    Ref<MapNodeElement> Drawer = SceneObject::Create("Drawer")->Add<MapNodeElement>();
    Ref<ItemStorageData> Storage = Make<ItemStorageData>();
};

TEST_F(ItemStorageDataTest, EachContainerRemembersWhatWasTaken)
{
    Storage->TakeOutItem(Drawer, 5, "");
    EXPECT_THAT(Storage->GetAllItem(Drawer->ViewData(), ""), ElementsAre(5, 7));
    Storage->TakeOutItem(Drawer, 5, "");
    Storage->TakeOutItem(Drawer, 7, "");
    EXPECT_THAT(Storage->GetAllItem(Drawer->ViewData(), ""), IsEmpty());
    EXPECT_THAT(Storage->GetAllGold(Drawer->ViewData(), ""), IsEmpty()) << "money and items share their numbers";
    EXPECT_EQ(Drawer->ViewData()->DynamicDataMap.At("TakeOutId"), "5|5|7");
    // Another key has a record of its own, so all three items are still there.
    EXPECT_THAT(Storage->GetAllItem(Drawer->ViewData(), "below"), SizeIs(3));
    EXPECT_THAT(Storage->Items, SizeIs(3));
}

TEST_F(ItemStorageDataTest, WhatIsTakenVanishesFromTheRoom)
{
    Storage->Item2NodeIndexMaps[7] = 1;
    // Two objects show the same item. They are used up from the back, so 3 disappears before 2.
    Storage->Item2NodeIndexsMaps[5] = {2, 3};
    Storage->TakeOutItem(Drawer, 5, "");
    EXPECT_THAT(Hidden(), ElementsAre(3));
    Storage->TakeOutItem(Drawer, 5, "");
    Storage->TakeOutItem(Drawer, 7, "");
    EXPECT_THAT(Hidden(), ElementsAre(3, 2, 1));
}
