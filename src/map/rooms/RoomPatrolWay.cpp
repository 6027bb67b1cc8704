/*
 * Turns the nodes of a round into world positions, leaving out those that are gone, so indices
 * needn't match Nodes.
 */
#include "map/rooms/RoomPatrolWay.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(RoomPatrolWay);

std::vector<Vec3> RoomPatrolWay::Points() const
{
    std::vector<Vec3> points;
    for (auto& node : Nodes)
        if (node)
            points.push_back(node->Position());
    return points;
}

FIELDS_OF(RoomPatrolWay, Component, Key, Nodes)
