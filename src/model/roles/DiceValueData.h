#pragma once

#include "battle/Kinds.h"
#include "engine/data/Fields.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

int32_t FacesOf(ERollType type);

// Some dice of one size, added or subtracted together.
struct DiceData
{
    ERollType Type = ERollType::D2;
    int32_t Count = 0;
    bool IsNegativeValue = false;

    // "2D6", "1d3", "-1D4"; none if the text has no dice in it. A size that no die has reads as D2. Throws if the count
    // is no number.
    static std::optional<DiceData> Parse(std::string_view term);

    // Rolls with the world's chance.
    int32_t GetValue() const;
    int32_t GetMaxValue() const { return Count * FacesOf(Type); }
    int32_t GetMinValue() const { return Count; }

    void Describe(Fields& f);
};

// An amount that is rolled: "1D6", "2D6+1D4+2", or a plain "3". Terms are joined by "+" alone, so less is "1D6+-1";
// "1D6-1" is one die of a size that no die has.
struct DiceValueData
{
    std::string StrValue;
    std::vector<DiceData> Dices;
    int32_t AddValue = 0;

    DiceValueData() = default;
    explicit DiceValueData(std::string_view text) { FreshDiceValue(text); }

    // Both throw on a term that is neither dice nor a number, and keep what stood before it. Of several plain numbers
    // the last one counts in a fresh text, while added ones sum up.
    void FreshDiceValue(std::string_view text);
    void AddDiceValue(std::string_view text);

    // Rolls, or tells the most that a roll can give.
    int32_t GetValue(bool isMax = false) const;
    int32_t GetMinValue() const;
    // "1-6", or "3" where nothing is left to chance.
    std::string GetShowValueString() const;
    bool IsEmptyDice() const { return StrValue.empty() && Dices.empty() && AddValue <= 0; }

    void Describe(Fields& f);
};
