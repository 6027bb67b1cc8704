#pragma once

#include "engine/task/Task.h"

#include <string>

class MapUnitElement;

// A step of an event script, run for one unit of the map. Lists in authored files hold any of its classes.
class IOptionFunction : public Object
{
public:
    // With isBlock the hero stands still until the step is done.
    virtual Task<> Enter(Ref<MapUnitElement> element, bool isBlock) = 0;
    // What it does, and nothing around it.
    virtual Task<> Run(Ref<MapUnitElement> element) = 0;
    virtual std::string GetKey() = 0;
};

// A condition of an event script.
class IBranchCheck : public Object
{
public:
    virtual bool IsReach(const Ref<MapUnitElement>& element) = 0;
    virtual std::string GetKey() = 0;
};
