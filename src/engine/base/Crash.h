#pragma once

#include <string>

namespace Crash {

// From now on, when the program breaks down, it leaves a report in this file and on the console: what happened, the
// newest lines of the log and the functions that were running. Call it on the main thread, once the folder exists.
void Install(const std::string& path);

} // namespace Crash
