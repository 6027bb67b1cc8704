/*
 * Cuts a text such as "2D6+1D4+2" at each "+" and keeps its terms as dice and one plain number.
 * DiceData::Parse decides what a term is, and what it turns down is read as a number into
 * AddValue. Rolls and bounds are then worked out from Dices and AddValue alone.
 */
#include "model/roles/DiceValueData.h"

#include "core/helpers/BattleHelper.h"

#include <array>
#include <cstdlib>

// Keeps the order of ERollType, whose number is the index here; Parse turns a found index back
// into the type.
constexpr std::array<int32_t, 10> Faces{2, 3, 4, 5, 6, 8, 10, 12, 20, 100};

int32_t FacesOf(ERollType type) { return Faces.at(static_cast<size_t>(type)); }

std::optional<DiceData> DiceData::Parse(std::string_view term)
{
    if (term.find('+') != term.npos) // several groups are no single one
        return {};
    auto pieces = Split(term, "D");
    if (pieces.size() != 2)
        pieces = Split(term, "d");
    if (pieces.size() != 2)
        return {};

    DiceData dice;
    const int32_t count = ParseInt(pieces[0]);
    // The sign is kept apart: "-1D4" gives Count 1 and IsNegativeValue, so that rolls and bounds
    // start from a positive count.
    dice.Count = std::abs(count);
    dice.IsNegativeValue = count < 0;
    for (size_t i = 0; i < Faces.size(); ++i)
        if (pieces[1] == ToText(Faces[i]))
            dice.Type = static_cast<ERollType>(i);
    return dice;
}

int32_t DiceData::GetValue() const
{
    int32_t sum = 0;
    for (int32_t i = 0; i < Count; ++i)
        sum += BattleHelper::RandomRange(1, FacesOf(Type) + 1);
    return IsNegativeValue ? -sum : sum;
}

RECORD_FIELDS_OF(DiceData, Type, Count, IsNegativeValue)

void DiceValueData::FreshDiceValue(std::string_view text)
{
    Dices.clear();
    AddValue = 0;
    if (text.empty())
        return;
    StrValue = text;
    for (const auto& term : Split(text, "+")) {
        if (auto dice = DiceData::Parse(term))
            Dices.push_back(*dice);
        else
            AddValue = ParseInt(term);
    }
}

void DiceValueData::AddDiceValue(std::string_view text)
{
    if (text.empty())
        return;
    for (const auto& term : Split(text, "+")) {
        if (auto dice = DiceData::Parse(term))
            Dices.push_back(*dice);
        else
            AddValue += ParseInt(term);
    }
}

int32_t DiceValueData::GetValue(bool isMax) const
{
    int32_t sum = AddValue;
    for (const auto& dice : Dices) {
        if (!isMax)
            sum += dice.GetValue();
        else // what is subtracted costs least when it rolls ones
            sum += dice.IsNegativeValue ? -dice.GetMinValue() : dice.GetMaxValue();
    }
    return sum;
}

// A subtracted die takes the most away with its highest face: "1D6+-1D4+2" has the least 1 - 4 + 2
// = -1 and the most 6 - 1 + 2 = 7.
int32_t DiceValueData::GetMinValue() const
{
    int32_t sum = AddValue;
    for (const auto& dice : Dices)
        sum += dice.IsNegativeValue ? -dice.GetMaxValue() : dice.GetMinValue();
    return sum;
}

std::string DiceValueData::GetShowValueString() const
{
    const int32_t min = GetMinValue(), max = GetValue(true);
    return min == max ? ToText(min) : ToText(min) + "-" + ToText(max);
}

RECORD_FIELDS_OF(DiceValueData, StrValue, Dices, AddValue)
