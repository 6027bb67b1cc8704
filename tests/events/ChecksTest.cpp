/*
 * Tests the conditions that scripts ask before they act. Each test first puts the hero, the
 * people, the room and the records into a known state, then reads checks from their JSON text and
 * compares what Holds says for a given unit. Most cases come in tables of a check and its expected
 * answer, and a failure prints the check's text. Many cases ask about somebody or something that
 * doesn't exist, because there the opposite type of a check isn't always its negation.
 */
#include "core/sheets/ItemSheets.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "tests/events/Script.h"
#include "ui_explore/shop/UIMapShopPanel.h"

namespace {

// What somebody chose in the shop.
class Counter final : public UIMapShopPanel
{
public:
    // The one answer ShopItemCheck needs from the shop: with 2002 chosen, the check for 2002
    // holds, and the one that names no item doesn't.
    int32_t SelectedItemId() override { return 2002; }
};

class ChecksTest : public Script
{
protected:
    // Each check, and whether it holds for the unit.
    void Expect(const std::vector<std::pair<std::string, bool>>& cases, const Ref<MapUnitElement>& element = nullptr)
    {
        // The tables leave out the braces and the type's key, so a case starts with the quoted
        // type name and goes on with its fields: "IsHeroCheck" becomes {"$type": "IsHeroCheck"}.
        for (auto& [check, holds] : cases)
            EXPECT_EQ(Holds("{\"$type\": " + check + "}", element), holds) << check;
    }
};

TEST_F(ChecksTest, Belongings)
{
    auto hero = BattleHelper::HeroData();
    // The bag is emptied so that 2001 is the one item in it and BagItems[0] below is sure to be
    // that item. Adding is a task and has to be finished first.
    hero->BagItems.clear();
    Finish(hero->AddItem(2001, ""));
    hero->Gold = 5;
    const std::string tag = hero->BagItems[0]->Config->Sheet->Tag.at(0);
    // One 2001 satisfies a list that names it twice, so the list doesn't count. A fitting tag is
    // enough even where the Id is not in the bag. For a role nobody has, a missing item counts as
    // missing, but "Less" money doesn't hold. The gold is compared with fractions: 5 is not enough
    // for 5.5.
    Expect({
        {R"("ItemCheck", "Id": 2001)", true},
        {R"("ItemCheck", "Id": 2001, "Type": "NoExit")", false},
        {R"("ItemCheck", "Id": 2002)", false},
        {R"("ItemCheck", "NeedItems": [2001, 2001])", true},
        {R"("ItemCheck", "NeedItems": [2001, 2002])", false},
        {R"("ItemCheck", "NeedItems": [2001, 2002], "Type": "NoExit")", true},
        {R"("ItemCheck", "OneOfItems": [2001, 2002])", true},
        {R"("ItemCheck", "Id": 2002, "Tag": ")" + tag + "\"", true},
        {R"("ItemCheck", "Type": "NoExit", "Tag": ")" + tag + "\"", false},
        {R"("ItemCheck", "RoleKey": "nobody", "Id": 2001)", false},
        {R"("ItemCheck", "RoleKey": "nobody", "Id": 2001, "Type": "NoExit")", true},
        {R"("MoneyCheck", "TatgetGold": 5)", true},
        {R"("MoneyCheck", "TatgetGold": 5.5)", false},
        {R"("MoneyCheck", "TatgetGold": 5.5, "Type": "Less")", true},
        {R"("MoneyCheck", "RoleKey": "nobody", "Type": "Less", "TatgetGold": 5)", false},
    });
}

