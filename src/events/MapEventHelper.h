#pragma once

#include "events/EventData.h"

#include <functional>
#include <memory>

namespace MapEventHelper {

// In order; the first condition that fails ends it, and so does one whose class nobody knows. An empty list holds.
template <class C>
bool IsReach(const std::vector<Ref<C>>& checks, const Ref<MapUnitElement>& element)
{
    for (auto& check : checks)
        if (!check || !check->IsReach(element))
            return false;
    return true;
}

// Lives as long as a script is being told, also where the investigator may walk about meanwhile. Nobody could go on from
// the middle of one.
class Telling
{
public:
    Telling() { ++_count; }
    ~Telling() { --_count; }
    Telling(const Telling&) = delete;
    static bool IsAny() { return _count > 0; }

private:
    static inline int _count = 0;
};

// Units run their scripts only in the state of the world that they are made for.
bool RunsNow(const Ref<MapUnitElement>& element);

// How each step of a list is started.
enum class EStepMode {
    Enter,     // the hero stands still meanwhile
    EnterFree, // he may go on
    Run,       // in whatever state the world is
    RunAsOne,  // likewise, but the first that fails ends them all, and the failure is the caller's
};
// One step after the other, also those that are added meanwhile. An entry that is missing in the file is logged and passed
// over. `goesOn` is asked before each step.
Task<> RunSteps(std::shared_ptr<std::vector<Ref<IOptionFunction>>> steps, Ref<MapUnitElement> element,
                EStepMode mode = EStepMode::Enter, std::function<bool()> goesOn = nullptr);
template <class S>
Task<> RunSteps(const std::vector<Ref<S>>& steps, Ref<MapUnitElement> element, EStepMode mode = EStepMode::Enter,
                std::function<bool()> goesOn = nullptr)
{
    if (steps.empty())
        return {};
    return RunSteps(std::make_shared<std::vector<Ref<IOptionFunction>>>(steps.begin(), steps.end()), std::move(element),
                    mode, std::move(goesOn));
}

// Tells on a button of the first check that these steps lead to, if there is one.
void Announce(const std::vector<Ref<IOptionFunction>>& steps, OptionViewData& button, const Ref<MapUnitElement>& element);

// These run the steps of every trigger of their kind whose conditions hold, one after the other.
using Triggers = std::vector<Ref<TriggerEvent>>;
Task<> OnTriggerEvent(const Triggers& triggers, ETriggerType type, const Ref<MapUnitElement>& element);
Task<> OnTriggerEvent(const Triggers& triggers, ENpcTriggerType type, const Ref<MapUnitElement>& element);
// The hero has moved: what lies in his reach, or has left it.
Task<> OnTriggerDistanceEvent(const Triggers& triggers, const Ref<MapUnitElement>& element);
// The stage's power was to change by so much.
Task<> OnTriggerStagePointEvent(const Triggers& triggers, int addvalue, const Ref<MapUnitElement>& element);

} // namespace MapEventHelper
