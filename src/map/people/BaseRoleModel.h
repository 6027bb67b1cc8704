#pragma once

#include "map/units/MapUnitElement.h"
#include "services/SoundPlayData.h"

#include <optional>

class Collider;
class GridGraph;
class PathFollower;
class RoleData;
class RoleModel;
class RoleRecordData;
class Seeker;
enum class ENpcTriggerType;

// How a figure gets about, and how that sounds.
struct RoleMoveStateData
{
    ERoleMoveType MoveType = ERoleMoveType::Walk;
    SoundPlayData MoveSound{};

    void Describe(Fields& f);
};

// Somebody who walks about on the map.
class BaseRoleModel : public MapUnitElement
{
public:
    using EState = EAlertState;

    Ref<RoleRecordData> CurrentRecordData;
    EAlertState CurrentState = EAlertState::None;
    bool IsHide = false;
    // He faces where he walks. Not while the player leads him.
    bool LateSetDir = true;
    ERoleDir Dir = ERoleDir::Left;
    EMapRoleState State = EMapRoleState::None;
    ETriggerAuthority TriggerAuthority = ETriggerAuthority::MoveTrigger;
    std::string PerformanceStateName;
    Weak<Seeker> Seek;
    Weak<RoleModel> Model;
    Weak<PathFollower> PathFind;
    // Whom or what he walks to.
    Weak<Transform> Target;
    // The nearest unit that he could touch, and the one that he has to do with.
    Weak<MapUnitElement> CurrentNestElement;
    Weak<MapUnitElement> CurrentTriggerElement;
    // Those within reach, and those who have been told so.
    std::vector<Weak<MapUnitElement>> AreaElements;
    std::vector<Weak<MapUnitElement>> CacheAreaElements;
    bool IsAutoMove = false;
    std::optional<RoleMoveStateData> CurrentMoveData;

    BaseRoleModel();
    Ref<UnitRecordData> ViewData() const override;
    Task<> Install(Ref<BattleRoom> room) override;
    Task<> UnInstall() override;
    virtual Task<> EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad);
    virtual void EnterState(EMapRoleState state, bool isAnim);
    // He was moved a step.
    virtual void FreshPos() {}
    void OnLate() override;
    void Reload() override;

    void SetMoveStateData(ERoleMoveType type);
    ERoleMoveType GetCurrentStateData() const;
    Ref<RoleData> GetRoleData() const;
    void SetSeekerLayer(ESeekerType type);
    Ref<GridGraph> GetPathGraph() const;
    void FreshDir();
    void SetMoveTaget(const Ref<Transform>& target);
    // The number of this way.
    uint32_t SetFindWay(std::vector<Vec3> posList, bool isLoop);
    void SetFindWay(const std::string& patroWay, bool isLoolMove);
    void ClearFindWay();
    // Not once he is there, nor when he was given another one.
    bool IsOnWay(uint32_t number) const;
    void FindNearestUnit();
    // Where somebody stands who talks with him: on the side that he comes from, unless the floor ends there.
    Vec3 PlaceBeside(Vec3 from, Vec3 offset) const;
    // Not where nobody sees it.
    bool CanWalk() const;
    bool CheckDetectionTarget(const Ref<BaseRoleModel>& role) const;
    void OnTriggerEvent(ENpcTriggerType type);

    // --- Walks that scripts wait for (RoleMoves.cpp) ---

    // Everybody stands still while the player has no control, and whoever waits for a walk takes it from him. As long
    // as one of these lives, he walks on.
    class PlotMove
    {
    public:
        explicit PlotMove(BaseRoleModel& role);
        ~PlotMove();
        PlotMove(const PlotMove&) = delete;

    private:
        Weak<BaseRoleModel> _role;
    };
    // How fast he walks as long as it lives. Where one walk takes the place of another, the last one to end brings back how
    // he always walks.
    class Pace
    {
    public:
        Pace(BaseRoleModel& role, float speed);
        ~Pace();
        Pace(const Pace&) = delete;

    private:
        Weak<BaseRoleModel> _role;
    };

    Task<> AutoMoveToPos(Vec3 targetPos, ETriggerAuthority authority, float setEndReachedDistance);
    Task<> MoveTarget(Ref<Transform> target, bool isTimePass, bool setReachedDistance);
    // The first of these ways that lies in his room.
    Task<> MoveWayPath(const std::vector<std::string>& selfPatrolWays, bool isLoopMove);
    Task<> MoveWayPath(std::string patroWay, bool isLoolMove, bool IsTargetNoBreak);
    // Through one door.
    Task<> MoveNextRoom(std::vector<std::string> moveRooms, bool isRandomMoveRoom, bool isRestInEnd, bool isNoPatrol);
    Task<> MoveRoomAndShow(std::string roomKey, bool IsPassTime);
    Task<> UsePerformanceStatus(std::string key);
    Task<> CancelPerformanceStatus();

    void Describe(Fields& f) override;

protected:
    // Of what a search for colliders found: the nearest one that he has something to do with. All that it finds are within
    // reach.
    Ref<MapUnitElement> _GetNestUnit(const std::vector<Ref<Collider>>& hits);

private:
    class Walk;

    void FindParts();
    void FollowWay();
    void WalkTo(Vec3 place);
    Vec3 Reachable(Vec3 place);
    // Of the way that he follows; none when he has been everywhere.
    const Vec3* NextPoint() const;
    void Arrive();
    void ShowMovement(RoleModel& model);
    bool IsWorthMeeting(const MapUnitElement& unit) const;
    Task<> LeaveSpot();

    // How near to its end a walk is over, unless somebody wants it nearer.
    static constexpr float EndDistance = 0.2f;

    Vec3 _lastPos;
    Vec3 _cacheDirLenth;
    int32_t _cacheCount = 0;
    Vec3 _wanted, _instead; // where he is going, and the floor that is nearest to it
    float _withoutPath = 0; // seconds
    Vec3 _reachedTarget, _reachedFrom;
    uint32_t _walks = 0, _ways = 0, _plotMoves = 0, _paces = 0;
    float _usualSpeed = 0; // while a script says how fast he walks
};
