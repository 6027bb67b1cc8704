/*
 * Steers a script by choosing, delaying or limiting other steps. The branching steps find their
 * list through Next, which Announce and Run both call, so a button describes the branch that would
 * run at that moment. The chosen steps go to MapEventHelper or BattleHelper together with the
 * element. TimeCheckOption also keeps state between runs, as records on the element.
 */
#include "core/config/ConfigureFactory.h"
#include "core/helpers/BattleHelper.h"
#include "events/MapEventHelper.h"
#include "events/flow/CallbackOption.h"
#include "model/records/RecordHelper.h"
#include "model/saves/GameWorldRecord.h"

// Steps that decide what runs next, and when.
namespace {

using Steps = std::vector<Ref<IOptionFunction>>;
using Conditions = std::vector<Ref<IBranchCheck>>;

REGISTER_CLASS(CallbackOption);

class CheckOption final : public BaseOption
{
    Conditions Checks;
    Steps SuccessOpts;
    Steps FailOpts;
    FIELDS(BaseOption, Checks, SuccessOpts, FailOpts)

    Task<> Run(Ref<MapUnitElement> element) override { return MapEventHelper::RunSteps(Next(element), element); }
    void Announce(OptionViewData& button, const Ref<MapUnitElement>& element) override
    {
        MapEventHelper::Announce(Next(element), button, element);
    }
    // Judges the conditions anew at each call, so the branch that runs can differ from the one
    // announced if something changed in between. The list is returned by reference and belongs to
    // this option.
    const Steps& Next(const Ref<MapUnitElement>& element) const
    {
        return MapEventHelper::IsReach(Checks, element) ? SuccessOpts : FailOpts;
    }
};
REGISTER_CLASS(CheckOption);

// The first case that holds.
class CheckSwitchOption final : public BaseOption
{
    struct SwitchOption
    {
        Conditions Checks;
        Steps Options;
        RECORD_FIELDS(Checks, Options)
    };
    std::vector<SwitchOption> CheckOptions;
    FIELDS(BaseOption, CheckOptions)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto* next = Next(element);
        return next ? MapEventHelper::RunSteps(next->Options, element) : Task<>();
    }
    void Announce(OptionViewData& button, const Ref<MapUnitElement>& element) override
    {
        if (auto* next = Next(element))
            MapEventHelper::Announce(next->Options, button, element);
    }
    // The order of the cases matters, as later ones aren't asked once one holds. The pointer leads
    // into CheckOptions and is null if no case holds; Run and Announce then do nothing.
    const SwitchOption* Next(const Ref<MapUnitElement>& element) const
    {
        for (auto& option : CheckOptions)
            if (MapEventHelper::IsReach(option.Checks, element))
                return &option;
        return nullptr;
    }
};
REGISTER_CLASS(CheckSwitchOption);

class ListOption final : public BaseOption
{
    Steps Opts;
    std::vector<Ref<BaseOption>> BaseOpts;
    FIELDS(BaseOption, Opts, BaseOpts)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The two lists are never combined: a single entry in Opts is enough to keep BaseOpts from
        // running.
        return Opts.empty() ? BattleHelper::TriggerOpts(BaseOpts, element) : BattleHelper::TriggerOpts(Opts, element);
    }
};
REGISTER_CLASS(ListOption);

class RandomOption final : public BaseOption
{
    std::vector<Ref<BaseOption>> Opts;
    FIELDS(BaseOption, Opts)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // Needs at least one entry, because at() throws on an empty list.
        return Opts.at(BattleHelper::RandomRange(0, static_cast<int32_t>(Opts.size())))->Enter(element, true);
    }
};
REGISTER_CLASS(RandomOption);

class DelayOption final : public BaseOption
{
    float Duration = 0;
    FIELDS(BaseOption, Duration)

    Task<> Run(Ref<MapUnitElement>) override { co_await Seconds(Duration); }
};
REGISTER_CLASS(DelayOption);

// What happens at certain hours, and then not again for a while. The unit remembers when it was.
class TimeCheckOption final : public BaseOption
{
    enum class EType { Single, Multiple };
    BOOST_DESCRIBE_NESTED_ENUM(EType, Single, Multiple)

    struct TimeTriggerData
    {
        std::string Tag;
        std::vector<int32_t> TimeSlot; // hours of the day
        int32_t Interval = 0;          // hours
        Steps Actions;
        RECORD_FIELDS(Tag, TimeSlot, Interval, Actions)
    };
    EType TriggerType = EType::Single;
    std::vector<TimeTriggerData> Funcs;
    FIELDS(BaseOption, TriggerType, Funcs)

    static float Now() { return BattleHelper::Record()->GameTime; }

    bool IsDue(const TimeTriggerData& slot, const Ref<MapUnitElement>& element)
    {
        // GameTime counts hours without starting over each day: 50.5 is cut to 50, and 50 % 24
        // gives hour 2. The whole hour matches, from 2:00 until just before 3:00.
        const int32_t hour = static_cast<int32_t>(Now()) % 24;
        if (std::find(slot.TimeSlot.begin(), slot.TimeSlot.end(), hour) == slot.TimeSlot.end())
            return false;
        // The Tag tells the slots of one option apart. Two slots with the same Tag share a record,
        // so running one would hold back the other.
        auto last = RecordHelper::LoadRecord(GetKey() + slot.Tag, ERecordType::Element, element);
        // A slot that never ran is due at once. With Interval 24 and a last run at 26.0, it is due
        // again from 50.0 on but not at 49.5. An Interval of 0 sets no pause, so the slot is due
        // on every run within its hours.
        return !last || Now() - last->Value >= slot.Interval;
    }

    void Remember(const TimeTriggerData& slot, const Ref<MapUnitElement>& element)
    {
        // Has to build the same key as IsDue, or the slot would never be found to have run.
        RecordHelper::SaveRecord(GetKey() + slot.Tag, ERecordType::Element, element)->Value = Now();
    }

    Task<> Run(Ref<MapUnitElement> element) override
    {
        for (auto& slot : Funcs) {
            if (!IsDue(slot, element))
                continue;
            Remember(slot, element); // its actions may save
            co_await MapEventHelper::RunSteps(slot.Actions, element);
            // The actions may let time pass, so the pause is counted from their end: begun at 8.0
            // and finished at 10.0, an Interval of 4 runs until 14.0, not 12.0.
            Remember(slot, element);
            // Single stops after the first slot that was due, so the order of Funcs decides.
            // Multiple goes on, and judges later slots by the time it is then.
            if (TriggerType == EType::Single)
                co_return;
        }
    }
};
REGISTER_CLASS(TimeCheckOption);

class UsePrefabsOption final : public BaseOption
{
    std::string PrefabKey;
    FIELDS(BaseOption, PrefabKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        if (PrefabKey.empty())
            co_return;
        auto& sets = ConfigureFactory::Instance()->PrefabOptSets;
        // The first set with this key is used. A key that no set has does nothing and reports
        // nothing, like an empty one.
        auto found = std::find_if(sets.begin(), sets.end(), [&](auto& set) { return set.Key == PrefabKey; });
        if (found != sets.end())
            co_await MapEventHelper::RunSteps(found->Opts, element, MapEventHelper::EStepMode::RunAsOne);
    }
};
REGISTER_CLASS(UsePrefabsOption);

} // namespace
