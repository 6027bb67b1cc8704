#pragma once

#include "engine/scene/SavedTree.h"
#include "map/BattleMapContent.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "tests/core/Story.h"

// A story of two rooms. In the yard, where it begins, stand Tamsin and a well with a letter on its rim; a door leads to the
// parlour.
//
//     class LampTest : public Village {};
//     TEST_F(LampTest, BurnsOut)
//     {
//         Begin();
//         Finish(Node("well")->OnTriggerEvent(ETriggerType::Reached));
class Village : public Story
{
protected:
    // What the well and Tamsin have beside their names may be given, as a template has it; and what the stage does.
    explicit Village(const std::string& well = "{}", const std::string& tamsin = "{}", const std::string& module = "null")
    {
        Resources::Give("GameModule/Chapter1/Shore.json", R"({"$type": "StageConfig", "Data": {"Name": "shore",
            "LevelModules": )" + module + R"(, "Rooms": [
            {"Key": "yard", "Type": "Born", "ArtPath": "Rooms/Yard"}, {"Key": "parlour", "ArtPath": "Rooms/Parlour"}]}})");
        GiveRoom("Yard", "parlour door",
                 R"(
            {"Name": "Start", "Transform": {"Position": [-2, 0, 0]}, "MapNodeElement": {"NodeData": {"Tag": "StartPoint"}}},
            {"Name": "Well", "BoxCollider": {"Size": [0.3, 0.3, 1]}, "MapNodeElement": {"Key": "well", "InteractiveTip": "Tip",
                "SceneItems": [{"Bind": "/TimeLine/ArtRoot/Letter"}], "NodeData": {"MapEventData": )" +
                     well + R"(}},
             "Children": [{"Name": "Tip", "Transform": {"Position": [0, 1, 0]}}]},
            {"Name": "Tamsin", "Transform": {"Position": [1, 0, 0]}, "MapNpcLink": {"CurrentData": {
                "Model": "Charator/Prefabs/Model_Tamsin", "RoleKey": "tamsin", "RoleConfigId": 3, "ModelData": )" +
                     tamsin + R"(}}})",
                 R"({"Name": "Letter", "Transform": {"Position": [0, 0.5, 0]}})");
        GiveRoom("Parlour", "yard door", "");
    }

    // With a door at its right end, named after the room. What stands there always, and in each variant, and what is only
    // to be seen, are the children of a template.
    void GiveRoom(const std::string& name, const std::string& targetDoor, const std::string& common,
                  const std::string& scenery = "", const std::vector<std::string>& variants = {""})
    {
        std::string key = name, names, branches;
        key[0] = static_cast<char>(key[0] - 'A' + 'a');
        for (auto& variant : variants) {
            const std::string branch = "\"Branch" + ToText(static_cast<int>(&variant - variants.data())) + "\"";
            names += (names.empty() ? "" : ", ") + branch;
            branches += R"(, {"Name": )" + branch + R"(, "Children": [)" + variant + "]}";
        }
        const std::string door = Format(R"({"Name": "Door", "Transform": {"Position": [3, 0, 0]},
            "BoxCollider": {"Size": [0.3, 0.3, 1]},
            "BattleArtRoomDoor": {"Key": "{0} door", "SelfKey": "{0} door", "TargetKey": "{1}"}})",
                                        key, targetDoor);
        Resources::Give(
            "Rooms/" + name + ".json",
            Format(R"({"Name": "{0}", "Template": "Scene/Common/Prefabs/Room", "BattleArtRoom": {"RoomName": "{1}"},
            "Children": [{"Name": "TimeLine", "Children": [
                {"Name": "ArtRoot", "Children": [{2}]},
                {"Name": "DesignRoot", "MapRoomDesignRoot": {"Branchs": [{3}]}, "Children": [
                    {"Name": "Common", "Children": [{4}{5}]}{6}]}]}]})",
                   name, key, scenery, names, door, common.empty() ? "" : ", " + common, branches));
    }
    // The player saves, quits, and goes on another day.
    void SaveAndLoad()
    {
        auto saved = SavedTree::Write(BattleHelper::Record()->Owner());
        GameWorld::DestroyInstance();
        Frames(2);
        Finish(GameWorld::Instance()->Restore(SaveManager::ReadStory(Value::Parse(saved.Print()))));
    }
    static Ref<BattleRoom> Room(const std::string& key) { return BattleHelper::MapContent()->GetRoom(key); }
    static Ref<MapNodeElement> Node(const std::string& key) { return BattleHelper::GetTarNode(key); }
    static Ref<BattleArtRoomDoor> Door(const std::string& key) { return BattleHelper::MapContent()->GetDoor(key); }
    static Ref<NpcRoleModel> Tamsin()
    {
        auto npcs = Room("yard")->Npcs;
        return npcs.empty() ? nullptr : npcs.front().Lock();
    }
};
