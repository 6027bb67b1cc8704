/*
 * Runs steps written as JSON and checks what they leave in the hero's bag and gold and what they
 * make the storage and shop panels do. Small classes take the panels' places and note what they
 * were asked to open or say, so a test runs a step and then compares the note with what it
 * expects. Tips and speeches are taken out when read, which keeps one step's output away from the
 * next. Within a test the steps build on the state that earlier ones left, so their order matters.
 */
#include "events/BaseOption.h"
#include "model/items/ItemData.h"
#include "model/items/ShopData.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Ids = std::vector<int32_t>;

class Drawer final : public UIItemStoragePanel
{
public:
    Task<> Open(Ref<MapUnitElement>, Ref<ItemStorageData>, std::string baseKey) override
    {
        // Shows nothing, so the number of keys is the number of openings.
        Keys.push_back(baseKey);
        return {};
    }
    std::vector<std::string> Keys;
};

class ThingsTest : public Script
{
protected:
    ThingsTest()
    {
        // The table of items lists the whole bag, and its first gold tip starts from 30.
        Hero->BagItems.clear();
        Hero->SetGold(30);
    }
    Ids Bag() const
    {
        // Bag order and duplicates are kept, and both count in the comparison.
        Ids ids;
        for (auto& item : Hero->BagItems)
            ids.push_back(item->Id);
        return ids;
    }

    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    Ref<Told> Tips = StandIn<Told>();
};

TEST_F(ThingsTest, ItemsComeAndGo)
{
    struct Case
    {
        const char* Step;
        Ids Bag;
        // Empty means that no tip came, whereas the line "nothing" means that a tip opened without
        // lines.
        std::vector<std::string> Told;
        int Failures = 0;
    };
    // The rows run on one hero, so Bag is what has piled up so far. Ids displaces Id: the 1 in the
    // second row adds nothing. Deleting 5001, which he doesn't have, is still told. FixedDrop
    // passes over the unknown 999, but an empty piece ends it with an error: 4001 is in the bag by
    // then, 4002 isn't added and no tip comes. Gold stays whole and doesn't fall below zero: 30 +
    // 2.5 gives 32, and 32 - 100 gives 0.
    const Case cases[] = {
        {R"({"$type": "AddItemOption", "Id": 2001})", {2001}, {"+2001"}},
        {R"({"$type": "AddItemOption", "Id": 1, "Ids": [4001, 4001]})", {2001, 4001, 4001}, {"+4001", "+4001"}},
        {R"({"$type": "AddItemOption", "Id": 999})", {2001, 4001, 4001}, {}, 1},
        {R"({"$type": "DeleteItemOption", "IdList": [4001, 5001]})", {2001, 4001}, {"-4001", "-5001"}},
        {R"({"$type": "DeleteItemOption"})", {2001, 4001}, {"nothing"}},
        {R"({"$type": "RandomDeleteItemOption", "Tag": "CanDecrypt"})", {2001}, {}},
        {R"({"$type": "RandomDeleteItemOption", "Tag": ""})", {2001}, {}},
        {R"({"$type": "RewardOption", "Data": {"FixedDrop": "4002, 4003,999"}})", {2001, 4002, 4003}, {"+4002", "+4003"}},
        {R"({"$type": "RewardOption", "Data": {"FixedDrop": "4001,,4002"}})", {2001, 4002, 4003, 4001}, {}, 1},
        {R"({"$type": "AddGoldOption", "Gold": 2.5})", {2001, 4002, 4003, 4001}, {"30>32"}},
        {R"({"$type": "AddGoldOption", "Gold": -100})", {2001, 4002, 4003, 4001}, {"32>0"}},
    };
    for (auto& [step, bag, told, failures] : cases) {
        Run(step);
        EXPECT_EQ(Bag(), bag) << step;
        EXPECT_EQ(Tips->Take(), told) << step;
        // Errors() starts afresh after a read, or the row after 999 would count that failure
        // again.
        EXPECT_EQ(Errors().size(), failures) << step;
    }
}

TEST_F(ThingsTest, ChargesAreAddedThenSet)
{
    Run(R"({"$type": "AddItemOption", "Id": 2001})");
    auto lamp = Hero->BagItems.at(0);
    lamp->SetChargeCount(1);
    Run(R"({"$type": "ChangeItemChargeOption", "Id": 2001, "AddChange": 1})");
    EXPECT_EQ(lamp->ChargeCount(), 2);
    // The addition comes first and the set value replaces it: 2 + 2, then 1.
    Run(R"({"$type": "ChangeItemChargeOption", "Id": 2001, "AddChange": 2, "SetChange": 1})");
    EXPECT_EQ(lamp->ChargeCount(), 1);
    Run(R"({"$type": "ChangeItemChargeOption", "Id": 2001, "AddChange": 2, "RoleKey": "nobody"})");
    EXPECT_EQ(lamp->ChargeCount(), 1);
}

