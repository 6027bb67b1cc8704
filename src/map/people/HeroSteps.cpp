#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/task/Time.h"
#include "engine/ways/PathFollower.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "ui_explore/hud/UIEnergyBarCtrl.h"
#include "ui_explore/hud/UIMapPanel.h"

namespace {

// The floor under the hero. He moves freely between squares that can be walked on, slides along those that can't, and
// keeps to the middle of his square where he would scrape along a corner.
class Floor
{
public:
    Floor(const GridGraph& graph, float freeSpeed)
        : _graph(graph), _size(graph.NodeSize()), _freeSpeed(freeSpeed),
          _slideSpeed(BattleConfig::Instance()->MoveShowSpeed)
    {
    }

    // Where a push in this direction takes him; each part of it is one of -1, 0 and 1.
    Vec3 Step(Vec3 from, Vec2 push, float seconds) const
    {
        const Vec3 delta(push * _size);
        const GridNode node = At(from);
        const Vec3 next = node.Position + delta;
        if (node.IsWalkable && CheckRoleMoveToNode(from, node.Position, delta))
            // Sideways only: he doesn't walk back.
            return Slide(from, delta.X != 0 ? Vec3(from.X, node.Position.Y, from.Z) : Vec3(node.Position.X, from.Y, from.Z),
                         seconds);
        auto [way, isBeside] = FindCheckWalkNode(node.Position, delta);
        if (!way) {
            if (node.IsWalkable)
                return from;
            // He stands where nobody can, and comes out on the shortest way.
            way = _graph.NearestNode(from, ENodes::Walkable);
            if (!way) {
                Log::Error("无法找到可运动的节点");
                return from;
            }
            isBeside = true;
        }
        if (!isBeside && Distance(next.Flat(), way->Position.Flat()) < 0.01f)
            return from + delta.Normalized() * (seconds * _freeSpeed);
        return Slide(from, way->Position, seconds);
    }

private:
    struct Choice
    {
        std::optional<GridNode> Node;
        bool IsBeside = false; // the direction of the push
    };

    GridNode At(Vec3 place) const { return _graph.NearestNode(place, ENodes::Any).value_or(GridNode{place, false}); }

    Vec3 Slide(Vec3 from, Vec3 to, float seconds) const
    {
        to.Z = from.Z;
        const float step = seconds * _slideSpeed;
        return Distance(from, to) > step ? from + (to - from).Normalized() * step : to;
    }

    // Whether he leans into a blocked row beside the square ahead.
    bool CheckRoleMoveToNode(Vec3 from, Vec3 node, Vec3 delta) const
    {
        if (delta.X != 0 && delta.Y != 0)
            return false;
        const Vec3 off = (from - node).Normalized();
        Vec3 probe = node + delta;
        float away;
        if (delta.X != 0) {
            probe.Y += off.Y < 0 ? -_size : _size;
            away = from.Y - probe.Y;
        } else {
            probe.X += off.X < 0 ? -_size : _size;
            away = from.X - probe.X;
        }
        return std::abs(away) <= _size * 0.999f && !At(probe).IsWalkable;
    }

    Choice FindCheckWalkNode(Vec3 node, Vec3 delta) const
    {
        const GridNode across = At(node + Vec3(delta.X, 0)), along = At(node + Vec3(0, delta.Y));
        if (!across.IsWalkable || !along.IsWalkable) {
            if (across.IsWalkable)
                return {across, true};
            if (along.IsWalkable)
                return {along, true};
            return {};
        }
        if (const GridNode next = At(node + delta); next.IsWalkable)
            return {next, false};
        // A corner stands in the way, and both its sides are free.
        return {along, true};
    }

    const GridGraph& _graph;
    float _size, _freeSpeed, _slideSpeed;
};

Ref<UIEnergyBarCtrl> EnergyBar()
{
    return UIMapPanel::HasInstance() ? UIMapPanel::Instance()->EnergyBarCtrl.Lock() : nullptr;
}

} // namespace

void HeroRoleModel::HeroMove(float xMove, float yMove)
{
    LateSetDir = false;
    if (xMove == 0 && yMove == 0) {
        EnterState(EMapRoleState::Idle, true);
        if (auto bar = EnergyBar())
            bar->StopMove(true);
        return;
    }
    if (auto bar = EnergyBar())
        bar->StartMove();
    if (PathFind)
        PathFind->SetEnabled(false);
    _canTriggerElement = true;
    CurrentPlayerState = EPlayerState::None;
    EndStealth();
    auto art = Room()->RoomArt.Lock();
    if (art && art->VirtualCam && Model && art->VirtualCam->Follow != Model->Trans_Center)
        Forget(art->SetFollowCamera(Model->Trans_Center.Lock()));

    auto graph = GetPathGraph();
    if (!graph || !PathFind)
        return;
    NodeSize = graph->NodeSize();
    const Floor floor(*graph, PathFind->MaxSpeed);
    // Never further at once than half a square, or a slow picture would carry him through a wall.
    const float seconds = Time::Delta();
    const int steps = std::clamp(static_cast<int>(std::ceil(seconds * PathFind->MaxSpeed / (NodeSize * 0.5f))), 1, 50);
    Vec3 place = Trans()->Position();
    for (int i = 0; i < steps; ++i)
        place = floor.Step(place, {xMove, yMove}, seconds / static_cast<float>(steps));
    if (auto map = BattleHelper::MapContent())
        map->MoveHeroToTargetPos(place, xMove);
}

void HeroRoleModel::MoveByJockeyStick(Vec3 pos, float dir)
{
    Trans()->SetPosition(pos);
    if (dir != 0)
        Dir = dir > 0 ? ERoleDir::Right : ERoleDir::Left;
    FreshPos();
    FreshDir();
}
