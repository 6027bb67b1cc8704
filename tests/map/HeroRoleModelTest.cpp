/*
 * Drives the hero through a small village and checks when the player controls him, which room he
 * is in, what he touches and what is drawn on him. Each test calls Begin(), changes the hero, a
 * room or one of the shared singletons, lets frames pass and then reads the state back. Prefabs
 * that a test gives are given before Begin(). Listen() hangs triggers on map nodes, and Heard()
 * drains the list they fill, so a check sees just what happened since the one before.
 */
#include "core/config/SheetManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/physics/Collider.h"
#include "engine/ways/GridGraphs.h"
#include "events/EventData.h"
#include "map/people/JoyStickControler.h"
#include "model/records/UnitRecordData.h"
#include "skills/buffs/BuffHelper.h"
#include "tests/Panels.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"
#include "ui/UIRoot.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;

namespace {

class HeroRoleModelTest : public Village
{
protected:
    HeroRoleModelTest() : Village("{}", R"({"ImmediateOpts": [{"$type": "DelayOption", "$id": 1}]})") {}

    static Ref<HeroRoleModel> Hero() { return BattleHelper::MapHero(); }
    // Writes it down when something happens to the unit.
    void Listen(const Ref<MapNodeElement>& node, ETriggerType type)
    {
        // The text is put together now, while the step runs later and writes into the fixture
        // through this. Triggers are appended, so listening twice to one node writes twice.
        auto trigger = Make<TriggerEvent>();
        trigger->Type = type;
        trigger->Funcs = {Make<Step>([this, what = node->Key + " " + EnumText(type)] { _heard.push_back(what); })};
        node->NodeData->MapEventData->Triggers.push_back(trigger);
    }
    // Hands the list over and leaves an empty one behind, so a second call with no new events
    // returns nothing.
    std::vector<std::string> Heard() { return std::exchange(_heard, {}); }

private:
    std::vector<std::string> _heard;
};

// Stands in for the options panel and remembers just whom it was opened for and whether it is
// open. The operation data and the flag are ignored, so tests can see whom the hero is offered
// without any buttons.
class Menu final : public UIOptionOperationPanel
{
public:
    Task<bool> Open(Ref<MapUnitElement> element, Ref<OperationViewData>, bool) override
    {
        Element = element;
        IsOpen = true;
        return {};
    }
    void Close() override
    {
        Element = nullptr;
        IsOpen = false;
    }
};

TEST_F(HeroRoleModelTest, ThePlayerActsWhenNothingElseDoes)
{
    Begin();
    Frames(2);
    EXPECT_TRUE(Hero()->IsEnableControl());
    for (auto state : {EPlayerState::Action, EPlayerState::AutoMove}) {
        Hero()->CurrentPlayerState = state;
        EXPECT_FALSE(Hero()->IsEnableControl());
    }
    // He is still in AutoMove from the last round of the loop, and after a frame the record's time
    // is expected to stand still.
    Frames();
    EXPECT_EQ(BattleHelper::Record()->GameTimeState, EGameTimeState::Stop);
    Hero()->CurrentPlayerState = EPlayerState::None;
    // Each hindrance is removed before the next is tried, so that every refusal has a single
    // cause: first the state, then a running plot, then the open event panel.
    GameWorld::Instance()->PlotKeys = {"scene"};
    EXPECT_FALSE(Hero()->IsEnableControl());
    GameWorld::Instance()->PlotKeys.clear();
    Finish(UIMapEventPanel::CreateInstance());
    UIMapEventPanel::Instance()->IsOpen = true;
    EXPECT_FALSE(Hero()->IsEnableControl());
    UIMapEventPanel::Instance()->IsOpen = false;
    Frames();
    EXPECT_TRUE(Hero()->IsEnableControl());
    EXPECT_EQ(BattleHelper::Record()->GameTimeState, EGameTimeState::Normal);
}

TEST_F(HeroRoleModelTest, ARoomThatIsMissingKeepsHimWhereHeIs)
{
    // This parlour has a name and nothing else, so entering it has to end in the error about
    // missing art, with the yard still the active room.
    Resources::Give("Rooms/Parlour.json", R"({"Name": "Parlour"})");
    Begin();
    Finish(UILoadingPanel::CreateInstance());
    Finish(Hero()->EnterRoom(Room("parlour"), {}, true));
    Seconds(2);
    EXPECT_THAT(Errors(), testing::Contains("parlour美术资源丢失"));
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "yard");
    EXPECT_TRUE(Room("yard")->IsActive());
    EXPECT_TRUE(Hero()->IsEnableControl());
}

