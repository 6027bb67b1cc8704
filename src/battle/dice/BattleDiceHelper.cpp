/*
 * Turns a check value into borders, judges rolls by them, and carries out a whole check on a
 * DiceResultData. A check is first given its role, value, type and id; IsRolled then tells whether
 * Roll has anything to do. Roll nets reward against penalty dice, throws, keeps one value and
 * stores it with its outcome. Type and id matter beyond display, because CountRoleDice finds the
 * role's extra dice by them.
 */
#include "battle/dice/BattleDiceHelper.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/sheets/RoleSheets.h"
#include "model/roles/RoleData.h"
#include "skills/cards/BattleSkillData.h"

#include <algorithm>
#include <array>

namespace BattleDiceHelper {

// Division drops the remainder: 45 gives 4, and below 10 it gives 0, which no roll from 1 up can
// reach.
int32_t GetGreatSuccessValue(int32_t checkValue) { return checkValue / 10; }
int32_t GetDifficultySuccessValue(int32_t checkValue) { return checkValue / 2; }
// 45 gives 94. The cap matters from 110 on, where the sum would pass 100, the highest roll.
int32_t GetGreatFailureValue(int32_t checkValue) { return std::min(checkValue / 10 + 90, 100); }

int32_t GetBorderValue(EDiceResult result, int32_t checkValue)
{
    switch (result) {
    case EDiceResult::GreatSuccess: return GetGreatSuccessValue(checkValue);
    case EDiceResult::DiffSuc: return GetDifficultySuccessValue(checkValue);
    case EDiceResult::Success: return checkValue;
    // Failure begins right above the value. For 45 the five borders are 4, 22, 45, 46 and 94.
    case EDiceResult::Fail: return checkValue + 1;
    case EDiceResult::GreatFail: return GetGreatFailureValue(checkValue);
    default: return 0;
    }
}

// Steps through the row from best to worst, -1 for better and 1 for worse. A step past either end,
// or a result that isn't in the row, gives None.
static EDiceResult Neighbour(EDiceResult result, int step)
{
    constexpr std::array bestToWorst{EDiceResult::GreatSuccess, EDiceResult::DiffSuc, EDiceResult::Success,
                                     EDiceResult::Fail, EDiceResult::GreatFail};
    for (int i = 0; i < 5; ++i)
        if (bestToWorst[i] == result && i + step >= 0 && i + step < 5)
            return bestToWorst[i + step];
    return EDiceResult::None;
}

EDiceResult GetBetterResult(EDiceResult result) { return Neighbour(result, -1); }
EDiceResult GetWorseResult(EDiceResult result) { return Neighbour(result, 1); }

// The tests must run from best to worst, since each success border takes in the ones before it.
// Against 45, a 4 is great, 5 to 22 difficult, 23 to 45 plain, 46 to 93 a failure, and 94 or more
// a great one. Success is tested before failure, so against 100 even a 100 succeeds.
EDiceResult Judge(int32_t roll, int32_t checkValue)
{
    if (roll <= GetGreatSuccessValue(checkValue))
        return EDiceResult::GreatSuccess;
    if (roll <= GetDifficultySuccessValue(checkValue))
        return EDiceResult::DiffSuc;
    if (roll <= checkValue)
        return EDiceResult::Success;
    return roll < GetGreatFailureValue(checkValue) ? EDiceResult::Fail : EDiceResult::GreatFail;
}

EDiceResult Judge(EDiceShowType type, int32_t roll, int32_t checkValue)
{
    using enum EDiceShowType;
    if (type == SkillDice || type == DarkSkill)
        return Judge(roll, checkValue);

    const bool neverAll = type == NotBigAll || type == DarkNotBigAll;
    const bool neverGreatSuccess = neverAll || type == NotBigSuc || type == DarkNotBigSuc;
    const bool neverGreatFail = neverAll || type == NotBigFail || type == DarkNotBigFail;
    // A great success that is ruled out falls through to the next test: a 4 against 45 becomes a
    // plain success.
    if (roll <= GetGreatSuccessValue(checkValue) && !neverGreatSuccess)
        return EDiceResult::GreatSuccess;
    if (roll <= checkValue)
        return EDiceResult::Success;
    // A great failure that is ruled out stays a failure, as with a 97 against 45.
    return roll < GetGreatFailureValue(checkValue) || neverGreatFail ? EDiceResult::Fail : EDiceResult::GreatFail;
}

// Needs at least one roll. Of 62, 17 and 80, two reward dice keep 17 and two penalty dice keep 80.
int32_t KeepRoll(const std::vector<int32_t>& rolls, int32_t extraDice)
{
    if (extraDice == 0)
        return rolls.front();
    return extraDice > 0 ? std::ranges::min(rolls) : std::ranges::max(rolls);
}

int32_t CountRoleDice(const Ref<BattleRole>& role, EDiceValueType type, int32_t id, bool isPunish)
{
    // No role means no extra dice, so callers may pass a reference that has expired.
    if (!role || !role->Data)
        return 0;
    auto& data = *role->Data;
    int32_t count = data.GetAdditionalDiceCount(type, id, true, isPunish);
    count += data.GetAdditionalDiceCount(type, id, false, isPunish);
    // Dice for every check are stored under None. When None itself was asked for, going on would
    // ask for them twice.
    if (type == EDiceValueType::None)
        return count;
    count += data.GetAdditionalDiceCount(EDiceValueType::None, -1, true, isPunish);
    return count + data.GetAdditionalDiceCount(EDiceValueType::None, -1, false, isPunish);
}

void SetAttributeCheck(EHeroAttribute attribute, const Ref<BattleRole>& role, const Ref<DiceResultData>& dice)
{
    dice->Role = role;
    dice->CheckName = BattleHelper::GetLocalization(attribute, true);
    dice->CheckValue = role->Data->Attribute.GetValue(attribute);
    dice->CheckType = EDiceValueType::Attr;
    dice->CheckId = static_cast<int32_t>(attribute);
    dice->Icon = BattleHelper::GetAttrIcon(attribute);
}

Ref<DiceResultData> NewAttributeCheck(EHeroAttribute attribute, const Ref<BattleRole>& role)
{
    auto dice = Make<DiceResultData>();
    dice->RollCount = 1;
    SetAttributeCheck(attribute, role, dice);
    return dice;
}

void SetDiceValue(int32_t checkSkill, const Ref<BattleRole>& role, const Ref<DiceResultData>& dice)
{
    dice->Role = role;
    // A skill goes before an attribute with the same number. If the role has neither, only Role
    // has been set and the check keeps its other values.
    if (auto skill = role->Data->FindSkill(static_cast<EExploreSkill>(checkSkill))) {
        dice->CheckName = skill->Name();
        dice->CheckValue = skill->Value();
        dice->CheckType = EDiceValueType::Skill;
        dice->CheckId = checkSkill;
        dice->Skill = skill->Id;
        dice->Icon = BattleSkillData::IconOf(skill->Cfg->Icon);
    } else if (const auto attribute = static_cast<EHeroAttribute>(checkSkill);
               role->Data->Attribute.AttrDict.Contains(attribute))
        SetAttributeCheck(attribute, role, dice);
}

// Cards that neither strike nor shoot may work without a roll.
static bool PlaysEffectCard(const BattleRole& role)
{
    auto card = role.CurrentBehaviourData->SkillData;
    return card && card->Type == ESkillType::Effect;
}

// A check whose role is gone is never rolled, which also keeps Roll from following an empty
// reference.
bool IsRolled(const DiceResultData& dice)
{
    auto role = dice.Role.Lock();
    return role && (dice.CheckType != EDiceValueType::None || (dice.IsNoRoll && PlaysEffectCard(*role)));
}

Rolled Roll(const Ref<DiceResultData>& dice, bool ignoreGreat)
{
    auto role = dice->Role.Lock();
    // Returns before counting any dice, so those meant for one roll aren't spent on a card that
    // needs none.
    if (dice->IsNoRoll && PlaysEffectCard(*role)) {
        dice->Result = EDiceResult::Success;
        return {};
    }
    Rolled rolled;
    // Reward and penalty dice cancel out. Two reward dice on the check and one penalty die of the
    // role leave 1.
    rolled.ExtraDice = dice->GetRewardAndPunishDiceDiff();
    rolled.ExtraDice -= CountRoleDice(role, dice->CheckType, dice->CheckId, true);
    rolled.ExtraDice += CountRoleDice(role, dice->CheckType, dice->CheckId, false);
    // Runs once more than there are extra dice, for the ordinary die: 0 throws one, and both 2 and
    // -2 throw three.
    for (int32_t i = 0; i <= std::abs(rolled.ExtraDice); ++i)
        rolled.Values.push_back(BattleHelper::RandomRange(1, 101));

    dice->ResultValue = KeepRoll(rolled.Values, rolled.ExtraDice);
    dice->Result = Judge(dice->ResultValue, dice->CheckValue);
    // Each great outcome is softened to the next one on its own side, so success never turns into
    // failure.
    if (ignoreGreat && dice->Result == EDiceResult::GreatSuccess)
        dice->Result = EDiceResult::DiffSuc;
    if (ignoreGreat && dice->Result == EDiceResult::GreatFail)
        dice->Result = EDiceResult::Fail;
    return rolled;
}

} // namespace BattleDiceHelper
