/*
 * Works the character sheet, the shop and the map through their buttons, then checks the bag, the
 * gold and the room he stands in. On the sheet the helpers form a chain: OpenSheet shows it,
 * Choose taps a thing, Offered finds one of the info buttons by its words, and Hastily clicks it
 * twice. A button belongs to the thing chosen last, so the tests choose again before the next
 * deed. The shop's goods end in the same info buttons.
 */
#include "core/worlds/Launcher.h"
#include "engine/ui/Button.h"
#include "model/items/ItemData.h"
#include "model/items/ShopData.h"
#include "tests/journeys/Shore.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"
#include "ui_explore/shop/UIMapShopItemElement.h"
#include "ui_explore/shop/UIMapShopPanel.h"

using testing::HasSubstr;

// What somebody wears, carries, buys and spoils on the shore, by taps alone. Hasty fingers tap everything twice before
// anything happens, and nothing is doubled or lost.
class PocketsTest : public Shore
{
protected:
    enum EThing { Tea = 2001, Splint = 2007, Lantern = 3001, Register = 4001, Cord = 5003, Bread = 5004, Oar = 5006 };

    Ref<HeroRoleData> Data() { return BattleHelper::HeroData(); }
    // In his pockets, on his body and in his hands.
    int Count(int32_t id)
    {
        // Counts things and not their charges, so tea with several cups left is one.
        const auto all = BattleHelper::HeroInfo()->AllItem();
        return static_cast<int>(std::ranges::count_if(all, [id](auto& item) { return item->Id == id; }));
    }
    void OpenSheet()
    {
        Tap("Anim_ButtonMenu/BG/Button_OpenMenu");
        Seconds(0.5f);
        // A failed ASSERT leaves only this helper, and the test that called it goes on.
        ASSERT_TRUE(UICharacterInfoPanel::Instance()->IsOpen);
    }
    void Choose(int32_t id)
    {
        auto sheet = UICharacterInfoPanel::Instance();
        // The bag is searched before what he wears and holds, and only the first match is tapped.
        // With two cords in the bag the first one is taken.
        for (auto* slots : {&sheet->Items, &sheet->Equips, &sheet->Weapons})
            for (auto& slot : *slots)
                if (slot->ItemData && slot->ItemData->Id == id) {
                    TapThis(slot->Owner(), "/Button_Click");
                    return Seconds(0.2f);
                }
        ADD_FAILURE() << "there is no " << id;
    }
    // Gives null when no button bears the words, which the tests also use to show that something
    // is not offered.
    Ref<Button> Offered(const std::string& words)
    {
        for (auto& button : UICommonInfoPanel::Instance()->InfoButtons)
            if (Says(*button->Owner(), words))
                return button->Owner()->Find("Button_Click")->Get<Button>();
        return nullptr;
    }
    void Hastily(const Ref<Button>& button)
    {
        // Returns before the clicks if there is no such button. Whether it can be used is asked
        // only once, so the second click comes with no frame and no question in between.
        ASSERT_TRUE(button && button->CanBeUsed());
        button->Click();
        button->Click();
        Seconds(0.5f);
    }
    // The button is looked up once, so both clicks reach the same one even if the first changes
    // what is offered.
    void Hastily(const std::string& words) { Hastily(Offered(words)); }
};

TEST_F(PocketsTest, WearsDrinksMendsAndThrowsAway)
{
    Arrive("jetty");
    OpenSheet();
    Choose(Lantern);
    Hastily("Put away");
    EXPECT_EQ(Data()->Equips.size(), 0u);
    // Still exactly one: a second click that counted might have doubled the lantern or lost it.
    EXPECT_EQ(Count(Lantern), 1);
    Choose(Lantern);
    Hastily("Equip");
    EXPECT_EQ(Data()->Equips.size(), 1u);
    EXPECT_EQ(Count(Lantern), 1);

    auto tea = Data()->FindInBag(Tea);
    const int cups = tea->ChargeCount();
    Choose(Tea);
    Hastily("Drink");
    Read();
    // One cup for two clicks: from 3 cups 2 are left, not 1.
    EXPECT_EQ(tea->ChargeCount(), cups - 1);

    Choose(Lantern);
    // He has it on, and it must be in the bag for FindInBag to reach it, both for the breaking and
    // for the check after the repair.
    Hastily("Put away");
    Data()->FindInBag(Lantern)->Break();
    Able(EExploreSkill::SleightOfHand, true);
    Choose(Lantern);
    EXPECT_FALSE(Offered("Equip"));
    Hastily("Repair");
    Read();
    ASSERT_EQ(Count(Lantern), 1);
    EXPECT_FALSE(Data()->FindInBag(Lantern)->IsBroken());

    const size_t things = Data()->BagItems.size();
    Choose(Tea);
    Tap("DeleteButton/Button_DeleteItem");
    Seconds(0.5f);
    Tap("Button_Y");
    Seconds(0.5f);
    // The tea goes as one thing, whatever cups are left in it, and only after the second button
    // has confirmed it.
    EXPECT_EQ(Data()->BagItems.size(), things - 1);
    EXPECT_EQ(Count(Tea), 0);
    Tap("Anim_ButtonMenu/BG/Button_CloseMenu");
    Seconds(0.5f);
    EXPECT_TRUE(Hero()->IsEnableControl());
}

