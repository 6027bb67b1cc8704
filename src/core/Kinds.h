#pragma once

#include "engine/base/Enum.h"

// The state of the world. Units run their scripts only in the state they are made for; some wait for the hero's
// death.
enum class EGameworldState { None, HeroDead };
BOOST_DESCRIBE_ENUM(EGameworldState, None, HeroDead)

// Whether time passes on the map.
enum class EGameTimeState { Normal, Stop };
BOOST_DESCRIBE_ENUM(EGameTimeState, Normal, Stop)