TEST_F(HeroRoleModelTest, EntersARoomAndEverybodyHearsOfIt)
{
    Begin();
    Listen(Node("well"), ETriggerType::EnterRoom);
    Finish(Hero()->EnterRoom(Room("parlour"), {1, 0, 0}, false));
    // The well hears nothing of the parlour. The next entry, into the yard, reaches it exactly
    // once.
    EXPECT_THAT(Heard(), ElementsAre());
    Finish(Hero()->EnterRoom(Room("yard"), {-1, 0, 0}, false));
    EXPECT_THAT(Heard(), ElementsAre("well EnterRoom"));
    EXPECT_FALSE(Room("parlour")->IsActive());
    // The last room is the one he came from: after parlour and then yard it is the parlour.
    EXPECT_EQ(Hero()->CurrentRecordData->LastRoomKey, "parlour");
    EXPECT_EQ(Hero()->Trans()->Position(), Vec3(-1, 0, 0));
}

TEST_F(HeroRoleModelTest, WalksOnWhereverTheEndOfAFightHasLedHim)
{
    Begin();
    // He changes rooms between leaving and entering the map, so EnterMap() must take up the grid
    // of the room he is in now and not the one he left from.
    BattleHelper::MapContent()->LeaveMap();
    Finish(Hero()->EnterRoom(Room("parlour"), {}, false));
    BattleHelper::MapContent()->EnterMap();
    EXPECT_EQ(GridGraphs::Current(), Room("parlour")->RoomArt->PathFind);
}

TEST_F(HeroRoleModelTest, WhoeverIsDisguisedStandsWhereHeStood)
{
    Begin();
    // The old model gets three things that the new one must take over: a direction, a layer and an
    // effect. All of them have to be in place before ReplaceHeroModel().
    Hero()->HeroMove(-1, 0);
    Frames(2);
    Hero()->SetSeekerLayer(ESeekerType::Hight);
    const Vec3 angles = Hero()->Model->Trans()->LocalAngles();
    const FXRecordData wet{"Effect/Prefabs/FXSplash", ERolePointType::Center, ""};
    Hero()->AddFxElement(BattleHelper::CreateFxToRole(Hero()->Model.Lock(), wet.Path, wet.Type), &wet);
    GameWorld::Instance()->ReplaceHeroModel("Charator/Prefabs/Model_Latecomer");
    // Fetched again after the replacement, so that the checks below look at the new model. The
    // angles above were copied from the old one.
    auto look = Hero()->Model.Lock();
    EXPECT_EQ(look->Trans()->LocalAngles(), angles) << "he looks to the left";
    EXPECT_GT(look->SpriteRender->SortingOrder, 0) << "he is on the gallery";
    EXPECT_EQ(Room("yard")->RoomArt->VirtualCam->Follow, look->Trans_Center);
    EXPECT_EQ(BattleHelper::HeroInfo()->Model, look);
    // One child means that the effect was neither lost nor attached twice.
    EXPECT_EQ(look->Trans_Center->Owner()->Children().size(), 1u) << "he is as wet as before";
}

TEST_F(HeroRoleModelTest, AFightLeavesWhatLastsAsItWas)
{
    // The effect text asks for the top position, which is why the count below looks under the
    // model's head.
    SheetManager::Instance()->MainSheet->BuffStateSheet.Find(201)->FX = "fx:Halo,position:top";
    Resources::Give("Effect/Halo.json", R"({"Name": "Halo", "Transform": {}})");
    Begin();
    auto shown = [] {
        // An effect counts once it has a child of its own. A holder whose picture has not come yet
        // counts as nothing, so waiting for a positive number is waiting for the picture. The head
        // is looked up on each call, in case the model has changed.
        auto& head = Hero()->Model->Trans_Head->Owner()->Children();
        return std::ranges::count_if(head, [](auto& effect) { return !effect->Children().empty(); });
    };
    Finish(BuffHelper::AddBuff(BattleHelper::HeroInfo(), BattleHelper::HeroInfo(), 201, ""));
    for (int fights = 0; fights < 2; ++fights) { // during the first its picture still comes
        Finish(GameWorld::Instance()->ExitBattle());
        Until([&] { return shown() > 0; });
        // Five more frames give a second copy time to appear. The count has to stay at 1 after the
        // second fight too.
        Frames(5);
        EXPECT_EQ(shown(), 1);
    }
}

