/*
 * Keeps count of the extra dice of a check. CheckDiceData adds what its source has at the moment
 * of asking, while DiceResultData gathers dice with a note of their origin until a roll takes the
 * difference.
 */
#include "battle/dice/CheckDiceData.h"

#include "battle/dice/BattleDiceHelper.h"
#include "core/helpers/BattleHelper.h"

int32_t CheckDiceData::GetRewardDiceCount() const
{
    // If the source is gone, only the check's own dice are left.
    return RewardDiceCount + BattleDiceHelper::CountRoleDice(Source.Lock(), RollType, RollId, false);
}

int32_t CheckDiceData::GetPunishDiceCount() const
{
    return PunishDiceCount + BattleDiceHelper::CountRoleDice(Source.Lock(), RollType, RollId, true);
}

int32_t DiceResultData::GetLevel() const { return BattleHelper::GetLevel(Result); }

static void AddDice(int32_t& counter, int32_t count, const std::string& orgin, std::string& description)
{
    counter += count;
    // Dice without a named source count but aren't mentioned. Two named ones give "A+1" and "B+2"
    // on separate lines, with no break before the first.
    if (!orgin.empty())
        description += (description.empty() ? "" : "\n") + orgin + "+" + ToText(count);
}

void DiceResultData::AddRewardDice(int32_t count, const std::string& orgin)
{
    AddDice(RewardDiceCount, count, orgin, OrginDes);
}

void DiceResultData::AddPunishDice(int32_t count, const std::string& orgin)
{
    AddDice(PunishDiceCount, count, orgin, OrginDes);
}

void DiceResultData::AddTempRewardDice(int32_t count, const std::string& orgin)
{
    AddDice(TempRewardDiceCount, count, orgin, OrginDes);
}

void DiceResultData::AddTempPunishDice(int32_t count, const std::string& orgin)
{
    AddDice(TempPunishDiceCount, count, orgin, OrginDes);
}

int32_t DiceResultData::GetRewardAndPunishDiceDiff()
{
    const int32_t diff = RewardDiceCount + TempRewardDiceCount - PunishDiceCount - TempPunishDiceCount;
    // The lasting dice stay. With one lasting and one temporary reward die, the first call gives 2
    // and the next gives 1.
    TempRewardDiceCount = TempPunishDiceCount = 0;
    return diff;
}

void DiceResultData::Clear()
{
    ClearDiceCount();
    CheckName.clear();
    CheckValue = ResultValue = 0;
    Icon = nullptr;
    Result = EDiceResult::None;
    RollCount = -1;
    IsNoRoll = false;
    Skill = EExploreSkill::None;
}

void DiceResultData::ClearDiceCount()
{
    RewardDiceCount = PunishDiceCount = TempRewardDiceCount = TempPunishDiceCount = 0;
    // The text explains the counts, so it goes with them.
    OrginDes.clear();
}
