/*
 * Tests the panel that lies over the map while the hero explores: his values, the banner, the
 * tips, the menu, the breath bar and the thumb stick. The panel is created with the fixture but
 * appears only when Arrive() has set up a room and a hero, and it follows changes by itself within
 * a frame or two. Touches are given as screen points, worked out from the position of a widget
 * through the UI camera. Where the test moves the hero itself, he is disabled so that his own
 * update doesn't interfere.
 */
#include "core/objects/ResManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "map/people/RoleModel.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffResFactory.h"
#include "tests/core/Story.h"
#include "ui/UIRoot.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIEnergyBarCtrl.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

namespace {

class MapPanelTest : public Story
{
protected:
    MapPanelTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIDetailedTipPanel::CreateInstance());
        Finish(UIMapPanel::CreateInstance());
        _panel = UIMapPanel::Instance();
    }
    // Not part of the constructor, since one test looks at the panel before there is a map. Until
    // this has run, the room, the hero and his data are empty. The hero gets a state for walking
    // and one for running so that he can switch between them.
    void Arrive()
    {
        Begin();
        _room = AddRoom("kitchen");
        BattleHelper::Record()->SetCurrentActiveRoom(_room);
        _hero = BattleHelper::MapHero();
        _hero->RoomKey = "kitchen";
        _hero->Model->MoveStates = {{.MoveType = ERoleMoveType::Walk}, {.MoveType = ERoleMoveType::Run}};
        _data = BattleHelper::HeroData();
        Frames(2);
    }
    bool IsShown(const std::string& path) { return Find(path)->IsActiveInTree(); }

    Ref<UIMapPanel> _panel;
    Ref<BattleRoom> _room;
    Ref<HeroRoleModel> _hero;
    Ref<HeroRoleData> _data;
};

} // namespace

TEST_F(MapPanelTest, ComesAndGoesWithTheMap)
{
    Frames(2);
    EXPECT_FALSE(_panel->IsOpen);
    Arrive();
    EXPECT_TRUE(_panel->IsOpen && IsShown("Trans_InfoDisplay"));
    Finish(UIMapShopPanel::CreateInstance());
    // The panel isn't told about this. It has to notice the flag within two frames, and notice its
    // removal as well.
    UIMapShopPanel::Instance()->IsOpen = true;
    Frames(2);
    EXPECT_FALSE(_panel->IsOpen || IsShown("UIMapPanel/Anim_Content"));
    UIMapShopPanel::Instance()->IsOpen = false;
    Frames(2);
    EXPECT_TRUE(_panel->IsOpen);
    GameWorld::Instance()->UnInstall();
    Frames(2);
    EXPECT_FALSE(_panel->IsOpen);
}

TEST_F(MapPanelTest, ShowsHowTheInvestigatorIs)
{
    Arrive();
    _data->Gold = 12.5f;
    _data->Bullet = 6;
    _data->StagePower = 3;
    _data->Attribute.SetLuck(44);
    _data->Hp = 7;
    _data->MaxHp = 12;
    auto& buffs = *ResManager::Instance()->BuffFactory;
    // The buff table is loaded first, since the config is fetched from it two lines below.
    buffs.Reload();
    auto bleeding = Make<BuffData>();
    bleeding->Install(buffs.GetConfig(106));
    _data->BuffList = {bleeding};
    _panel->UpdataHeroInfoDisPlay();
    // From top to bottom: health, StagePower, luck, gold and bullets. Gold keeps its fraction.
    EXPECT_EQ(ReadText("Trans_Tip"), "7/12\n3\n44\n12.5\n6");
    EXPECT_TRUE(IsShown("Image_IconArrow") && IsShown("UIBuffIconElement"));
    _data->BuffList.clear();
    _panel->UpdataHeroBuffList();
    EXPECT_FALSE(IsShown("Image_IconArrow"));
    // No update is called for this one; the picture has to follow the life state within a frame.
    _data->SetLifeState(ELifeState::SevereWound);
    Frames();
    EXPECT_EQ(Get<UIImageSwitch>("Image_StateImg")->CurIndex, 2);
    Finish(BattleHelper::HeroInfo()->ReplaceData(24, false, false));
    // The data is fetched anew, because the fixture's _data was taken before the replacement.
    EXPECT_EQ(ReadText("Text_GoldText"), ToText(BattleHelper::HeroData()->Gold)) << "whoever he is now";
}

