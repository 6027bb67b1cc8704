#pragma once

#include "engine/draw/Camera.h"
#include "engine/task/Task.h"
#include "engine/ways/GridGraphs.h"
#include "map/Kinds.h"
#include "map/rooms/AudioTrigger.h"
#include "map/rooms/RoomRoots.h"

class BattleArtRoom;
class BattleArtRoomDoor;
class BattleArtVisualRoom;
class RoomPatrolWay;
class RoomPerformanceStatus;
class TimeLineControl;
class VirtualCamera;

// How a room looks and sounds, and where everything in it stands. Its template has these below "TimeLine": "ArtRoot" is
// the scenery, "Camera" its cameras, "DesignRoot" whoever and whatever can be met, "LightRoot" the lights, "PlotRoot" what
// scenes need, "PathFindRoot" the floors. Start from "Scene/Common/Prefabs/Room", which has them all.
//
// Saves keep what stands in the design. All else is as the template has it after a load.
class BaseArtRoom : public Component
{
public:
    std::string RoomName;
    EArtRoomType RoomType = EArtRoomType::None;
    std::vector<ERoomTagType> RoomTags;
    Weak<class TimeLineControl> TimeLine;
    Weak<MapRoomDesignRoot> DesignRoot;
    Weak<MapRoomLightRoot> LightRoot;
    Weak<Transform> PlotRoot;
    Weak<Transform> SceneTipRoot; // for what sparkles
    Ref<AudioTrigger> Auido;
    Weak<Camera> Cam;
    Weak<VirtualCamera> VirtualCam;
    std::vector<Weak<SceneObject>> PlotNodes;
    int32_t LastingRenderer = -1; // what its camera was told to show for good
    // Where one can walk.
    Weak<GridGraphs> PathFind;
    int32_t ActiveBranchId = 0;

    // This room as one of its kinds, or none.
    Ref<BattleArtRoom> ExploreRoom();
    Ref<BattleArtVisualRoom> VisualRoom();

    void Install();
    // Shows this variant of the design, and finds what is in it.
    void ActiveBranch(int32_t branchId);
    // After a load.
    void Reload();
    void FreshRoom();
    virtual Task<> SetFollowCamera(Ref<Transform> target);
    virtual void SwitchWeatherLight(EWeatherType weatherType, bool isShowAnim);
    // A soft, dim view.
    void OpenVagueEffect();
    void CloseVagueEffect();

    // Of the active design.
    const std::vector<Weak<BattleArtRoomDoor>>& Doors() const { return _doors; }
    const std::vector<Weak<RoomPatrolWay>>& Ways() const { return _ways; }
    const std::vector<Weak<RoomPerformanceStatus>>& PerformaceStatusList() const { return _performaceStatus; }
    template <class T>
    std::vector<Ref<T>> GetArtMapNode() const
    {
        return DesignRoot ? DesignRoot->All<T>(ActiveBranchId) : std::vector<Ref<T>>();
    }

    void Describe(Fields& f) override;

private:
    void FindParts();

    std::vector<Weak<BattleArtRoomDoor>> _doors;
    std::vector<Weak<RoomPatrolWay>> _ways;
    std::vector<Weak<RoomPerformanceStatus>> _performaceStatus;
};
