#pragma once

#include "engine/task/Task.h"
#include "skills/Kinds.h"

#include <variant>

// What a trigger is about: the id of a skill or item, an hour, an NPC's data, an item, a room.
using SpecialityParam = std::variant<std::monostate, int32_t, float, std::string, Ref<Object>>;

namespace SpecialityHelper {

// Everything that the investigator's specialities do on this occasion. Without an investigator, nothing.
Task<> TriggerSpeciality(ESpecialityTrigger trigger, SpecialityParam param);
// A change by this much may leave a mark on him.
Task<> TriggerSpecialityDropEvent(ESpecialityDropTrigger trigger, int32_t change);

} // namespace SpecialityHelper
