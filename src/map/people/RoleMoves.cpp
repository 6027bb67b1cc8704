/*
 * Moves people about the map in tasks that set a goal and then look once a frame whether it is
 * reached or something else has taken over. Small guard objects hold what a walk changes, such as
 * arrival distance, plot flag or speed, and undo it when the task ends. A walk to a single place
 * puts the person there at once when he can't walk. Rounds, journeys through doors and the use of
 * spots in a room build on this.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Random.h"
#include "engine/ways/GridGraph.h"
#include "engine/ways/PathFollower.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "model/records/UnitRecordData.h"
#include "model/saves/GameWorldRecord.h"

// What a walk changes about somebody, until it is over, however it ends. Of several at once the last one decides how near
// is near enough.
class BaseRoleModel::Walk
{
public:
    // The number is the count including this walk, so the destructor can tell whether another has
    // begun since.
    Walk(BaseRoleModel& role, float endDistance) : _role(&role), _number(++role._walks)
    {
        if (role.PathFind)
            role.PathFind->EndReachedDistance = endDistance;
    }
    ~Walk()
    {
        // If walk 1 ends while walk 2 is under way, the count is 2 and not 1, so the distance of
        // walk 2 stays. Walk 2 puts the usual one back later.
        if (_role && _role->PathFind && _role->_walks == _number)
            _role->PathFind->EndReachedDistance = EndDistance;
    }
    // A copy would carry the same number and reset the distance when the first of the two ends.
    Walk(const Walk&) = delete;

private:
    Weak<BaseRoleModel> _role;
    uint32_t _number;
};

BaseRoleModel::PlotMove::PlotMove(BaseRoleModel& role) : _role(&role)
{
    // Counted, because plot moves can overlap: with two at once the flag stays set until the
    // second has ended too.
    ++role._plotMoves;
    role.CurrentRecordData->IsPlotMove = true;
}

BaseRoleModel::PlotMove::~PlotMove()
{
    if (_role && --_role->_plotMoves == 0)
        _role->CurrentRecordData->IsPlotMove = false;
}

// Needs a PathFind, unlike Walk, which does without one.
BaseRoleModel::Pace::Pace(BaseRoleModel& role, float speed) : _role(&role)
{
    // Only the first pace notes the usual speed; a second would note that of the first. With a
    // usual speed of 2 and paces of 3 and then 5, 2 is noted, and it returns when both have ended.
    // Until then the speed set last stays.
    if (role._paces++ == 0)
        role._usualSpeed = role.PathFind->MaxSpeed;
    role.PathFind->MaxSpeed = speed;
}

BaseRoleModel::Pace::~Pace()
{
    if (!_role || --_role->_paces > 0)
        return;
    const float usual = std::exchange(_role->_usualSpeed, 0);
    if (_role->PathFind)
        _role->PathFind->MaxSpeed = usual;
}

// Nobody walks where nobody sees it. The map that makes room for a battle comes back, but not before those have arrived
// whom the battle's end sends somewhere.
bool BaseRoleModel::CanWalk() const
{
    // Somebody on an inactive map may still walk while a fight is undecided, or, without a fight,
    // while the check after a battle is awaited.
    auto fight = BattleHelper::FightContent();
    return Owner()->IsActiveInTree() ||
           (fight ? fight->CurrentResult == EFightResult::None : GameWorld::Instance()->IsWaitBattleOverCheck);
}

Vec3 BaseRoleModel::PlaceBeside(Vec3 from, Vec3 offset) const
{
    constexpr float step = 0.2f; // whoever stands in a door isn't quite on the floor
    const Vec3 here = Trans()->Position();
    // The sign of offset.X doesn't count, only the side that from lies on. With here at 5, from at
    // 3 and an offset of 1, the place is 4. If no walkable node lies within 0.2 of it, 6 is taken
    // without another check. Without a graph it stays 4.
    const float apart = from.X < here.X ? -std::abs(offset.X) : std::abs(offset.X);
    auto graph = GetPathGraph();
    const Vec3 near = here + Vec3(apart, offset.Y);
    return graph && !graph->NearestNode(near, ENodes::Walkable, step) ? here + Vec3(-apart, offset.Y) : near;
}

Task<> BaseRoleModel::AutoMoveToPos(Vec3 targetPos, ETriggerAuthority authority, float setEndReachedDistance)
{
    // A second call during such a walk is dropped, not queued.
    if (IsAutoMove || !PathFind)
        co_return;
    // -1 stands for the usual distance. As this is declared before the guard below, it is undone
    // after it.
    Walk walk(*this, setEndReachedDistance == -1 ? EndDistance : setEndReachedDistance);
    struct Led
    {
        Weak<BaseRoleModel> Role;
        ETriggerAuthority Before;
        // Runs on arrival, on a jump, on a change of room and when the task is dropped, so he
        // can't be left marked as led or with the borrowed authority.
        ~Led()
        {
            if (!Role)
                return;
            Role->EnterState(EMapRoleState::Idle, true);
            Role->IsAutoMove = false;
            Role->TriggerAuthority = Before;
        }
    } led{Ref<BaseRoleModel>(this), TriggerAuthority};
    TriggerAuthority = authority;
    IsAutoMove = true;
    // ReachedEnd is asked before the first WalkTo, so no earlier path may be left to answer for
    // this one.
    PathFind->ClearPath();
    const std::string room = RoomKey; // the place lies there, wherever somebody takes him meanwhile
    while (!PathFind->ReachedEnd() && BattleHelper::Record() && RoomKey == room) {
        if (!CanWalk()) {
            Trans()->SetPosition(targetPos);
            break;
        }
        WalkTo(targetPos);
        co_await EndOfFrame();
    }
}

Task<> BaseRoleModel::MoveTarget(Ref<Transform> target, bool isTimePass, bool setReachedDistance)
{
    auto room = Room();
    // In a room that isn't active nothing happens at all, not even the jump to the target. That is
    // only for a room that is left or put away during the walk.
    if (!target || !room || !room->IsActive())
        co_return;
    SetMoveTaget(target);
    Walk walk(*this, setReachedDistance ? 0.05f : EndDistance);
    std::optional<PlotMove> goesOn;
    // Held outside the if, so that the flag lasts until the task ends.
    if (isTimePass)
        goesOn.emplace(*this);
    // Another walk may take him elsewhere.
    while (Target && Target == target && !CurrentRecordData->IsReachTarget && BattleHelper::Record()) {
        // Asked anew each frame, as he may be in another room by now.
        room = Room();
        if (!room || !room->IsActive() || !CanWalk()) {
            Trans()->SetPosition(target->Position());
            break;
        }
        co_await EndOfFrame();
    }
    // A target that another walk has set meanwhile must stay.
    if (Target == target)
        SetMoveTaget(nullptr);
}

// --- Rounds ---

template <class T>
static Ref<T> FindByKey(const std::vector<Weak<T>>& list, const std::string& key)
{
    for (auto& each : list)
        if (each && each->Key == key)
            return each.Lock();
    return nullptr;
}

// Takes the first of these ways that his room has. If it has none, the task is empty and he stays
// as he is.
Task<> BaseRoleModel::MoveWayPath(const std::vector<std::string>& selfPatrolWays, bool isLoopMove)
{
    auto room = Room();
    if (room && room->RoomArt)
        for (auto& key : selfPatrolWays)
            if (FindByKey(room->RoomArt->Ways(), key))
                return MoveWayPath(key, isLoopMove, false);
    return {};
}

// Whoever was drawn away from his round takes it up where he was heading.
static Vec3 StartOf(BaseRoleModel& role, const std::vector<Vec3>& points)
{
    auto npc = role.Npc();
    if (!npc || !npc->RestUpPos)
        return role.Trans()->Position();
    // Taken out and reset, so that it serves for one return only. Height is left out of the
    // comparison. The points must not be empty, which MoveWayPath checks before it calls this.
    const Vec2 left = std::exchange(npc->UpTarPos, {}).Flat();
    npc->RestUpPos = false;
    return *std::min_element(points.begin(), points.end(),
                             [&](Vec3 a, Vec3 b) { return Distance(a.Flat(), left) < Distance(b.Flat(), left); });
}

static std::vector<Vec3> NearestFirst(const std::vector<Vec3>& points, Vec3 start)
{
    std::vector<Vec3> sorted;
    // Points equally far away keep their order. Seen from 0, points at 5, 2 and 9 become 2, 5 and
    // 9.
    for (auto& point : points)
        sorted.insert(std::upper_bound(sorted.begin(), sorted.end(), point,
                                       [&](Vec3 a, Vec3 b) { return Distance(a, start) < Distance(b, start); }),
                      point);
    return sorted;
}

Task<> BaseRoleModel::MoveWayPath(std::string patroWay, bool isLoolMove, bool IsTargetNoBreak)
{
    auto way = BattleHelper::MapContent()->GetPatrolWay(patroWay);
    auto points = way ? way->Points() : std::vector<Vec3>();
    // Another walk takes him elsewhere.
    auto givesWay = [&] { return IsAutoMove || (Target && !IsTargetNoBreak); };
    // Must come before StartOf, which uses up the place he left: a round that is refused here
    // keeps it for the next try.
    if (points.empty() || givesWay())
        co_return;
    const Vec3 start = StartOf(*this, points);
    // The number tells this way from one that is set later, both in the loop and when clearing up.
    const uint32_t number = SetFindWay(NearestFirst(points, start), isLoolMove);
    if (IsTargetNoBreak)
        SetMoveTaget(nullptr); // he would go there first, and perhaps never arrive
    Walk walk(*this, 0.05f);
    // Unlike a walk to one place, a round simply ends when he becomes inactive; he isn't put
    // anywhere.
    while (BattleHelper::Record() && IsOnWay(number) && Owner()->IsActiveInTree() && !givesWay())
        co_await EndOfFrame();
    if (IsOnWay(number))
        ClearFindWay();
}

// --- From room to room ---

// Where he may go next: anywhere else that he hasn't been, or on from where he is in the list.
static std::vector<std::string> NextRooms(const std::vector<std::string>& rooms, std::vector<std::string>& visited,
                                          const std::string& current, bool isRandom)
{
    if (!isRandom) {
        // The visited rooms must be the beginning of the list, or else it starts over. With A, B
        // and C, having visited A leaves B and C, and having visited all leaves none. The size is
        // compared first so that std::equal can't read past the end of rooms.
        if (visited.size() > rooms.size() || !std::equal(visited.begin(), visited.end(), rooms.begin()))
            visited.clear();
        return {rooms.begin() + static_cast<ptrdiff_t>(visited.size()), rooms.end()};
    }
    std::vector<std::string> next;
    for (auto& room : rooms)
        if (room != current && std::find(visited.begin(), visited.end(), room) == visited.end())
            next.push_back(room);
    for (size_t i = next.size(); i-- > 0;)
        std::swap(next[i], next[Random::General().Range(0, static_cast<int32_t>(next.size()))]);
    return next;
}

// Goes through one door at most for each call. CacheMoveRoom in his record carries the progress
// from one call to the next.
Task<> BaseRoleModel::MoveNextRoom(std::vector<std::string> moveRooms, bool isRandomMoveRoom, bool isRestInEnd,
                                   bool isNoPatrol)
{
    if (isNoPatrol)
        CurrentRecordData->CacheMoveRoom.clear();
    // Once more from the beginning, if he has been everywhere; a room without a way out is no reason to go on for ever.
    for (int turn = 0; turn < 2 && !moveRooms.empty(); ++turn) {
        auto& visited = CurrentRecordData->CacheMoveRoom;
        for (auto& key : NextRooms(moveRooms, visited, RoomKey, isRandomMoveRoom)) {
            auto door = BattleHelper::MapContent()->GetDoor(RoomKey, key);
            // Rooms that can't be reached from here, or not by an Npc, are passed over without
            // being noted as visited.
            if (!door || (Npc() && door->ShieldType == EDoorShieldType::NoNpc))
                continue;
            // Noted before he sets out, so the room counts even if the walk is broken off.
            visited.push_back(key);
            // Only in an active room does he walk to the door first; elsewhere he goes through at
            // once.
            if (auto room = Room(); room && room->IsActive())
                co_await MoveTarget(door->Trans(), true, false);
            co_return co_await door->EnterRoom(Ref<BaseRoleModel>(this));
        }
        if (!isRestInEnd)
            co_return;
        // Reached when no room was left or none had a usable door. The second turn then chooses
        // from the whole list again.
        visited.clear();
    }
}

Task<> BaseRoleModel::MoveRoomAndShow(std::string roomKey, bool IsPassTime)
{
    auto door = BattleHelper::MapContent()->GetDoor(RoomKey, roomKey);
    if (!door)
        co_return;
    // Kept from before the door, because Room() may give another one once he is through, and it is
    // this one that BackShowRoom is called on.
    auto room = Room();
    co_await room->LookRoomNode(Ref<MapUnitElement>(this));
    co_await MoveTarget(door->Trans(), IsPassTime, false);
    co_await Seconds(0.3f);
    co_await door->EnterRoom(Ref<BaseRoleModel>(this));
    if (!Hero())
        co_await room->BackShowRoom();
}

// --- Places to sit, lean or sleep ---

static Ref<RoomPerformanceStatus> FindSpot(const Ref<BattleRoom>& room, const std::string& key)
{
    return room && room->RoomArt ? FindByKey(room->RoomArt->PerformaceStatusList(), key) : nullptr;
}

Task<> BaseRoleModel::UsePerformanceStatus(std::string key)
{
    if (PerformanceStateName == key)
        co_return;
    auto record = BattleHelper::Record();
    // An index rather than an iterator, which would not survive a change of the list during the
    // awaits.
    for (size_t i = 0; record && i < record->Rooms.size(); ++i) {
        auto room = record->Rooms[i];
        auto spot = FindSpot(room, key);
        if (!spot)
            continue;
        // The spot may be in any room on record, so he is brought to its place before he uses it.
        if (room != Room())
            co_await EnterRoom(room, spot->Trans()->Position(), bool(Hero()));
        co_await spot->Use(Ref<BaseRoleModel>(this));
    }
}

// Not a coroutine itself: LeaveSpot is started only if he holds a spot.
Task<> BaseRoleModel::CancelPerformanceStatus()
{
    if (PerformanceStateName.empty())
        return {}; // as nearly always
    return LeaveSpot();
}

Task<> BaseRoleModel::LeaveSpot()
{
    auto record = BattleHelper::Record();
    // A copy, since Cancel may change the name, and the comparison below needs the old one.
    const std::string key = PerformanceStateName;
    for (size_t i = 0; record && i < record->Rooms.size(); ++i)
        if (auto spot = FindSpot(record->Rooms[i], key))
            co_await spot->Cancel(Ref<BaseRoleModel>(this));
    // The place may be gone, with another variant of the room or since a save.
    if (PerformanceStateName != key)
        co_return;
    PerformanceStateName.clear();
    if (Hero() && record)
        Owner()->SetParent(record->MapRoot->Owner(), true); // or he would go with what it stood on
}
