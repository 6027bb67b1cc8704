/*
 * Checks the arithmetic behind the hero's values: their limits, what follows from his attributes,
 * when he dies and what he is told. The fixture sets four attributes to 50 and only then calls
 * Install, which works out full Hp and sanity from them. Within a test each change starts from
 * what the one before has left.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/sheets/RoleSheets.h"
#include "model/records/ChangeInfoData.h"
#include "tests/Panels.h"
#include "tests/model/Investigator.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

using testing::Contains;
using testing::Not;

class RoleValuesTest : public Investigator
{
protected:
    using Extra = ERoleExtraAttribute;

    RoleValuesTest()
    {
        for (auto type : {EHeroAttribute::STR, EHeroAttribute::INT, EHeroAttribute::POW, EHeroAttribute::CON})
            Hero->Attribute.SetValue(type, 50);
        Hero->Install(BattleHelper::HeroInfo());
    }
    void Change(Extra type, std::string amount) { Finish(Hero->ChangeRoleExtraAttribute(type, std::move(amount), "")); }
};

TEST_F(RoleValuesTest, KeepsEachValueWithinItsLimits)
{
    // The rows run in order on one hero: Hp 10 - 4 = 6, then 6 + 20 stops at 10. 2147483647 + 1
    // would overflow 32 bits and has to stay put. Gold is read here without its fraction, and text
    // that is no number changes nothing.
    struct
    {
        Extra Type;
        const char* Amount;
        int32_t Expected;
    } cases[] = {
        {Extra::CurrentHp, "-4", 6},
        {Extra::CurrentHp, "20", 10},
        {Extra::CurrentHp, "-2147483648", 0},
        {Extra::CurrentMp, "-99", 0},
        {Extra::CurrentMp, "3", 3},
        {Extra::CurrentSan, "-20", 30},
        {Extra::CurrentSan, "99", 50},
        {Extra::Gold, "12.9", 12},
        {Extra::Gold, "-50", 0},
        {Extra::Bullet, "2147483647", 2147483647},
        {Extra::Bullet, "1", 2147483647},
        {Extra::Age, "130", 130},
        {Extra::Age, "20", 140},
        {Extra::StagePower, "-2", 3},
        {Extra::StagePower, "9", 5},
        {Extra::AddDamage, "2", 2},
        {Extra::AddDamage, "-3", 0},
        {Extra::Armor, "x", 0},
        {Extra::HpRecover, "5", 2},
        {Extra::ExtraStagePower, "1", 6},
    };
    for (auto& [type, amount, expected] : cases) {
        Change(type, amount);
        EXPECT_EQ(Hero->GetRoleExtraAttrValue(type), expected) << EnumText(type) << " " << amount;
    }
}

TEST_F(RoleValuesTest, SmallChangeAddsUp)
{
    // Three steps in binary fractions can drift off 19.7, yet the amount has to come out clean.
    Hero->SetGold(20);
    for (int i = 0; i < 3; ++i)
        Change(Extra::Gold, "-0.1");
    EXPECT_EQ(ToText(Hero->Gold), "19.7");
}

TEST_F(RoleValuesTest, MoreActionPointsGoAsTheyCame)
{
    // Adds to what is there rather than replacing it, so -2 takes the same 2 away. The ceiling
    // goes 5, 7, 5, and StagePower is cut when it sinks.
    Hero->SetExtraPower(2);
    EXPECT_EQ(Hero->MaxPower(), 7);
    Change(Extra::StagePower, "9");
    EXPECT_EQ(Hero->StagePower, 7);
    Hero->SetExtraPower(-2);
    EXPECT_EQ(Hero->ExtraPower, 0);
    EXPECT_EQ(Hero->StagePower, 5);
}

TEST_F(RoleValuesTest, WhoeverWasAtHisBestStaysThere)
{
    // Hp is a fifth of CON. Full at 10, it rises with the ceiling to 12. At 11 of 12 it stays at
    // 11 while the ceiling goes to 14, and at CON 40 the ceiling of 8 cuts it.
    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::CON, 10));
    EXPECT_EQ(Hero->Hp, 12u);
    Change(Extra::CurrentHp, "-1");
    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::CON, 10));
    EXPECT_EQ(Hero->Hp, 11u);
    EXPECT_EQ(Hero->MaxHp, 14u);
    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::CON, -30));
    EXPECT_EQ(Hero->Hp, 8u);

    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::POW, 5));
    EXPECT_EQ(Hero->San(), 55);
    Finish(Hero->ChangeDataValue(Extra::None, EHeroAttribute::STR, EExploreSkill::None, "7", ""));
    EXPECT_EQ(Hero->DamageBonus.StrValue, "1D4");
    Finish(Hero->ChangeDataValue(Extra::None, EHeroAttribute::STR, EExploreSkill::None, "a lot", ""));
    EXPECT_EQ(Hero->Attribute.STR(), 57);

    // A weak arm adds one point by itself. What else adds to it stays, whatever becomes of the arm.
    Change(Extra::AddDamage, "2");
    // STR goes 27, 47, 27, 47. At 27 the arm's own point makes 2 + 1 = 3; at 47 it is gone and 2
    // is left. Going round twice shows that the point is neither piled up nor taken twice.
    for (auto [change, dice, extra] : {std::tuple{-30, "1", 3}, {20, "1D2", 2}, {-20, "1", 3}, {20, "1D2", 2}}) {
        Finish(Hero->ChangeHeroAttribute(EHeroAttribute::STR, change));
        EXPECT_EQ(Hero->DamageBonus.StrValue, dice);
        EXPECT_EQ(Hero->DamageBonus.AddValue, extra);
        Hero->DamageBonus.AddDiceValue("1D6"); // a frenzy, too
    }

    // And what a row has fixed stays fixed.
    Hero->Sheet = Make<sheets::RoleSetSheet>();
    Hero->Sheet->SetHp = Hero->Sheet->SetMp = Hero->Sheet->SetSan = 7;
    Hero->Sheet->Damage = "1D6";
    const auto values = [&] { return std::tuple(Hero->MaxHp, Hero->MaxMp, Hero->MaxSan, Hero->DamageBonus.StrValue); };
    // Taken after the sheet is in place: what counts is that raising all four attributes moves
    // none of these.
    const auto before = values();
    for (auto type : {EHeroAttribute::STR, EHeroAttribute::INT, EHeroAttribute::POW, EHeroAttribute::CON})
        Finish(Hero->ChangeHeroAttribute(type, 20));
    EXPECT_EQ(values(), before);
}

TEST_F(RoleValuesTest, DiesOnTheMapButNotInABattle)
{
    const std::string death = "玩家生命死亡！";
    // While a fight is set, Hp of 0 doesn't kill. Afterwards the next loss does, even though Hp
    // can't sink below 0.
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    Change(Extra::CurrentHp, "-10");
    EXPECT_EQ(Hero->LifeState(), ELifeState::None);

    GameWorld::Instance()->FightContent = nullptr;
    auto stranger = Make<HeroRoleData>();
    stranger->SetLifeState(ELifeState::Death);
    EXPECT_THAT(Lines(), Not(Contains(death)));
    Change(Extra::CurrentHp, "-1");
    EXPECT_EQ(Hero->LifeState(), ELifeState::Death);
    EXPECT_THAT(Lines(), Contains(death));
}

TEST_F(RoleValuesTest, TellsHowASkillChanged)
{
    // Static, as a local class can't capture the test's variables. The last line empties it, so
    // that nothing is held beyond the test.
    static Ref<ChangeInfoData> told;
    struct Tips final : UIRoleChangeInfoTipPanel
    {
        Task<> Open(Ref<ChangeInfoData> showData, bool) override
        {
            told = showData;
            return {};
        }
    };
    StandIn<Tips>();
    AddSkill(EExploreSkill::Law);
    Hero->InterestSkills = {Make<InterestSkill>(EExploreSkill::Law, 60)};
    // He can use half of what he has learned: 60 + 10 = 70 reads as 35, and 65 as 32. Changes go
    // to the full value, while the tip shows the halved ones.
    Hero->InterestSkills[0]->AddRatio(0.5f);

    Finish(Hero->ChangeSkillValue(EExploreSkill::Law, 10, false));
    Finish(Hero->ChangeSkillValue(EExploreSkill::Read, 10, true));
    EXPECT_FALSE(told);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Law), 35);
    Finish(Hero->ChangeSkillValue(EExploreSkill::Law, -5, true));
    ASSERT_TRUE(told);
    EXPECT_EQ(told->TitleType, EChangeType::SkillGrow);
    ASSERT_EQ(told->datas.size(), 1u);
    auto change = Cast<ValueChange>(told->datas[0]);
    EXPECT_EQ(std::pair(change->UpVaule, change->NextVaule), std::pair(35, 32)) << "as he knows it";
    Hero->InterestSkills[0]->ReturnRatio(0.5f);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Law), 65);
    told = nullptr;
}
