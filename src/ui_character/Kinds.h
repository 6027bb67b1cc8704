#pragma once

#include "engine/base/Enum.h"

// How a card in the library looks.
enum class ERoleCardDisplayState { None, Select, Finish, InOtherModule };
BOOST_DESCRIBE_ENUM(ERoleCardDisplayState, None, Select, Finish, InOtherModule)

// Where an item lies while an investigator chooses what to start with.
enum class EItemState { None, InCommonBag, InCareerBag, InCommonPool, InCareerPool };
BOOST_DESCRIBE_ENUM(EItemState, None, InCommonBag, InCareerBag, InCommonPool, InCareerPool)
