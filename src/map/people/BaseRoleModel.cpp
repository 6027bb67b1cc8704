/*
 * Moves a figure about the map and finds out whom it meets. Scripts and behaviours only set a
 * target or a list of points; OnLate then runs each frame, where FollowWay steers the PathFollower
 * towards the next place, Arrive notes what has been reached, and ShowMovement derives animation,
 * sound and direction from the distance really covered. Progress lives in CurrentRecordData, so a
 * walk can be interrupted and taken up again. EnterState is the one switch between walking and
 * standing and keeps the PathFollower in step. FindNearestUnit works apart from this and tells
 * units when he comes within reach.
 */
#include "map/people/BaseRoleModel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/task/Time.h"
#include "engine/ways/PathFollower.h"
#include "events/EventData.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/SceneLinkTrigger.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "tags/TagsConfig.h"

RECORD_FIELDS_OF(RoleMoveStateData, MoveType, MoveSound)

BaseRoleModel::BaseRoleModel() : CurrentRecordData(Make<RoleRecordData>()) {}

Ref<UnitRecordData> BaseRoleModel::ViewData() const { return CurrentRecordData; }

Ref<RoleData> BaseRoleModel::GetRoleData() const
{
    // Whoever is no NPC counts as the hero.
    if (auto npc = Npc())
        return npc->NpcData();
    return BattleHelper::HeroData();
}

Task<> BaseRoleModel::Install(Ref<BattleRoom> room)
{
    co_await MapUnitElement::Install(std::move(room));
    FindParts();
}

void BaseRoleModel::FindParts()
{
    // Looked up on the owner at Install and again at Reload. A figure may lack either part, which
    // is why their users test them first.
    PathFind = Owner()->Get<PathFollower>();
    Seek = Owner()->Get<Seeker>();
    if (PathFind)
        PathFind->EndReachedDistance = EndDistance;
}

Task<> BaseRoleModel::UnInstall()
{
    if (Model)
        Model->UnInstall();
    CurrentState = EAlertState::None;
    State = EMapRoleState::Idle;
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    return MapUnitElement::UnInstall();
}

Task<> BaseRoleModel::EnterRoom(Ref<BattleRoom>, Vec3, bool)
{
    // RoomKey still names the room that he leaves, so this has to happen before it changes.
    CurrentRecordData->LastRoomKey = RoomKey;
    ClearFindWay(); // its points lie in the room that he leaves
    return CancelPerformanceStatus();
}

// --- How he moves ---

void BaseRoleModel::SetMoveStateData(ERoleMoveType type)
{
    if (CurrentMoveData && CurrentMoveData->MoveType == type)
        return;
    // The default is Walk. Where the model knows no entry for the type, he walks: asked to Run
    // without one, he gets MoveType Walk and walking speed.
    CurrentMoveData = RoleMoveStateData();
    if (Model) {
        auto& known = Model->MoveStates;
        auto found = std::find_if(known.begin(), known.end(), [&](auto& data) { return data.MoveType == type; });
        if (found != known.end())
            CurrentMoveData = *found;
    }
    auto data = GetRoleData();
    if (!PathFind || !data || CurrentMoveData->MoveType == ERoleMoveType::None)
        return;
    auto config = BattleConfig::Instance();
    // With MoveShowSpeed 2, ActionSpeed 1.5 and HeroRunSpeed 2 he walks at 3 and runs at 6. For
    // None the speed stays as it was.
    PathFind->MaxSpeed = config->MoveShowSpeed * data->ActionSpeed;
    if (CurrentMoveData->MoveType == ERoleMoveType::Run)
        PathFind->MaxSpeed *= config->HeroRunSpeed;
}

ERoleMoveType BaseRoleModel::GetCurrentStateData() const
{
    return CurrentMoveData ? CurrentMoveData->MoveType : ERoleMoveType::Walk;
}

