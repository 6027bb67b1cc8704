/*
 * Stands in for the dice panel with rolls that end at once, and keeps what it was asked, so that a
 * test can look at it.
 */
#pragma once

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"

// Rolls what the test says.
class LoadedDice final : public UIDicePanel
{
public:
    Task<> Roll(EDiceShowType type, CheckDiceData check, bool, EDiceResult difficulty, int) override
    {
        Type = type;
        Last = check;
        ++Rolls;
        // Next is not used up: it holds for later rolls until the test changes it.
        CurrentResult = Next;
        IsCheckVec = BattleHelper::GetLevel(Next) >= BattleHelper::GetLevel(difficulty);
        return {};
    }
    // The defender has a plain success.
    Task<> RollSkill(EDiceShowType, CheckDiceData attack, CheckDiceData defence, bool, EDarkType, int, int) override
    {
        Last = attack;
        LastDefence = defence;
        ++Rolls;
        CurrentResult = Next;
        // Strictly greater, so Next = Success is a tie with the defender and isn't won.
        IsCombatVec = BattleHelper::GetLevel(Next) > BattleHelper::GetLevel(EDiceResult::Success);
        return {};
    }
    EDiceResult Next = EDiceResult::Success;
    EDiceShowType Type = EDiceShowType::None;
    CheckDiceData Last, LastDefence;
    int Rolls = 0;
};
