#include "map/BattleRoom.h"

#include "map/MapNodeElement.h"
#include "map/NpcRoleModel.h"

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
