/*
 * Moves an object along a searched and smoothed path, one step per OnMotion. Each motion first
 * decides whether a new search is due, then walks what path there is. Search fills the path, its
 * graph and the state it was made for; IsSearchDue compares that state with the present, and Walk
 * advances _next and notes where it stopped.
 */
#include "engine/ways/PathFollower.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"

REGISTER_CLASS(Seeker);
REGISTER_CLASS(PathFollower);

namespace {

// Rounds the corners of a path: every stretch gets a point in its middle, then each point moves between its neighbours,
// three times over. Points that would leave the floor stay where they are.
void Smooth(std::vector<Vec3>& path, const GridGraph& graph)
{
    if (path.size() < 3)
        return;
    // Three points become five. The first and last are never moved, so the path keeps its ends.
    std::vector<Vec3> fine;
    fine.reserve(path.size() * 2);
    for (size_t i = 0; i + 1 < path.size(); ++i) {
        fine.push_back(path[i]);
        fine.push_back((path[i] + path[i + 1]) / 2);
    }
    fine.push_back(path.back());
    for (int round = 0; round < 3; ++round) {
        // Holds the previous point as it was before this round, so that a point moves by old
        // positions only. For (0,0), (2,0), (2,2) the corner lies between (1,0) and (2,1) and
        // moves to (1.5,0.5).
        Vec3 before = fine[0];
        for (size_t i = 1; i + 1 < fine.size(); ++i) {
            Vec3 between = (before + fine[i + 1]) / 2;
            before = fine[i];
            if (graph.IsWalkable(between))
                fine[i] = between;
        }
    }
    path = std::move(fine);
}

} // namespace

FIELDS_OF(Seeker, Component, GraphMask)

FIELDS_OF(PathFollower, Component, MaxSpeed, EndReachedDistance, SlowDownDistance, NextWaypointDistance, RepathInterval,
          CanMove, CanSearch)

void PathFollower::SetDestination(Vec3 destination)
{
    _destination = destination;
    _hasDestination = true;
}

bool PathFollower::ReachedEnd() const
{
    if (!HasPath())
        return false;
    // A target that moved a little since the search counts as reached only if that still holds where it is now.
    float moved = Distance(_searched.Flat(), _destination.Flat());
    // With 0.15 left and a target moved by 0.1, the sum of 0.25 is beyond a limit of 0.2, so the
    // end is not reached.
    return Remaining(Trans()->Position(), EndReachedDistance) + moved <= EndReachedDistance;
}

void PathFollower::ClearPath()
{
    _path.clear();
    _graph = nullptr;
    // Lets the next motion search without waiting out the interval.
    _sinceSearch = RepathInterval;
}

void PathFollower::Teleport(Vec3 position, bool clearPath)
{
    Trans()->SetPosition(position);
    if (clearPath)
        ClearPath();
}

void PathFollower::OnMotion()
{
    float seconds = Time::Delta();
    if (seconds <= 0)
        return;
    Vec3 position = Trans()->Position();
    _sinceSearch += seconds;
    if (CanSearch && IsSearchDue(position))
        Search(position);
    if (CanMove && HasPath())
        Walk(position, seconds);
}

bool PathFollower::IsSearchDue(Vec3 position) const
{
    if (!_hasDestination || _sinceSearch < RepathInterval)
        return false;
    // A path is kept until the destination changes, something else moves the object, or the floors
    // are scanned again. Without a path, the search is repeated at every interval.
    if (!HasPath() || _searched != _destination || _left != position)
        return true;
    auto graphs = GridGraphs::Current();
    return graphs && graphs->Version() != _version;
}

void PathFollower::Search(Vec3 position)
{
    ClearPath();
    // Has to follow ClearPath, which sets the timer to due; otherwise a failed search would run
    // again at every motion.
    _sinceSearch = 0;
    _searched = _destination;
    _left = position;
    _next = 0;
    auto graphs = GridGraphs::Current();
    if (!graphs)
        return;
    _version = graphs->Version();
    auto seeker = Owner()->Get<Seeker>();
    auto way = graphs->FindWayTowards(position, _destination, seeker ? seeker->GraphMask : 1);
    if (!way) {
        // Who already stands there needs no floor to arrive.
        if (Distance(position.Flat(), _destination.Flat()) <= EndReachedDistance)
            _path.push_back(position);
        return;
    }
    _graph = way.Graph;
    _path = std::move(way.Points);
    Smooth(_path, *_graph);
}

float PathFollower::Remaining(Vec3 position, float enough) const
{
    // Exact as long as the result is at most enough; beyond that it only tells that more is left.
    float length = 0;
    Vec2 from = position.Flat();
    for (size_t i = _next; i < _path.size() && length <= enough; ++i) {
        Vec2 to = _path[i].Flat();
        length += Distance(from, to);
        from = to;
    }
    return length;
}

void PathFollower::Walk(Vec3 position, float seconds)
{
    // The larger of both limits, so that both comparisons below get an exact length.
    float remaining = Remaining(position, std::max(SlowDownDistance, EndReachedDistance));
    if (remaining <= EndReachedDistance)
        return;
    float step = MaxSpeed * seconds;
    // Speed falls with the root of the distance: at a quarter of SlowDownDistance it is half.
    if (remaining < SlowDownDistance)
        step *= std::sqrt(remaining / SlowDownDistance);

    // A path of one point may come without a graph; the first condition then keeps _graph from
    // being used.
    while (_next + 1 < _path.size() && Distance(position.Flat(), _path[_next + 1].Flat()) <= NextWaypointDistance &&
           _graph->IsClear(position, _path[_next + 1]))
        ++_next;
    Vec2 at = position.Flat();
    // What a point leaves of the step goes to the next stretch: of 0.5, a point 0.2 away leaves
    // 0.3.
    while (step > 0 && _next < _path.size()) {
        Vec2 way = _path[_next].Flat() - at;
        float length = way.Length();
        if (length > step) {
            at += way * (step / length);
            break;
        }
        at = _path[_next].Flat();
        step -= length;
        // _next stays on the last point, so Remaining still measures the distance to the end.
        if (_next + 1 == _path.size())
            break;
        ++_next;
    }
    Trans()->SetPosition({at.X, at.Y, position.Z});
    // Read back from the transform, because IsSearchDue compares it exactly with the position
    // found there later.
    _left = Trans()->Position();
}