void BaseRoleModel::SetSeekerLayer(ESeekerType type)
{
    const bool isHigh = type == ESeekerType::Hight;
    // None is treated as Base; any type but these two and Hight changes nothing.
    if (!isHigh && type != ESeekerType::None && type != ESeekerType::Base)
        return;
    SeekerLayer = isHigh ? ESeekerType::Hight : ESeekerType::Base;
    // A mask with one bit for each graph: 1 is graph 0 and 2 is graph 1, the same two that
    // GetPathGraph picks by index.
    if (Seek)
        Seek->GraphMask = isHigh ? 2 : 1;
    if (Model && Model->SpriteRender)
        Model->SpriteRender->SortingOrder = isHigh ? 4 : 0;
    // The shadow of a high figure (2) is drawn over a low figure (0), but under its own sprite
    // (4).
    if (Model && Model->ShadowSprite)
        Model->ShadowSprite->SortingOrder = isHigh ? 2 : -1;
}

Ref<GridGraph> BaseRoleModel::GetPathGraph() const
{
    auto room = Room();
    if (!room || !room->RoomArt || !room->RoomArt->PathFind)
        return nullptr;
    auto& graphs = room->RoomArt->PathFind->Graphs;
    const size_t index = SeekerLayer == ESeekerType::Hight ? 1 : 0;
    // A room with a single graph has no high floor, and the answer is null; Reload relies on that.
    return index < graphs.size() ? graphs[index] : nullptr;
}

void BaseRoleModel::FreshDir()
{
    // The sprites look to the right, so Left is half a turn about the upright axis. Only the model
    // turns, not the figure itself.
    if (Model && Dir != ERoleDir::Fixed)
        Model->Trans()->SetLocalAngles({0, Dir == ERoleDir::Right ? 0.0f : 180.0f, 0});
}

void BaseRoleModel::EnterState(EMapRoleState state, bool isAnim)
{
    // WalkTo asks for Move every frame, so the same state again must not restart animation or
    // path.
    if (State == state)
        return;
    State = state;
    if (state == EMapRoleState::Move) {
        Forget(CancelPerformanceStatus());
        Trans()->SetLocalAngles({});
        // Otherwise the first ShowMovement would count the distance by which he was moved while he
        // stood.
        _lastPos = Trans()->Position();
        if (PathFind)
            PathFind->CanMove = PathFind->CanSearch = true;
        if (isAnim && Model && CurrentMoveData)
            Model->PlayMove(*CurrentMoveData);
    } else if (state == EMapRoleState::Idle) {
        _cacheDirLenth = {};
        if (PathFind) {
            // The old goal is overwritten as well as the path, so that he doesn't set out for it
            // when searching is allowed again.
            PathFind->SetDestination(Trans()->Position());
            PathFind->CanMove = PathFind->CanSearch = false;
            PathFind->ClearPath();
        }
        if (CurrentMoveData)
            CurrentMoveData->MoveSound.Rest();
        if (isAnim && Model)
            Model->PlayIdle(false);
    }
}

// --- Where he goes ---

void BaseRoleModel::SetMoveTaget(const Ref<Transform>& target)
{
    Target = target;
    // Setting the same target again makes him set out again, since FollowWay lets him rest only
    // while this is true. Null gives the target up.
    CurrentRecordData->IsReachTarget = false;
    if (PathFind)
        PathFind->ClearPath();
}

uint32_t BaseRoleModel::SetFindWay(std::vector<Vec3> posList, bool isLoop)
{
    CurrentRecordData->IsLoopMove = isLoop;
    // An empty list is no way at all.
    CurrentRecordData->IsFindWay = !posList.empty();
    CurrentRecordData->FindWayPath = std::move(posList);
    CurrentRecordData->CacheFindWayPath.clear();
    if (PathFind)
        PathFind->ClearPath();
    // Each new way makes older numbers stale: who holds 3 hears false from IsOnWay as soon as way
    // 4 is set, even though he is walking.
    return ++_ways;
}

bool BaseRoleModel::IsOnWay(uint32_t number) const { return number == _ways && CurrentRecordData->IsFindWay; }

void BaseRoleModel::SetFindWay(const std::string& patroWay, bool isLoolMove)
{
    auto way = BattleHelper::MapContent()->GetPatrolWay(patroWay);
    // An unknown name leaves him on the way that he has.
    if (way)
        SetFindWay(way->Points(), isLoolMove);
}

