#pragma once

#include "battle/Kinds.h"
#include "engine/base/OrderedMap.h"
#include "events/IOptionFunction.h"
#include "model/Kinds.h"

#include <vector>

struct CheckDiceData;

// What runs after which outcome.
using ResultFuncTable = OrderedMap<EDiceResult, std::vector<Ref<IOptionFunction>>>;

// What a check is rolled on, and what follows from it.
struct TrackInfoData
{
    // Of the button; without one it is named after the skill or attribute.
    std::string Des;
    EExploreSkill CheckSkill = EExploreSkill::None;
    EHeroAttribute CheckAttr = EHeroAttribute::None;
    EDiceResult CheckDifficulty = EDiceResult::None; // none: nothing to roll for
    std::vector<Ref<IOptionFunction>> SuccessOpts;
    std::vector<Ref<IOptionFunction>> FailOpts;

    void Describe(Fields& f);
};

// A check that a unit offers. Its lasting number is the key by which the unit remembers that it was used.
class SkillContent final : public Object
{
public:
    std::string OtherDes;
    bool IsDouble = false;
    std::vector<Ref<IBranchCheck>> Checks;
    bool IgnoreGreatResult = true; // unless more than a success is asked
    bool CanUseLuck = false;
    TrackInfoData TrackData;
    // Before the two lists of the check.
    ResultFuncTable ResultFuncs;

    bool CheckCondition(const Ref<MapUnitElement>& element) const;
    // Whether it is used up on this unit.
    bool CheckEnter(const Ref<MapUnitElement>& element) const;
    // The button was pressed.
    Task<> Action(Ref<MapUnitElement> element);
    Task<> ResultAction(EDiceResult result, const Ref<MapUnitElement>& element);

    void Describe(Fields& f) override;
    bool NeedsIdentity() const override { return true; }
};

// What all checks of exploration have in common.
namespace ExploreSkillHelper {

// On one thing that the investigator can do; his injuries count for skills.
CheckDiceData HeroCheck(EExploreSkill skill, EHeroAttribute attribute = EHeroAttribute::None,
                        ERoleExtraAttribute extra = ERoleExtraAttribute::None);
// Until the player has seen the outcome. A failure costs time.
Task<EDiceResult> Roll(CheckDiceData check, bool ignoreGreatResult, bool canUseLuck, EDiceResult difficulty);
// Great outcomes without steps of their own run those of the lesser one.
Task<> MultiBranchResult(const ResultFuncTable& funcs, EDiceResult result, const Ref<MapUnitElement>& element);

} // namespace ExploreSkillHelper
