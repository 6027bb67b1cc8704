/*
 * Visits a shop, buys, talks and leaves, and checks gold, bag, stock, prices and the order in
 * which the shop's scripts run. A visit is described in JSON: the goods, and lists of options that
 * belong to a trigger such as Touch or ExitShop. Entries like #sold leave a word behind that is
 * compared at the end. Goods are chosen on the shop panel, while buying and answering go through
 * the buttons of the shared info panel, so most tests move between the two and step time forward
 * where a remark is being written.
 */
#include "core/objects/PoolResManager.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "events/talk/BranchContent.h"
#include "map/BattleMapContent.h"
#include "model/items/ShopData.h"
#include "model/records/UnitRecordData.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/shop/UIMapShopItemElement.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class ShopTest : public Script
{
protected:
    ShopTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UICommonInfoPanel::CreateInstance());
        Finish(UIMsgHintPanel::CreateInstance());
        Finish(UIMapShopPanel::CreateInstance());
        Shop = UIMapShopPanel::Instance();
        Hero->BagItems.clear();
        Hero->SetGold(20);
    }
    void Enter(const std::string& lines, const std::string& scripts = "", const std::string& more = "")
    {
        // The arguments are pieces of JSON: lines and scripts go inside brackets given here, while
        // more is put behind the last one and has to begin with a comma. The shop key is the same
        // on each visit, so a second visit within a test finds what the first left behind.
        Forget(Shop->Open(Read<ShopData>(R"({"$type": "ShopData", "ShopKey": "crewe", "ShopItemData": {"Lines": [)" +
                                         lines + "]}, \"OptionDatas\": [" + scripts + "]" + more + "}")));
        Frames(3);
    }
    void Choose(size_t slot)
    {
        Shop->ShopItemList[slot]->Button_IconClick->Click();
        Frames(3);
    }
    static Ref<Button> Offer(size_t button)
    {
        // With goods chosen, button 0 buys them and the answers follow from 1; with nothing chosen
        // the answers begin at 0. If there are fewer buttons, at() throws.
        return UICommonInfoPanel::Instance()->InfoButtons.at(button)->Owner()->Find("Button_Click")->Get<Button>();
    }
    void Press(size_t button, int times = 1)
    {
        // The button is looked up once and then clicked without a frame in between, so a second
        // click hits the same button even if the first has changed the panel.
        for (auto offer = Offer(button); times > 0; --times)
            offer->Click();
        Frames(3);
    }
    void Leave()
    {
        Tap("Trans_Right/Button_Exit");
        Frames(3);
    }

    // Set before the constructor's body runs, which empties his bag; the base class has to have
    // made the hero by then.
    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    Ref<UIMapShopPanel> Shop;
};

// Item 77 is unknown and brings an error when the shop opens, which the tests fetch with Errors().
const char* const Goods = R"({"itemId": 5001, "itemNum": 2, "Price": 3}, {"itemId": 77, "itemNum": 1, "Price": 1},
                             {"itemId": 5004, "itemNum": 9, "Price": 7.5})";

