/*
 * Answers way queries over a list of floor grids. FindWay and FindWayTowards differ only in a flag
 * that Find hands to Search, which snaps both ends to walkable squares, lets the grid search
 * between them and turns the squares into points. Find returns the first floor that has a way,
 * even if a later one has a shorter way.
 */
#include "engine/ways/GridGraphs.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/Transform.h"

REGISTER_CLASS(GridGraphs);

namespace {

Weak<GridGraphs> current;

Way Search(const Ref<GridGraph>& graph, Vec3 from, Vec3 to, float reach, bool towards)
{
    Way way;
    auto start = graph->Nearest(from, ENodes::Walkable, towards ? AnyDistance : reach);
    auto end = graph->Nearest(to, ENodes::Walkable, reach);
    if (start == GridGraph::None || end == GridGraph::None)
        return way;
    // The grid refuses a search between different areas, so the end moves to the nearest square of
    // the area the start lies in.
    if (towards && graph->Area(start) != graph->Area(end))
        end = graph->Nearest(to, ENodes::Walkable, AnyDistance, graph->Area(start));

    static std::vector<GridGraph::Index> nodes;
    if (!graph->Search(start, end, nodes)) {
        way.Status = EWayStatus::Blocked;
        return way;
    }
    way.Status = EWayStatus::Found;
    way.Graph = graph;
    way.Points.reserve(nodes.size() + 1);
    way.Points.push_back(graph->Closest(start, from));
    // Inner squares give their centres, the two ends the points closest to what was asked. If both
    // ends share a square, this loop adds nothing and the way has two points.
    for (size_t i = 1; i + 1 < nodes.size(); ++i)
        way.Points.push_back(graph->Position(nodes[i]));
    way.Points.push_back(graph->Closest(end, to));
    for (size_t i = 1; i < way.Points.size(); ++i)
        way.Length += Distance(way.Points[i - 1], way.Points[i]);
    return way;
}

} // namespace

FIELDS_OF(GridGraphs, Component, Graphs, NearestNodeDistance)

Ref<GridGraphs> GridGraphs::Current() { return current.Lock(); }

void GridGraphs::MakeCurrent() { current = Weak<GridGraphs>(this); }

void GridGraphs::Rescan()
{
    // One counter serves all holders, so two rooms don't share a number; 0 means not scanned yet.
    static uint32_t scans = 0;
    _version = ++scans;
    for (auto& graph : Graphs)
        if (graph)
            graph->Rescan(Trans()->Position());
}

std::optional<GridNode> GridGraphs::NearestNode(Vec3 point, ENodes nodes, float maxDistance) const
{
    std::optional<GridNode> best;
    float bestDistance = 0;
    for (auto& graph : Graphs) {
        auto index = graph ? graph->Nearest(point, nodes, maxDistance) : GridGraph::None;
        if (index == GridGraph::None)
            continue;
        float distance = Distance(graph->Closest(index, point).Flat(), point.Flat());
        if (!best || distance < bestDistance) {
            best = graph->Node(index);
            bestDistance = distance;
        }
    }
    return best;
}

Way GridGraphs::FindWay(Vec3 from, Vec3 to, uint32_t graphMask) const { return Find(from, to, graphMask, false); }

Way GridGraphs::FindWayTowards(Vec3 from, Vec3 to, uint32_t graphMask) const { return Find(from, to, graphMask, true); }

Way GridGraphs::Find(Vec3 from, Vec3 to, uint32_t graphMask, bool towards) const
{
    Way best;
    // The mask has 32 bits, and shifting it by 32 or more would be undefined.
    for (size_t i = 0; i < Graphs.size() && i < 32; ++i) {
        if (!(graphMask >> i & 1) || !Graphs[i])
            continue;
        auto way = Search(Graphs[i], from, to, NearestNodeDistance, towards);
        if (way)
            return way;
        // Blocked on one floor outweighs out of reach on the others.
        if (way.Status == EWayStatus::Blocked)
            best.Status = EWayStatus::Blocked;
    }
    return best;
}

Way FindWay(Vec3 from, Vec3 to)
{
    auto graphs = GridGraphs::Current();
    return graphs ? graphs->FindWay(from, to) : Way();
}
