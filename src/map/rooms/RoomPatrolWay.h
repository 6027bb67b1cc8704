#pragma once

#include "engine/scene/SceneObject.h"

// A round that somebody walks, from the point nearest to him on.
class RoomPatrolWay final : public Component
{
public:
    std::string Key;
    std::vector<Weak<Transform>> Nodes;

    // In the world, in their order.
    std::vector<Vec3> Points() const;

    void Describe(Fields& f) override;
};
