#pragma once

#include "engine/scene/SceneObject.h"

// On the guide of the hall: whoever is pressed has something to say.
class HallNpcTrigger final : public Component
{
public:
    void OnStarted() override;
    void OnDestroyed() override;
};
