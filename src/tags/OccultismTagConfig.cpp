/*
 * Offers a dice check on a unit to an investigator whose skill reaches a threshold, and makes a
 * failure cost willpower. Use rolls, lowers the result if the tag demands more, applies the loss
 * and then hands the result to TriggerOption. A plain failure leads to Resist, a second roll on
 * POW, and the configured dice decide the loss if that fails as well. Great failures on either
 * roll skip those dice and cost a fixed 3.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "model/records/HeroChange.h"
#include "model/roles/DiceValueData.h"
#include "tags/JudgeTagConfig.h"

namespace {

// Something that is better not understood. Whoever fails to has to resist it.
class OccultismTagConfig final : public JudgeTagConfig
{
public:
    enum class EOccuCheck { GreatSuccess = 1, Success };
    BOOST_DESCRIBE_NESTED_ENUM(EOccuCheck, GreatSuccess, Success)

    OccultismTagConfig() : JudgeTagConfig(EMapTag::Occultism) {}

    int32_t MaxVaule = 0; // only for those who know this much
    EOccuCheck TarTesult = EOccuCheck::Success;
    std::string DiceConfigStr = "-1D3"; // of the will that is lost
    FIELDS(JudgeTagConfig, MaxVaule, TarTesult, DiceConfigStr)

    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        // The threshold itself is enough: with MaxVaule at 40, a skill of 39 gets no button and 40
        // does.
        const bool isAble = BattleHelper::GetSkillVaule(EExploreSkill::Occultism) >= MaxVaule;
        return isAble ? GetOptionViewData(element) : std::nullopt;
    }

protected:
    EDiceResult Needed() const override
    {
        return TarTesult == EOccuCheck::GreatSuccess ? EDiceResult::GreatSuccess : EDiceResult::Success;
    }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        auto result = co_await Roll();
        // An ordinary success counts as a failure from here on, so it leads to Resist and
        // TriggerOption gets Fail.
        if (result == EDiceResult::Success && TarTesult == EOccuCheck::GreatSuccess)
            result = EDiceResult::Fail;
        if (result == EDiceResult::GreatFail)
            co_await Lose(-3);
        else if (result == EDiceResult::Fail)
            co_await Resist();
        co_await TriggerOption(result, element);
        co_return EMenu::AsAuthored;
    }

    Task<> Resist()
    {
        using BattleHelper::GetDiceData;
        auto will = GetDiceData(nullptr, EExploreSkill::None, EHeroAttribute::POW, ERoleExtraAttribute::None);
        const auto result = co_await TagHelper::Roll(will, true, EDiceShowType::NotBigSuc);
        if (result == EDiceResult::GreatFail)
            co_return co_await Lose(-3);
        if (result != EDiceResult::Fail)
            co_return;
        // The sign belongs to the dice string, since the value is applied as it is, like the -3
        // above. A 0 changes nothing, which is also what an unreadable string gives.
        if (const int32_t change = RollLoss())
            co_await Lose(change, DiceConfigStr);
    }

    int32_t RollLoss() const
    {
        // An exception from parsing or from value() ends here: it is logged with the string, and
        // the 0 lets Use go on to TriggerOption.
        try {
            return DiceData::Parse(DiceConfigStr).value().GetValue();
        } catch (const std::exception& failure) {
            Log::Exception(failure, DiceConfigStr);
            return 0;
        }
    }

    static Task<> Lose(int32_t change, std::string dice = "")
    {
        return HeroChange::Apply(EHeroAttribute::POW, change, std::move(dice));
    }
};
REGISTER_CLASS(OccultismTagConfig);

} // namespace
