#include "model/saves/GameWorldRecord.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/items/ShopData.h"

REGISTER_CLASS(GameWorldRecord);

GameWorldRecord::GameWorldRecord() : MapRecord(Make<ChaptMapSaveRecord>()) {}

Ref<BattleRoom> GameWorldRecord::CurrentActiveRoom() const
{
    if (!CurrentActiveRoomKey.empty())
        for (auto& room : Rooms)
            if (room->Data && room->Data->Key == CurrentActiveRoomKey)
                return room;
    return nullptr;
}

void GameWorldRecord::SetCurrentActiveRoom(const Ref<BattleRoom>& room)
{
    CurrentActiveRoomKey = room && room->Data ? room->Data->Key : "";
}

Ref<BaseLevelModules> GameWorldRecord::LevelModule() const
{
    return CurrentStage ? CurrentStage->Data->LevelModules : nullptr;
}

void GameWorldRecord::NewRandom()
{
    RandomSeed = static_cast<int32_t>(Clock::LocalTicks());
    Random = ::Random(RandomSeed);
}

// Its rooms as they are now, with those that it has got since the save was written, and without those that have left it.
void GameWorldRecord::TakeStage()
{
    std::erase_if(Rooms, [](auto& room) { return !room->RoomArt; });
    for (auto& data : CurrentStage ? CurrentStage->Data->Rooms : std::vector<Ref<LevelRoomData>>()) {
        if (!data)
            continue;
        if (auto room = BattleHelper::MapContent()->GetRoom(data->Key)) {
            room->Data = data;
            continue;
        }
        auto room = Rooms.emplace_back(Make<BattleRoom>());
        room->CreateRoom(data);
        room->SetActive(false);
    }
}

Task<> GameWorldRecord::Reload()
{
    NewRandom();
    TakeStage();
    // The script that made the save doesn't go on.
    CurrentTriggerNode = nullptr;
    HeroModel->Reload();
    auto active = CurrentActiveRoom();
    if (!active)
        Log::Info("死亡房间重置进行加载,不设置路径");
    else if (active->RoomArt && active->RoomArt->PathFind)
        active->RoomArt->PathFind->MakeCurrent();
    for (auto& room : Rooms)
        room->Reload();
    // Whoever was on his way on the area map is back where he set out, and no other room is shown him.
    if (active)
        for (auto& room : Rooms)
            room->SetActive(room == active);
    auto map = BattleHelper::MapContent();
    map->EnterMap();
    HeroModel->ShowStealth();

    auto art = active ? active->RoomArt.Lock() : nullptr;
    if (art && HeroModel->Model)
        Forget(art->SetFollowCamera(HeroModel->Model->Trans_Center.Lock()));
    for (size_t i = 0; i < Rooms.size(); ++i)
        co_await Rooms[i]->AddNewcomers();
    // These may take as long as they like: a dialogue, for one.
    for (auto& unit : map->GetAllUnit())
        Forget(BattleHelper::OnTrigger(unit, ETriggerType::PlotChange));
    if (art && art->Auido)
        art->Auido->PlayBgm(1);
}

void GameWorldRecord::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("MapRoot", MapRoot);
    f("Data", Data);
    f("GameTimeState", GameTimeState);
    f("VolumeEffectType", VolumeEffectType);
    f("GameTime", GameTime);
    f("RandomSeed", RandomSeed);
    f("CurrentMissionId", CurrentMissionId);
    f("HeroRole", HeroRole);
    f("HeroModel", HeroModel);
    f("CurrentTriggerNode", CurrentTriggerNode);
    f("CurrentActiveRoomKey", CurrentActiveRoomKey);
    f("CurrentStage", CurrentStage);
    f("LevelData", LevelData);
    f("Rooms", Rooms);
    f("LookTimelineRecords", LookTimelineRecords);
    f("MapRecord", MapRecord);
    f("ShopViewRecords", ShopViewRecords);
}
