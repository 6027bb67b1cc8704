#pragma once

#include "battle/CheckDiceData.h"
#include "core/objects/PrefabSingleton.h"

// Rolls the checks of exploration. The results stay readable until the next roll.
class UIDicePanel : public PrefabSingleton<UIDicePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDicePanel/UIDicePanel";

    bool IsOpen = false;
    // The outcome that callers go by. They may set it themselves to skip a roll.
    EDiceResult CurrentResult = EDiceResult::None;
    // Of the one who was rolled against.
    EDiceResult DefResult = EDiceResult::None;
    // Whether the check reached what was asked, and whether a contest was won.
    bool IsCheckVec = false;
    bool IsCombatVec = false;
    int32_t RollResultValue = 0;

    // A value above 0 is what the first die shows.
    virtual Task<> Roll(EDiceShowType rollType, CheckDiceData check, bool isLoop, EDiceResult checkDiff, int setVaule);
    // A contest of two.
    virtual Task<> RollSkill(EDiceShowType rollType, CheckDiceData atkRole, CheckDiceData defRole, bool isLoop,
                             EDarkType darkType, int setRoleVaule, int setNpcVaule);
    // The next check is one of sanity, with these two losses.
    virtual void SetSanCheckText(const std::string& sucCheckText, const std::string& failCheckText);
    virtual void CleanSanCheckText();
    // Moments of its opening animation: the pointers turn to what was rolled, then the outcome is shown.
    virtual void SetPointToTarAngle() {}
    virtual void SetResultImage() {}
    virtual void Close();
};
