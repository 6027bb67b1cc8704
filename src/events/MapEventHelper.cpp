/*
 * Picks out the triggers that an event is meant for, asks their conditions and runs their steps
 * one after the other. Choose first copies the matching triggers; if any are left, Fire,
 * FireNearby or FireChange goes through them as a coroutine and hands each list of steps to
 * RunSteps. Two kinds of memory keep scripts from repeating themselves: Hearing marks the spans
 * started by a trigger, so that it isn't set off by its own changes, and the unit's view data
 * holds the keys of the distance triggers that the hero has come to.
 */
#include "events/MapEventHelper.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/OperationViewData.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapUnitElement.h"
#include "model/records/UnitRecordData.h"

using MapEventHelper::Triggers;

bool MapEventHelper::RunsNow(const Ref<MapUnitElement>& element)
{
    // Without a world the state counts as None, so a unit made for None runs even then.
    auto state = GameWorld::HasInstance() ? GameWorld::Instance()->GameworldState : EGameworldState::None;
    return element && element->RunWorldState == state;
}

Task<> MapEventHelper::RunSteps(std::shared_ptr<std::vector<Ref<IOptionFunction>>> steps, Ref<MapUnitElement> element,
                                EStepMode mode, std::function<bool()> goesOn)
{
    // A local of the coroutine: it counts until the last step is done, and is also taken back when
    // a failure leaves by the throw below.
    const Telling telling;
    // The size is read anew in each round, which is how steps added meanwhile get their turn. With
    // `goesOn` empty nothing but the end of the list stops it.
    for (size_t i = 0; i < steps->size() && (!goesOn || goesOn()); ++i) {
        // A reference of its own: the list may grow and move its entries while the step is
        // awaited, and the step has to stay alive until then.
        auto step = (*steps)[i];
        try {
            if (!step)
                Log::Error((element ? element->Name() : "") + "的配置为空" + ToText(i));
            else if (mode == EStepMode::Enter || mode == EStepMode::EnterFree)
                co_await step->Enter(element, mode == EStepMode::Enter);
            else
                co_await step->Run(element);
        } catch (const std::exception& failure) {
            // In the other modes one broken step costs no more than itself: it is logged and the
            // loop takes the next.
            if (mode == EStepMode::RunAsOne)
                throw;
            Log::Exception(failure);
        }
    }
}

void MapEventHelper::Announce(const std::vector<Ref<IOptionFunction>>& steps, OptionViewData& button,
                              const Ref<MapUnitElement>& element)
{
    // Ends as soon as a step has marked the button, so a later check can't overwrite what the
    // first one told.
    for (size_t i = 0; i < steps.size() && !button.IsSkillBtn; ++i)
        try {
            if (steps[i])
                steps[i]->Announce(button, element);
        } catch (const std::exception&) {
            // Whatever is wrong with it is told when it runs, and the other choices are there meanwhile.
        }
}

namespace {

// While this lives, whatever is started belongs to the run of this trigger.
class Hearing
{
public:
    // The order of the fields matters: `_run` is made first, since `_inside` makes it the running
    // span.
    Hearing(const Ref<TriggerEvent>& trigger, const Ref<MapUnitElement>& element)
        : _run(Make<Run>(trigger, element)), _inside(_run)
    {
    }
    // Work left behind still has this run among its outer spans. Without a trigger the run matches
    // nothing in IsInside, so such work can set the trigger off again.
    ~Hearing() { _run->Trigger = nullptr; } // what it has left behind goes on by itself
    Hearing(const Hearing&) = delete;

