#include "events/MapEventHelper.h"

Task<> MapEventHelper::OnTriggerEvent(std::vector<Ref<TriggerEvent>>, ETriggerType, Ref<MapUnitElement>)
{
    return {};
}

Task<> MapEventHelper::OnTriggerStagePointEvent(std::vector<Ref<TriggerEvent>>, int, Ref<MapUnitElement>)
{
    return {};
}

Task<> MapEventHelper::OnTriggerEvent(std::vector<Ref<TriggerEvent>>, ENpcTriggerType, Ref<MapUnitElement>)
{
    return {};
}

Task<> MapEventHelper::OnTriggerDistanceEvent(std::vector<Ref<TriggerEvent>>, Ref<MapUnitElement>)
{
    return {};
}
