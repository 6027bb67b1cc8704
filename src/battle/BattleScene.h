#pragma once

#include "engine/draw/Camera.h"

// The place where a battle is seen.
class BattleScene final : public Component
{
public:
    Weak<class Camera> Camera;
};
