/*
 * Tests the character sheet: the bag, weapons in hand, buffs, traits and the camera that moves in
 * on the hero. The fixture creates the UI root before the panels and empties the hero's bag and
 * both hands, so each test knows exactly what he carries. Tests usually change the hero's data,
 * open or refresh the sheet, press its buttons and compare the result with the data. What is
 * chosen on the sheet is explained in the common info panel, so some checks read that one instead.
 */
#include "core/objects/ResManager.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/ui/Button.h"
#include "map/rooms/BattleArtRoom.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui_character/sheet/SheetElements.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"

using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class SheetTest : public Script
{
protected:
    SheetTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UICommonInfoPanel::CreateInstance());
        Finish(UICharacterInfoPanel::CreateInstance());
        Sheet = UICharacterInfoPanel::Instance();
        Hero->BagItems.clear();
        Hero->Weapons = {nullptr, nullptr};
    }
    static Ref<ItemData> Item(int32_t id) { return ResManager::Instance()->BattleItemFactory->GetData(id); }
    // Clicks the button of the object itself and lets three frames pass, so that the panels have
    // followed before anything is read. The object must carry a Button.
    void Press(const Ref<SceneObject>& object)
    {
        object->Get<Button>()->Click();
        Frames(3);
    }

    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    Ref<UICharacterInfoPanel> Sheet;
};

TEST_F(SheetTest, TheBagGrowsAndShrinksByRows)
{
    Sheet->Open(Hero);
    // Slots come in rows of five and never fall below 25 here. 26 things need a sixth row, giving
    // 30, and 31 a seventh, giving 35; 10 would fit in two rows but still get 25.
    for (auto [items, slots] : {std::pair(25, 25u), {26, 30u}, {31, 35u}, {10, 25u}}) {
        while (Hero->BagItems.size() < static_cast<size_t>(items))
            Finish(Hero->AddItem(Item(5001), ""));
        while (Hero->BagItems.size() > static_cast<size_t>(items))
            Finish(Hero->RemoveItem(Hero->BagItems.back()));
        EXPECT_EQ(Sheet->Items.size(), slots) << items;
        EXPECT_EQ(Sheet->Items[items - 1]->ItemData, Hero->BagItems[items - 1]);
    }
}

TEST_F(SheetTest, WhatTakesBothHandsShowsInBothAndIsChosenOnce)
{
    auto hook = Item(1001);
    // The hook is put into the first hand only, yet both weapon places must show it.
    Finish(hook->EquipWeapon(BattleHelper::HeroInfo(), 0));
    Sheet->Open(Hero);
    for (auto& weapon : Sheet->Weapons)
        EXPECT_EQ(weapon->ItemData, hook);
    // The second hand goes first: once the first has been pressed, the name stands in the info
    // panel and its absence could no longer be checked.
    Press(Sheet->Weapons[1]->Owner()->Find("Button_Click"));
    EXPECT_THAT(ReadText("UICommonInfoPanel"), Not(HasSubstr(hook->Name())));
    Press(Sheet->Weapons[0]->Owner()->Find("Button_Click"));
    EXPECT_THAT(ReadText("UICommonInfoPanel"), HasSubstr(hook->Name()));
}

// Chosen on one page of the bag, while the other one lies open.
TEST_F(SheetTest, WhatIsExplainedCanBeUsedAndWhatIsNotSeenIsNotThrownAway)
{
    for (int32_t id : {5004, 3002})
        Finish(Hero->AddItem(Item(id), ""));
    Sheet->Open(Hero);
    // The number is what must remain in the bag after each round, as each round uses up one of the
    // two things or puts it on.
    for (size_t left : {1, 0}) {
        Press(Find("Menu/Button_Item_Menu"));
        Press(Sheet->Items[0]->Owner()->Find("Button_Click"));
        Press(Find("Menu/Button_NovelItem_Menu"));
        Press(Find("DeleteButton/Button_DeleteItem")); // asks nothing that he would have to answer first
        // This button belongs to the thing chosen before the page was turned, so the choice must
        // outlast the turn.
        Press(UICommonInfoPanel::Instance()->InfoButtons[0]->Owner()->Find("Button_Click"));
        EXPECT_EQ(Hero->BagItems.size(), left);
    }
    EXPECT_EQ(Hero->Equips.back()->Id, 3002);
}

