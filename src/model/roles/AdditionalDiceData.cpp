/*
 * Counts extra dice in four lists, split into temporary or lasting and reward or penalty. ListOf
 * picks the list from the two flags and FindDice the entry in it; adding, removing and counting
 * all go this way. Dice are therefore found again only with the flags they were added with.
 */
#include "model/roles/AdditionalDiceData.h"

RECORD_FIELDS_OF(AdditionalDiceData, Type, Id, Count)

// Dice for every check are one entry, whatever its id.
static auto FindDice(std::vector<AdditionalDiceData>& list, EDiceValueType type, int32_t id)
{
    return std::find_if(list.begin(), list.end(), [&](const AdditionalDiceData& dice) {
        return dice.Type == type && (type == EDiceValueType::None || dice.Id == id);
    });
}

void AdditionalDice::AddAdditionalDice(EDiceValueType type, int32_t id, bool isTemp, bool isPunish, int32_t count)
{
    auto& list = ListOf(isTemp, isPunish);
    auto dice = FindDice(list, type, id);
    // An entry that exists grows instead of being doubled: adding 1 and then 2 leaves one entry
    // with a Count of 3.
    if (dice == list.end())
        list.push_back({type, id, count});
    else
        dice->Count += count;
}

void AdditionalDice::RemoveAdditionalDice(EDiceValueType type, int32_t id, bool isTemp, bool isPunish, int32_t count)
{
    auto& list = ListOf(isTemp, isPunish);
    auto dice = FindDice(list, type, id);
    if (dice == list.end())
        return;
    dice->Count -= count;
    // Taking away more than there is leaves no debt: 2 less 3 gives -1, and the entry is gone.
    if (dice->Count <= 0)
        list.erase(dice);
}

int32_t AdditionalDice::GetAdditionalDiceCount(EDiceValueType type, int32_t id, bool isTemp, bool isPunish)
{
    auto& list = ListOf(isTemp, isPunish);
    auto dice = FindDice(list, type, id);
    if (dice == list.end())
        return 0;
    // Copied first, because the entry may be erased before the return.
    const int32_t count = dice->Count;
    if (isTemp)
        list.erase(dice);
    return count;
}

std::vector<AdditionalDiceData>& AdditionalDice::ListOf(bool isTemp, bool isPunish)
{
    if (isTemp)
        return isPunish ? TempPunishDiceList : TempRewardDiceList;
    return isPunish ? PunishDiceList : RewardDiceList;
}

void AdditionalDice::DescribeDice(Fields& f)
{
    f("TempRewardDiceList", TempRewardDiceList);
    f("TempPunishDiceList", TempPunishDiceList);
    f("RewardDiceList", RewardDiceList);
    f("PunishDiceList", PunishDiceList);
}
