/*
 * Times the saving and loading of a made-up game world. MakeWorld builds it from two small
 * templates, and each benchmark takes it through one stage: noting the snapshot, printing the
 * text, or parsing and entering it again. A general JSON library prints the same content as a
 * yardstick. The world is made before the timed loop, so that only the stage itself counts.
 */
#include "battle/roles/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/scene/SavedTree.h"
#include "engine/scene/Scene.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/items/ItemData.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

// A grown story: 30 rooms, 200 units and 300 things. Of saving it, the frame pays for the snapshot alone; the rest is the
// worker's.

namespace {

constexpr int Rooms = 30, Units = 200, Things = 300;

std::string RoomText()
{
    std::string units;
    // 200 / 30 + 1 gives 7 units to a room: 4 nodes at the even numbers and 3 NPCs at the odd
    // ones. Each entry brings its own leading comma, since Light comes before them all.
    for (int i = 0; i < Units / Rooms + 1; ++i)
        units += std::string(i % 2 ? R"(, {"Name": "Npc", "NpcRoleModel": {}})"
                                   : R"(, {"Name": "Node", "MapNodeElement": {"Key": "chest"}})");
    return R"({"Name": "Room", "BaseArtRoom": {"RoomName": "room"}, "Children": [{"Name": "Light"})" + units + "]}";
}

Ref<SceneObject> MakeWorld()
{
    Resources::Give("Story.json", R"({"Name": "World", "GameWorldRecord": {}, "Children": [{"Name": "MapRoot"}]})");
    Resources::Give("Room.json", RoomText());
    auto world = Template::Load("Story")->Create();
    auto record = world->Get<GameWorldRecord>();
    int units = 0, things = 0;
    for (int i = 0; i < Rooms; ++i) {
        auto art = Template::Load("Room")->Create(world->Find("MapRoot"));
        art->SetSaved(true);
        auto room = Make<BattleRoom>();
        room->RoomArt = art->Get<BaseArtRoom>();
        record->Rooms.push_back(room);
        for (auto& node : art->AllInChildren<MapNodeElement>(true)) {
            node->CurrentRecordData = Make<UnitRecordData>();
            node->CurrentRecordData->Records = {Make<MapRecordValue>("opened"), Make<MapRecordValue>("searched")};
            room->Nodes.push_back(node);
            ++units;
        }
        for (auto& npc : art->AllInChildren<NpcRoleModel>(true)) {
            // Only NPCs are held to the limit. 28 rooms of 7 make 196 and the 4 nodes of the next
            // room make 200; from there on NPCs get no role and aren't added to their room.
            if (units++ >= Units)
                break;
            npc->Role = Make<BattleNpcRole>();
            npc->Role->Data = Make<NpcRoleData>();
            // things counts on through all rooms: at 4 each, the first 75 NPCs use up the 300, and
            // later ones get none.
            for (int thing = 0; thing < 4 && things < Things; ++thing, ++things)
                npc->Role->Data->BagItems.push_back(Make<ItemData>(2000 + thing));
            room->Npcs.push_back(npc);
        }
    }
    return world;
}

void TakeTheSnapshotOfAStory(benchmark::State& state)
{
    auto world = MakeWorld();
    for (auto _ : state)
        benchmark::DoNotOptimize(SavedTree::Note(world));
    Scene::Close();
}
BENCHMARK(TakeTheSnapshotOfAStory)->Unit(benchmark::kMillisecond);

void WriteItsTextOnTheWorker(benchmark::State& state)
{
    auto value = SavedTree::Write(MakeWorld());
    for (auto _ : state)
        benchmark::DoNotOptimize(value.Print());
    Scene::Close();
}
BENCHMARK(WriteItsTextOnTheWorker)->Unit(benchmark::kMillisecond);

void WriteAsMuchJsonByHand(benchmark::State& state)
{
    auto json = nlohmann::json::parse(SavedTree::Write(MakeWorld()).Print());
    for (auto _ : state)
        benchmark::DoNotOptimize(json.dump());
    Scene::Close();
}
BENCHMARK(WriteAsMuchJsonByHand)->Unit(benchmark::kMillisecond);

void LoadAStory(benchmark::State& state)
{
    auto text = SavedTree::Write(MakeWorld()).Print();
    // The world that gave the text is closed before the loop, so no round loads beside it.
    Scene::Close();
    // Destroying the world is part of the time, and keeps the rounds from piling up worlds.
    for (auto _ : state)
        SavedTree(Value::Parse(text)).Enter()->Destroy();
}
BENCHMARK(LoadAStory)->Unit(benchmark::kMillisecond);

} // namespace
