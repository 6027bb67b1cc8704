/*
 * Collects a room's units into one list and describes its fields; units that are gone are left
 * out, and the list keeps the others alive as long as the caller holds it.
 */
#include "map/BattleRoom.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/MapNodeElement.h"
#include "map/NpcRoleModel.h"

REGISTER_CLASS(BattleRoom);

std::vector<Ref<MapUnitElement>> BattleRoom::AllUnits() const
{
    std::vector<Ref<MapUnitElement>> units;
    for (auto& npc : Npcs)
        if (npc)
            units.push_back(npc.Lock());
    for (auto& node : Nodes)
        if (node)
            units.push_back(node.Lock());
    return units;
}

void BattleRoom::Describe(Fields& f)
{
    f("InitPos", InitPos);
    f("Data", Data);
    f("RoomArt", RoomArt);
    f("Npcs", Npcs);
    f("Nodes", Nodes);
}