TEST_F(PocketsTest, PutsTwoThingsTogether)
{
    Arrive("jetty");
    // Enough for two attempts. The first uses a cord and an oar and leaves one of each, so 2. The
    // second fails, spoils one of these and leaves 1, while the splint from the first stays the
    // only one.
    for (int32_t id : {Cord, Oar, Cord, Oar, Bread})
        Finish(Data()->AddItem(id, ""));
    for (bool isAble : {true, false}) {
        Able(EExploreSkill::SleightOfHand, isAble);
        OpenSheet();
        Choose(Cord);
        Hastily("Make");
        Choose(Bread); // doesn't go with it
        Choose(Oar);
        const std::string craft = "UICharacterInfoPanel/Trans_Character/Anim_Content/Content/Trans_Craft/";
        TapThis(Ref<SceneObject>(Find(craft + "Trans_CraftResults")->Children()[0]), "/Button_Click");
        Seconds(0.3f);
        // Clicked twice as well: if both clicks counted, the first turn would use up all four
        // pieces and leave two splints.
        Hastily(Get<Button>(craft + "Buttons/Trans_ConfirmCraft/Button_ConfirmCraft"));
        Read();
        Tap("Anim_ButtonMenu/BG/Button_CloseMenu");
        Seconds(0.5f);
        EXPECT_EQ(Count(Splint), 1);
        EXPECT_EQ(Count(Cord) + Count(Oar), isAble ? 2 : 1) << "one of the two is spoilt if it fails";
    }
}

// One of the ends is read out of it.
TEST_F(PocketsTest, KeepsTheRegisterWhateverComesOfDecipheringIt)
{
    Arrive("jetty");
    Finish(Data()->AddItem(Register, ""));
    Able(EExploreSkill::Erudite, false);
    OpenSheet();
    Tap("Button_NovelItem_Menu");
    Choose(Register);
    Hastily("Decipher");
    WaitFor("UIDicePanel/Anim_Content/Trans_ButtonContent");
    Tap("Trans_ButtonContent/Button_Continue");
    WaitFor("UIMsgHintPanel/Anim_Content");
    EXPECT_THAT(ReadText("UIMsgHintPanel"), HasSubstr("the last try"));
    // Lets the hint pass before the sheet is tapped again.
    Seconds(1.5f);
    Choose(Register);
    EXPECT_FALSE(Offered("Decipher"));
    // Empty slots have no ItemData and are passed over before their charge text is looked for.
    for (auto& slot : UICharacterInfoPanel::Instance()->Items)
        EXPECT_FALSE(slot->ItemData && slot->Owner()->Find("Button_Click/Text_Charge")->IsActive()) << "not used up";
}

TEST_F(PocketsTest, BuysAndLeaves)
{
    Arrive("shop");
    WalkTo(0.9f, 0.8f);
    Do("Talk");
    Read();
    Answer("Buy something");
    auto shop = UIMapShopPanel::Instance();
    // Listens for 40 times 0.25, which is ten seconds, and taps whenever the button for going on
    // is in sight. It doesn't stop early, so it also serves where she says nothing.
    auto listen = [&] {
        for (int i = 0; i < 40; ++i, Seconds(0.25f))
            if (Sees("UIMapShopPanel/Anim_Content/Button_UpBtn"))
                TapAnywhere();
    };
    listen();
    ASSERT_TRUE(shop->IsOpen);
    const float gold = Data()->Gold;
    auto bread = shop->ShopItemList[1];
    // The gold and the stock below are reckoned for bread, so the second row must really be bread.
    ASSERT_EQ(bread->Line->itemId, Bread);
    for (int i = 0; i < 3; ++i) {
        TapThis(bread->Owner(), "/Button_IconClick");
        Seconds(0.3f);
    }
    // The three taps have gathered three loaves, and the double click must buy them once: three
    // gold less and 17 left of 20. Bought twice, it would be six gold and 14.
    Hastily("Buy");
    listen();
    EXPECT_EQ(Count(Bread), 3);
    EXPECT_EQ(Data()->Gold, gold - 3);
    EXPECT_EQ(bread->Line->itemNum, 17);

    Tap("UIMapShopPanel/Anim_Content/Trans_Right/Button_Exit");
    listen();
    EXPECT_FALSE(shop->IsOpen);
    // He can't walk before the talk has let go of him.
    Until([&] { return Hero()->IsEnableControl(); });
    WalkTo(-2.5f, 0.8f);
    WalkTo(0.9f, 0.8f);
    Do("Talk");
    Read();
    Answer("Buy something");
    listen();
    // Read from the list again, since the shop has been opened anew: a fresh stock would show 20.
    EXPECT_EQ(shop->ShopItemList[1]->Line->itemNum, 17) << "what is sold is gone";
}

