#pragma once

#include "engine/scene/Component.h"
#include "engine/ways/GridGraphs.h"

// On which floors a role looks for its way.
class Seeker final : public Component
{
public:
    uint32_t GraphMask = 1;

    void Describe(Fields& f) override;
};

// Walks its object to a destination on the current floors, in scaled time. It turns nobody; who needs to face the way
// does so himself.
//
// A destination that can't be reached is answered by walking to the nearest reachable place and reporting the end
// there, so that whoever waits for the arrival goes on. Only a destination with no floor within reach gives no path at
// all.
class PathFollower final : public Component
{
public:
    float MaxSpeed = 1;                // units a second
    float EndReachedDistance = 0.2f;   // it stops this far from the end
    float SlowDownDistance = 0.2f;     // and begins to brake here
    float NextWaypointDistance = 0.3f; // corners of the path are cut within this distance where the floor allows
    float RepathInterval = 0.1f;       // seconds
    bool CanMove = true;
    bool CanSearch = true;

    // Reads back exactly what was set.
    Vec3 Destination() const { return _destination; }
    void SetDestination(Vec3 destination);

    bool HasPath() const { return !_path.empty(); }
    // Always of the current destination: a path to an earlier one doesn't count.
    bool ReachedEnd() const;
    // Then it has not reached any end either.
    void ClearPath();
    void Teleport(Vec3 position, bool clearPath = true);

    void Describe(Fields& f) override;
    void OnMotion() override;

private:
    bool IsSearchDue(Vec3 position) const;
    void Search(Vec3 position);
    void Walk(Vec3 position, float seconds);
    // Along the path, counted no further than needed.
    float Remaining(Vec3 position, float enough) const;

    Vec3 _destination;
    bool _hasDestination = false;

    std::vector<Vec3> _path;
    size_t _next = 0;
    Vec3 _searched; // the destination that the path is for
    Ref<GridGraph> _graph;
    uint32_t _version = 0; // of the floors when they were searched
    Vec3 _left;            // where the last step ended
    float _sinceSearch = 1e9f;
};