TEST_F(ShopTest, SellsWhatThereIsToWhoeverCanPay)
{
    Enter(Goods, R"({"ETriType": "Shoping", "Options": [#sold]}, {"ETriType": "Touch", "Options": [#touched]},
                    {"ETriType": "ExitSelect", "Options": [#dropped]}, {"ETriType": "CloseShop", "Options": [#closed]})");
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("未读取到道具配置。id: 77")));
    Choose(1); // nobody knows what that is
    EXPECT_EQ(Shop->SelectedItemId(), 0);
    // The same slot chosen three times asks for three pieces: 3 × 7.5 = 22.5 is more than 20, so
    // nothing is sold. The press after the hint buys a single piece and leaves 12.5, so the
    // refused count isn't kept.
    Choose(2);
    Choose(2);
    Choose(2);
    Press(0, 2); // 22.5 of 20
    EXPECT_THAT(Hero->BagItems, IsEmpty());
    Tap("UIMsgHintPanel/Anim_Content");
    Seconds(1);
    Press(0);
    EXPECT_EQ(Hero->Gold, 12.5f);
    EXPECT_EQ(Hero->BagItems.size(), 1u);
    Choose(0);
    Choose(0);
    Choose(0); // there are only two
    Press(0);
    // The third choice couldn't go beyond the two in stock: 12.5 - 2 × 3 = 6.5. That is less than
    // 7.5, so the next goods can't be bought.
    EXPECT_EQ(Hero->Gold, 6.5f);
    EXPECT_EQ(Shop->ShopItemNum, 2) << "purchases, not pieces";
    EXPECT_EQ(Shop->SelectedItemId(), 0) << "sold out";
    Choose(2);
    EXPECT_FALSE(Offer(0)->Interactable());
    Find("UIMapShopPanel/Anim_Content/Button_Bg")->Get<Button>()->Click();
    Frames(3);
    Leave();
    EXPECT_FALSE(Shop->IsOpen);
    EXPECT_EQ(Shop->ShopItemNum, 0);
    Shop->ShopItemList[0]->ViewData()->DynamicDataMap["emptied the till"];
    // Three choices of the same slot leave one word: Touch comes when goods are newly chosen, not
    // for a further piece. The refused purchase and the unknown item leave none.
    EXPECT_THAT(Words(), ElementsAre("touched", "sold", "touched", "sold", "touched", "dropped", "closed"));

    Enter(Goods);
    EXPECT_TRUE(Shop->ShopItemList[0]->IsNone()) << "on the next visit too";
    EXPECT_TRUE(Shop->ShopItemList[0]->ViewData()->DynamicDataMap.Contains("emptied the till"));
    Errors();
}

TEST_F(ShopTest, PricesAndPagesChange)
{
    std::string seven;
    for (int i = 0; i < 7; ++i)
        seven += std::string(i ? "," : "") + R"({"itemId": 5001, "itemNum": 1, "Price": 15})";
    // Seven lines make one page of six and one of a single line, so slot 0 on the second page is
    // the seventh line.
    Enter(seven);
    EXPECT_THAT(ReadText("UIMapShopPanel"), HasSubstr("1/2"));
    EXPECT_FALSE(Find("Trans_Center/Button_Left")->Get<Button>()->Interactable()) << "there is nothing before it";
    Tap("Trans_Center/Button_Right");
    EXPECT_FALSE(Find("Trans_Center/Button_Right")->Get<Button>()->Interactable()) << "nor after this";
    EXPECT_FALSE(Shop->ShopItemList[1]->Owner()->IsActive());
    Choose(0);
    Shop->SetItemPrice(0.5f);
    // 0.5 works as a factor, 15 × 0.5 = 7.5, rounded up to 8, while the 4 below is taken as the
    // price itself. A price belongs to its line, so the same item on the first page still costs
    // 15.
    EXPECT_EQ(Shop->ShopItemList[0]->ItemMoney, 8);
    Choose(0);
    Shop->SetItemPrice(4);
    EXPECT_EQ(Shop->ShopItemList[0]->ItemMoney, 4) << "the newest price counts";
    Tap("Trans_Center/Button_Left");
    EXPECT_EQ(Shop->ShopItemList[0]->ItemMoney, 15) << "but not for others of its kind";
    Tap("Trans_Center/Button_Right");
    auto line = Make<BuyItemData>();
    line->itemId = 5004;
    line->itemNum = 1;
    Shop->AddShopItems({line});
    Shop->UpdataShopItemList();
    Choose(1);
    Press(0);
    EXPECT_EQ(line->itemNum, 1) << "the script keeps its own";
    Finish(Read<BaseOption>(R"({"$type": "SetAllShopItemDisplay", "IsAllHide": true})")->Run(nullptr));
    EXPECT_THAT(ReadText("UIMapShopPanel"), testing::Not(HasSubstr("/2"))) << "there is nothing to turn";
}

TEST_F(ShopTest, WhoeverHasTheExactMoneyCanPay)
{
    // Three times 0.15 comes to about 0.45000002 in float, a little more than 0.45f holds, so a
    // plain comparison would send him away. What is left has to be exactly 0, without a tiny
    // remainder.
    Hero->SetGold(0.45f);
    Enter(R"({"itemId": 5001, "itemNum": 3, "Price": 0.15})");
    for (int piece = 0; piece < 3; ++piece)
        Choose(0);
    Press(0);
    EXPECT_EQ(Hero->BagItems.size(), 3u);
    EXPECT_EQ(Hero->Gold, 0);
}

TEST_F(ShopTest, PricesAndAnswersAreReadToTheirEnd)
{
    Enter(R"({"itemId": 5001, "itemNum": 1, "Price": 12.75}, {"itemId": 5001, "itemNum": 1, "Price": 12500})",
          R"({"ETriType": "OpenShop", "Options": [{"$type": "ShopSelectPanelOption", "SpeakDatas": [
                 {"Description": "Ask who has bought the last of the oil"}]}]})");
    for (auto& text : {Shop->ShopItemList[0]->Owner()->Find("Text_Price"),
                       Shop->ShopItemList[1]->Owner()->Find("Text_Price"), Offer(0)->Owner()->Find("Text_Button")}) {
        auto& lines = text->Get<Text>()->Lines();
        const Rect box = text->Rect()->LocalRect();
        for (size_t i = 0; i < lines.CharacterCount(); ++i) {
            const Rect letter = lines.CharacterRect(i);
            // Each letter has to have a height and lie inside the box of its text, give or take
            // one unit, so a price that is cut off or an answer that runs over fails here.
            EXPECT_TRUE(letter.Height > 0 && letter.X > box.X - 1 && letter.Right() < box.Right() + 1 &&
                        letter.Y > box.Y - 1 && letter.Top() < box.Top() + 1)
                << text->Get<Text>()->Content() << " " << i;
        }
    }
}

