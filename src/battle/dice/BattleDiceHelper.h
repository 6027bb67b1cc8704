#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"
#include "model/Kinds.h"

#include <vector>

class BattleRole;
class DiceResultData;

// How a roll from 1 to 100 is judged against a value: lower is better. The dice panel and the battle show what these
// say.
namespace BattleDiceHelper {

// The highest rolls for a great and a difficult success, and the lowest for a great failure.
int32_t GetGreatSuccessValue(int32_t checkValue);
int32_t GetDifficultySuccessValue(int32_t checkValue);
int32_t GetGreatFailureValue(int32_t checkValue);
// The roll at which an outcome begins or ends: the highest for a success, the lowest for a failure.
int32_t GetBorderValue(EDiceResult result, int32_t checkValue);
// The next outcome up and down; None at the ends.
EDiceResult GetBetterResult(EDiceResult result);
EDiceResult GetWorseResult(EDiceResult result);

// With all five outcomes, as in battles and contests.
EDiceResult Judge(int32_t roll, int32_t checkValue);
// As the dice panel judges for this way to show a check: a single one knows no difficult success.
EDiceResult Judge(EDiceShowType type, int32_t roll, int32_t checkValue);
// Extra dice above 0 let the lowest roll stand, below 0 the highest.
int32_t KeepRoll(const std::vector<int32_t>& rolls, int32_t extraDice);

// The reward or penalty dice that a role has for a check: its own, its equipment's, and those for every check. The ones
// for one roll are spent by being counted.
int32_t CountRoleDice(const Ref<BattleRole>& role, EDiceValueType type, int32_t id, bool isPunish);

// Makes a check on the role's skill of this id, or else on its attribute.
void SetDiceValue(int32_t checkSkill, const Ref<BattleRole>& role, const Ref<DiceResultData>& dice);
void SetAttributeCheck(EHeroAttribute attribute, const Ref<BattleRole>& role, const Ref<DiceResultData>& dice);
Ref<DiceResultData> NewAttributeCheck(EHeroAttribute attribute, const Ref<BattleRole>& role);

// Whether there is anything to roll. A card that needs no roll counts: it succeeds.
bool IsRolled(const DiceResultData& dice);
// A check in a battle, rolled with the world's chance.
struct Rolled
{
    int32_t ExtraDice = 0;       // reward dice above 0, penalty dice below
    std::vector<int32_t> Values; // the ordinary die first; empty if the card needs no roll
};
// Fills in the roll that stands and its outcome. Uses up the dice that were for one roll alone. With `ignoreGreat`
// nothing is great.
Rolled Roll(const Ref<DiceResultData>& dice, bool ignoreGreat = false);

} // namespace BattleDiceHelper
