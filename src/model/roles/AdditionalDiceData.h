#pragma once

#include "battle/Kinds.h"
#include "engine/data/Fields.h"

// Reward or penalty dice for one kind of check. Those of type None count for every check; their id is -1.
struct AdditionalDiceData
{
    EDiceValueType Type = EDiceValueType::None;
    int32_t Id = 0;
    int32_t Count = 0;

    void Describe(Fields& f);
};

// The extra dice that a role or an item brings to checks.
class AdditionalDice
{
public:
    std::vector<AdditionalDiceData> TempRewardDiceList;
    std::vector<AdditionalDiceData> TempPunishDiceList;
    std::vector<AdditionalDiceData> RewardDiceList;
    std::vector<AdditionalDiceData> PunishDiceList;

    void AddAdditionalDice(EDiceValueType type, int32_t id, bool isTemp, bool isPunish, int32_t count);
    void RemoveAdditionalDice(EDiceValueType type, int32_t id, bool isTemp, bool isPunish, int32_t count);
    // Temporary dice are spent by being counted.
    int32_t GetAdditionalDiceCount(EDiceValueType type, int32_t id, bool isTemp, bool isPunish);

protected:
    // Call it from the Describe of whoever has the dice.
    void DescribeDice(Fields& f);

private:
    std::vector<AdditionalDiceData>& ListOf(bool isTemp, bool isPunish);
};
