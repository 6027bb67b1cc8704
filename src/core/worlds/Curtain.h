#pragma once

#include "engine/task/Task.h"

// The loading curtain, for flows that go on without it where its panel is missing.
namespace Curtain {

Task<> Open();
Task<> Close();

} // namespace Curtain
