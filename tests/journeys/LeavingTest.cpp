/*
 * Plays short stretches of the story, raises Application::Paused at an awkward moment and checks
 * what the autosave holds when it is loaded. The loading begins straight after the pause, so
 * whatever counts must be written by the time Raise returns. Some tests tell the pages apart by a
 * word put into LookTimelineRecords, others compare bag, gold or health with numbers noted
 * beforehand. After a return they ask BattleHelper afresh and use no object fetched before it.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/fight/FightCreateInfo.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/Application.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "model/items/ItemData.h"
#include "model/items/ShopData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "tests/engine/draw/Pictures.h"
#include "tests/journeys/Shore.h"
#include "ui/settings/UISavePanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"
#include "ui_explore/shop/UIMapShopItemElement.h"
#include "ui_explore/shop/UIMapShopPanel.h"

using testing::HasSubstr;

namespace {

// However suddenly somebody puts the game away, he goes on from what he has done.
class LeavingTest : public Shore
{
protected:
    static constexpr int32_t Bread = 5004;
    Ref<PlayerSaveRecord> Pages() { return HallWorld::Instance()->GetCurrentRole()->SaveRecord; }
    // No frame may follow, and the next start of the game finds what is on the disk.
    void PutAwayAndComeBack()
    {
        Application::Paused().Raise();
        Open(Pages()->AutoSave);
    }
    void Open(const Ref<SaveData>& page)
    {
        Finish(SaveManager::Instance()->LoadData(page));
        Seconds(1);
    }
    void LookIntoPapers()
    {
        Tap("Button_OpenMenu");
        Seconds(1);
        Tap("Button_CloseMenu");
        Seconds(1);
    }
    // She has something to say about it.
    void BuyBread()
    {
        // Each step opens the way to the next: her words have to be read before the answer can be
        // given, and the answer opens the shop. One tap on the second row picks a single loaf, and
        // the first info button buys it.
        WalkTo(0.9f, 0.8f);
        Do("Talk");
        Read();
        Answer("Buy something");
        Until([] { return IsAnyOpen<UIMapShopPanel>(); });
        Seconds(2);
        TapThis(UIMapShopPanel::Instance()->ShopItemList[1]->Owner(), "/Button_IconClick");
        Seconds(0.5f);
        UICommonInfoPanel::Instance()->InfoButtons[0]->Owner()->Find("Button_Click")->Get<Button>()->Click();
        Seconds(2);
    }
    // The list must not be empty, for back() has no answer then. The tests that ask put one word
    // into it before they save.
    static std::string LastPlot() { return BattleHelper::Record()->LookTimelineRecords.back(); }
};

TEST_F(LeavingTest, ALookIntoAnOldSaveCostsNothing)
{
    Arrive("street");
    BattleHelper::Record()->LookTimelineRecords = {"yesterday"};
    // Saving between the two words makes the pages differ: Saves[0] holds "yesterday", AutoSave
    // holds "today". The word found after a return tells which state the autosave was last written
    // from.
    Finish(Pages()->AddSave());
    BattleHelper::Record()->LookTimelineRecords = {"today"};
    Finish(SaveManager::Instance()->AutoSave());

    Open(Pages()->Saves[0]);
    // The old page has put "yesterday" into the record, so a pause that wrote without need would
    // lay it over "today".
    PutAwayAndComeBack();
    EXPECT_EQ(LastPlot(), "today");
    Open(Pages()->Saves[0]);
    LookIntoPapers();
    PutAwayAndComeBack();
    EXPECT_EQ(LastPlot(), "today") << "he has only read his papers";
    Open(Pages()->Saves[0]);
    Finish(BattleHelper::GetTarNpcModel("dorcas")->EnterRoom(BattleHelper::MapContent()->GetRoom("cellar"), {0, 0.7f, 0},
                                                             false));
    Seconds(1);
    PutAwayAndComeBack();
    EXPECT_EQ(LastPlot(), "today") << "somebody else has gone for a walk";

    // Small as they are, these are his own doings: 0.3 to the side, or one gold less. After
    // either, the old page becomes the story he goes on with.
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"a step", [this] { Steer(EKey::Left, EKey::Right, &Vec3::X, Hero()->Trans()->Position().X + 0.3f); }},
        {"a purchase",
         [this] { Finish(BattleHelper::HeroData()->ChangeRoleExtraAttribute(ERoleExtraAttribute::Gold, "-1", "")); }},
    };
    for (auto& [deed, happens] : deeds) {
        // The autosave is set back to "today" on each turn, because the turn before should have
        // left "yesterday" in it. Without this the second deed would pass even if nothing were
        // written.
        BattleHelper::Record()->LookTimelineRecords = {"today"};
        Finish(SaveManager::Instance()->AutoSave());
        Open(Pages()->Saves[0]);
        happens();
        PutAwayAndComeBack();
        EXPECT_EQ(LastPlot(), "yesterday") << deed;
    }
}

TEST_F(LeavingTest, WhatHeHasIsHisWhateverIsStillOpen)
{
    constexpr int32_t Tea = 2001;
    Arrive("shop");
    Seconds(4);
    // Noted once for both turns: the first expects cups - 1 and the second cups - 2, so a cup that
    // came back after a return would show.
    const int32_t cups = BattleHelper::HeroData()->FindInBag(Tea)->ChargeCount();
    int32_t drunk = 0;
    for (auto* page : {"Button_CharacterDetailInfo", "Button_ClueDetailInfo"}) {
        Tap("Button_OpenMenu");
        Seconds(1);
        for (auto& slot : UICharacterInfoPanel::Instance()->Items)
            if (slot->ItemData && slot->ItemData->Id == Tea) {
                TapThis(slot->Owner(), "/Button_Click");
                break;
            }
        Seconds(0.4f);
        UICommonInfoPanel::Instance()->InfoButtons[0]->Owner()->Find("Button_Click")->Get<Button>()->Click();
        Tap(page); // at once
        Seconds(2);
        // The menu must still hold him here, or the pause would prove nothing about open pages.
        ASSERT_FALSE(Hero()->IsEnableControl());
        PutAwayAndComeBack();
        EXPECT_EQ(BattleHelper::HeroData()->FindInBag(Tea)->ChargeCount(), cups - ++drunk) << page;
    }

    BuyBread();
    // Saving is refused while the shop is open, and yet the loaf just paid for has to be there
    // after the pause.
    EXPECT_FALSE(SaveManager::CanSave());
    PutAwayAndComeBack();
    EXPECT_TRUE(BattleHelper::HeroData()->FindInBag(Bread));

    // The assignment yields the new sum, so with 10 in his purse both the purse and gold become
    // 11, and 11 must come back.
    const float gold = BattleHelper::HeroData()->Gold += 1;
    UISavePanel::Instance()->Open();
    Frames();
    PutAwayAndComeBack();
    EXPECT_EQ(BattleHelper::HeroData()->Gold, gold) << "he looked at his saves";
}

// An attempt made through Try ends with the tip about its cost still open, so a pause right after
// it falls before he has put the tip away.
class CellarDoorTest : public LeavingTest
{
protected:
    // Until he reads what it has cost him.
    void Try(const std::string& how)
    {
        Do(how);
        // The dice wait for a tap before the tip can come, so the button is pressed from inside
        // the condition, whenever it is in sight.
        Until([this] {
            if (Sees("UIDicePanel/Anim_Content/Trans_ButtonContent"))
                Tap("Trans_ButtonContent/Button_Continue");
            return IsAnyOpen<UIRoleChangeInfoTipPanel>();
        });
    }
};

TEST_F(CellarDoorTest, ALockThatHasGivenStaysOpen)
{
    Arrive("house");
    WalkTo(5.5f, 1.1f);
    Able(EExploreSkill::SleightOfHand, true);
    // Seeded last, just before the attempt, so that nothing drawn on the way there can shift the
    // throw.
    Random::General() = Random(2); // it gives
    Try("Pick the lock");
    PutAwayAndComeBack();
    GoTo("the cellar", "cellar");
}

TEST_F(CellarDoorTest, AnAxeNeedsNoLuck)
{
    for (bool isCalm : {true, false}) {
        Arrive("house");
        auto hero = BattleHelper::HeroInfo();
        Finish(hero->Data->AddItem(1009, ""));
        Finish(hero->Data->FindInBag(1009)->EquipWeapon(hero, 0));
        // With San at 1 he reads the same welcome at the same door, but ends in DieRoom and not in
        // the cellar.
        if (!isCalm)
            hero->Data->SetSan(1);
        WalkTo(5.5f, 1.1f);
        Do("the cellar");
        EXPECT_THAT(Read(), HasSubstr("Come in."));
        EXPECT_EQ(RoomKey(), isCalm ? "cellar" : "DieRoom");
    }
}

TEST_F(CellarDoorTest, ABruiseIsKeptWithTheEffort)
{
    Arrive("house");
    WalkTo(5.5f, 1.1f);
    const auto hero = BattleHelper::HeroData();
    const auto life = hero->Hp;
    const int32_t effort = hero->StagePower;
    Finish(hero->ChangeHeroAttribute(EHeroAttribute::STR, -44)); // it holds
    Try("Put your shoulder");
    PutAwayAndComeBack();
    // The wound and the effort are checked together, since a page written between the two would
    // give one of them back.
    EXPECT_EQ(BattleHelper::HeroData()->Hp, life - 1);
    EXPECT_EQ(BattleHelper::HeroData()->StagePower, effort - 1);
}

TEST_F(LeavingTest, APurchaseIsKeptWithAllThatItBringsAbout)
{
    const std::string shops = "GameModule/Chapter1/Config/ShopView/ShopsConfig.json", remark = R"({"$id": -741132130,)";
    // Puts a record of "bought" in front of the remark in the shop's own script and keeps the
    // remark. This has to be done before he arrives, and the first check below shows that the new
    // step is really played.
    Resources::Give(
        shops,
        ReplaceAll(*Resources::ReadText(shops), remark,
                   R"({"$id": 1, "$type": "SaveRecordOption", "WorldKey": "bought", "RecordType": "World"}, )" + remark));
    Arrive("shop");
    BuyBread();
    EXPECT_TRUE(Knows("bought"));
    PutAwayAndComeBack();
    // Either both are kept or neither is. A loaf without its record, or a record without its loaf,
    // fails.
    EXPECT_EQ(bool(BattleHelper::HeroData()->FindInBag(Bread)), Knows("bought"));
}

TEST_F(LeavingTest, TheStoryAsksForASaveWhileTheLastOneIsStillTold)
{
    Arrive("shop");
    BattleHelper::Record()->LookTimelineRecords = {"yesterday"};
    Forget(SaveManager::Instance()->AutoSave());
    // Waits for the flag to rise before waiting for it to fall. Waiting only for the fall could
    // succeed before the first save had begun.
    Until([] { return SaveManager::Instance()->IsSave; });
    Until([] { return !SaveManager::Instance()->IsSave; });
    BattleHelper::Record()->LookTimelineRecords = {"today"};
    Forget(SaveManager::Instance()->AutoSave());
    Application::Paused().Raise();
    // Set after the pause, which may still write, and before the loading, whose frames might
    // otherwise finish the save late and hide that the pause missed it.
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead; // nothing is written any more
    Open(Pages()->AutoSave);
    EXPECT_EQ(LastPlot(), "today");
}

TEST_F(LeavingTest, NobodyIsKeptWhoReadsOfHisLastWound)
{
    for (uint32_t damage : {99, 8}) { // more than he ever had, and just what is left
        Arrive("jetty");
        BattleHelper::HeroData()->Hp = 8;
        // Not waited for, because the blow is still being told when the save is asked for: he is
        // not dead yet, and the save must be refused already.
        Forget(BattleHelper::HeroInfo()->SetDamage(damage));
        Seconds(2);
        ASSERT_FALSE(BattleHelper::HeroInfo()->IsDeath());
        EXPECT_FALSE(Finish(SaveManager::Instance()->AutoSave())) << damage;
    }
}

TEST_F(LeavingTest, WhateverHeWasInTheMiddleOfBeginsAgain)
{
    Arrive("shop");
    WalkTo(0.9f, 0.8f);
    const std::pair<const char*, std::function<void()>> middles[] = {
        {"a talk", [this] { Do("Talk"); }},
        {"a roll", [] { Forget(UIDicePanel::Instance()->Roll(EDiceShowType::None, {}, false, EDiceResult::Success, 0)); }},
        {"a fight", [] { Forget(GameWorld::Instance()->EnterBattle(1, {}, {}, Make<BattleOverCheckData>(), true)); }},
    };
    for (auto& [middle, begin] : middles) {
        SCOPED_TRACE(middle);
        Finish(BattleHelper::HeroData()->AddItem(5004, ""));
        Seconds(4); // nothing holds him meanwhile
        // Counted with the new loaf in it. If he had 5 things and now has 6, an autosave left from
        // before the loaf would show 5.
        const auto has = BattleHelper::HeroData()->BagItems.size();
        begin();
        Seconds(1);
        ASSERT_FALSE(SaveManager::CanSave());
        PutAwayAndComeBack();
        EXPECT_EQ(BattleHelper::HeroData()->BagItems.size(), has);
        EXPECT_TRUE(SaveManager::CanSave()) << "it has to begin anew";
    }

    // No time passes between the loaf and the talk, so no quiet moment can have saved it before
    // saving is refused.
    Finish(BattleHelper::HeroData()->AddItem(5004, ""));
    const auto has = BattleHelper::HeroData()->BagItems.size();
    Do("Talk");
    ASSERT_FALSE(SaveManager::CanSave());
    PutAwayAndComeBack();
    EXPECT_EQ(BattleHelper::HeroData()->BagItems.size(), has) << "what he did just before he chose is done";

    // He may walk about, but she has more to say, and would never say it.
    Do("about the lamps");
    Read();
    // Having control is not enough to tell that a talk is over. After the return the same words
    // must take control from him again, which shows that she begins anew.
    EXPECT_TRUE(Hero()->IsEnableControl());
    PutAwayAndComeBack();
    Do("about the lamps");
    EXPECT_FALSE(Hero()->IsEnableControl());
}

// On every screen the same: as much of the room as fits, and nobody wider or thinner than he is.
TEST_F(LeavingTest, APageShowsTheRoomInItsTrueShape)
{
    Arrive("jetty");
    if (!CanDraw())
        GTEST_SKIP() << "there is no driver to draw with";
    Window::SetFullScreen(false);
    std::vector<Picture> seen;
    // Same height, two widths: 800 by 360 is 20:9 and 640 by 360 is 16:9. A picture squeezed to
    // fit would differ between them.
    for (int width : {800, 640}) {
        Window::Resize(width, 360);
        Frames(2);
        seen.push_back(SaveData::TakeScreenshot());
    }
    // The loop below walks both pictures by the length of the first, so unequal lengths must end
    // the test here.
    ASSERT_EQ(seen[0].Pixels.size(), seen[1].Pixels.size());
    double difference = 0;
    for (size_t i = 0; i < seen[0].Pixels.size(); ++i)
        difference += std::abs(seen[0].Pixels[i] - seen[1].Pixels[i]);
    // The mean difference for one stored value: a sum of 3000 over 1500 values gives 2 and passes.
    // Empty pictures give 0 / 0, which is not less than 3, and fail.
    EXPECT_LT(difference / static_cast<double>(seen[0].Pixels.size()), 3) << "the water moves a little";
}

} // namespace