TEST_F(HeroRoleModelTest, WhatIsNearOffersItself)
{
    Begin();
    auto menu = StandIn<Menu>();
    Listen(Node("well"), ETriggerType::LeaveTrigger);
    // At 0.9 he is beside Tamsin, at 0.1 he is at the well and at -1 nothing is in reach.
    Hero()->Trans()->SetPosition({0.9f, 0, 0});
    Frames(2);
    EXPECT_FALSE(menu->IsOpen) << "not before the player moves him";
    Hero()->HeroMove(1, 0);
    Frames(2);
    EXPECT_EQ(menu->Element, Tamsin());
    EXPECT_EQ(Hero()->CurrentTriggerElement, Tamsin());

    Hero()->Trans()->SetPosition({0.1f, 0, 0});
    Frames(2);
    EXPECT_EQ(Hero()->CurrentTriggerElement, Node("well"));
    EXPECT_FALSE(menu->IsOpen) << "there is nothing to do with it";
    Hero()->Trans()->SetPosition({-1, 0, 0});
    Frames(2);
    // Moving out of reach clears the element and tells the well, once, that he has left.
    EXPECT_FALSE(Hero()->CurrentTriggerElement);
    EXPECT_THAT(Heard(), ElementsAre("well LeaveTrigger"));

    // What a script shows stays while he looks around.
    menu->IsOpen = true;
    // Nothing is in reach at -1, so this fails if the panel were closed on every frame without an
    // element instead of just when he leaves one.
    Frames(2);
    EXPECT_TRUE(menu->IsOpen);
}

TEST_F(HeroRoleModelTest, WhomAScriptLeadsAwayHasLeftWhatHeWasWith)
{
    Begin();
    auto menu = StandIn<Menu>();
    Hero()->HeroMove(1, 0);
    // Puts him somewhere without a step of his own, as a script does, and returns whom he is with
    // two frames later, or null.
    auto lead = [&](float x) {
        Hero()->Trans()->SetPosition({x, 0, 0});
        Frames(2);
        return Hero()->CurrentNestElement.Lock();
    };
    ASSERT_EQ(lead(0.9f), Tamsin());
    Hero()->StayWith(Tamsin());
    Frames(2);
    EXPECT_TRUE(menu->IsOpen);
    EXPECT_FALSE(lead(-1));
    EXPECT_FALSE(menu->IsOpen);

    Hero()->HeroMove(1, 0);
    ASSERT_EQ(lead(0.9f), Tamsin());
    Hero()->StayWith(Tamsin());
    // Here he stays at 0.9 and she is switched off, so the contact has to end without any change
    // of distance.
    Tamsin()->Owner()->SetActive(false);
    Frames(2);
    EXPECT_NE(Hero()->CurrentNestElement, Tamsin()) << "she has gone";
}

// Saves that were written before places could be left out.
TEST_F(HeroRoleModelTest, OldSavesKnowWhereOneStandsToTalk)
{
    Begin();
    // Just the position is written and the flag is left alone. It has to be set after loading.
    Tamsin()->LinkData->ModelData->PosData.Pos = {0.6f, 0, 0};
    SaveAndLoad();
    EXPECT_TRUE(Tamsin()->LinkData->ModelData->PosData.IsAuthored);
}

TEST_F(HeroRoleModelTest, AWoundIsToldOnce)
{
    Finish(UIRoot::CreateInstance());
    Begin();
    auto hero = BattleHelper::HeroInfo();
    auto numbers = [this] { return ReadText("HUDElement/Rect_Scale/Trans_HudNum"); };
    std::string told;
    auto read = [&](Task<> change) {
        // Waits for the change and then for the numbers to vanish, so that one change cannot run
        // into the next. A text is added when it differs from the frame before and is not empty:
        // "-2" shown for twenty frames is told once.
        for (std::string last; !change.IsDone() || !numbers().empty(); Frames(1))
            if (auto now = numbers(); now != std::exchange(last, now) && !now.empty())
                told += now + " ";
    };
    read(hero->OnHit(hero, 2, nullptr));
    read(hero->RecoverSelf(2));
    // Two points of armor take the whole hit of 2, and the player is still shown "-0".
    hero->Data->Armor = 2;
    read(hero->OnHit(hero, 2, nullptr));
    EXPECT_EQ(told, "-2 +2 -0 ");
}

TEST_F(HeroRoleModelTest, SceneryBeforeHimIsHalfTransparent)
{
    Begin();
    auto tree = SceneObject::Create("Tree", Room("yard")->RoomArt->Owner());
    tree->SetLayer(7);
    tree->Add<BoxCollider2D>();
    auto leaves = tree->Add<SpriteRenderer>();
    // He stands on the tree's collider here and two units away below. The 0.4 seconds have to be
    // enough for the fade in both directions.
    Hero()->Trans()->SetPosition({});
    Seconds(0.4f);
    EXPECT_FLOAT_EQ(leaves->Color.A, 0.7f);
    Hero()->Trans()->SetPosition({-2, 0, 0});
    Seconds(0.4f);
    EXPECT_FLOAT_EQ(leaves->Color.A, 1);
}

TEST_F(HeroRoleModelTest, AQuietStreetCostsNothing)
{
    Begin();
    // Two seconds pass first, so that whatever is allocated once at the start is not counted.
    Seconds(2);
    EXPECT_EQ(CountAllocations([&] { Seconds(1); }), 0);
}

} // namespace
