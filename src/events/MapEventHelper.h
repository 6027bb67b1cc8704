#pragma once

#include "events/EventData.h"

namespace MapEventHelper {

// In order; the first condition that fails ends it. An empty list holds.
template <class C>
bool IsReach(const std::vector<Ref<C>>& checks, const Ref<MapUnitElement>& element)
{
    for (auto& check : checks)
        if (!check->IsReach(element))
            return false;
    return true;
}

// These run the steps of every trigger of their kind whose conditions hold, one after the other.
Task<> OnTriggerEvent(std::vector<Ref<TriggerEvent>> triggers, ETriggerType type, Ref<MapUnitElement> element);
Task<> OnTriggerEvent(std::vector<Ref<TriggerEvent>> triggers, ENpcTriggerType type, Ref<MapUnitElement> element);
// The hero has moved: what lies in his reach, or has left it.
Task<> OnTriggerDistanceEvent(std::vector<Ref<TriggerEvent>> triggers, Ref<MapUnitElement> element);
// The stage's power was to change by so much.
Task<> OnTriggerStagePointEvent(std::vector<Ref<TriggerEvent>> triggers, int addvalue, Ref<MapUnitElement> element);

} // namespace MapEventHelper