// All else gives way to a script.
TEST_F(MapPanelTest, ABannerIsSeenWhileItsScriptHoldsTheInvestigator)
{
    Arrive();
    _hero->CurrentPlayerState = EPlayerState::Action;
    auto shown = _panel->ShowExploseTip("The jetty");
    Seconds(1);
    // Multiplies the alpha of each group from the widget up to the root. A widget with alpha 1
    // under a parent with 0 gives 0, so one that fades through its parent is also seen as gone.
    auto alpha = [this](const char* path) {
        float all = 1;
        for (auto part = Find(path); part; part = part->Parent())
            if (auto group = part->Get<CanvasGroup>())
                all *= group->Alpha;
        return all;
    };
    EXPECT_GT(alpha("Tip/Anim_Round"), 0.9f);
    EXPECT_LT(alpha("Trans_InfoDisplay"), 0.1f);
    EXPECT_LT(alpha("Anim_ButtonMenu"), 0.1f);
    Finish(std::move(shown));
    EXPECT_FALSE(IsShown("Tip/Anim_Round"));

    Forget(_panel->ShowExploseTip("The jetty"));
    Seconds(2);
    // Comes two seconds into the first banner. At the check 3.5 seconds have passed since the
    // first began, and its end must not take the second one away.
    Forget(_panel->ShowExploseTip("Low Street"));
    Seconds(1.5f);
    EXPECT_GT(alpha("Tip/Anim_Round"), 0.9f) << "the next one has its own time";
}

TEST_F(MapPanelTest, TellsWhatIsPressed)
{
    Arrive();
    Seconds(0.5f);
    auto tip = UIDetailedTipPanel::Instance();
    auto icon = Find("Image_GoldBg")->Trans()->Position();
    auto at = UIRoot::Instance()->UICamera->WorldToScreen(icon).Flat();
    Input::PutTouch(1, Touch::Began, at);
    Frames(2);
    EXPECT_EQ(ReadText("UIDetailedTipPanel"), Localized("num_money") + "\n" + Localized("num_money_des"));
    // The background of the tip lies 5 below the icon, so it follows what is pressed and has no
    // fixed place.
    EXPECT_NEAR(Find("Trans_Content/Image_BG")->Trans()->Position().Y, icon.Y - 5, 0.01f);
    Input::PutTouch(1, Touch::Ended, at);
    Frames(2);
    EXPECT_FALSE(tip->IsOpen);
}

TEST_F(MapPanelTest, ItsMenuOpensPapers)
{
    Arrive();
    Seconds(0.5f);
    Finish(UICommonInfoPanel::CreateInstance());
    Finish(UICharacterInfoPanel::CreateInstance());
    Tap("Button_OpenMenu");
    EXPECT_EQ(_panel->CurrentPageType, MainPageType::CharacterInfo);
    EXPECT_FALSE(IsShown("Trans_InfoDisplay") || IsShown("Button_OpenMenu"));
    Frames(2);
    // Goes from one page straight to another, without closing the menu in between.
    Tap("Button_ClueDetailInfo");
    EXPECT_EQ(_panel->CurrentPageType, MainPageType::ClueInfo);
    Tap("Button_CloseMenu");
    EXPECT_EQ(_panel->CurrentPageType, MainPageType::None);
    EXPECT_TRUE(IsShown("Trans_InfoDisplay") && IsShown("Button_OpenMenu"));
    // Its page would lie under whatever he is led to.
    _hero->CurrentPlayerState = EPlayerState::AutoMove;
    // Clicked directly, not tapped, so the refusal must come from the panel and not from a button
    // that is merely hidden.
    Get<Button>("Button_OpenMenu")->Click();
    EXPECT_EQ(_panel->CurrentPageType, MainPageType::None);
}

TEST_F(MapPanelTest, WhoeverRunsFromSomebodyLosesHisBreath)
{
    Arrive();
    _hero->SetEnabled(false); // the test moves him
    _data->Attribute.SetPOW(50);
    _data->Attribute.SetCON(50);
    auto bar = _panel->EnergyBarCtrl.Lock();
    auto run = [&](float seconds) {
        // Counts 50 frames to a second: run(1.5f) makes 75 steps, with the bar told in each that
        // he is moving.
        for (int i = 0; i < seconds * 50; ++i) {
            bar->StartMove();
            Frames();
        }
    };
    _hero->SetMoveStateData(ERoleMoveType::Run);
    // Without an enemy on the alert, running costs nothing and the bar stays away.
    run(1);
    EXPECT_FALSE(bar->IsOpen || IsShown("Trans_EnergyBar")) << "nobody is after him";

    auto enemy = _room->Npcs[0].Lock();
    enemy->SetEnabled(false);
    enemy->NpcType = ENpcType::Enemey;
    enemy->CurrentState = EAlertState::Alert;
    run(1.5f);
    EXPECT_FALSE(Find("Anim_FxAnim")->IsActive());
    // A second and a half cost 0.45, so about 0.3 a second with these attributes. A full bar lasts
    // some 3.3 seconds, and the next 1.9 bring the total to 3.4: he drops to a walk and can't
    // switch back.
    EXPECT_NEAR(Get<Image>("Image_SliderBar")->FillAmount, 0.55f, 0.02f);
    run(1.9f);
    EXPECT_EQ(_hero->GetCurrentStateData(), ERoleMoveType::Walk);
    EXPECT_FALSE(_panel->IsCanSwitchMoveType);

    // He rests for 55 frames with the bar in view and for 55 with it hidden. Breath has to return
    // in the second half too, although the bar's object is inactive.
    for (bool isSeen : {true, false})
        for (int i = 0; i < 55; ++i) {
            bar->StopMove(isSeen);
            if (!isSeen)
                Find("Trans_EnergyBar")->SetActive(false);
            Frames();
        }
    EXPECT_TRUE(_panel->IsCanSwitchMoveType && !bar->IsOpen);
}