// The map's faded buttons lie above the way out.
TEST_F(PocketsTest, PutsDownWhatIsWrittenAboutOthers)
{
    Arrive("shop");
    auto sheet = UICharacterInfoPanel::Instance();
    const std::function<void()> ways[] = {
        [this] { Press(EKey::Escape); },
        [this] { Tap("UICharacterInfoPanel/Trans_Character/Anim_Content/Content/Button_Close"); },
    };
    for (auto& close : ways) {
        // Opened straight for her, without his own menu. The same panel serves both, so his own
        // sheet is opened at the end to show that neither way of closing spoils it.
        sheet->Open(BattleHelper::GetTarNpcModel("dorcas"));
        Seconds(1);
        close();
        Seconds(1);
        EXPECT_FALSE(sheet->IsOpen);
    }
    OpenSheet();
}

TEST_F(PocketsTest, FollowsTheFingerpost)
{
    Arrive("jetty");
    WalkTo(-5.2f, 0.9f);
    Do("fingerpost");
    Seconds(1);
    EXPECT_FALSE(Sees("UIOptionOperationPanel/Anim_Content")) << "over the map";
    const Vec3 before = Hero()->Trans()->Position();
    Press(EKey::Escape); // only a look
    // The map gone is not enough: the loading has to be over and control given back before his
    // place can be compared.
    Until([&] {
        return !Sees("UIMapViewPanel/Trans_MapRoot") && !UILoadingPanel::Instance()->IsOpen && Hero()->IsEnableControl();
    });
    EXPECT_EQ(RoomKey(), "jetty");
    EXPECT_EQ(Hero()->Trans()->Position(), before);
    Seconds(1);
    Do("fingerpost");
    Seconds(1);
    const std::string map = "UIMapViewPanel/Trans_MapRoot/Tran_MapUI/";
    const auto enter = Get<Button>(map + "Tran_SelectPanel/Button_EnterBtn");
    // Taps the place with this name and returns what the map then says of it. An unknown name taps
    // nothing, and the words of the place before are returned.
    auto point = [&](const std::string& name) {
        for (auto& place : Find(map + "Tran_SelectPanel/Image_SelectBg/Viewport/Trans_MapBtnContent")->Children())
            if (Says(*place, name)) {
                TapThis(Ref<SceneObject>(place), "/Button_Click");
                break;
            }
        Seconds(0.5f);
        return ReadText(map + "Trans_PlayerPos");
    };
    EXPECT_THAT(point("The chapel"), HasSubstr("locked by day"));
    EXPECT_FALSE(enter->Interactable());
    EXPECT_THAT(point("Number nine"), HasSubstr("Strangers lodge here."));
    // This also checks that the button works again after the locked chapel had switched it off.
    Hastily(enter);
    Until([&] { return RoomKey() == "house" && !UILoadingPanel::Instance()->IsOpen && Hero()->IsEnableControl(); });
    EXPECT_FALSE(Sees("UIMapViewPanel/Trans_MapRoot"));
    WalkTo(-5.5f, 1.1f); // and back on foot
    Do("Low Street");
    Until([&] { return RoomKey() == "street" && !UILoadingPanel::Instance()->IsOpen; });

    Seconds(1);
    WalkTo(0.5f, 1.1f);
    Do("fingerpost");
    Seconds(1);
    point("The gatehouse");
    enter->Click();
    Until([&] {
        return !Sees("UIMapViewPanel/Trans_MapRoot") && !UILoadingPanel::Instance()->IsOpen && Hero()->IsEnableControl();
    });
    Seconds(1);
    Do("Knock"); // not the fingerpost, which he has left
    EXPECT_THAT(Read(), HasSubstr("Up nights"));
}

// The player may leave the story while the curtain still falls over the map.
TEST_F(PocketsTest, WhoeverStaysMayLeaveAllTheSame)
{
    Arrive("jetty");
    WalkTo(-5.2f, 1.0f);
    Do("fingerpost");
    WaitFor("UIMapViewPanel/Trans_MapRoot");
    Get<Button>("Tran_SelectPanel/Button_Stay")->Click();
    // Asked for with no wait after the click, so the way back to the title begins while the map is
    // still closing.
    Finish(Launcher::BackToTitle());
    Until([&] { return Sees("UIHallPanel/Anim_Content"); }, 60);
    // Gives whatever is left of the closing map time to fail or to bring the loading panel back
    // before both are checked.
    Seconds(3);
    EXPECT_THAT(Errors(), testing::IsEmpty());
    EXPECT_FALSE(Sees("UILoadingPanel/Anim_Content"));
}
