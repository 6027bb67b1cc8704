/*
 * Settles checks at once, without dice: a single check succeeds, and in a contest the attacker
 * succeeds and the defender fails.
 */
#include "battle/UIDicePanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIDicePanel);

Task<> UIDicePanel::Roll(EDiceShowType rollType, CheckDiceData check, bool isLoop, EDiceResult checkDiff, int setVaule)
{
    CurrentResult = EDiceResult::Success;
    IsCheckVec = true;
    // A value above 0 from the caller wins: 42 gives 42, while 0 or -1 gives the check's own
    // CheckVaule.
    RollResultValue = setVaule > 0 ? setVaule : check.CheckVaule;
    return {};
}

Task<> UIDicePanel::RollSkill(EDiceShowType rollType, CheckDiceData atkRole, CheckDiceData defRole, bool isLoop,
                              EDarkType darkType, int setRoleVaule, int setNpcVaule)
{
    CurrentResult = EDiceResult::Success;
    DefResult = EDiceResult::Fail;
    IsCombatVec = true;
    RollResultValue = setRoleVaule > 0 ? setRoleVaule : atkRole.CheckVaule;
    return {};
}

void UIDicePanel::SetSanCheckText(const std::string& sucCheckText, const std::string& failCheckText) {}
void UIDicePanel::CleanSanCheckText() {}

void UIDicePanel::Close()
{
    // The results are left alone, so callers can still read them afterwards.
    IsOpen = false;
}
