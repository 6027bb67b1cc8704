/*
 * Checks how a percentile roll is judged, which roll stands when there are reward or punish dice,
 * and how a role's own dice join in. The fixture ties one DiceResultData to one role and a check
 * of skill 302 against 50. Roll writes ResultValue and Result back into that object, so what one
 * roll leaves there, or takes from the role's data, matters for the next.
 */
#include "battle/dice/BattleDiceHelper.h"

#include "battle/roles/BattleRole.h"
#include "model/roles/NpcRoleData.h"
#include "tests/Game.h"

using namespace BattleDiceHelper;
using enum EDiceResult;

class BattleDiceHelperTest : public Game
{
protected:
    BattleDiceHelperTest()
    {
        _role->Install(Make<NpcRoleData>());
        _dice->Role = _role;
        _dice->CheckType = EDiceValueType::Skill;
        _dice->CheckId = 302;
        _dice->CheckValue = 50;
    }

    Ref<BattleNpcRole> _role = Make<BattleNpcRole>();
    Ref<DiceResultData> _dice = Make<DiceResultData>();
};

TEST_F(BattleDiceHelperTest, JudgesByTheValue)
{
    struct Case
    {
        int32_t Value, Roll;
        EDiceResult Full, Single;
    };
    // The rows fit whole-number limits: up to value/10 is GreatSuccess, up to value/2 is DiffSuc,
    // and a miss from 90 + value/10 on is GreatFail. 45 gives 4, 22 and 94; 5 gives 0 for the
    // first, so a 1 is only DiffSuc. Success goes first: 99 against 99 stands although 90 + 9 is
    // reached.
    for (const auto& [value, roll, full, single] : {
             Case{45, 4, GreatSuccess, GreatSuccess},
             {45, 22, DiffSuc, Success},
             {45, 45, Success, Success},
             {45, 93, Fail, Fail},
             {45, 94, GreatFail, GreatFail},
             {5, 1, DiffSuc, Success},
             {99, 99, Success, Success},
             {99, 100, GreatFail, GreatFail},
             {100, 100, Success, Success},
             {200, 100, DiffSuc, Success},
             {0, 1, Fail, Fail},
             {0, 90, GreatFail, GreatFail},
             {-15, 1, Fail, Fail},
             {-15, 89, GreatFail, GreatFail},
         }) {
        SCOPED_TRACE(testing::Message() << roll << " against " << value);
        EXPECT_EQ(Judge(roll, value), full);
        EXPECT_EQ(Judge(EDiceShowType::DarkSkill, roll, value), full);
        EXPECT_EQ(Judge(EDiceShowType::None, roll, value), single);
    }
    // The NotBig types take away one great result or both: 1 against 50 then falls to Success, not
    // to DiffSuc, and 100 falls to Fail.
    EXPECT_EQ(Judge(EDiceShowType::NotBigSuc, 1, 50), Success);
    EXPECT_EQ(Judge(EDiceShowType::DarkNotBigSuc, 100, 50), GreatFail);
    EXPECT_EQ(Judge(EDiceShowType::NotBigFail, 100, 50), Fail);
    EXPECT_EQ(Judge(EDiceShowType::DarkNotBigFail, 1, 50), GreatSuccess);
    EXPECT_EQ(Judge(EDiceShowType::NotBigAll, 1, 50), Success);
    EXPECT_EQ(Judge(EDiceShowType::DarkNotBigAll, 100, 50), Fail);
}

TEST_F(BattleDiceHelperTest, KnowsTheNextOutcomes)
{
    EXPECT_EQ(GetBetterResult(GreatSuccess), None);
    EXPECT_EQ(GetWorseResult(GreatSuccess), DiffSuc);
    EXPECT_EQ(GetBetterResult(Fail), Success);
    EXPECT_EQ(GetWorseResult(GreatFail), None);
    // For DiffSuc the border is the highest roll that still earns it, 45/2 = 22; for Fail it is
    // the lowest, 45 + 1.
    EXPECT_EQ(GetBorderValue(DiffSuc, 45), 22);
    EXPECT_EQ(GetBorderValue(Fail, 45), 46);
}

TEST_F(BattleDiceHelperTest, ExtraDiceCancelAndTheBestOrWorstRollStands)
{
    struct Case
    {
        int32_t Reward, TempPunish;
        std::deque<double> Rolls;
        int32_t Stands;
        EDiceResult Result;
    };
    for (const auto& [reward, tempPunish, rolls, stands, result] : {
             Case{0, 0, {60}, 60, Fail},
             {2, 2, {60}, 60, Fail},
             {2, 0, {60, 40, 95}, 40, Success},
             {2, 3, {5, 96}, 96, GreatFail},
         }) {
        // The rows share one _dice, so the counts of the row before have to go first.
        _dice->ClearDiceCount();
        _dice->AddRewardDice(reward, "");
        _dice->AddTempPunishDice(tempPunish, "");
        Random::General().Answer(rolls);
        // Reward and punish dice cancel, and one roll more than the remainder is made. 2 against 3
        // leaves one punish die, so 5 and 96 are rolled and the worse 96 stands; with 2 reward
        // dice left, the lowest of three stands.
        auto rolled = Roll(_dice);
        EXPECT_EQ(rolled.Values, std::vector<int32_t>(rolls.begin(), rolls.end()));
        EXPECT_EQ(rolled.ExtraDice, reward - tempPunish);
        EXPECT_EQ(_dice->ResultValue, stands);
        EXPECT_EQ(_dice->Result, result);
        EXPECT_EQ(_dice->TempPunishDiceCount, 0);
    }
}

TEST_F(BattleDiceHelperTest, TheRolesOwnDiceCountOnceWhenTheyAreForOneRoll)
{
    auto data = _role->Data;
    data->AddAdditionalDice(EDiceValueType::Skill, 302, true, false, 1);
    data->AddAdditionalDice(EDiceValueType::None, -1, true, false, 1);
    data->AddAdditionalDice(EDiceValueType::None, -1, false, false, 1);
    data->AddAdditionalDice(EDiceValueType::Skill, 301, false, true, 5);
    // Three entries fit this check with one die each; the five for skill 301 stay out. The roll
    // spends the two entries whose first flag is true, so the next roll finds one die.
    EXPECT_EQ(Roll(_dice).ExtraDice, 3);
    EXPECT_EQ(Roll(_dice).ExtraDice, 1);

    data->AddAdditionalDice(EDiceValueType::Skill, 302, true, true, 2);
    CheckDiceData check;
    check.RollType = EDiceValueType::Skill;
    check.RollId = 302;
    check.RewardDiceCount = 1;
    EXPECT_EQ(check.GetRewardDiceCount(), 1);
    check.Source = _role;
    EXPECT_EQ(check.GetRewardDiceCount(), 2);
    // Asking for the count spends the one-time entry, so the second call gives 0.
    EXPECT_EQ(check.GetPunishDiceCount(), 2);
    EXPECT_EQ(check.GetPunishDiceCount(), 0);
}

TEST_F(BattleDiceHelperTest, ACheckTellsWhereItsDiceCameFrom)
{
    _dice->AddRewardDice(1, "Lantern");
    _dice->AddPunishDice(2, "Fog");
    _dice->AddTempPunishDice(1, "");
    EXPECT_EQ(_dice->OrginDes, "Lantern+1\nFog+2");
    _dice->Clear();
    EXPECT_EQ(_dice->OrginDes, "");
    EXPECT_EQ(_dice->RollCount, -1);
    EXPECT_EQ(_dice->CheckId, 302);
}
