#pragma once

#include "battle/dice/BattleDiceHelper.h"
#include "battle/dice/CheckDiceData.h"
#include "tests/Panels.h"
#include "ui_battle/UIBattlePanel.h"

// Rolls at once and tells nothing, so that a battle waits for no tap.
class UnseenBattle : public UIBattlePanel
{
public:
    Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> checks, bool ignoreGreat) override
    {
        for (auto& check : checks)
            if (check && BattleDiceHelper::IsRolled(*check))
                BattleDiceHelper::Roll(check, ignoreGreat);
        return {};
    }
    Task<> UpdateBattleMessageAfterActionEnd() override { return {}; }
    Task<> ShowRoundTip(EFightPhase) override { return {}; }
};
