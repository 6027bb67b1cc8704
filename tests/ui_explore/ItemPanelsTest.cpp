/*
 * Tests the panels through which things change hands (chests, thefts, rewards and the reward
 * wheel), the sheet that explains a thing, and the choice of a hand for a weapon. An opening is
 * mostly started as a task, its slots are clicked, and the task is then finished, which succeeds
 * only if the panel lets go at the right moment. The hero begins with an empty bag and no gold, so
 * both show just what he was given. Slots are mostly clicked twice in a row, since nothing may be
 * handed out double.
 */
#include "core/objects/ResManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/items/ItemStorageData.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"
#include "ui/UIRoot.h"
#include "ui_explore/items/RewardElements.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/items/UIRewardPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class ItemPanelsTest : public Script
{
protected:
    ItemPanelsTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIItemStoragePanel::CreateInstance());
        Finish(UIRewardPanel::CreateInstance());
        Finish(UICommonInfoPanel::CreateInstance());
        StandIn<Told>();
        Hero->BagItems.clear();
        Hero->SetGold(0);
    }
    static Ref<ItemData> Item(int32_t id) { return ResManager::Instance()->BattleItemFactory->GetData(id); }
    std::vector<int32_t> Bag() const
    {
        std::vector<int32_t> ids;
        for (auto& item : Hero->BagItems)
            ids.push_back(item->Id);
        return ids;
    }
    // What the slots on the screen hold: ids, and 0 for an empty place.
    std::vector<int32_t> Grid()
    {
        std::vector<int32_t> ids;
        // Hidden children and those that are no item slots are passed over. Slot() counts each
        // child instead, so the two indices agree only while nothing skipped stands in front.
        for (auto& child : Find("UIItemStoragePanel/Anim_Content/Rect_Content/Grid")->Children())
            if (child->IsActive())
                if (auto slot = child->Get<UIItemElement>())
                    ids.push_back(slot->ItemData ? slot->ItemData->Id : slot->GoldData ? slot->GoldData->Id : 0);
        return ids;
    }
    // Twice, as hasty fingers do, before anything else happens.
    void TapTwice(const Ref<SceneObject>& slot)
    {
        // The button is looked up once, so the second click reaches the same one even if the first
        // has already emptied its slot.
        auto button = slot->Find("Button_Click")->Get<Button>();
        button->Click();
        button->Click();
        Frames(2);
    }
    Ref<SceneObject> Slot(size_t index)
    {
        return Ref<SceneObject>(Find("UIItemStoragePanel/Anim_Content/Rect_Content/Grid")->Children()[index]);
    }

    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
};