// Whoever is only read keeps his things, and can be left.
TEST_F(SheetTest, OthersAreOnlyRead)
{
    auto her = Tamsin();
    // A reference, not a copy, so the thing added below shows up in it.
    auto& bag = her->NpcData()->BagItems;
    bag.clear();
    Finish(her->NpcData()->AddItem(Item(2001), ""));
    Sheet->Open(her);
    Frames(3);
    EXPECT_THAT(ReadText("UICharacterInfoPanel"), HasSubstr(her->NpcData()->Name()));
    ASSERT_EQ(Sheet->Items[0]->ItemData, bag[0]);
    Press(Sheet->Items[0]->Owner()->Find("Button_Click"));
    // Her things are explained, but nothing can be done with them.
    EXPECT_THAT(UICommonInfoPanel::Instance()->InfoButtons, IsEmpty());
    EXPECT_FALSE(Find("Button_DeleteItem")->IsActiveInTree());
    // The hero's changes are not hers.
    Sheet->FreshRoleMessage(Hero);
    Sheet->FreshData();
    EXPECT_THAT(ReadText("UICharacterInfoPanel"), HasSubstr(her->NpcData()->Name()));
    Tap("Trans_Character/Anim_Content/Content/Button_Close");
    EXPECT_FALSE(Sheet->IsOpen);
}

TEST_F(SheetTest, TellsWhatHeIsInForAndWhatMadeHimSo)
{
    // Without traits or buffs the sheet has to hide both parts, even when the button for traits is
    // pressed.
    Finish(Hero->ClearSpeciality());
    Sheet->Open(Hero);
    Frames(3);
    EXPECT_FALSE(Find("Content/Trans_BuffInfo")->IsActive());
    Press(Find("Button_SpecialityInfo"));
    EXPECT_FALSE(Find("Trans_SpecialityInfoPage")->IsActive()) << "there is nothing to read yet";

    Finish(BuffHelper::AddBuff(BattleHelper::HeroInfo(), BattleHelper::HeroInfo(), 105, ""));
    // The first row of the sheet serves as the trait, so the test does not hang on a certain id.
    const int32_t trait = SheetManager::Instance()->MainSheet->RoleSpecialitySheet.begin()->Raw()->Id;
    Finish(Hero->AddSpeciality({trait}, {}, true));
    // The sheet is already open and was filled before these changes, so it is refreshed before its
    // icons are counted.
    Sheet->FreshData();
    EXPECT_EQ(Sheet->BuffIconElements.size(), 1u);
    Press(Find("Button_ShowBuffInfo"));
    Press(Find("Button_SpecialityInfo"));
    ASSERT_EQ(Sheet->SpecialityButtons.size(), 1u);
    Press(Sheet->SpecialityButtons[0]->Owner()->Find("Button_SelectSpeciality"));
    EXPECT_THAT(ReadText("UICommonInfoPanel"),
                HasSubstr(Localized(SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Find(trait)->Name)));
}

TEST_F(SheetTest, TheCameraComesCloseAndGoesBack)
{
    auto camera = BattleHelper::Record()->CurrentActiveRoom()->RoomArt->VirtualCam.Lock();
    ASSERT_TRUE(camera);
    Sheet->ResetCameraProcess(); // there was no pull
    // Noted before the pull, as the last three checks demand exactly these values back.
    const float size = camera->OrthographicSize, x = camera->ScreenX, damping = camera->DampingX;
    Sheet->PullCameraProcess();
    Seconds(0.5f);
    EXPECT_EQ(camera->OrthographicSize, 1.8f);
    EXPECT_NEAR(camera->ScreenX, 0.44f, 0.01f);
    EXPECT_EQ(camera->DampingX, 0);
    Sheet->ResetCameraProcess();
    Frames(2);
    // Two frames into the way back the damping is still off; it returns only once the camera has
    // arrived, so that it does not slow the movement.
    EXPECT_EQ(camera->DampingX, 0);
    Seconds(0.5f);
    EXPECT_EQ(camera->OrthographicSize, size);
    EXPECT_EQ(camera->ScreenX, x);
    EXPECT_EQ(camera->DampingX, damping);
}