    // Goes outward through the spans around the running code. Trigger and unit must both match:
    // the same trigger on another unit is a different run.
    static bool IsInside(const Ref<TriggerEvent>& trigger, const Ref<MapUnitElement>& element)
    {
        for (auto span = Span::OfRunning(); span; span = span->Outer())
            if (auto run = Cast<Run>(span); run && run->Trigger == trigger && run->Element == element)
                return true;
        return false;
    }

private:
    struct Run final : Span
    {
        Run(Ref<TriggerEvent> trigger, const Ref<MapUnitElement>& element)
            : Span(Around()), Trigger(std::move(trigger)), Element(element)
        {
        }
        // Runs that are over are of no interest any more, and would only grow in number.
        static Ref<Span> Around()
        {
            auto span = OfRunning();
            // Skips the finished runs next to the new one and stops at the first span that is
            // something else. With two finished runs inside a live one, the new run hangs directly
            // on the live one.
            for (auto run = Cast<Run>(span); run && !run->Trigger; run = Cast<Run>(span))
                span = run->Outer();
            return span;
        }
        Ref<TriggerEvent> Trigger;
        // Weak, so that a span that lives on doesn't keep the unit alive.
        Weak<MapUnitElement> Element;
    };
    Ref<Run> _run;
    Span::Scope _inside;
};

// Of a change. What it changes itself is no news to it: it would hear of it for ever.
Task<> Hear(Ref<TriggerEvent> trigger, Ref<MapUnitElement> element, std::function<bool()> goesOn = nullptr)
{
    if (Hearing::IsInside(trigger, element))
        co_return;
    const Hearing hearing(trigger, element);
    co_await MapEventHelper::RunSteps(trigger->Funcs, element, MapEventHelper::EStepMode::Enter, std::move(goesOn));
}

// Conditions are asked when it is a trigger's turn: what ran before it may have changed the answer.
Task<> Fire(Triggers triggers, Ref<MapUnitElement> element, bool inAnyState)
{
    // Captures by value, as it is asked again before every step, long after the caller has gone
    // on. A trigger whose unit falls out of its world state stops between two steps.
    const auto goesOn = [=] { return inAnyState || MapEventHelper::RunsNow(element); };
    for (auto& trigger : triggers) {
        if (!MapEventHelper::IsReach(trigger->Checks, element))
            continue;
        // These two kinds can be caused by their own steps and go through Hear. The others may
        // nest.
        if (trigger->Type == ETriggerType::PlotChange || trigger->Type == ETriggerType::GameTime)
            co_await Hear(trigger, element, goesOn);
        else
            co_await MapEventHelper::RunSteps(trigger->Funcs, element, MapEventHelper::EStepMode::Enter, goesOn);
    }
}

// Most units have nothing to do with most events, and are asked very often: that costs no memory.
template <class F>
Triggers Choose(const Triggers& triggers, F isMeant)
{
    Triggers meant;
    // Without a map nothing is chosen, and so nothing fires.
    if (BattleHelper::MapContent())
        for (auto& trigger : triggers)
            if (trigger && isMeant(*trigger))
                meant.push_back(trigger);
    return meant;
}

// Whether the hero has come to where the trigger fires. The unit remembers those he has come to, so that they fire once.
bool HasCome(const TriggerEvent& trigger, const Ref<MapUnitElement>& element)
{
    auto hero = BattleHelper::MapHero();
    auto room = element->Room();
    auto view = element->ViewData();
    if (!hero || !room || !view)
        return false;
    const Vec3 from = hero->Trans()->Position(), to = element->Trans()->Position();
    const float length = room->ABFind(from, to).Length;
    constexpr float onTheSpot = 0.1f;
    // A length of 0 means either that he stands there or that no way was found, and the straight
    // line decides. Length 0 at 3 apart is no way; length 0 at 0.05 apart is on the spot.
    const bool noWay = length == 0 && (to - from).Length() > onTheSpot;
    // For LeaveDistance being there means being far enough off. With Distance 5, a way of 7 suits
    // LeaveDistance and not Distance; a way of exactly 5 suits Distance.
    const bool isThere =
        trigger.Type == ETriggerType::LeaveDistance ? length > trigger.Distance : length <= trigger.Distance;
    auto& inside = view->IsTriggerEvents;
    const std::string key = trigger.Key();
    if (noWay || !isThere) {
        // Forgetting the key is what lets the trigger fire anew the next time he comes.
        std::erase(inside, key);
        return false;
    }
    const bool isNew = std::find(inside.begin(), inside.end(), key) == inside.end();
    if (isNew)
        inside.push_back(key);
    return isNew || trigger.IsContinued;
}

Task<> FireNearby(Triggers triggers, Ref<MapUnitElement> element)
{
    for (auto& trigger : triggers)
        if (MapEventHelper::IsReach(trigger->Checks, element) && HasCome(*trigger, element))
            co_await MapEventHelper::RunSteps(trigger->Funcs, element);
}

Task<> FireChange(Triggers triggers, Ref<MapUnitElement> element)
{
    // Unlike Fire it doesn't ask for the state of the world, neither before a trigger nor between
    // its steps.
    for (auto& trigger : triggers)
        if (MapEventHelper::IsReach(trigger->Checks, element))
            co_await Hear(trigger, element);
}

} // namespace

Task<> MapEventHelper::OnTriggerEvent(const Triggers& triggers, ETriggerType type, const Ref<MapUnitElement>& element)
{
    auto meant = Choose(triggers, [type](auto& trigger) { return trigger.Type == type; });
    // The chosen triggers move into the coroutine, which may outlive the caller's list. If there
    // are none, a finished task is returned and no coroutine is started.
    return meant.empty() ? Task<>() : Fire(std::move(meant), element, false);
}

Task<> MapEventHelper::OnTriggerEvent(const Triggers& triggers, ENpcTriggerType type, const Ref<MapUnitElement>& element)
{
    auto meant = Choose(triggers, [type](auto& trigger) { return trigger.NpcTriggerType == type; });
    // Passes true for `inAnyState`, so these steps run on whatever state the world is in.
    return meant.empty() ? Task<>() : Fire(std::move(meant), element, true);
}

Task<> MapEventHelper::OnTriggerDistanceEvent(const Triggers& triggers, const Ref<MapUnitElement>& element)
{
    auto meant = Choose(triggers, [](auto& trigger) {
        return trigger.Type == ETriggerType::LeaveDistance || trigger.Type == ETriggerType::Distance;
    });
    return meant.empty() ? Task<>() : FireNearby(std::move(meant), element);
}

Task<> MapEventHelper::OnTriggerStagePointEvent(const Triggers& triggers, int addvalue, const Ref<MapUnitElement>& element)
{
    auto meant = Choose(triggers, [addvalue](auto& trigger) {
        // The change stands on the left: with Less and 0, a change of -3 fires and one of 2
        // doesn't.
        return trigger.Type == ETriggerType::StagePointChange &&
               Compare(addvalue, trigger.StagePointChangeType, trigger.StagePointChangeValue);
    });
    return meant.empty() ? Task<>() : FireChange(std::move(meant), element);
}
