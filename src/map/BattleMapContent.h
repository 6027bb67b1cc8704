#pragma once

#include "events/Kinds.h"
#include "map/rooms/BattleRoom.h"

class BaseRoleModel;
class BattleNpcRole;
class BattleRole;
class RoleRecordData;

// The map of the running world: its rooms and everybody in them.
class BattleMapContent final : public Object
{
public:
    // The rooms of the current stage, one after the other.
    Task<> CreateMap();
    void EnterMap();
    void LeaveMap();

    // These give none where there is no such thing.
    Ref<BattleRoom> GetRoom(const std::string& key) const;
    Ref<BattleArtRoomDoor> GetDoor(const std::string& doorKey) const;
    Ref<BattleArtRoomDoor> GetDoor(const std::string& currentRoomKey, const std::string& targetRoomKey) const;
    Ref<RoomPatrolWay> GetPatrolWay(const std::string& wayKey) const;
    Ref<NpcRoleModel> GetNpcRoleModel(const std::string& key) const;
    Ref<BattleNpcRole> GetNpcRole(const std::string& key) const;
    Ref<RoleRecordData> GetNpcRecord(const std::string& key) const;
    // In the hero's room.
    Ref<NpcRoleModel> FindNpcModel(const Ref<BattleRole>& role) const;
    bool IsExitAlertRole() const;
    // Room by room, in their order.
    std::vector<Ref<MapUnitElement>> GetAllUnit() const;
    std::vector<Ref<NpcRoleModel>> GetAllNpc() const;
    std::vector<Ref<MapNodeElement>> GetAllNode() const;

    // After a battle.
    void RefreshBindNpcModel();
    void BackRoomBgm();
    // From the travel map, or from a shop on it: he stands where he set out, unless the story has led him on.
    void BackToRoom();

    // A step that the player makes; and a walk that a script wants.
    void MoveHeroToTargetPos(Vec3 pos, float dir);
    Task<> MoveHeroToTargetPos(Vec3 pos, ETriggerAuthority authority);
    Task<> TimeLapse();
    // Something that concerns everybody: room by room, first the things, then the people, one after the other.
    Task<> OnTrigger(ETriggerType type);
    // Something was written down.
    Task<> OnRecordChange();
    Task<> AddNpcEventSign(std::string nameKey, std::string eventKey);
    Task<> RemoveNpcEventSign(std::string nameKey, std::string eventKey);
};
