#pragma once

#include "engine/task/Task.h"
#include "skills/Kinds.h"

#include <vector>

class SpecialityData;

namespace SpecialityHelper {

// Everything that the investigator's specialities do on this occasion. Without an investigator, nothing.
Task<> TriggerSpeciality(ESpecialityTrigger trigger, SpecialityParam param);
// Of one speciality; an id that isn't above 0 means all.
Task<> TriggerSpeciality(int32_t id, ESpecialityTrigger trigger, SpecialityParam param);
// Those of his effects that this occasion fires; an id above 0 asks for that speciality alone.
std::vector<Ref<SpecialityData>> FindSpeciality(int32_t id, ESpecialityTrigger type, const SpecialityParam& param);
// What happens only once may happen again.
void ResetAllSpeciality();

// A change by this much may leave a mark on him.
Task<> TriggerSpecialityDropEvent(ESpecialityDropTrigger trigger, int32_t change);
std::string GetDropTriggerString(ESpecialityDropTrigger trigger);

} // namespace SpecialityHelper
