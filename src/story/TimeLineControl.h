#pragma once

#include "engine/scene/SceneObject.h"

// Plays the scenes of a room.
class TimeLineControl final : public Component
{
public:
    Weak<Transform> PlotRoot;

    void Describe(Fields& f) override;
};
