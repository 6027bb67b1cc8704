/*
 * Runs two tags whose tries cost stage power. Both roll first, pay next and then pass the result
 * to TriggerOption. The repair also leaves one of two records on the unit, and its button as well
 * as the block on the other tags in TagsConfig follow from those. The lock keeps no record of its
 * own here.
 */
#include "core/helpers/BattleHelper.h"
#include "model/records/HeroChange.h"
#include "model/records/RecordHelper.h"
#include "tags/RepairTagConfig.h"

// Tags for skilled hands. Whoever tries is tired afterwards, whatever came of it.

REGISTER_CLASS(RepairTagConfig);

// These endings are part of the record keys, so a repair recorded under another ending would count
// as undecided.
static const std::string Repaired = "_RepairComplete", Ruined = "_RepairFail";

static bool Has(const std::string& key, const Ref<MapUnitElement>& element)
{
    return bool(RecordHelper::LoadRecord(key, ERecordType::Element, element));
}

bool RepairTagConfig::CheckRepairIsSuc(const Ref<MapUnitElement>& element) const
{
    return Has(RecordKey() + Repaired, element);
}

bool RepairTagConfig::CheckRepairDone(const Ref<MapUnitElement>& element) const
{
    return !CheckRepairIsSuc(element) && !Has(RecordKey() + Ruined, element);
}

std::optional<OptionViewData> RepairTagConfig::GetOption(const Ref<MapUnitElement>& element)
{
    return CheckRepairDone(element) ? GetOptionViewData(element) : std::nullopt;
}

Task<BaseTagConfig::EMenu> RepairTagConfig::Use(Ref<MapUnitElement> element)
{
    const auto result = co_await Roll();
    // Without a result there is no cost, no record and no step.
    if (result == EDiceResult::None)
        co_return EMenu::AsAuthored;
    co_await HeroChange::Apply(ERoleExtraAttribute::StagePower, -1);
    // A plain failure is not recorded, so it can be tried again. CheckRepairDone is asked again
    // after the waits, so that a unit does not get both records. What remains besides success is
    // the great failure, which ruins it.
    if (result != EDiceResult::Fail && CheckRepairDone(element))
        RecordHelper::SaveRecord(RecordKey() + (BattleHelper::IsSuccess(result) ? Repaired : Ruined), ERecordType::Element,
                                 element);
    co_await TriggerOption(result, element);
    co_return result == EDiceResult::Fail && !IsNoAwakeOpen ? EMenu::AsBefore : EMenu::AsAuthored;
}

namespace {

class LockTagConfig final : public JudgeTagConfig
{
public:
    LockTagConfig() : JudgeTagConfig(EMapTag::Lock) {}

    // A positive price, negated when it is applied: 2 gives an Effort of 2 and a change of -2.
    int32_t ConstomPower = 1; // what a try costs
    FIELDS(JudgeTagConfig, ConstomPower)

protected:
    int32_t Effort() const override { return ConstomPower; }
    Task<bool> Prepare(Ref<MapUnitElement> element) override { return TagHelper::AskForPower(element); }
    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        const auto result = co_await Roll();
        // Paid after the roll, whatever its result, and before the steps, which see the lowered
        // power.
        co_await HeroChange::Apply(ERoleExtraAttribute::StagePower, -ConstomPower);
        co_await TriggerOption(result, element);
        co_return EMenu::AsAuthored;
    }
};
REGISTER_CLASS(LockTagConfig);

} // namespace
