#include "skills/SpecialityHelper.h"

Task<> SpecialityHelper::TriggerSpeciality(ESpecialityTrigger, SpecialityParam)
{
    return {};
}

Task<> SpecialityHelper::TriggerSpecialityDropEvent(ESpecialityDropTrigger, int32_t)
{
    return {};
}
