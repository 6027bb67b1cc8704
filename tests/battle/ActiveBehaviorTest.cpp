/*
 * Lets Owner act against First and Second with dice results that are written down beforehand, and
 * checks who is hurt, what it costs and what is told. Play() takes a card, its targets and the
 * results in the order of the rolls; afterwards Table->Extra holds the bonus or penalty of each
 * roll in that same order. Lost() is measured against full health, so a test that plays several
 * times heals in between. The later tests set up the action themselves, or put a panel of their
 * own in place, to reach what Play() can't.
 */
#include "tests/battle/Duel.h"

#include "story/UINarratorPanel.h"

using testing::ElementsAre;

namespace {

using enum EDiceResult;
constexpr auto Dodge = EDefenseActionType::Dodge, StrikeBack = EDefenseActionType::StrikeBack;

class ActiveBehaviorTest : public Duel
{
};

// Each row gives both rolls and who is hurt. Equal successes favour the one who dodges, but not
// the one who strikes back; a better answer, DiffSuc against Success, turns the blow on the
// attacker. A failed attack still lands if the dodge fails worse, as with Fail against GreatFail.
TEST_F(ActiveBehaviorTest, WhoDefendsNeedsLuckToo)
{
    AddSkill(EExploreSkill::Dodge);
    First->Data->InterestSkills = {Make<InterestSkill>(EExploreSkill::Dodge, 40)};
    const struct
    {
        EDefenseActionType Defence;
        EDiceResult Attack, Answer;
        bool IsHit, StrikesBack;
    } cases[] = {
        {Dodge, Success, Success, false, false},
        {Dodge, DiffSuc, Success, true, false},
        {Dodge, Fail, GreatFail, true, false},
        {Dodge, Fail, Fail, false, false},
        {StrikeBack, Success, Success, true, false},
        {StrikeBack, Fail, Fail, false, false},
        {StrikeBack, Success, DiffSuc, false, true},
        {EDefenseActionType::None, Success, EDiceResult::None, true, false},
        {EDefenseActionType::None, Fail, EDiceResult::None, false, false},
    };
    for (auto& [defence, attack, answer, isHit, strikesBack] : cases) {
        SCOPED_TRACE(EnumText(defence) + EnumText(attack) + EnumText(answer));
        // A defence is used up by the blow before, so each row needs a new one.
        First->CurrentDefenseData->Clear();
        First->CurrentDefenseData->SetDefenseType(defence);
        Play(101, {First}, {attack, answer});
        EXPECT_EQ(Lost(First) > 0, isHit);
        EXPECT_EQ(Lost(Owner) > 0, strikesBack);
        // The bool counts as a number here: one extra die without a defence, none with one.
        EXPECT_EQ(Table->Extra[0], defence == EDefenseActionType::None) << "the careless are easier to hit";
        Heal(First);
        Heal(Owner);
    }
}

TEST_F(ActiveBehaviorTest, OneBlowAfterAnotherIsHarder)
{
    First->CurrentDefenseData->SetDefenseType(StrikeBack);
    Second->CurrentDefenseData->SetDefenseType(StrikeBack);
    // The first defends himself once; what he has left after that is his skin.
    Play(101, {First, First, Second}, {Fail, Fail});
    // Roll by roll: the first blow, First's answer, the second blow at -1, the third at -2,
    // Second's answer. First had one answer only, so there are five rolls and not six. Both given
    // results are Fail, so the point that First loses comes from the second blow.
    EXPECT_THAT(Table->Extra, ElementsAre(0, 0, -1, -2, 0)) << "nobody rolls for a defence that is used up";
    EXPECT_EQ(Lost(First), 1);
    EXPECT_EQ(Lost(Second), 1);
    EXPECT_EQ(Owner->CurrentBehaviourData->RollDice->PunishDiceCount, 0) << "the next round begins anew";
    EXPECT_FALSE(Owner->CurrentBehaviourData->IsRunning);

    // He could defend himself once more, if he didn't lie there.
    Heal(First);
    First->Data->MaxHp = First->Data->Hp = 2;
    First->CurrentDefenseData->SetDefenseType(StrikeBack);
    First->CurrentDefenseData->ActionCount = 2;
    Play(101, {First, First}, {});
    // The blow, the answer, the second blow. A fourth roll would mean that he used the action he
    // had left while lying down.
    EXPECT_EQ(Table->Extra.size(), 3u);
}

TEST_F(ActiveBehaviorTest, AShotMayGoAstray)
{
    Arm(Owner, Gun);
    Hero->Bullet = 3;
    First->CurrentDefenseData->SetDefenseType(StrikeBack);
    // The shooter, the two others: only the last one is out of luck.
    Play(102, {First}, {GreatFail, Success, Success, Success, Fail});
    EXPECT_EQ(Lost(First), 0);
    EXPECT_EQ(Lost(Second), 4);
    // One shot is one bullet, whoever it hits: 3 become 2.
    EXPECT_EQ(Hero->Bullet, 2);
    Heal(Second);

    First->CurrentPlanActionData->SetPlan(EPlanActionType::SearchCover);
    // The result is put in by hand, so the plan succeeds without a roll.
    First->CurrentPlanActionData->RollDice->Result = Success;
    Finish(First->CurrentPlanActionData->Run());
    EXPECT_TRUE(BuffHelper::HaveBuff(First, GameConstants::FINDCOVER_BUFF_ID));
    Play(102, {First}, {Fail, Fail});
    EXPECT_EQ(Table->Extra[0], -1) << "behind something";

    // A shot at everybody costs one bullet, and who is unlucky on the own side catches it if it goes wrong.
    Arm(Owner, Lantern);
    Hero->Bullet = 2;
    First->CurrentDefenseData->Clear();
    // Without this the sentence looked for below could come from an earlier shot.
    Fight->LogRecorder->ClearBattleMessageList();
    Play(102, {First, Second}, {GreatFail, Fail});
    // Two targets, yet 2 bullets become 1.
    EXPECT_EQ(Hero->Bullet, 1);
    EXPECT_EQ(Lost(Owner), 1);
    EXPECT_EQ(Lost(First) + Lost(Second), 0);
    Fight->LogRecorder->UpdateFinalBattleMessageString();
    EXPECT_THAT(Fight->LogRecorder->BattleMessageString, testing::HasSubstr("attackrangegreatfail"));
}

TEST_F(ActiveBehaviorTest, WhatIsAimedAtAPlaceIsToldWhoeverStandsThere)
{
    auto& action = *Owner->CurrentBehaviourData;
    // Somebody stands at place 0 and nobody at place 2, and each case has its own sentence.
    for (auto [place, sentence] : {std::pair(0, "effectskill"), {2, "emptyposition"}}) {
        action.BehaviorType = BattleActiveBehaviorType::UseSkill;
        action.EquipSkill(Card(Care));
        action.IsSelectPosition = true;
        action.TargetsPos = {{place, false}};
        Fight->LogRecorder->ClearBattleMessageList();
        Finish(action.Run());
        Fight->LogRecorder->UpdateFinalBattleMessageString();
        EXPECT_THAT(Fight->LogRecorder->BattleMessageString, testing::HasSubstr(sentence));
    }
}

// Owner's plan to strike succeeds both times, and First's answer, GreatSuccess against Success,
// would win by the dice. So the plan of First alone decides: without one he can't answer the
// ambush, and on the alert he can.
TEST_F(ActiveBehaviorTest, AnAmbushIsOverBeforeAHandIsRaised)
{
    auto strike = [this](EPlanActionType plan) {
        First->CurrentDefenseData->SetDefenseType(StrikeBack);
        // The cast gives both entries of the list one type, which the loop needs to deduce it.
        for (auto role : {Owner, Ref<BattleRole>(First)}) {
            role->CurrentPlanActionData->SetPlan(role == Owner ? EPlanActionType::Strike : plan);
            role->CurrentPlanActionData->RollDice->Result = Success;
        }
        // Lost() should count this call alone.
        Heal(Owner);
        Play(101, {First}, {Success, GreatSuccess});
        return Lost(Owner);
    };
    EXPECT_EQ(strike(EPlanActionType::None), 0);
    EXPECT_GT(strike(EPlanActionType::BeAlert), 0);
}

TEST_F(ActiveBehaviorTest, AnEmptyGunIsNoGun)
{
    Arm(Owner, Gun);
    auto& action = *Owner->CurrentBehaviourData;
    // The bullet is there while the card is equipped and gone before the reload. That way the
    // reload has a gun's skill and a target to take back, and must fall to the bare
    // StrikeBackSkill with no target left.
    Hero->Bullet = 1;
    action.EquipSkill(Card(102));
    action.Targets = {First};
    Hero->Bullet = 0;
    action.ReloadWeapon();
    EXPECT_EQ(action.SkillData, Hero->StrikeBackSkill);
    EXPECT_EQ(action.TargetCount(), 0);
    action.EquipSkill(Card(Held));
    EXPECT_FALSE(action.SkillData) << "nothing is held";
    action.EquipSkill(Card(Care));
    EXPECT_TRUE(action.RollDice->IsNoRoll);
    action.EquipSkill(Card(104));
    // The mark for a skill without a roll must not stick to the next card.
    EXPECT_FALSE(action.RollDice->IsNoRoll);
}

// Reads for the player.
class Reader final : public UINarratorPanel
{
public:
    Task<> Open(std::string, Ref<Sprite>, ESpeakerRole) override { return {}; }
};

// Rolls cost whoever makes them his card.
class Clumsy final : public UnseenBattle
{
public:
    Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>>, bool) override
    {
        // Takes the card away in the middle of Run(), when the dice are shown, so whatever follows
        // finds the hero without a skill.
        BattleHelper::HeroInfo()->CurrentBehaviourData->UnEquipSkill();
        return {};
    }
};

