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

// Runs the steps of every trigger of this kind whose conditions hold.
Task<> OnTriggerEvent(std::vector<Ref<TriggerEvent>> triggers, ETriggerType type, Ref<MapUnitElement> element);
// The same for a change of the stage's power.
Task<> OnTriggerStagePointEvent(std::vector<Ref<TriggerEvent>> triggers, int addvalue, Ref<MapUnitElement> element);

} // namespace MapEventHelper
