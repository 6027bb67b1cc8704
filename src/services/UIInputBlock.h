#pragma once

#include "engine/scene/Component.h"

// Keeps presses from whatever lies behind its object.
class UIInputBlock final : public Component
{
};
