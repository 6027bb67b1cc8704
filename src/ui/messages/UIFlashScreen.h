#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "services/Kinds.h"

// One of the pictures that come before the title. It stands in the first scene, switched off.
class UIFlashScreen final : public Component
{
public:
    // Through which store the game must have come; None for any.
    ChannelType Type = ChannelType::None;
    float Duartion = 2; // seconds

    // Until it has gone.
    Task<> Show();
    void Describe(Fields& f) override;
};