TEST_F(ThingsTest, AnEmptyDrawerStaysShut)
{
    auto drawer = StandIn<Drawer>();
    // The $id serves twice: as the drawer's key and as the ending of TakeOutId5 in the node's
    // record.
    const std::string storage = R"({"$type": "StorageOption", "$id": 5, "Data": {"Items": [7, 7, 8]})";
    const std::string careful = storage + R"(, "IsCloseAutoCheck": true})",
                      barred = storage + R"(, "IsCloseAutoCheck": true, "EnterChecks": [{"$type": "IsHeroCheck"}]})",
                      open = storage + R"(, "EnterChecks": [{"$type": "IsHeroCheck"}]})";
    Run(careful);
    Run(barred);
    EXPECT_THAT(drawer->Keys, ElementsAre("5"));
    // 7 is named once although it lies there twice; with both kinds named, careful opens nothing
    // more.
    Node("well")->CurrentRecordData->DynamicDataMap["TakeOutId5"] = "7|8";
    Run(careful);
    EXPECT_THAT(drawer->Keys, ElementsAre("5"));
    // Without IsCloseAutoCheck the drawer opens even when everything has been taken out.
    Run(open);
    EXPECT_THAT(drawer->Keys, ElementsAre("5", "5"));
}

// A shop in which the player only listens.
class Counter final : public UIMapShopPanel
{
public:
    Task<> Open(Ref<ShopData> shop) override
    {
        ShopRecord = ShopViewRecord::Visit(GameHelper::Clone(shop));
        return {};
    }
    Task<> PlayShopSpeak(std::string speech) override
    {
        Said.push_back(speech);
        return {};
    }
    std::vector<std::string> Said;
};

TEST_F(ThingsTest, ShopsRememberWhatTheySaid)
{
    auto shop = StandIn<Counter>();
    Resources::Give("Shops.json",
                    R"({"$type": "BattleShopConfig", "ShopDatas": [{"ShopKey": "a"}, {"ShopKey": "crewe"}]})");
    const std::string enter = R"({"$type": "EnterShopOption", "OpenKey": "crewe", "ShopConfigs": "Shops"})";
    // Ends with the brace that closes the step which say() begins.
    const std::string speeches = R"("Events": [{"$id": 11, "SpeakContent": "one"}, {"$id": 12, "SpeakContent": "two"}]})";
    auto say = [&](const std::string& mode) {
        Run(R"({"$type": "ShopSpeakOption", "EMode": ")" + mode + "\", " + speeches);
        return std::exchange(shop->Said, {});
    };
    Run(enter);
    ASSERT_TRUE(shop->ShopRecord);
    EXPECT_THAT(say("OnlyPlay"), ElementsAre("one"));
    // Entering again replaces ShopRecord, yet "one" still counts as said, so that memory outlasts
    // a visit.
    Run(enter);
    EXPECT_THAT(say("OnlyPlay"), ElementsAre("two")) << "on the next visit too";
    EXPECT_THAT(say("OnlyPlay"), IsEmpty());
    EXPECT_THAT(say("First"), ElementsAre("one"));
    // Answers count from zero, so 1 picks the second speech.
    Random::General().Answer({1});
    EXPECT_THAT(say("Random"), ElementsAre("two"));
    EXPECT_THAT(say("Continuity"), IsEmpty());

    // The exact comparison below needs a list without earlier entries; saving the same word twice
    // then leaves it there once.
    shop->ShopRecord->ShopRecord.clear();
    for (int i = 0; i < 2; ++i)
        Run(R"({"$type": "SaveShopRecord", "SaveRecord": "haggled"})");
    EXPECT_THAT(shop->ShopRecord->ShopRecord, ElementsAre("haggled"));
}

TEST_F(ThingsTest, AShopCountsWhatWasBought)
{
    auto shop = StandIn<Counter>();
    auto runs = [&](int bought, const char* how) {
        shop->ShopItemNum = bought;
        // Asks whether ShopNum, here 1, is less than, equal to or greater than what was bought; #x
        // leaves a word if it is.
        return !Run(Format(R"({"$type": "ShopingNumOption", "ShopNum": 1, "Type": "{0}", "options": [#x]})", how)).empty();
    };
    EXPECT_TRUE(runs(2, "Less")) << "one is less than two";
    EXPECT_FALSE(runs(1, "Less"));
    EXPECT_TRUE(runs(1, "Equal"));
    EXPECT_TRUE(runs(0, "Greater"));
}

} // namespace
