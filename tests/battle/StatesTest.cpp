/*
 * Gives the investigator a state, lets its trigger happen and looks at what becomes of him and of
 * the fight. Each test writes its own rows first, because a state can be given only once the
 * factory knows it. He is the only ally, so whatever takes him out of the fight decides it, unless
 * a state holds that back.
 */
#include "tests/battle/Duel.h"

// States that only a battle can show.
class StatesTest : public Duel
{
protected:
    StatesTest()
    {
        // The tests read CurrentResult, and one of them sets in OverCheck what counts as a defeat.
        // The single wave holds the two enemies who are already there.
        Fight->CreateInfo = Make<FightCreateInfo>();
        Fight->CreateInfo->OverCheck = Make<BattleOverCheckData>();
        Fight->EnemyWaves = {Fight->CurWaveEnemies};
    }
    // Who has no card in the hall can't lose his story there.
    ~StatesTest() override { Errors(); }
    void Row(int32_t id, const char* effect, const char* trigger, const char* dismiss = "")
    {
        auto row = Make<sheets::BuffStateSheet>();
        row->Id = id;
        row->BuffResult1 = {effect};
        row->Trigger1 = {trigger};
        row->Dismiss = {dismiss};
        Tables->BuffStateSheet.Add(row);
        // Reloads for each row, so a test may call Give right after Row.
        ResManager::Instance()->BuffFactory->Reload();
    }
    void Give(int32_t id, const char* layers = "") { Finish(BuffHelper::AddBuff(Owner, Owner, id, layers)); }
    void Happens(EBuffTriggerType trigger) { Finish(Owner->TriggerBuffs(ESkillModuleType::Battle, trigger)); }
};

TEST_F(StatesTest, WhoIsNotExcusedGetsUpAgain)
{
    Row(GameConstants::GOLDENFINGER_BUFF_ID, "other:goldenfinger", "trigger:RoundEnd", "trigger:BattleEnd");
    // Lets the state outlast his death, since it has to act at the end of the round, when he is
    // already dead.
    Tables->BuffStateSheet.Find(GameConstants::GOLDENFINGER_BUFF_ID)->MaintainAfterDeath = 1;
    Give(GameConstants::GOLDENFINGER_BUFF_ID);
    Give(GameConstants::BLEED_BUFF_ID);
    // 50 is more than his 20 hit points, so he dies for certain.
    Finish(Owner->SetDamage(50));
    EXPECT_TRUE(Owner->IsDeath());
    EXPECT_EQ(Fight->CurrentResult, EFightResult::None);
    Give(GameConstants::BLEED_BUFF_ID);
    // Covers both bleedings: the one he had when he died and the one given to him afterwards.
    EXPECT_FALSE(BuffHelper::HaveBuff(Owner, GameConstants::BLEED_BUFF_ID)) << "the dead don't bleed";
    Happens(EBuffTriggerType::RoundEnd);
    EXPECT_EQ(Hero->LifeState(), ELifeState::None);
    EXPECT_EQ(Hero->Hp, Hero->MaxHp);
    Happens(EBuffTriggerType::BattleEnd);
    EXPECT_TRUE(Hero->BuffList.empty());
    // The same blow as before, but the state went with the end of the battle, so this time the
    // fight is lost.
    Finish(Owner->SetDamage(50));
    EXPECT_EQ(Fight->CurrentResult, EFightResult::EnemeyWin);
}

TEST_F(StatesTest, ABattleMayEndWhenNobodyIsAwake)
{
    // He has all his hit points in this test; the coma alone decides.
    Fight->CreateInfo->OverCheck->FailCheckType = EBattleOverCheck::AllComa;
    Row(7, "other:coma", "trigger:Stable");
    Give(7);
    EXPECT_EQ(Hero->AbnormalState, EAbnormalState::Coma);
    EXPECT_EQ(Fight->CurrentResult, EFightResult::EnemeyWin);
}

TEST_F(StatesTest, WhoGrowsYoungerIsNobodyAtLast)
{
    Row(GameConstants::TIMECONTROL_BUFF_ID, "other:timecontrol", "trigger:LayerAdded");
    Hero->Age = 20;
    // Tests both sides of the limit: at the age of 20 he survives 17 layers, and one more Give is
    // his end.
    Give(GameConstants::TIMECONTROL_BUFF_ID, "17");
    EXPECT_FALSE(Owner->IsDeath());
    Give(GameConstants::TIMECONTROL_BUFF_ID);
    EXPECT_TRUE(Owner->IsDeath());
    EXPECT_EQ(Fight->CurrentResult, EFightResult::EnemeyWin);
}

TEST_F(StatesTest, AFrenzyEndsByWill)
{
    Row(GameConstants::LION_VIOLENTBUFF_ID, "other:lionviolent", "trigger:LayerAdded");
    Row(GameConstants::LION_CHECKMIND_BUFF_ID, "other:checklionmind", "trigger:RoundEnd");
    // Works on a copy of the row and hands that to the factory, so the card must be fetched again
    // below, after the refresh.
    auto row = Make<sheets::BattleCardSheet>(*Card(101)->Row());
    row->CheckSkill = 101;
    ResManager::Instance()->BattleCardFactory->RefreshCard(row);
    Hero->BattleSkills = {Card(101), Card(Care)};
    Hero->DamageBonus = DiceValueData("2");
    auto dice = [this] { return Hero->GetAdditionalDiceCount(EDiceValueType::Skill, 101, false, false); };
    Give(GameConstants::LION_CHECKMIND_BUFF_ID);
    Give(GameConstants::LION_VIOLENTBUFF_ID);
    Give(GameConstants::LION_VIOLENTBUFF_ID);
    EXPECT_EQ(dice(), 2);
    // 2 of his own and 6 for each of the two frenzies: 2 + 2 * 6 = 14.
    EXPECT_EQ(Hero->DamageBonus.GetValue(true), 14);
    // Comes in the middle of the frenzy on purpose. Its end may take back only its own 12 and must
    // not restore the old 2, so 2 + 3 = 5 is left.
    Finish(Hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::AddDamage, "3", "")); // he puts on a ring
    // One result for each end of round: the failed check changes nothing, the passed one ends both
    // frenzies together.
    Table->Next = {EDiceResult::Fail, EDiceResult::Success};
    Happens(EBuffTriggerType::RoundEnd);
    EXPECT_EQ(dice(), 2);
    Happens(EBuffTriggerType::RoundEnd);
    EXPECT_EQ(dice(), 0);
    EXPECT_EQ(Hero->DamageBonus.GetValue(true), 5);
}