TEST_F(ActiveBehaviorTest, ACardMayBeGoneBeforeItsTurn)
{
    Resources::Close(); // or the panel stays the one of Duel
    StandIn<Clumsy>();
    auto& action = *Owner->CurrentBehaviourData;
    action.BehaviorType = BattleActiveBehaviorType::UseSkill;
    action.EquipSkill(Card(101));
    // Two targets, so that the action has somebody left to go on to once the card is gone.
    action.Targets = {First, Second};
    Finish(action.Run());
    EXPECT_EQ(Lost(First) + Lost(Second), 0);
}

TEST_F(ActiveBehaviorTest, TheConfusedHurtThemselves)
{
    StandIn<Reader>();
    Finish(BuffHelper::AddBuff(Owner, Owner, GameConstants::CONFUSE_BUFF_ID, ""));
    // The blow is aimed at First, but Owner is the one who pays for it.
    Play(101, {First}, {});
    EXPECT_EQ(Lost(First), 0);
    EXPECT_GT(Lost(Owner), 0);
    Owner->RollPowDice->Result = DiffSuc;
    Owner->OnConfusePowCheckOver();
    EXPECT_FALSE(BuffHelper::HaveBuff(Owner, GameConstants::CONFUSE_BUFF_ID));
}

// Goes through one coma from the first check to waking, so the order of the calls matters: the
// penalty checked in the middle comes from the two failures before it.
TEST_F(ActiveBehaviorTest, TheUnconsciousWakeByTheirConstitution)
{
    Finish(Owner->SetAbnormalState(EAbnormalState::Coma));
    Owner->InstallConCheck();
    EXPECT_EQ(Owner->RollConDice->CheckValue, 50);
    auto wake = [this](EDiceResult result) {
        Owner->RollConDice->Result = result;
        Owner->OnComaConCheckOver();
        return Hero->AbnormalState == EAbnormalState::None;
    };
    EXPECT_FALSE(wake(Fail));
    EXPECT_FALSE(wake(GreatFail));
    // A Fail and a GreatFail together cost one die, not two.
    EXPECT_EQ(Owner->RollConDice->GetRewardAndPunishDiceDiff(), -1);
    // If it did wait, Finish() would run out of patience and throw.
    Finish(Owner->ActionSelect(Owner)); // doesn't wait for a choice
    EXPECT_TRUE(wake(DiffSuc));
    // The state and its buff are kept apart, and waking has to end both.
    EXPECT_FALSE(BuffHelper::HaveBuff(Owner, GameConstants::COMA_BUFF_ID));
}

} // namespace