void BaseRoleModel::ClearFindWay()
{
    CurrentRecordData->FindWayPath.clear();
    CurrentRecordData->IsFindWay = false;
    CurrentRecordData->CacheFindWayPath.clear();
    if (PathFind)
        PathFind->ClearPath();
}

void BaseRoleModel::OnLate()
{
    auto model = Model.Lock();
    if (!model || !model->Role || model->Role->IsDeath())
        return;
    // With IsAutoMove somebody else steers him, but his movement is still shown below.
    if (PathFind && !IsAutoMove)
        FollowWay();
    if (State == EMapRoleState::Move)
        ShowMovement(*model);
}

void BaseRoleModel::FollowWay()
{
    const bool hasWay = Target || CurrentRecordData->IsFindWay;
    // Without a goal but still in Move he goes on to the check at the end, which brings him to
    // Idle.
    if (!hasWay && State != EMapRoleState::Move)
        return;
    auto hero = BattleHelper::MapHero();
    // Only the walking stops. Target and way stay in place, and he goes on with them once the
    // player has control again.
    if (!CurrentRecordData->IsPlotMove && !(hero && hero->IsEnableControl()))
        return EnterState(EMapRoleState::Idle, true);
    if (auto target = Target.Lock()) {
        // While the target is inactive he makes for his own position, that is, he stays. A target
        // takes precedence over a way.
        const Vec3 place = target->Owner()->IsActive() ? target->Position() : Trans()->Position();
        // Who stands at his target stays there until one of them moves.
        if (State == EMapRoleState::Idle && CurrentRecordData->IsReachTarget && _reachedTarget == place &&
            _reachedFrom == Trans()->Position())
            return;
        WalkTo(place);
    } else if (auto* next = NextPoint())
        WalkTo(*next);
    if (PathFind->ReachedEnd())
        Arrive();
}

void BaseRoleModel::WalkTo(Vec3 place)
{
    PathFind->SetEnabled(true); // the player's hand may have taken the place of the investigator's own legs
    PathFind->SetDestination(Reachable(place));
    EnterState(EMapRoleState::Move, true);
}

// What lies off the floor, like a door in a wall, is reached from the nearest square: otherwise he would never set out,
// and who waits for him would wait for ever.
Vec3 BaseRoleModel::Reachable(Vec3 place)
{
    // A new goal starts with a clean slate: no substitute yet, and no time without a path.
    if (place != _wanted) {
        _wanted = _instead = place;
        _withoutPath = 0;
    }
    _withoutPath = PathFind->HasPath() ? 0 : _withoutPath + Time::Delta();
    // At 0.25 seconds a frame the third frame without a path (0.75) gets here. The count starts
    // anew, so that the substitute has the same time to prove itself.
    if (_withoutPath > 0.6f) {
        _withoutPath = 0;
        auto graph = GetPathGraph();
        auto node = graph ? graph->NearestNode(place, ENodes::Walkable) : std::nullopt;
        if (node)
            _instead = node->Position;
        else
            Trans()->SetPosition(place);
    }
    return _instead;
}

const Vec3* BaseRoleModel::NextPoint() const
{
    // The number of points visited is the index of the next one. The pointer leads into
    // FindWayPath and is good only until that list changes.
    auto& way = CurrentRecordData->FindWayPath;
    const size_t done = CurrentRecordData->CacheFindWayPath.size(); // he may come to one place twice
    return done < way.size() ? &way[done] : nullptr;
}

void BaseRoleModel::Arrive()
{
    auto& record = *CurrentRecordData;
    bool goesOn = false;
    if (Target) {
        record.IsReachTarget = true;
        // This is the place he was asked to reach, not the substitute on the floor, since
        // FollowWay compares it with where the target stands.
        _reachedTarget = _wanted;
        _reachedFrom = Trans()->Position();
    } else if (record.IsFindWay) {
        if (auto* point = NextPoint())
            record.CacheFindWayPath.push_back(*point);
        // Has to be asked before the visited points are cleared. On a way of three points without
        // a loop, the second arrival leaves one to go and he goes on; at the third none is left,
        // and the way ends. In a loop clearing them makes the first point the next one again.
        goesOn = record.IsLoopMove || NextPoint();
        if (record.CacheFindWayPath.size() >= record.FindWayPath.size()) {
            record.CacheFindWayPath.clear();
            if (!record.IsLoopMove) {
                record.FindWayPath.clear();
                record.IsFindWay = false;
                OnTriggerEvent(ENpcTriggerType::ReachTarget);
            }
        }
    }
    // Between two points of a way he doesn't change his step.
    EnterState(EMapRoleState::Idle, !goesOn);
}

