#pragma once

#include "engine/task/Task.h"
#include "map/rooms/BaseArtRoom.h"
#include "map/rooms/MapData.h"

#include <functional>

class MapNodeElement;
class MapUnitElement;
class NpcRoleModel;

// A room of the running stage.
class BattleRoom final : public Object
{
public:
    Vec3 InitPos;
    ESeekerType InitLayer = ESeekerType::Base; // the floor that it lies on
    Ref<LevelRoomData> Data;
    Weak<BaseArtRoom> RoomArt;
    std::vector<Weak<NpcRoleModel>> Npcs;
    std::vector<Weak<MapNodeElement>> Nodes;

    bool IsActive() const { return RoomArt && RoomArt->Owner()->IsActive(); }
    // Of its art; none without one.
    const std::vector<Weak<BattleArtRoomDoor>>& Doors() const;
    const std::vector<Weak<RoomPatrolWay>>& Ways() const;
    const std::vector<Weak<RoomPerformanceStatus>>& PerformaceStatusList() const;
    Ref<BattleArtRoomDoor> GetDoor(const std::string& selfKey) const;
    // NPCs first, then things.
    std::vector<Ref<MapUnitElement>> AllUnits() const;

    void CreateRoom(const Ref<LevelRoomData>& data);
    Task<> CreateMap();
    // Another variant of the room. With isBlock, until all in it have reacted.
    Task<> SwitchBranch(int32_t index, bool isBlock);
    void SetActive(bool isActive);
    void LeaveRoom();
    void FreshMapPath();
    void SetRoomCameraBackColor();
    void SetPlotNodeActive(int32_t index, bool active);
    void Reload();
    // Who and what the story has got since a save was written. The whole world must be back: their scripts look around.
    Task<> AddNewcomers();
    void UnInstall();

    // On the floors of the room that is current.
    Way ABFind(Vec3 start, Vec3 end) const;
    // Whoever is nearer than this, as one walks.
    std::vector<Ref<MapNodeElement>> ConstructNodes(Vec3 start, float dis) const;
    std::vector<Ref<NpcRoleModel>> ConstructModels(Vec3 start, float dis) const;

    // Shows the player another room, while the hero stays where he is.
    Task<> LookRoomNode(Ref<MapUnitElement> element);
    Task<> BackShowRoom();

    void Describe(Fields& f) override;

private:
    Task<> GenMap();
    Task<> AddNode(Ref<MapNodeElement> node);
    Task<> AddNpc(Ref<SceneObject> place);
    static Task<> LookFrom(Ref<BattleRoom> shown, Ref<BattleRoom> next);
};