// Each opening reads this text anew, so what has been taken must be remembered outside the option
// itself.
const char* const Chest = R"({"$type": "StorageOption", "$id": 5, "Data": {"Items": [2001, 4001, 4001],
                              "Golds": [{"Id": 30000, "Num": 12}], "GetCallback": [#closed]}})";

TEST_F(ItemPanelsTest, AChestGivesEverythingOnce)
{
    auto looting = Read<BaseOption>(Chest)->Enter(Node("well"), true);
    Frames(2);
    EXPECT_THAT(Grid(), ElementsAre(2001, 4001, 4001, 30000));
    TapTwice(Slot(1));
    TapTwice(Slot(3));
    EXPECT_THAT(Bag(), ElementsAre(4001));
    EXPECT_EQ(Hero->Gold, 12);
    // Taken things leave a gap while the chest is open, so the other slots don't move under the
    // finger.
    EXPECT_THAT(Grid(), ElementsAre(2001, 0, 4001, 0));
    Tap("Rect_Content/Button_Away");
    Finish(std::move(looting));
    EXPECT_THAT(Words(), ElementsAre("closed"));

    looting = Read<BaseOption>(Chest)->Enter(Node("well"), true);
    Frames(2);
    // On the next opening the two things that are left have moved to the front, and the empty
    // places follow.
    EXPECT_THAT(Grid(), ElementsAre(2001, 4001, 0, 0));
    Tap("Rect_Content/Button_Get");
    Finish(std::move(looting));
    EXPECT_THAT(Bag(), testing::UnorderedElementsAre(4001, 4001, 2001));
    // Taking everything must not pay the gold again: 12, not 24.
    EXPECT_EQ(Hero->Gold, 12);
    EXPECT_THAT(Words(), ElementsAre("closed"));
}

TEST_F(ItemPanelsTest, WhatIsEmptyOffersNothing)
{
    auto all = [this] { return Find("Rect_Content/Button_Get")->IsActive(); };
    // The same chest twice. The first round takes its one thing, so the second finds it empty and
    // the button for taking everything must be hidden from the start.
    for (bool isFull : {true, false}) {
        auto looting = Read<BaseOption>(R"({"$type": "StorageOption", "$id": 5, "Data": {"Items": [2001]}})")
                           ->Enter(Node("well"), true);
        Seconds(0.5f);
        EXPECT_EQ(all(), isFull);
        TapTwice(Slot(0));
        EXPECT_FALSE(all());
        Tap("Rect_Content/Button_Away");
        Finish(std::move(looting));
    }
}

TEST_F(ItemPanelsTest, ALargeChestShowsSixThingsAtATime)
{
    auto looting = Read<BaseOption>(R"({"$type": "StorageOption", "$id": 5, "Data": {
        "Items": [2001, 2002, 2003, 2004, 2005, 2006, 2007, 4001]}})")
                       ->Enter(Node("well"), true);
    Frames(2);
    EXPECT_THAT(Grid(), ElementsAre(2001, 2002, 2003, 2004, 2005, 2006));
    Slot(0)->Find("Button_Click")->Get<Button>()->Click();
    Frames(2);
    // With 2001 gone, 2007 comes onto the screen. Its position is left open, hence the unordered
    // comparison.
    EXPECT_THAT(Grid(), testing::UnorderedElementsAre(2002, 2003, 2004, 2005, 2006, 2007));
    Tap("Rect_Content/Button_Get");
    Finish(std::move(looting));
    // One was taken by hand and seven by the button, among them 4001, which was not on the screen
    // when the button was tapped.
    EXPECT_EQ(Bag().size(), 8u);
}

// A chest that takes another one's place ends that one, with its own steps.
TEST_F(ItemPanelsTest, EachOpeningEndsForItself)
{
    auto panel = UIItemStoragePanel::Instance();
    auto first = Read<BaseOption>(Chest)->Enter(Node("well"), true);
    // Opens while the chest is still waiting. The chest's task must end with its own "closed", and
    // must not end the pick along with it.
    auto pick = panel->ItemOpen(Node("well"), {Item(2001), Item(4001)});
    Finish(std::move(first));
    EXPECT_THAT(Words(), ElementsAre("closed"));
    EXPECT_FALSE(pick.IsDone());
    TapTwice(Slot(1));
    Finish(std::move(pick));
    // A pick leaves its result here and puts nothing into the bag. Leaving without a choice must
    // clear it, or the earlier 4001 would pass for the new answer.
    EXPECT_EQ(panel->SelectItemData->Id, 4001);
    EXPECT_THAT(Bag(), IsEmpty()) << "he only chose it";
    pick = panel->ItemOpen(Node("well"), {Item(2001)});
    Tap("Rect_Content/Button_Away");
    Finish(std::move(pick));
    EXPECT_FALSE(panel->SelectItemData);
}

TEST_F(ItemPanelsTest, AThiefTakesOneThing)
{
    auto her = Tamsin()->NpcData();
    her->BagItems.clear();
    // Two of the same id, so a second theft by the double click would show as another 4001 in the
    // bag and one thing left with her.
    for (int32_t id : {4001, 4001, 5001})
        Finish(her->AddItem(id, ""));
    auto stealing = UIItemStoragePanel::Instance()->Open(Tamsin(), her->BagItems);
    Frames(2);
    TapTwice(Slot(0));
    // Finishes without a tap on the button for leaving, because the first thing taken ends the
    // theft.
    Finish(std::move(stealing));
    EXPECT_THAT(Bag(), ElementsAre(4001));
    EXPECT_EQ(her->BagItems.size(), 2u);
}

