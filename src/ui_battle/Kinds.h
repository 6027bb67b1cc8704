#pragma once

#include "engine/base/Enum.h"

// Which of the choices of a round is open.
enum class EShowType { None, ItemInfo, Plan, Action, Defense };
BOOST_DESCRIBE_ENUM(EShowType, None, ItemInfo, Plan, Action, Defense)

// Which page about a role is open.
enum class EDetailMenuType { None, Info, Skill };
BOOST_DESCRIBE_ENUM(EDetailMenuType, None, Info, Skill)
