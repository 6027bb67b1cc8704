#pragma once

#include "engine/task/Task.h"
#include "skills/Kinds.h"

namespace SpecialityHelper {

// Everything that the investigator's specialities do on this occasion. Without an investigator, nothing.
Task<> TriggerSpeciality(ESpecialityTrigger trigger, SpecialityParam param);
// A change by this much may leave a mark on him.
Task<> TriggerSpecialityDropEvent(ESpecialityDropTrigger trigger, int32_t change);

} // namespace SpecialityHelper