TEST_F(ItemPanelsTest, RewardsFillWhatIsHalfEmpty)
{
    Finish(Hero->AddItem(2001, ""));
    // One charge is left, so the 2001 from the reward goes into this one: the count rises to 2 and
    // no second 2001 enters the bag.
    Hero->BagItems[0]->SetChargeCount(1);
    auto panel = UIRewardPanel::Instance();
    auto reward = panel->ShowReward(std::vector{Item(2001), Item(4002), Item(4002)});
    Frames(2);
    auto rows = Find("UIRewardPanel/Anim_Content/Trans_GetPanel/Scroll View/Viewport/Content");
    // A copy, so that the second row is still found at index 1 after the first has been taken.
    std::vector<Ref<SceneObject>> all(rows->Children().begin(), rows->Children().end());
    TapTwice(all[0]);
    TapTwice(all[1]);
    EXPECT_FALSE(reward.IsDone());
    EXPECT_THAT(Bag(), ElementsAre(2001, 4002));
    EXPECT_EQ(Hero->BagItems[0]->ChargeCount(), 2);
    Tap("Trans_GetPanel/Button_Away");
    Finish(std::move(reward));
    EXPECT_EQ(panel->RewardItems.size(), 2u);
    // An empty reward is done at once, and must not bring back the 4002 he left behind.
    EXPECT_TRUE(panel->ShowReward(std::vector<Ref<ItemData>>()).IsDone()) << "what was left is gone";
}

TEST_F(ItemPanelsTest, TheWheelGivesTheGroupAtThePointer)
{
    auto panel = UIRewardPanel::Instance();
    std::vector<RandomRewardViewData> groups(6);
    for (int32_t i = 0; i < 6; ++i)
        groups[i].Items = {Make<ItemData>(2001 + i)};
    // Six groups share a full turn of 360, so each takes 60 and 120 points at index 2. That group
    // holds 2001 + 2 = 2003.
    BattleHelper::Record()->Random.Answer({120}); // two places on
    auto reward = panel->ShowReward(groups);
    // The list appears when the wheel has stopped, and there is nothing to take before that.
    Until([] { return bool(UIRewardPanel::Instance()->Owner()->Find("Anim_Content/Trans_GetPanel")->IsActive()); });
    Frames(2);
    auto rows = Find("UIRewardPanel/Anim_Content/Trans_GetPanel/Scroll View/Viewport/Content");
    TapTwice(Ref<SceneObject>(rows->Children()[0]));
    Finish(std::move(reward));
    EXPECT_THAT(Bag(), ElementsAre(2003));
}

TEST_F(ItemPanelsTest, HandsTakeTurns)
{
    RoleData role;
    role.Weapons = {nullptr, nullptr};
    // Lives outside the lambda because it carries the turn from one call to the next. Empty hands
    // are filled first, 0 and then 1; with both full the turns go on with 0 and 1.
    int32_t cursor = 0;
    auto next = [&](int32_t id) {
        auto weapon = Item(id);
        const int32_t hand = UIItemElement::ChooseHand(role, *weapon, cursor);
        role.Weapons[hand] = weapon;
        return hand;
    };
    EXPECT_EQ(next(1003), 0);
    EXPECT_EQ(next(1003), 1);
    EXPECT_EQ(next(1003), 0);
    EXPECT_EQ(next(1003), 1);
    role.Weapons = {Item(1001), nullptr}; // for both hands
    EXPECT_EQ(next(1003), 0);
    // Hand 1 is empty here, but a weapon for both hands belongs in hand 0 and replaces what is
    // there.
    EXPECT_EQ(next(1001), 0) << "never into the second hand";
    // With one hand hurt the other gets the weapon, whether hand 0 is empty or already holds
    // something. The cursor isn't reset between these rounds, so its position must not matter.
    for (auto [hurt, healthy] : {std::pair(ERoleBody::MasterHand, 1), std::pair(ERoleBody::OffHand, 0)}) {
        role.BodyDisables = {hurt};
        for (auto& other : {Ref<ItemData>(), Item(1003)}) {
            role.Weapons = {other, nullptr};
            EXPECT_EQ(next(1003), healthy);
        }
    }
}

