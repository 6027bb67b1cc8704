/*
 * One room of the stage: it shares ownership of its LevelRoomData but links only weakly to its art
 * and units, which may be gone and have to be checked before use.
 */
#pragma once

#include "engine/task/Task.h"
#include "map/BaseArtRoom.h"
#include "map/MapData.h"

class MapNodeElement;
class MapUnitElement;
class NpcRoleModel;

// A room of the running stage.
class BattleRoom final : public Object
{
public:
    Vec3 InitPos;
    Ref<LevelRoomData> Data;
    Weak<BaseArtRoom> RoomArt;
    std::vector<Weak<NpcRoleModel>> Npcs;
    std::vector<Weak<MapNodeElement>> Nodes;

    // NPCs first, then things.
    std::vector<Ref<MapUnitElement>> AllUnits() const;
    void Reload() {}
    void UnInstall() {}
    void FreshMapPath() {}
    Task<> SwitchBranch(int, bool) { return {}; }

    void Describe(Fields& f) override;
};
