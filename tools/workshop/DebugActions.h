#pragma once

#include "engine/task/Task.h"

#include <string>
#include <vector>

// What the debug panel can do. Each action gets the text beside it; one that makes no sense fails, and the log says why.
namespace DebugActions {

struct Action
{
    const char* Name;
    const char* Value; // to begin with
    Task<> (*Run)(std::string value);
};
const std::vector<Action>& All();

// Those that have keys as well.
Task<> EndBattle(bool isWon);
Task<> SetRoll(std::string value);
Task<> ShowEnding(std::string value);

} // namespace DebugActions