TEST_F(ItemPanelsTest, AThingIsExplainedAndTheNewestQuestionCounts)
{
    auto panel = UICommonInfoPanel::Instance();
    panel->Open(true);
    Seconds(0.3f);
    EXPECT_THAT(ReadText("UICommonInfoPanel"), HasSubstr(Localized("ui_commoninfo_empty")));
    // Both are asked before a frame passes. The first answer must not appear over the second, in
    // whatever order they become ready.
    auto first = panel->ShowItemInfo(Item(1003)), second = panel->ShowItemInfo(Item(2001));
    Frames(2);
    const auto text = ReadText("UICommonInfoPanel");
    EXPECT_THAT(text, HasSubstr(Localized("item_name_2001")));
    EXPECT_THAT(text, HasSubstr(Localized("item_des_2001")));
    EXPECT_THAT(text, testing::Not(HasSubstr(Localized("item_name_1003"))));

    auto book = Item(4001);
    // The hint about deciphering depends on the tries that are left: shown with 1, gone with 0.
    for (int tries : {1, 0}) {
        book->SetChargeCount(tries);
        Forget(panel->ShowItemInfo(book));
        Frames(2);
        EXPECT_EQ(ReadText("UICommonInfoPanel").find(Localized("can_decrypt_name")) != std::string::npos, tries > 0);
    }
    auto lens = Item(3003);
    lens->AddTag(EItemTag::CanImprove);
    // The hint needs this attribute as well as the tag. It is removed at the end of the first
    // round, so the second has the tag alone.
    lens->AddAttr(EItemAttr::Unimproved);
    for (bool isOpen : {true, false}) {
        Forget(panel->ShowItemInfo(lens));
        Frames(2);
        EXPECT_EQ(ReadText("UICommonInfoPanel").find(Localized("can_improve_des")) != std::string::npos, isOpen);
        lens->RemoveAttr(EItemAttr::Unimproved);
    }

    std::vector<int32_t> pressed;
    UICommonInfoPanel::ButtonElement use{.Index = 4,
                                         .ButtonLocKey = "ui_storage_getall",
                                         .OnClickCallBack = [&](int32_t index, auto) { pressed.push_back(index); }};
    auto off = use;
    off.Interactive = false;
    panel->UpdateButtons({use, off}, std::nullopt);
    Frames(2);
    for (auto& button : panel->InfoButtons) {
        // The name is lent to one button at a time, so that the path for the tap can't find
        // another one.
        button->Owner()->SetName("tapped");
        if (button == panel->InfoButtons[0])
            Tap("tapped/Button_Click");
        button->Owner()->SetName("button");
    }
    // The callback receives the Index given to the button, 4, and not its position in the row, 0.
    EXPECT_THAT(pressed, ElementsAre(4));
    EXPECT_THROW(panel->SetButtonSelectState(7, true), std::out_of_range);
}

// However quickly he looks from one to the other.
TEST_F(ItemPanelsTest, EachThingIsReadFromItsBeginning)
{
    auto panel = UICommonInfoPanel::Instance();
    auto sheet = Get<CanvasGroup>("UICommonInfoPanel/Anim_Content/Content");
    panel->Open(Item(1008));
    Seconds(0.1f); // it still comes
    // Interrupts the sheet while it is still fading in. The new opening must bring it to full
    // visibility and not leave it halfway.
    panel->Open(Item(1009));
    Seconds(0.5f);
    EXPECT_EQ(sheet->Alpha, 1);
    panel->UpdateButton({.ButtonLocKey = "ui_storage_getall", .OnClickCallBack = {}});
    Frames(2);
    auto view = Get<ScrollView>("WithButtonInfoScrollRect");
    // Scrolls to the bottom, where Y is 0. The next thing has to put it back to 1, the top.
    view->SetNormalizedPosition({});
    Forget(panel->ShowItemInfo(Item(1008)));
    Frames(3);
    EXPECT_EQ(view->NormalizedPosition().Y, 1);

    panel->Close();
    panel->Open(true);
    Seconds(0.1f);
    panel->Close();
    panel->Open(false);
    // No frame has passed since Open(false), so the sheet must be fully visible at once, whatever
    // the broken-off opening left behind.
    EXPECT_EQ(sheet->Alpha, 1);
}

TEST_F(ItemPanelsTest, AChestInAShopCanBeShut)
{
    Finish(UIMapShopPanel::CreateInstance());
    // Sets the flag without really opening the shop, which is enough for the chest to take it into
    // account. The tap below must still reach the button, or the looting would not finish.
    UIMapShopPanel::Instance()->IsOpen = true;
    auto looting = Read<BaseOption>(Chest)->Enter(Node("well"), true);
    Frames(2);
    auto cross = Find("Rect_Content/Button_Away")->Rect();
    EXPECT_LE(cross->ToWorld({0, cross->LocalRect().Top()}).Y, Canvas::ScreenSize().Y / 2);
    Tap("Rect_Content/Button_Away");
    Finish(std::move(looting));
}

} // namespace
