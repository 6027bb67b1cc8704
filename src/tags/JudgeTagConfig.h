#pragma once

#include "battle/dice/CheckDiceData.h"
#include "events/BaseOption.h"
#include "tags/BaseTagConfig.h"

struct JudgedFamily;

// A tag with a check, and steps for what came of it. How a family rolls, and which steps great outcomes have, stands in
// the table in JudgeTagConfig.cpp.
class JudgeTagConfig : public BaseTagConfig
{
public:
    std::vector<Ref<BaseOption>> SucOpt, FailOpt, CreatSucOpt, CreatFailOpt;
    FIELDS(BaseTagConfig, SucOpt, FailOpt, CreatSucOpt, CreatFailOpt)

    // The steps of this outcome.
    Task<> TriggerOption(EDiceResult result, Ref<MapUnitElement> element) const;

protected:
    explicit JudgeTagConfig(EMapTag tag);

    // The family's check, until the player has seen the outcome. A great success teaches.
    Task<EDiceResult> Roll();
    // Rolls, and runs the steps.
    Task<EMenu> Use(Ref<MapUnitElement> element) override;

private:
    explicit JudgeTagConfig(const JudgedFamily& family);

    const JudgedFamily& _family;
};

// What the families do with the investigator.
namespace TagHelper {

// A check on one thing that he is good at, without the dice that he has beside it.
CheckDiceData PlainCheck(EExploreSkill skill, EHeroAttribute attribute = EHeroAttribute::None);
// Until the player has seen the outcome.
Task<EDiceResult> Roll(CheckDiceData check, bool canUseLuck, EDiceShowType marks = EDiceShowType::None,
                       EDiceResult needed = EDiceResult::Success);
bool CheckPowerCanUse();
// The same, and whoever has no strength left is told so, and may do something else there.
Task<bool> AskForPower(Ref<MapUnitElement> element);

} // namespace TagHelper
