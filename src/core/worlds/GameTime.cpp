#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/GameWorldRecord.h"

Task<> GameWorld::AddGameTimeByGrid() { return AddGameTime(BattleConfig::Instance()->TimeGridUnit); }

Task<> GameWorld::AddGameTime(float change) { return SetGameTime(WorldRecord->GameTime + change); }

Task<> GameWorld::SetGameTime(float time)
{
    auto record = WorldRecord.Lock();
    record->GameTime = time;
    // What a script does may change any of these lists, or end the story.
    for (size_t i = 0; record && i < record->Rooms.size(); ++i) {
        auto room = record->Rooms[i];
        for (size_t j = 0; j < room->Nodes.size(); ++j)
            if (auto node = room->Nodes[j].Lock(); node && node->CurrentRecordData && node->NodeData)
                co_await BattleHelper::OnTrigger(node, ETriggerType::GameTime);
        for (size_t j = 0; j < room->Npcs.size(); ++j)
            if (auto npc = room->Npcs[j].Lock();
                npc && npc->CurrentRecordData && npc->LinkData && npc->LinkData->ModelData)
                co_await BattleHelper::OnTrigger(npc, ETriggerType::GameTime);
    }
}
