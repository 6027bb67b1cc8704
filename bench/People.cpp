/*
 * Builds a world with a hero and one or more street rooms, then times either plain frames in one
 * street or a change of rooms with one frame after it. Begin does the building for both: sheets
 * and room text first, then the record, the map and the hero, and last the ways of the people.
 * Both benchmarks tear down the singletons and then the scene.
 */
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/Singleton.h"
#include "core/worlds/GameWorld.h"
#include "engine/Frame.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/ways/PathFollower.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/MapData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"

#include <benchmark/benchmark.h>

// A street with 52 things and 8 people who walk their rounds, while the hero stands among them. The counting device draws
// nothing; 2 ms are the most that a frame may take here.

namespace {

std::string Street()
{
    std::string units;
    // x runs from -3.6 to 51 * 0.14 - 3.6 = 3.54. Every unit ends in a comma, so the child named
    // Last has to close the list.
    for (int i = 0; i < 52; ++i)
        units +=
            Format(R"({"Name": "Thing{0}", "Transform": {"Position": [{1}, 0.5, 0]}, "BoxCollider": {"Size": [0.2, 0.2, 1]},
                            "MapNodeElement": {"Key": "thing"}},)",
                   i, static_cast<float>(i) * 0.14f - 3.6f);
    for (int i = 0; i < 8; ++i)
        units += Format(R"({"Name": "Npc{0}", "Transform": {"Position": [{1}, 0, 0]}, "MapNpcLink": {"CurrentData": {
                            "Model": "Charator/Prefabs/Model_Tamsin", "RoleKey": "npc{0}", "RoleConfigId": 3}}},)",
                        i, i * 0.8f - 3);
    return R"({"Name": "Street", "Template": "Scene/Common/Prefabs/Room", "Children": [{"Name": "TimeLine", "Children": [
        {"Name": "DesignRoot", "Children": [{"Name": "Common", "Children": [)" +
           units + R"({"Name": "Last"}]}]}]}]})";
}

void Begin(const std::vector<std::string>& rooms)
{
    SheetManager::Instance()->Load();
    Resources::Give("Street.json", Street());
    auto world = GameWorld::Instance();
    auto record = GameHelper::Alloc<GameWorldRecord>(GameWorldRecord::ResKey);
    world->WorldRecord = record;
    record->NewRandom();
    record->HeroRole = Make<BattlePlayerRole>();
    auto data = Make<HeroRoleData>();
    data->LoadConfigData(1);
    record->HeroRole->SetHeroData(data);
    record->CurrentStage = Make<StageConfig>();
    // The rooms differ in key alone; they take their art from the text given above as Street.json.
    for (auto& key : rooms) {
        auto room = Make<LevelRoomData>();
        room->Key = key;
        room->ArtPath = "Street";
        record->CurrentStage->Data->Rooms.push_back(room);
    }
    // The building moves on with the frames, and it has to be done before MapRoot and Rooms of the
    // record are used below.
    for (auto building = world->MapContent->CreateMap(); !building.IsDone();)
        Frame::Step(1.f / 60);

    auto hero = SceneObject::Create("Hero", record->MapRoot->Owner());
    BattleHelper::AddFathFindComponent(hero, true);
    auto look = GameHelper::Alloc<SceneObject>("Charator/Prefabs/Model_Hero_001");
    GameHelper::RestTransform(look->Trans(), hero->Trans());
    auto model = hero->Add<HeroRoleModel>();
    model->Model = look->Get<RoleModel>();
    record->HeroModel = model;
    Forget(model->Install(nullptr));
    Forget(model->EnterRoom(record->Rooms[0], {}, false));
    // Install and EnterRoom were not waited for; these 100 frames, 1.67 seconds of the game, give
    // them time.
    for (int i = 0; i < 100; ++i)
        Frame::Step(1.f / 60);
    // People of the first room alone are sent on a way here; those of a second room are left as
    // they were made.
    for (auto& npc : record->Rooms[0]->Npcs)
        npc->SetFindWay({{-3, 0, 0}, {3, 0.25f, 0}}, true);
}

void StepAStreetOfPeople(benchmark::State& state)
{
    Begin({"street"});
    for (auto _ : state)
        Frame::Step(1.f / 60);
    auto record = BattleHelper::Record();
    // Read after the timing and before the singletons go. Each true adds 1, and a count of 0 would
    // mean that nobody was walking when the timing ended.
    int walking = 0;
    for (auto& npc : record->Rooms[0]->Npcs)
        walking += npc->State == EMapRoleState::Move;
    state.counters["walking"] = walking;
    Singletons::DestroyAll();
    Scene::Close();
}
BENCHMARK(StepAStreetOfPeople)->Unit(benchmark::kMicrosecond);

// Back and forth between two such streets: the frames in which the picture changes must not be seen to hang.
void EnterAStreetOfPeople(benchmark::State& state)
{
    Begin({"street", "quay"});
    auto record = BattleHelper::Record();
    for (auto _ : state) {
        // The comparison is the index: in Rooms[0] it is true and leads to Rooms[1], anywhere else
        // it is false and leads to Rooms[0]. So Begin has to be given two rooms.
        Forget(record->HeroModel->EnterRoom(record->Rooms[record->CurrentActiveRoom() == record->Rooms[0]], {}, false));
        Frame::Step(1.f / 60);
    }
    Singletons::DestroyAll();
    Scene::Close();
}
BENCHMARK(EnterAStreetOfPeople)->Unit(benchmark::kMicrosecond);

} // namespace
