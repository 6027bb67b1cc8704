#pragma once

#include <cstdint>

// What everybody asks about the running game.
namespace BattleHelper {

// From the chance of the running world, so that a saved world's seed decides what comes; min is possible, max is not.
int32_t RandomRange(int32_t min, int32_t max);

} // namespace BattleHelper
