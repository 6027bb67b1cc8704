/*
 * Carries out the checks that a unit offers as buttons, and holds the rolling and branching that
 * DiceCheckOption uses too. Action marks the content as used on the unit, builds the check with
 * HeroCheck, rolls it with Roll and hands the outcome to ResultAction, which picks the steps. The
 * mark is an element record under the content's identity; CheckEnter reads it by the same key, so
 * the two have to change together.
 */
#include "events/dice/SkillContent.h"

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/units/MapUnitElement.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"

REGISTER_CLASS(SkillContent);

RECORD_FIELDS_OF(TrackInfoData, Des, CheckSkill, CheckAttr, CheckDifficulty, SuccessOpts, FailOpts)

bool SkillContent::CheckCondition(const Ref<MapUnitElement>& element) const
{
    return MapEventHelper::IsReach(Checks, element);
}

bool SkillContent::CheckEnter(const Ref<MapUnitElement>& element) const
{
    // Content that is repeatable or has no identity never counts as used up, and Action writes no
    // record for it either.
    return !IsDouble && HasIdentity() && RecordHelper::LoadRecord(ToText(Identity()), ERecordType::Element, element);
}

Task<> SkillContent::Action(Ref<MapUnitElement> element)
{
    // Whatever comes of it, there is no second try.
    if (!IsDouble && HasIdentity())
        RecordHelper::SaveRecord(ToText(Identity()), ERecordType::Element, element);
    // What can't fail needs no dice, takes no time and teaches nothing.
    if (TrackData.CheckDifficulty == EDiceResult::None)
        co_return co_await ResultAction(EDiceResult::Success, element);

    const auto skill = TrackData.CheckSkill;
    const auto attribute = TrackData.CheckAttr;
    // If both are set, the attribute is rolled. DiceCheckOption does it the other way round and
    // puts the skill first.
    auto check = attribute != EHeroAttribute::None ? ExploreSkillHelper::HeroCheck(EExploreSkill::None, attribute)
                                                   : ExploreSkillHelper::HeroCheck(skill);
    const auto result = co_await ExploreSkillHelper::Roll(check, IgnoreGreatResult, CanUseLuck, TrackData.CheckDifficulty);
    co_await ResultAction(result, element);
    if (result == EDiceResult::GreatSuccess)
        BattleHelper::HeroData()->SkillGrow(skill);
}

Task<> SkillContent::ResultAction(EDiceResult result, const Ref<MapUnitElement>& element)
{
    // Only an entry for this exact result counts. If the table has steps for Fail alone, a
    // GreatFail goes on to the lists of TrackData, while MultiBranchResult would have run the Fail
    // steps.
    if (ResultFuncs.Contains(result))
        return ExploreSkillHelper::MultiBranchResult(ResultFuncs, result, element);
    // Measured against the difficulty asked for: when that ranks above Success, a plain Success
    // runs FailOpts.
    const bool isReached = BattleHelper::GetLevel(result) >= BattleHelper::GetLevel(TrackData.CheckDifficulty);
    return MapEventHelper::RunSteps(isReached ? TrackData.SuccessOpts : TrackData.FailOpts, element);
}

RECORD_FIELDS_OF(SkillContent, OtherDes, IsDouble, Checks, IgnoreGreatResult, CanUseLuck, TrackData, ResultFuncs)

CheckDiceData ExploreSkillHelper::HeroCheck(EExploreSkill skill, EHeroAttribute attribute, ERoleExtraAttribute extra)
{
    auto hero = BattleHelper::HeroData();
    // Reward and penalty dice are for what he does by himself, not for what a script asks of him.
    auto check = BattleHelper::GetDiceData(nullptr, skill, attribute, extra);
    check.Source = nullptr;
    check.UserId = check.TargeId = hero->Id;
    // A skill that the hero doesn't have is rolled at 0, not refused.
    if (skill != EExploreSkill::None) {
        auto known = hero->FindSkill(skill);
        check.CheckVaule = known ? known->GetValue() : 0;
    }
    // Comes last, so an attribute replaces the value of a skill if both are given. With only an
    // extra attribute, the value from GetDiceData stands.
    if (attribute != EHeroAttribute::None)
        check.CheckVaule = BattleHelper::GetHeroArrt(attribute);
    return check;
}

Task<EDiceResult> ExploreSkillHelper::Roll(CheckDiceData check, bool ignoreGreatResult, bool canUseLuck,
                                           EDiceResult difficulty)
{
    if (BattleHelper::GetLevel(difficulty) > BattleHelper::GetLevel(EDiceResult::Success))
        ignoreGreatResult = false; // or nobody could do it
    auto panel = UIDicePanel::Instance();
    co_await panel->UntilFree();
    co_await panel->Roll(ignoreGreatResult ? EDiceShowType::NotBigAll : EDiceShowType::None, std::move(check), canUseLuck,
                         difficulty, -1);
    // Copied before time passes, since the panel is shared and a later roll would replace its
    // result.
    const auto result = panel->CurrentResult;
    panel->Close();
    // Time passes before the caller runs its steps, so they already see the later hour.
    if (!BattleHelper::IsSuccess(result))
        co_await BattleHelper::MapContent()->TimeLapse();
    co_return result;
}

Task<> ExploreSkillHelper::MultiBranchResult(const ResultFuncTable& funcs, EDiceResult result,
                                             const Ref<MapUnitElement>& element)
{
    auto* steps = funcs.Find(result);
    // GreatSuccess falls back on Success, and everything else on Fail, None included. A Success
    // without steps runs nothing.
    if (!steps && result != EDiceResult::Success)
        steps = funcs.Find(result == EDiceResult::GreatSuccess ? EDiceResult::Success : EDiceResult::Fail);
    return steps ? MapEventHelper::RunSteps(*steps, element) : Task<>();
}
