#pragma once

#include "engine/base/Enum.h"

enum class EModuleProgressState { Any, InProgress, UnProgress, Finish };
BOOST_DESCRIBE_ENUM(EModuleProgressState, Any, InProgress, UnProgress, Finish)

enum class EModuleYear { Any, Ancient, Modern, Contemporary };
BOOST_DESCRIBE_ENUM(EModuleYear, Any, Ancient, Modern, Contemporary)

// Who may play a module: anybody, or only its own investigators.
enum class EModuleLimit { Any, Prefab, Custom };
BOOST_DESCRIBE_ENUM(EModuleLimit, Any, Prefab, Custom)

enum class EModuleDuration { Any, Short, Medium, Long };
BOOST_DESCRIBE_ENUM(EModuleDuration, Any, Short, Medium, Long)

// Where the playing of a timeline's clip has got to.
enum class EPlay { None, Play, Over };
BOOST_DESCRIBE_ENUM(EPlay, None, Play, Over)
