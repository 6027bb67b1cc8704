#pragma once

#include "engine/task/Task.h"
#include "model/Kinds.h"

#include <string>

namespace HeroChange {

// Changes a value of the investigator, and the player reads what became of it. `dice` is what was rolled for the
// amount; empty for nothing.
Task<> Apply(ERoleExtraAttribute value, int32_t amount, std::string dice = "");
Task<> Apply(EHeroAttribute value, int32_t amount, std::string dice = "");

} // namespace HeroChange
