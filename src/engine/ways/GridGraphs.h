#pragma once

#include "engine/scene/Component.h"
#include "engine/ways/GridGraph.h"

enum class EWayStatus {
    Found,
    OutOfReach, // no floor near one of the ends, or no graph at all
    Blocked     // floor at both, but no way between them
};

struct Way
{
    EWayStatus Status = EWayStatus::OutOfReach;
    std::vector<Vec3> Points;
    float Length = 0; // 0 unless found
    Ref<GridGraph> Graph;

    explicit operator bool() const { return Status == EWayStatus::Found; }
};

// The floors of a room: the ground at 0, raised places at 1. Of all rooms, one holder is current, and ways are searched
// on it. A graph mask chooses among floors: 1 the ground, 2 the raised places.
class GridGraphs final : public Component
{
public:
    static constexpr uint32_t AllGraphs = ~0u;

    std::vector<Ref<GridGraph>> Graphs;
    // How far from the floor the ends of a way may lie.
    float NearestNodeDistance = 0.2f;

    static Ref<GridGraphs> Current();
    void MakeCurrent();
    // Looks again at what stands in the way. Call it when the scenery has changed.
    void Rescan();
    // Another number after every scan, and in every room: ways found under an older one may be blocked.
    uint32_t Version() const { return _version; }

    // Over all floors; the ground wins when they are equally near.
    std::optional<GridNode> NearestNode(Vec3 point, ENodes nodes, float maxDistance = AnyDistance) const;

    Way FindWay(Vec3 from, Vec3 to, uint32_t graphMask = AllGraphs) const;
    // For somebody who has to arrive: he starts from wherever he stands, and where the end can't be reached, the way
    // leads to the reachable square nearest to it.
    Way FindWayTowards(Vec3 from, Vec3 to, uint32_t graphMask = AllGraphs) const;

    void Describe(Fields& f) override;

private:
    Way Find(Vec3 from, Vec3 to, uint32_t graphMask, bool towards) const;

    uint32_t _version = 0;
};

// On the current holder, and finished when it returns.
Way FindWay(Vec3 from, Vec3 to);
