#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// An effect over the whole screen.
class FXScreenTip final : public Component
{
public:
    float DelayLenth = 0; // seconds after which scripts go on
    float AnimLenth = 0;  // of the whole effect

    // Back to the pool.
    void UnInstall();
    void OnCreated() override;
    void Describe(Fields& f) override;
};
