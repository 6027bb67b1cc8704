/*
 * Draws whole numbers from the general random source, handing on both bounds unchanged.
 */
#include "core/BattleHelper.h"

#include "engine/base/Random.h"

int32_t BattleHelper::RandomRange(int32_t min, int32_t max) { return Random::General().Range(min, max); }
