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

// Units run their scripts only in the state of the world that they are made for.
bool RunsNow(const Ref<MapUnitElement>& element);
// One step after the other. One that is missing in the file ends the list.
Task<> EnterAll(std::vector<Ref<IOptionFunction>> steps, Ref<MapUnitElement> element);

// These run the steps of every trigger of their kind whose conditions hold, one after the other.
using Triggers = std::vector<Ref<TriggerEvent>>;
Task<> OnTriggerEvent(const Triggers& triggers, ETriggerType type, const Ref<MapUnitElement>& element);
Task<> OnTriggerEvent(const Triggers& triggers, ENpcTriggerType type, const Ref<MapUnitElement>& element);
// The hero has moved: what lies in his reach, or has left it.
Task<> OnTriggerDistanceEvent(const Triggers& triggers, const Ref<MapUnitElement>& element);
// The stage's power was to change by so much.
Task<> OnTriggerStagePointEvent(const Triggers& triggers, int addvalue, const Ref<MapUnitElement>& element);

} // namespace MapEventHelper
