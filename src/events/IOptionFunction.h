#pragma once

#include "engine/task/Task.h"

#include <string>

class MapUnitElement;
struct OptionViewData;

// A step of an event script, run for one unit of the map. Lists in authored files hold any of its classes.
class IOptionFunction : public Object
{
public:
    // With isBlock the hero stands still until the step is done.
    virtual Task<> Enter(Ref<MapUnitElement> element, bool isBlock) = 0;
    // What it does, and nothing around it.
    virtual Task<> Run(Ref<MapUnitElement> element) = 0;
    virtual std::string GetKey() = 0;
    // Whoever chooses it knows beforehand that he will have to roll, and on what: a step that leads to a check tells so on
    // the button.
    virtual void Announce(OptionViewData&, const Ref<MapUnitElement>&) {}
};

// A condition of an event script.
class IBranchCheck : public Object
{
public:
    virtual bool IsReach(const Ref<MapUnitElement>& element) = 0;
    virtual std::string GetKey() = 0;
};