TEST_F(MapPanelTest, StandingStillBeforeTheFirstRunIsNoFault)
{
    Arrive();
    _hero->SetEnabled(false);
    // StopMove() comes before any StartMove(), so the bar must already count as full and has no
    // reason to appear.
    _panel->EnergyBarCtrl->StopMove(true);
    EXPECT_EQ(Get<Image>("Image_SliderBar")->FillAmount, 1);
    EXPECT_FALSE(IsShown("Trans_EnergyBar"));
}

TEST_F(MapPanelTest, TheStickComesToTheThumb)
{
    Arrive();
    _hero->SetEnabled(false);
    _panel->SetJoyStickHide(true);
    Seconds(0.5f);
    auto stick = _panel->Trans_JoyStick->Trans();
    // The corner is where the stick rests. The thumb comes down 40 and 60 away from it, and the
    // stick must move there.
    const Vec3 corner = stick->Position(), place = corner + Vec3(40, 60);
    auto at = UIRoot::Instance()->UICamera->WorldToScreen(place).Flat();
    Input::PutTouch(1, Touch::Began, at);
    Frames(2);
    EXPECT_LT((stick->Position() - place).Length(), 0.1f);
    Input::PutTouch(1, Touch::Held, at + Vec2{80, 0});
    Frames(2);
    Input::PutTouch(1, Touch::Held, at + Vec2{120, 0});
    Frames(2);
    EXPECT_GT(Find("Image_Stick")->Trans()->LocalPosition().X, 20);
    // The first finger owns the stick while it is down. Neither the touch of a second one nor its
    // lifting may move the stick or let it go.
    for (auto phase : {Touch::Began, Touch::Ended}) {
        Input::PutTouch(2, phase, at + Vec2{200, 0});
        Frames(2);
        EXPECT_LT((stick->Position() - place).Length(), 0.1f) << "a second finger strays there";
    }
    Input::PutTouch(2, Touch::Began, at); // the other thumb comes before this one goes
    Frames(2);
    // The second thumb already rests at the middle of the stick, so when the first goes the knob
    // returns to zero. The pushes below show that the second has taken over.
    Input::PutTouch(1, Touch::Ended, at + Vec2{120, 0});
    Frames(2);
    EXPECT_EQ(Find("Image_Stick")->Trans()->LocalPosition(), Vec3());
    for (float push : {80, 160}) {
        Input::PutTouch(2, Touch::Held, at + Vec2{push, 0});
        Frames(2);
    }
    EXPECT_GT(Find("Image_Stick")->Trans()->LocalPosition().X, 20);
    Input::PutTouch(2, Touch::Ended, at);
    Frames(2);
    // With the last finger gone, the stick returns to its corner.
    EXPECT_LT((stick->Position() - corner).Length(), 0.1f);
}

TEST_F(MapPanelTest, AThumbThatSlipsOnTheButtonForRunningMeansIt)
{
    Arrive();
    _hero->SetEnabled(false);
    _panel->SetJoyStickHide(true);
    Seconds(0.5f);
    auto at = UIRoot::Instance()->UICamera->WorldToScreen(_panel->Button_SwitchMove->Trans()->Position()).Flat();
    for (auto phase : {Touch::Began, Touch::Held, Touch::Ended}) {
        Input::PutTouch(1, phase, at);
        Frames(2);
        // Moves the touch 8 up after each phase, so it begins at 0, is held at 8 and ends at 16.
        // So small a slip must still count as a press.
        at.Y += 8;
    }
    EXPECT_EQ(_hero->GetCurrentStateData(), ERoleMoveType::Run);
}