TEST_F(ShopTest, TheLastOfManyAnswersIsReached)
{
    std::string answers;
    // A to Q are 17 answers, so the last has index 16. The comma behind it has to go for the JSON
    // to be valid, and the list is dragged before the last one is tapped.
    for (char name = 'A'; name <= 'Q'; ++name)
        answers += Format(R"({"Description": "{0}", "Funcs": [#{0}]},)", std::string(1, name));
    answers.pop_back();
    Enter(Goods,
          R"({"ETriType": "OpenShop", "Options": [{"$type": "ShopSelectPanelOption", "SpeakDatas": [)" + answers + "]}]}");
    Errors();
    Drag("Trans_Root_ButtonElement", {0, 300});
    Seconds(1);
    Offer(16)->Owner()->SetName("Last");
    Tap("Last");
    EXPECT_THAT(Words(), ElementsAre("Q"));
}

TEST_F(ShopTest, NobodyIsLockedInByWhatIsSaid)
{
    const char* const scripts =
        R"({"ETriType": "OpenShop", "Options": [{"$type": "ShopSpeakOption", "EMode": "First", "Events": [
                        {"SpeakContent": "one\ntwo", "SpeakDatas": [{"Description": "yes", "Funcs": [#yes]}]}]}]},
                    {"ETriType": "ExitShop", "Options": [{"$type": "ChangeItemPrice"}, {"$type": "ShopSpeakOption",
                        "EMode": "First", "Events": [{"SpeakContent": "bye"}]}]})";
    auto listen = [&] {
        Seconds(0.5f); // until it is written
        Find("UIMapShopPanel/Anim_Content/Button_UpBtn")->Get<Button>()->Click();
        Frames(3);
    };
    // First he hears everything out and answers, then he leaves while the first words are still
    // being said. Both ways the price change on leaving fails, as nothing is chosen, and the
    // farewell behind it is still spoken.
    for (bool isPatient : {true, false}) {
        Enter(Goods, scripts);
        if (isPatient) {
            listen();
            Seconds(0.3f);
            EXPECT_THAT(ReadText("UIMapShopPanel"), HasSubstr("two"));
            listen();
            Press(0, 2);
            EXPECT_THAT(Words(), ElementsAre("yes"));
        }
        Leave();
        Errors(); // a price without anything chosen
        Seconds(0.5f);
        EXPECT_THAT(ReadText("UIMapShopPanel"), HasSubstr("bye"));
        // The farewell ends by being read or by leaving a second time; the shop is still open
        // right after that and has closed 0.6 seconds later.
        isPatient ? listen() : Leave();
        EXPECT_TRUE(Shop->IsOpen);
        Seconds(0.6f);
        EXPECT_FALSE(Shop->IsOpen || Find("UIMapShopPanel/Anim_Content")->IsActive());
    }
}

TEST_F(ShopTest, SellsAtOnceWhoeverSpeaks)
{
    Enter(R"({"itemId": 5001, "itemNum": 9, "Price": 1})",
          R"({"ETriType": "Touch", "Options": [{"$type": "ShopSpeakOption", "EMode": "First", "Events": [
                 {"SpeakContent": "fresh", "SpeakDatas": [{"Description": "haggle", "Funcs": [#haggled]}]}]}]})");
    Errors();
    Choose(0);
    Press(0);
    // Five presses 0.36 seconds apart, 1.8 seconds in all, buy nothing more, as each starts the
    // wait anew; after 0.6 seconds without one the next press buys.
    for (int tap = 0; tap < 5; ++tap) {
        EXPECT_EQ(Hero->BagItems.size(), 1u) << "steady taps are one wish";
        Seconds(0.36f);
        Press(0);
    }
    Seconds(0.6f);
    Press(0);
    EXPECT_EQ(Hero->BagItems.size(), 2u);
    Press(1);
    EXPECT_THAT(Words(), ElementsAre("haggled")) << "what could be answered still can";
}

TEST_F(ShopTest, AnswersLieBesideTheGoodsTheyAreAbout)
{
    Enter(Goods, R"({"ETriType": "Touch", "Chenck": [{"$type": "ShopItemCheck", "ItemId": 5001}], "Options": [
                        {"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "fresh"}]},
                        {"$type": "ShopSelectPanelOption", "SpeakDatas": [{"Description": "haggle", "Funcs": [#haggled]}]}]},
                    {"ETriType": "ExitShop", "Options": [{"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "bye"}]}]})");
    Errors();
    const auto& buttons = UICommonInfoPanel::Instance()->InfoButtons;
    auto listen = [&] {
        Seconds(0.5f); // until it is written
        Find("UIMapShopPanel/Anim_Content/Button_UpBtn")->Get<Button>()->Click();
        Frames(3);
    };
    Choose(0);
    Choose(2); // while it is told that the first are fresh
    listen();
    // The remark was about slot 0, but slot 2 is chosen when it ends, so its answer isn't offered
    // and the buy button stands alone. Further down slot 0 is the last one chosen, and both
    // buttons are there.
    EXPECT_EQ(buttons.size(), 1u);
    Choose(0);
    Choose(2);
    Choose(0);
    listen();
    EXPECT_EQ(buttons.size(), 2u);
    Leave();
    Seconds(0.5f);
    Choose(2);
    Seconds(0.6f);
    EXPECT_FALSE(Shop->IsOpen) << "nobody chooses on his way out";
}

TEST_F(ShopTest, WhatFollowsARemarkHappensWhateverBecomesOfTheGoods)
{
    Enter(R"({"itemId": 5001, "itemNum": 1, "Price": 3}, {"itemId": 5004, "itemNum": 9, "Price": 7.5})",
          R"({"ETriType": "Touch", "Chenck": [{"$type": "ShopItemCheck", "ItemId": 5001}], "Options": [
                 {"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "fresh"}]}, #remembered]},
             {"ETriType": "Touch", "Chenck": [{"$type": "ShopItemCheck", "ItemId": 5004}], "Options": [{"$type": "ChangeItemPrice", "TarPrice": 1}, #cheaper]})");
    Errors();
    Choose(0);
    Press(0); // the last one, while she speaks of it
    Seconds(0.5f);
    EXPECT_EQ(Hero->BagItems.size(), 1u);
    // Choosing slot 1 takes the remark away. What comes after the remark in its list still runs,
    // though those goods are sold out, and it runs before the script of the new goods.
    Choose(1);
    EXPECT_THAT(Words(), ElementsAre("remembered", "cheaper"));
}

TEST_F(ShopTest, WhatIsToldOfGoodsHappensOnce)
{
    // The price change stands behind the remark, so it runs when slot 2 is already chosen. It must
    // not go to whatever is chosen by then: slot 2 has to stay at 7.5.
    Enter(Goods, R"({"ETriType": "Touch", "Chenck": [{"$type": "ShopItemCheck", "ItemId": 5001}], "Options": [
                        {"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "fresh"}]},
                        {"$type": "ChangeItemPrice", "TarPrice": 1}, #remembered]},
                    {"ETriType": "Touch", "Options": [#chosen]})");
    Errors();
    Choose(0);
    Choose(2); // while she speaks of the first
    Seconds(0.5f);
    Find("UIMapShopPanel/Anim_Content/Button_UpBtn")->Get<Button>()->Click();
    Frames(3);
    EXPECT_THAT(Words(), ElementsAre("chosen", "remembered"));
    EXPECT_EQ(Shop->ShopItemList[2]->ItemMoney, 7.5f) << "she spoke of the first";
}

TEST_F(ShopTest, WhoeverPutsGoodsAsideGoesOnSpeakingOfThem)
{
    // Both steps come before the remark in the same list and put the goods aside, so the remark is
    // heard only if the list goes on without a choice.
    for (auto* aside : {R"({"$type": "ChangeItemPrice", "TarPrice": 1})", R"({"$type": "CleanShopRightInfo"})"}) {
        Enter(Goods, std::string(R"({"ETriType": "Touch", "Options": [)") + aside +
                         R"(, {"$type": "ShopSpeakOption", "EMode": "First",
            "Events": [{"SpeakContent": "for you", "SpeakDatas": [{"Description": "thanks", "Funcs": [#thanked]}]}]}]})");
        Errors();
        Choose(0);
        EXPECT_TRUE(Shop->IsSpeaking()) << aside;
        Seconds(0.5f);
        Find("UIMapShopPanel/Anim_Content/Button_UpBtn")->Get<Button>()->Click();
        Frames(3);
        EXPECT_EQ(UICommonInfoPanel::Instance()->InfoButtons.size(), 1u) << aside;
        Shop->BackToTitleClose();
    }
}

TEST_F(ShopTest, WhoeverIsAttackedOnHisWayOutSeesTheFight)
{
    Enter(
        Goods,
        R"({"ETriType": "CloseShop", "Options": [{"$type": "DelayOption", "Duration": 1}]})"); // the curtain takes as long
    Errors();
    Leave();
    ASSERT_TRUE(Find("UIMapShopPanel/Anim_Content")->IsActive());
    Choose(0);
    EXPECT_EQ(Shop->SelectedItemId(), 0) << "nothing is sold any more";
    // No frame runs between this call and the check, so the panel has to be hidden within the
    // call, though the closing script's second isn't over.
    BattleHelper::MapContent()->LeaveMap();
    EXPECT_FALSE(Find("UIMapShopPanel/Anim_Content")->IsActive());
}

TEST_F(ShopTest, WhatIsSaidOnHisWayOutIsTappedAway)
{
    Finish(PoolResManager::CreateInstance());
    const std::string say = R"({"$type": "HeroShowDialogOption", "Data": {"Des": "Keep the change."}})";
    for (auto* moment : {"ExitShop", "CloseShop"}) {
        Forget(Read<BaseOption>(say)->Enter(Node("well"), false)); // as he comes, and nobody has read it
        Seconds(2);
        // Two texts in the script and the one begun before he came in make three, so the panel has
        // to stay through two taps and go with the third.
        Enter("", std::string(R"({"ETriType": ")") + moment + R"(", "Options": [)" + say + ", " + say + "]}");
        Leave();
        Seconds(2);
        for (int texts = 0; texts < 3; ++texts) {
            EXPECT_TRUE(Find("UIMapShopPanel/Anim_Content")->IsActive()) << moment;
            for (auto phase : {Touch::Began, Touch::Ended}) {
                Input::PutTouch(1, phase, {300, 200});
                Frames(2);
            }
            Seconds(1);
        }
        EXPECT_FALSE(Find("UIMapShopPanel/Anim_Content")->IsActive()) << moment;
    }
}

TEST_F(ShopTest, WhatIsSaidOnTheMapIsReadOverIt)
{
    Finish(PoolResManager::CreateInstance());
    const auto say = [this] {
        auto said = Read<BaseOption>(R"({"$type": "HeroShowDialogOption", "Data": {"Des": "Mind the step."}})")
                        ->Enter(Node("well"), false);
        Seconds(2);
        return said;
    };
    auto said = say();
    const std::string speak =
        R"("Options": [{"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "Well?"}]}]})";
    Enter(Goods, R"({"ETriType": "OpenShop", )" + speak + R"(, {"ETriType": "ExitShop", )" + speak);
    Errors();
    Seconds(1);
    EXPECT_GT(Get<Canvas>("UIDialogBoxElement")->SortingOrder, Get<Canvas>("UIMapShopPanel")->SortingOrder);
    for (bool isFirst : {true, false}) {
        // The bubble lies above, so the first tap ends it and leaves the shop's remark alone; the
        // second tap ends that.
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, {5, 5});
            Frames(2);
        }
        EXPECT_TRUE(said.IsDone());
        EXPECT_EQ(Shop->IsSpeaking(), isFirst) << "one tap takes one text";
    }
    Leave();
    said = say();
    Choose(0);
    EXPECT_TRUE(Shop->IsSpeaking());
}

TEST_F(ShopTest, ATalkAboutWhatLiesThereCanBeLeft)
{
    Finish(UIMapEventPanel::CreateInstance());
    Finish(UIOptionOperationPanel::CreateInstance());
    auto camera = Room("yard")->RoomArt->VirtualCam;
    auto before = camera->Follow.Lock();
    Enter(R"({"itemId": 5001, "itemNum": 2, "Price": 3})",
          R"({"ETriType": "Touch", "Options": [{"$type": "ShowContentOption", "Data": {"IsUseRealScene": true, "Contents": [
        {"Options": [{"Description": "bye", "Funcs": [{"$type": "LeaveEventOption"}]}]}]}}]})");
    Choose(0);
    auto menu = UIOptionOperationPanel::Instance();
    Until([&] { return menu->IsChoosing(); });
    EXPECT_TRUE(camera->Follow == before) << "the shelf is in no room";
    menu->SetActionData(menu->Data->Options[0]);
    Seconds(1);
    EXPECT_FALSE(UIMapEventPanel::Instance()->IsOpen);
}

TEST_F(ShopTest, ATalkThatLeadsThereGoesOn)
{
    Finish(UIMapEventPanel::CreateInstance());
    Resources::Give(
        "Shops.json",
        R"({"$type": "BattleShopConfig", "ShopDatas": [{"ShopKey": "crewe", "OptionDatas": [{"ETriType": "OpenShop",
        "Options": [{"$type": "ShopSpeakOption", "EMode": "First", "Events": [{"SpeakContent": "Well?"}]}]}]}]})");
    auto talk = Read<BaseOption>(
                    R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true, "Contents": [{"IsConfirmClose": true,
        "TriggerContents": [{"$type": "EnterShopOption", "OpenKey": "crewe", "ShopConfigs": "Shops"}]}]}})")
                    ->Enter(Node("well"), true);
    // This comes back only if the talk ends once the shop is entered. If it waited for the remark,
    // which is still being spoken afterwards, nobody would be there to tap it away.
    Finish(std::move(talk));
    EXPECT_TRUE(Shop->IsSpeaking());
}

// Its own music plays in the place of the room's, whose volume is the player's.
TEST_F(ShopTest, ItsMusicLeavesTheVolumeAlone)
{
    Finish(AudioManager::CreateInstance());
    auto audio = AudioManager::Instance();
    audio->SetBgmVolume(0.5f);
    // The shop is left once by Close() and once by BackToTitleClose(), as either way has to bring
    // the room's music back.
    for (bool isTitle : {false, true}) {
        Enter("", "", R"(, "ShopBgm": "Sound/Audio/BGM/Title")");
        Seconds(1.5f);
        // The share goes to 0 here and back to 1 after leaving, while the volume stays at 0.5: the
        // room's music is silenced without touching the player's setting.
        EXPECT_EQ(audio->BgmShare(), 0);
        isTitle ? Shop->BackToTitleClose() : Shop->Close();
        Seconds(1.5f);
        EXPECT_EQ(audio->BgmShare(), 1);
        EXPECT_EQ(audio->BgmVolume(), 0.5f);
        // Read with a default of 0, so a volume that was not saved fails here just like a changed
        // one.
        EXPECT_EQ(Preferences::GetFloat("BgmVolume", 0), 0.5f);
    }
}
