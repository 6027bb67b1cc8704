#pragma once

#include "engine/scene/Component.h"

// Many tap everything twice. Below this a second tap on the same place, right after the first, does nothing, where it would
// only undo what the first has done. The nearest one counts: switched off, it lets them through again.
class SingleTap final : public Component
{
};
