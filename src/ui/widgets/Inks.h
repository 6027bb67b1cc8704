#pragma once

#include "engine/base/Vectors.h"

// Labels: dark ones on light ground, light ones on dark ground.
inline constexpr Color DarkInk{46 / 255.f, 44 / 255.f, 45 / 255.f, 1}, LightInk{246 / 255.f, 236 / 255.f, 219 / 255.f, 1};
