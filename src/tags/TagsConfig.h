#pragma once

#include "core/helpers/OperationViewData.h"
#include "tags/Kinds.h"

class MapUnitElement;

// What can be done with a unit beyond its own script: it can be stolen from, talked to, broken open.
class TagsConfig final : public Object
{
public:
    // Add the buttons of the tags to a menu: all that are offered, or those that are left after one was used.
    void GetOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
    void GetAwakenOption(const Ref<MapUnitElement>& element, std::vector<OptionViewData>& options);
    // Somebody touches the unit.
    void TriggerTag(bool isHero, const Ref<MapUnitElement>& element, const Ref<MapUnitElement>& target);
    // The tag with this title; else the one at the position among those of the type, below 0 the first.
    Task<> ActiveTagRun(EMapTag type, Ref<MapUnitElement> element, int32_t index, std::string key);
};
