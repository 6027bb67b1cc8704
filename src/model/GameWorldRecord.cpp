/*
 * Holds the state of a running world. The active room is stored as a key and found again among
 * Rooms at each request, so it yields null once no room has that key.
 */
#include "model/GameWorldRecord.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/BattleRoom.h"
#include "map/HeroRoleModel.h"
#include "map/MapData.h"

REGISTER_CLASS(GameWorldRecord);

GameWorldRecord::GameWorldRecord() : MapRecord(Make<ChaptMapSaveRecord>()) {}

Ref<BattleRoom> GameWorldRecord::CurrentActiveRoom() const
{
    for (auto& room : Rooms)
        if (room->Data && room->Data->Key == CurrentActiveRoomKey)
            return room;
    return nullptr;
}

void GameWorldRecord::SetCurrentActiveRoom(const Ref<BattleRoom>& room)
{
    // No room, or one without data, clears the key.
    CurrentActiveRoomKey = room && room->Data ? room->Data->Key : "";
}

Ref<BaseLevelModules> GameWorldRecord::LevelModule() const
{
    // A stage must have its Data before this is asked.
    return CurrentStage ? CurrentStage->Data->LevelModules : nullptr;
}

void GameWorldRecord::Reload() {}

void GameWorldRecord::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("MapRoot", MapRoot);
}
