#include "map/rooms/BattleRoom.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"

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

void BattleRoom::CreateRoom(const Ref<LevelRoomData>& data) { Data = data; }
Task<> BattleRoom::CreateMap() { return {}; }
Task<> BattleRoom::SwitchBranch(int32_t, bool) { return {}; }
Task<> BattleRoom::GenMap() { return {}; }
void BattleRoom::SetActive(bool) {}
void BattleRoom::LeaveRoom() {}
void BattleRoom::FreshMapPath() {}
void BattleRoom::SetRoomCameraBackColor() {}
void BattleRoom::SetPlotNodeActive(int32_t, bool) {}
void BattleRoom::Reload() {}
void BattleRoom::UnInstall() {}
Way BattleRoom::ABFind(Vec3, Vec3) const { return {}; }
std::vector<Ref<MapNodeElement>> BattleRoom::ConstructNodes(Vec3, float) const { return {}; }
std::vector<Ref<NpcRoleModel>> BattleRoom::ConstructModels(Vec3, float) const { return {}; }
Task<> BattleRoom::LookRoomNode(Ref<MapUnitElement>) { return {}; }
Task<> BattleRoom::BackShowRoom() { return {}; }

void BattleRoom::Describe(Fields& f)
{
    f("InitPos", InitPos);
    f("Data", Data);
    f("RoomArt", RoomArt);
    f("Npcs", Npcs);
    f("Nodes", Nodes);
}