// He turns only after a few frames that lead to one side, so that nobody trembles at a corner.
void BaseRoleModel::ShowMovement(RoleModel& model)
{
    const Vec3 position = Trans()->Position();
    const Vec3 moved = position - _lastPos;
    _lastPos = position;
    if (moved != Vec3{} && CurrentMoveData)
        CurrentMoveData->MoveSound.Run();
    if (Dir == ERoleDir::Fixed)
        return;
    ++_cacheCount;
    _cacheDirLenth += moved;
    // Every fourth frame the sum of the steps decides. Steps of 0.1, -0.1, 0.1 and 0.1 along X
    // give 0.2, so he faces right in spite of the step back.
    if (_cacheCount > 3) {
        // The model stands still, but State stays Move, because he may only be held up on his way.
        if (_cacheDirLenth.Flat() == Vec2{}) {
            model.PlayIdle(false);
            if (CurrentMoveData)
                CurrentMoveData->MoveSound.Rest();
        } else if (CurrentMoveData)
            model.PlayMove(*CurrentMoveData);
        // With no sideways movement he keeps the side that he faced.
        if (LateSetDir && _cacheDirLenth.X != 0)
            Dir = _cacheDirLenth.X > 0 ? ERoleDir::Right : ERoleDir::Left;
        _cacheCount = 0;
        _cacheDirLenth = {};
    }
    if (LateSetDir)
        FreshDir();
}

// --- Whom he meets ---

void BaseRoleModel::FindNearestUnit()
{
    // One buffer serves all figures. It is emptied before anybody is told, so that it holds no
    // colliders longer than needed.
    static std::vector<Ref<Collider>> hits;
    Physics::OverlapSphere(Trans()->Position(), BattleConfig::Instance()->MapTouchRange, hits);
    CurrentNestElement = _GetNestUnit(hits);
    hits.clear();

    auto isIn = [](auto& list, auto& unit) { return std::find(list.begin(), list.end(), unit) != list.end(); };
    // Who is out of reach is forgotten, and is told again when he comes back.
    std::erase_if(CacheAreaElements, [&](auto& unit) { return !isIn(AreaElements, unit); });
    const bool isHero = bool(Hero());
    // Whoever is told may change who is near.
    for (size_t i = 0; i < AreaElements.size(); ++i) {
        auto unit = AreaElements[i].Lock();
        if (!unit || isIn(CacheAreaElements, unit))
            continue;
        // Noted before the call, so that a search started by NodeTrigger doesn't tell the same
        // unit twice.
        CacheAreaElements.push_back(unit);
        unit->NodeTrigger(isHero, Ref<MapUnitElement>(this));
    }
}

// It works by itself, and offers nothing. Whatever lies behind it can be used from there, too.
static bool IsTrap(const MapUnitElement& unit)
{
    auto node = unit.Node();
    auto event = node && node->NodeData ? node->NodeData->MapEventData : nullptr;
    // The test for empty tags is needed, since all_of holds for an empty list and would make every
    // untagged event a trap.
    return event && event->Tags && !event->Tags->Tags.empty() && event->ClickEventContents.empty() &&
           event->SkillContents.empty() && !Cast<BattleArtRoomDoor>(node) &&
           std::ranges::all_of(event->Tags->Tags, [](auto& tag) { return tag.Tag == EMapTag::OnlyTrigger; }) &&
           std::ranges::none_of(event->Triggers,
                                [](auto& trigger) { return trigger && trigger->Type == ETriggerType::LeaveTrigger; });
}