TEST_F(ChecksTest, PeopleAndPlaces)
{
    // These three settings are what the cases below read: the performance "sits", the state Wait,
    // and the yard as the current room.
    auto tamsin = Tamsin();
    tamsin->PerformanceStateName = "sits";
    tamsin->CurrentState = EAlertState::Wait;
    BattleHelper::Record()->SetCurrentActiveRoom(Room("yard"));
    // Asked of a well, which is no person. Checks that name somebody by key still work, while
    // those that mean the unit itself fail, NpcCombatTagCheck even in both of its types. Where a
    // skill is named beside the attribute POW, the 55 of POW no longer counts. GameObjectCheck
    // with a NodeKey holds although its NpcKey finds nobody.
    Expect(
        {
            {R"("HeroAttrCheck", "Type": "Equal")", true},
            {R"("HeroAttrCheck", "EheroType": "POW", "Type": "Equal", "TargetValue": 55)", true},
            {R"("HeroAttrCheck", "EheroType": "POW", "EskillType": "Astronomy", "Type": "Equal", "TargetValue": 55)",
             false},
            {R"("NpcAttrCheck", "Type": "Equal")", false},
            {R"("NpcAttrCheck", "Type": "Equal", "IsIdFind": true, "TarNpcKey": "tamsin")", true},
            {R"("IsHeroCheck")", false},
            {R"("HeroCamouflageCheck")", false},
            {R"("RoomCheck", "RoomKey": "yard")", true},
            {R"("RoomCheck", "RoomKey": "yard", "NpcKey": "nobody", "Type": "NoExit")", false},
            {R"("RoomCheck", "IsMuti": true, "RoomKeys": ["parlour"], "Type": "NoExit")", true},
            {R"("RoomIndexCheck", "Index": 0)", true},
            {R"("RoomIndexCheck", "Index": 1, "Type": "NoSame")", true},
            {R"("GameObjectCheck", "NpcKey": "nobody", "NodeKey": "well")", true},
            {R"("GameObjectCheck", "NpcKey": "nobody")", false},
            {R"("GameObjectCheck", "NpcKey": "nobody", "Type": "UnActive")", true},
            {R"("PerformanceStatusCheck", "State": "NoExit")", false},
            {R"("PerformanceStatusCheck", "NpcKey": "tamsin", "EventKey": "sits")", true},
            {R"("RoleAbnormalCheck", "Type": "NoExit")", true},
            {R"("RoleStateCheck", "RoleKey": "nobody", "Type": "NoExit")", true},
            {R"("RoleStateCheck", "RoleKey": "nobody")", false},
            {R"("NpcStateCheck")", false},
            {R"("NpcDeathCheck")", false},
            {R"("NpcCombatTagCheck")", false},
            {R"("NpcCombatTagCheck", "Type": "NoExit")", false},
        },
        Node("well"));
    // Asked of a living person, several of the checks that failed for the well now hold without
    // any key. NpcAttrCheck holds even when its key finds nobody.
    Expect(
        {
            {R"("NpcAttrCheck", "Type": "Equal", "IsIdFind": true, "TarNpcKey": "nobody")", true},
            {R"("RoleStateCheck")", true},
            {R"("RoleAbnormalCheck")", true},
            {R"("NpcDeathCheck")", true},
            {R"("NpcStateCheck", "Type": "Wait")", true},
        },
        tamsin);
    EXPECT_TRUE(Holds(R"({"$type": "IsHeroCheck"})", BattleHelper::MapHero()));
}

TEST_F(ChecksTest, AnEnemyBehindADeadOneIsNotSeen)
{
    auto enemy = Tamsin();
    enemy->NpcType = ENpcType::Enemey;
    enemy->CurrentState = EAlertState::Alert;
    const std::string alert = R"({"$type": "AlertStateCheck"})";
    // The two calls differ only in the unit, so where it stands decides whether the alert enemy
    // counts.
    EXPECT_TRUE(Holds(alert, Node("well")));
    EXPECT_FALSE(Holds(alert, Node("parlour door")));
    // Her alert state is not touched here; her death alone has to end the alert, and "NoExit" then
    // holds in its place.
    enemy->Role->Data->SetLifeState(ELifeState::Death);
    EXPECT_FALSE(Holds(alert, Node("well")));
    EXPECT_TRUE(Holds(R"({"$type": "AlertStateCheck", "Type": "NoExit"})", Node("well")));
}

TEST_F(ChecksTest, WhatHasHappened)
{
    BattleHelper::Record()->GameTime = 10;
    // A world record belongs to no unit, hence the nullptr. Its Value 4 serves twice: as a result
    // to compare, and as a moment in time to count from.
    RecordHelper::SaveRecord("fed", ERecordType::World, nullptr)->Value = 4;
    Tamsin()->CurrentRecordData->RecordSigns = {"warned"};
    StandIn<Counter>();
    // With IsLoadRecord the time is counted from the record: 10 - 4 = 6. Without a record there is
    // nothing to count from, and the check fails even as "Less". RecordCheck treats a missing
    // record differently: it is never the same as a result, so "ResultNoSame" holds. The record
    // "fed" is stored for the world, so asking for it as an element's finds none.
    Expect(
        {
            {R"("TimeCheck", "Time": 10)", true},
            {R"("TimeCheck", "Time": 10, "Type": "Greater")", false},
            {R"("TimeCheck", "Time": 6, "IsLoadRecord": true, "WorldKey": "fed")", true},
            {R"("TimeCheck", "Time": 60, "IsLoadRecord": true, "WorldKey": "never", "Type": "Less")", false},
            {R"("RecordCheck", "WorldKey": "fed")", true},
            {R"("RecordCheck", "WorldKey": "fed", "State": "ResultSame", "Value": 4)", true},
            {R"("RecordCheck", "WorldKey": "fed", "State": "ResultNoSame", "Value": 4)", false},
            {R"("RecordCheck", "WorldKey": "never", "State": "ResultNoSame")", true},
            {R"("RecordCheck", "WorldKey": "never", "State": "ResultSame")", false},
            {R"("RecordCheck", "WorldKey": "fed", "ElementKey": "never", "Type": "Element", "State": "NoExit")", true},
            {R"("NpcRecordCheck", "Name": "tamsin", "EventName": "warned")", true},
            {R"("NpcRecordCheck", "Name": "nobody", "EventName": "warned", "State": "NoExit")", true},
            {R"("ClueCheck", "ClueKey": "bell", "Type": "NoExit")", true},
            {R"("ShopItemCheck", "ItemId": 2002)", true},
            {R"("ShopItemCheck")", false},
            {R"("ShopRecordCheck", "RecordKey": "haggled", "Type": "NoExit")", true},
            {R"("MapRecordCheck", "RecordKey": "seen")", false},
        },
        Node("well"));
}

} // namespace
