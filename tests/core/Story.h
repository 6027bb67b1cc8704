/*
 * Sets up a playable story from the tables plus scene, map and room files given in memory. The
 * constructor provides what the later steps look up; Begin then picks a library card and installs
 * the world, and AddRoom hangs kitchens on the map of the running record. A test that wants
 * another hero can call Choose itself and install the world afterwards.
 */
#pragma once

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Clock.h"
#include "engine/files/Resources.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameHallData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "tests/Game.h"

// The first story of the tables, on a map of the test's own.
class Story : public Game
{
protected:
    // The files name one another by path without the extension: the map names the Shore stage and
    // Tamsin's data names the hero model, so a path has to change in both places.
    Story()
    {
        // Two runs roll the same.
        Clock::Stop(1'790'000'000'000);
        SheetManager::Instance()->Load();
        Resources::Give("Scenes/Battle.json", "{}");
        Resources::Give("GameModule/Chapter1/MapData.json",
                        R"({"$type": "MapData", "Stages": ["GameModule/Chapter1/Shore"]})");
        Resources::Give("GameModule/Chapter1/Shore.json", R"({"$type": "StageConfig", "Data": {"Name": "shore"}})");
        Resources::Give("Charator/Prefabs/Model_Hero_001.json", R"({"Name": "Look", "RoleModel": {}, "Children": [
            {"Name": "Scale", "Children": [{"Name": "Trans_Head"}, {"Name": "Trans_Center"}, {"Name": "Trans_Base"},
                                           {"Name": "Trans_Front"}, {"Name": "Trans_Back"}]}]})");
        Resources::Give("Rooms/Kitchen.json", R"({"Name": "Kitchen", "Template": "Scene/Common/Prefabs/RoomParts",
            "BaseArtRoom": {"RoomName": "kitchen"}, "Children": [
            {"Name": "Stove", "MapNodeElement": {"Key": "stove"}},
            {"Name": "Tamsin", "NpcRoleModel": {}, "MapNpcLink": {"CurrentData": {
                "Model": "Charator/Prefabs/Model_Hero_001", "RoleConfigId": 3}}}]})");
    }
    ~Story() override { Clock::Run(); }

    // Somebody of the library, who enters the story.
    void Choose(const Ref<RoleLibraryData>& card)
    {
        // The assignment runs from right to left, so card and hall both get module 1.
        HallWorld::Instance()->CurrentModuleId = card->InModuleId = 1;
        HallWorld::Instance()->CurrentRoleKey = card->SaveKey;
    }
    void Begin()
    {
        Choose(HallWorld::Instance()->GetRole(1));
        Finish(GameWorld::Instance()->Install());
    }
    // Needs an installed world, because the room is made under the current record's map root. The
    // room joins the record before its stove and Tamsin are installed with it, and each of those
    // is listed in the room after its own Install.
    Ref<BattleRoom> AddRoom(const std::string& key)
    {
        auto record = BattleHelper::Record();
        auto art = Template::Load("Rooms/Kitchen")->Create(record->MapRoot->Owner());
        art->SetSaved(true);
        auto room = Make<BattleRoom>();
        room->Data = Make<LevelRoomData>();
        room->Data->Key = key;
        room->RoomArt = art->Get<BaseArtRoom>();
        room->RoomArt->Install();
        record->Rooms.push_back(room);

        auto stove = art->Find("Stove")->Get<MapNodeElement>();
        Finish(stove->Install(room));
        room->Nodes.push_back(stove);
        auto npc = art->Find("Tamsin")->Get<NpcRoleModel>();
        Finish(npc->Install(room));
        // Every kitchen comes from one template, so the key takes in the room's: for room "a" it
        // is "tamsin of a".
        npc->CurrentRecordData->Key = "tamsin of " + key;
        room->Npcs.push_back(npc);
        return room;
    }
};