// Enemies are met in other ways.
bool BaseRoleModel::IsWorthMeeting(const MapUnitElement& unit) const
{
    // He can only have to do with what is in his room and on his floor.
    if (unit.RoomKey != RoomKey || unit.SeekerLayer != SeekerLayer || unit.Hero() || IsTrap(unit))
        return false;
    auto npc = unit.Npc();
    return !npc || npc->NpcType != ENpcType::Enemey;
}

Ref<MapUnitElement> BaseRoleModel::_GetNestUnit(const std::vector<Ref<Collider>>& hits)
{
    AreaElements.clear();
    Ref<MapUnitElement> nearest;
    float best = std::numeric_limits<float>::max();
    for (auto& hit : hits) {
        auto unit = SceneLinkTrigger::UnitOf(hit->Owner());
        if (!unit || unit.Raw() == this)
            continue;
        // Traps and enemies belong here too, because they must learn that he is near;
        // IsWorthMeeting narrows only the choice of the nearest. A unit with several colliders may
        // stand here more than once, but CacheAreaElements lets it be told only once.
        AreaElements.push_back(unit);
        const float distance = Distance(unit->Trans()->Position(), Trans()->Position());
        if (distance < best && IsWorthMeeting(*unit)) {
            best = distance;
            nearest = unit;
        }
    }
    return nearest;
}

bool BaseRoleModel::CheckDetectionTarget(const Ref<BaseRoleModel>& role) const
{
    auto self = GetRoleData(), other = role->GetRoleData();
    // Without data on either side nobody is detected.
    if (!self || !other)
        return false;
    const auto hidden = other->ExploseStateData.HideState;
    const auto seen = self->ExploseStateData.DetectionState;
    // Stealth is decided first and alone: for somebody both hidden and disguised, IgnoreStealth is
    // enough.
    if (HasFlag(hidden, ERoleHideState::Stealth))
        return HasFlag(seen, ERoleDetectionState::IgnoreStealth);
    return !HasFlag(hidden, ERoleHideState::Disguise) || HasFlag(seen, ERoleDetectionState::IgnoreDisguise);
}

void BaseRoleModel::OnTriggerEvent(ENpcTriggerType type)
{
    auto npc = Npc();
    // The hero has no triggers of this kind, so for him nothing happens.
    if (npc && npc->LinkData && npc->LinkData->ModelData)
        Forget(MapEventHelper::OnTriggerEvent(npc->LinkData->ModelData->Triggers, type, Ref<MapUnitElement>(this)));
}

// What a script did with him when the story was saved has ended with it, and nobody would set him free.
void BaseRoleModel::Reload()
{
    // Comes first, since the steps below use Seek and PathFind.
    FindParts();
    if (!Owner()->IsWhereItWasMade() && !GetPathGraph())
        SetSeekerLayer(ESeekerType::Base); // the floor that he has gone to has left the room since
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    CurrentRecordData->IsPlotMove = false;
    // Above zero only if the story was saved while a script set his pace. Exchanging it for zero
    // ends that pace here.
    if (const float usual = std::exchange(_usualSpeed, 0); usual > 0 && PathFind)
        PathFind->MaxSpeed = usual;
    // Who is on the alert keeps after his target.
    if (CurrentState != EAlertState::Alert)
        SetMoveTaget(nullptr);
    // Had he stayed in Move, EnterState would take the next walk for one already begun and not
    // allow the PathFollower to move.
    if (State == EMapRoleState::Move)
        EnterState(EMapRoleState::Idle, true);
    MapUnitElement::Reload();
}

void BaseRoleModel::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    f("CurrentRecordData", CurrentRecordData, Saved);
    f("CurrentState", CurrentState, Saved);
    f("LateSetDir", LateSetDir);
    f("Dir", Dir);
    f("State", State, Saved);
    f("TriggerAuthority", TriggerAuthority);
    f("PerformanceStateName", PerformanceStateName, Saved);
    f("Target", Target, Saved);
    f("CurrentNestElement", CurrentNestElement, Saved);
    f("CurrentTriggerElement", CurrentTriggerElement, Saved);
    f("CurrentMoveData", CurrentMoveData, Saved);
    // Saved so that Reload can bring back his own speed after a save in the middle of a scripted
    // walk.
    f("_usualSpeed", _usualSpeed, Saved);
}
