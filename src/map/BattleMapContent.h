#pragma once

#include "map/BattleRoom.h"

// The map of the running world: its rooms and everybody in them.
class BattleMapContent final : public Object
{
public:
    Task<> CreateMap() { return {}; }
    void EnterMap();
    void LeaveMap();

    // These give none where there is no such thing.
    Ref<BattleRoom> GetRoom(const std::string& key) const;
    Ref<NpcRoleModel> GetNpcRoleModel(const std::string& key) const;
    // Room by room, in their order.
    std::vector<Ref<MapUnitElement>> GetAllUnit() const;
    std::vector<Ref<NpcRoleModel>> GetAllNpc() const;
    std::vector<Ref<MapNodeElement>> GetAllNode() const;
};
