/*
 * Opens the area map from a small config made in the fixture and plays it through its own buttons:
 * a place is chosen, Go is clicked, and simulated time passes until the walk is over. The config
 * holds three ways on one map, and the hero's StagePower decides which of them he can afford.
 * Tests that need other data change the config or the hero before they open the map. Results are
 * read from the panel's text, the places' states, the words spoken by the scripts and whether the
 * current room is active, since opening the map hides that room.
 */
#include "core/objects/PoolResManager.h"
#include "engine/ui/Button.h"
#include "events/EventData.h"
#include "map/BattleMapContent.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "model/records/RecordHelper.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui_explore/maps/MapElements.h"
#include "ui_explore/maps/UIMapViewPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using State = UIMapChooseElement::ENodeState;

class AreaMapTest : public Script
{
protected:
    AreaMapTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIMapViewPanel::CreateInstance());
        Map = UIMapViewPanel::Instance();
        Resources::Give("Shore.json", R"({"Name": "Shore", "Rect": {}, "Children": [{"Name": "Anim_Content", "Children": [
            {"Name": "Image_Map", "Children": [{"Name": "Tran_Nodes", "Children": [{"Name": "a"}, {"Name": "b"}]}]}]}]})");
        // The mill costs 2 the first time and nothing after that, the ferry costs 3 on each trip,
        // and the well is free but can't be repeated. Ferry and well hang on the same object "b".
        Config = Read<BattleMapViewConfig>(R"({"$type": "BattleMapViewConfig", "BigMapKey": "lake", "MapDatas": [
            {"MapKey": "shore", "MapPath": "Shore", "Datas": [
                {"NodeName": "mill", "LinkObjName": "a", "Consume": 2, "IsStartNode": true, "IsRepeatedly": true,
                 "OptionsDatas": [{"EType": "Enter", "Options": [#in, {"$type": "DelayOption", "Duration": 1}, #out]},
                                  {"EType": "Select", "Options": [#mill]}]},
                {"NodeName": "ferry", "LinkObjName": "b", "Consume": 3, "IsRepeatConsume": true, "IsRepeatedly": true},
                {"NodeName": "well", "LinkObjName": "b", "OptionsDatas": [{"EType": "Select", "Options": [#well]}]}]}]})");
        // Enough for the mill, but the 2 that remain are too few for the ferry's 3. The first test
        // relies on both.
        Hero->StagePower = 4;
    }
    std::vector<Ref<UIMapChooseElement>> Places()
    {
        // Hidden children are left out, so an index means the place's position among the visible
        // buttons, in the order of the config.
        std::vector<Ref<UIMapChooseElement>> places;
        for (auto& child : Find("Viewport/Trans_MapBtnContent")->Children())
            if (child->IsActive())
                places.push_back(child->Get<UIMapChooseElement>());
        return places;
    }
    void Choose(size_t place)
    {
        Places().at(place)->Owner()->Find("Button_Click")->Get<Button>()->Click();
        Frames(2);
    }
    Ref<Button> Go() { return Get<Button>("Tran_SelectPanel/Button_EnterBtn"); }
    std::string About() { return ReadText("Tran_MapUI/Trans_PlayerPos"); }

    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    Ref<BattleMapViewConfig> Config;
    Ref<UIMapViewPanel> Map;
};

TEST_F(AreaMapTest, TheWayIsPaidOnceOrEachTime)
{
    Map->OpenMapView(Config, "shore");
    Frames(2);
    EXPECT_FALSE(BattleHelper::Record()->CurrentActiveRoom()->IsActive());
    EXPECT_THAT(About(), HasSubstr(Format(Localized("ui_mappanel_reduce_power_tips_01"), 2)));
    EXPECT_EQ(Places()[0]->State, State::Consume);
    EXPECT_EQ(Places()[1]->State, State::Loop);

    // Two clicks in one frame and a third on the way must count as one departure: power falls from
    // 4 to 2, not to 0, and the script speaks once. The wait of 1.2 seconds covers the one-second
    // delay between "in" and "out".
    Go()->Click();
    Go()->Click();
    Frames(2);
    Go()->Click(); // still on his way
    Seconds(1.2f);
    EXPECT_THAT(Words(), ElementsAre("in", "out"));
    EXPECT_EQ(Hero->StagePower, 2);
    EXPECT_THAT(About(), HasSubstr(Localized("ui_mappanel_reduce_power_tips_03")));
    Go()->Click();
    Seconds(1.2f);
    EXPECT_EQ(Hero->StagePower, 2);
    Choose(1);
    EXPECT_FALSE(Go()->Interactable()) << "he is too tired";
    // Chosen twice, because a second click on the chosen place must not take the choice back.
    Choose(2);
    Choose(2);
    EXPECT_TRUE(Go()->Interactable());
    Go()->Click();
    Frames(3);
    EXPECT_FALSE(Go()->Interactable()) << "not a second time";
    EXPECT_THAT(Words(), ElementsAre("in", "out", "well"));

    Map->CloseAllMaps();
    Map->OpenMapView(Config, "shore");
    // The well was his last stop and allows no second visit, so Go is off as soon as the map is
    // open again. The next check shows that the old map prefab isn't left beside the new one.
    EXPECT_FALSE(Go()->Interactable()) << "he stands where he went last";
    EXPECT_EQ(Find("Trans_MapRoot/Trans_MapPrefabRoot")->Children().size(), 1u);
}

TEST_F(AreaMapTest, WhatHeSaysOnHisWayIsReadAndHeGoesOn)
{
    Finish(PoolResManager::CreateInstance());
    // Goes to the end of the mill's Enter steps, so he speaks after "in", the delay and "out".
    Config->MapDatas[0]->Datas[0]->OptionsDatas[0].Options.push_back(
        Read<BaseOption>(R"({"$type": "HeroShowDialogOption", "Data": {"Des": "Not far now."}})"));
    Map->OpenMapView(Config, "shore");
    Seconds(1);
    Go()->Click();
    Seconds(4);
    EXPECT_EQ(ReadText("Text_Content_Base/Text_Content"), "Not far now.");
    Tap("Tran_SelectPanel/Button_Stay");
    Seconds(0.5f);
    Tap("Tran_SelectPanel/Button_Stay");
    Seconds(1);
    EXPECT_FALSE(Map->IsOpen);
}

TEST_F(AreaMapTest, AllHisEffortHasRoomBesideItsName)
{
    Finish(Hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::ExtraStagePower, "8", ""));
    Map->OpenMapView(Config, "shore");
    Frames(2);
    auto row = Find("Tran_SelectPanel/Trans_PowerContent");
    // An ASSERT, because the next line takes the first child. Thirteen children as wide as that
    // one must fit into the row.
    ASSERT_EQ(row->Children().size(), 13u);
    EXPECT_LE(row->Children()[0]->Rect()->Width() * 13, row->Rect()->Width());
}

TEST_F(AreaMapTest, WhatHappenedThereIsToldInWords)
{
    Config->MapDatas[0]->Datas[0]->Plots = {"common_queren_name", "unheard of"};
    Map->OpenMapView(Config, "shore");
    Frames(2);
    const auto before = About();
    EXPECT_THAT(before, Not(HasSubstr(Localized("ui_mappanel_clue_tips"))));
    RecordHelper::SaveRecord("common_queren_name", ERecordType::World, nullptr);
    Map->RefeshMapViewPanel();
    // Equality, not just a substring, shows that the plot without a record adds no line. The
    // refresh is asked for here, while the change of language below must reach the text by itself.
    EXPECT_EQ(About(), before + "\n" + Localized("ui_mappanel_clue_tips") + "\n确定");
    LocalizationManager::Instance()->ChangeLanguege(ELanguageType::English);
    EXPECT_THAT(About(), HasSubstr(Localized("ui_mappanel_clue_tips") + "\nYes"));
}

TEST_F(AreaMapTest, WhoeverIsSavedOnHisWayIsBackWhereHeSetOut)
{
    Map->OpenMapView(Config, "shore");
    // Saved and loaded with the map still open, when the room is hidden; that hidden state must
    // not outlast the map.
    SaveAndLoad();
    Map->CloseAllMaps();
    EXPECT_TRUE(BattleHelper::Record()->CurrentActiveRoom()->IsActive());
}

TEST_F(AreaMapTest, WhoeverIsAttackedOnHisWayStandsInHisRoomAfterwards)
{
    Map->OpenMapView(Config, "shore");
    auto content = BattleHelper::MapContent();
    content->LeaveMap();
    EXPECT_FALSE(Map->IsOpen) << "it would lie over the fight";
    content->EnterMap();
    EXPECT_TRUE(BattleHelper::Record()->CurrentActiveRoom()->IsActive());
}

TEST_F(AreaMapTest, StayingIsNoArrival)
{
    Tamsin()->LinkData->ModelData->Triggers = {
        Read<TriggerEvent>(R"({"$type": "TriggerEvent", "Type": "EnterRoom", "Funcs": [#came]})")};
    Map->OpenMapView(Config, "shore");
    Seconds(1);
    Get<Button>("Tran_SelectPanel/Button_Stay")->Click();
    Seconds(1);
    EXPECT_TRUE(!Map->IsOpen && BattleHelper::Record()->CurrentActiveRoom()->IsActive());
    // The trigger would say "came" on entering a room. Showing the room again after he stays must
    // not fire it.
    EXPECT_THAT(Words(), IsEmpty());
}

TEST_F(AreaMapTest, WhoeverLooksForAMapThatIsntThereStaysWhereHeIs)
{
    // The config knows just "shore". The failed search must report its error before the room is
    // hidden.
    Map->OpenMapView(Config, "sea");
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("未找到对应名称的地图数据，地图名称： sea")));
    EXPECT_FALSE(Map->IsOpen);
    EXPECT_TRUE(BattleHelper::Record()->CurrentActiveRoom()->IsActive());
}
