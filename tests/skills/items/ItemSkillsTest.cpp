/*
 * Builds item effects from keyword text, runs them on roles and checks what changes and what
 * ReverseRun gives back. The investigator stands behind Self with real data, so attributes, skills
 * and age can be read from him, while Other mostly notes which of its methods an effect called. An
 * effect keeps the outcome of its run, so the same object, or a new one given its Result, has to
 * do the reversing. Some effects look for a running fight in GameWorld, and the tests put one
 * there only when they need it.
 */
#include "skills/items/ItemSkills.h"

#include "battle/fight/BattleFightContent.h"
#include "model/roles/NpcRoleData.h"
#include "skills/CommonSkill.h"
#include "skills/items/BaseItemUsageCheck.h"
#include "skills/items/FixedKeyword.h"
#include "tests/Panels.h"
#include "tests/events/Told.h"
#include "tests/model/Investigator.h"
#include "ui_battle/UIBattlePanel.h"

using namespace itemskills;

namespace {

// Remembers what effects do to it.
class Patient final : public BattleRole
{
public:
    // Not being a hero matters to effects with an ishero check.
    Patient() { IsHero = false; }
    Task<> OnHit(Ref<BattleRole>, int32_t damage, Ref<ItemData>) override { return Note("hit", damage); }
    Task<> RecoverSelf(int32_t value) override { return Note("heal", value); }
    Task<> ReduceSan(int32_t value) override { return Note("fear", value); }
    Task<> RecoverMp(int32_t value) override { return Note("magic", value); }

    std::string Notes;

private:
    // Writes the word, the number as it was passed and a blank, so one string shows the calls,
    // their signs and their order.
    Task<> Note(std::string what, int32_t value)
    {
        Notes += what + ToText(value) + " ";
        return {};
    }
};

class RollingPanel final : public UIBattlePanel
{
public:
    // Writes the chosen outcome into every check at once, so a test decides how the roll ends and
    // nobody has to wait for dice.
    Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> checks, bool) override
    {
        for (const auto& check : checks)
            check->Result = Outcome;
        return {};
    }
    EDiceResult Outcome = EDiceResult::Success;
};

} // namespace

class ItemSkillsTest : public Investigator
{
protected:
    ItemSkillsTest()
    {
        // Attribute 3 is intelligence, and 90 is the ceiling that the tests of gains run into.
        AddRow<sheets::VoroSttrSheet>(Tables->VoroSttrSheet, [](auto& row) {
            row.Id = 3;
            row.HighestNum = 90;
        });
        AddSkill(EExploreSkill::Scout);
        Hero->Attribute.SetValue(EHeroAttribute::INT, 50);
        Hero->InterestSkills = {Make<InterestSkill>(EExploreSkill::Scout, 50)};
        Hero->Install(Self);
        Other->Data = Make<NpcRoleData>();
    }

    // Each call makes a new effect that remembers nothing of earlier runs. A test that wants to
    // reverse one has to keep it.
    static Ref<BaseItemSkill> Effect(const char* keywords)
    {
        return ReadKeyword<FixedKeyword>(keywords, EKeywordFamily::Item)->CreateSkill();
    }
    void Run(const Ref<BaseItemSkill>& effect, std::vector<Ref<BattleRole>> targets)
    {
        Finish(effect->Run(nullptr, Self, std::move(targets)));
    }
    int32_t Intelligence() const { return Hero->Attribute.INT(); }

    Ref<BattleRole> Self = BattleHelper::HeroInfo();
    Ref<Patient> Other = Make<Patient>();
};

TEST_F(ItemSkillsTest, KeywordsChooseTheEffect)
{
    EXPECT_TRUE(Cast<AttrChange>(Effect("effect:attr")));
    EXPECT_TRUE(Cast<AddTimeControlBuff>(Effect("effect:addtimecontrolbuff")));
    // The names are compared with their case, so Attr is not attr. The effect that comes out is a
    // plain one, but it still carries the other skill and the check.
    auto plain = Effect("effect:Attr,other:penaltyroll,check:ishero");
    EXPECT_FALSE(Cast<AttrChange>(plain));
    EXPECT_TRUE(Cast<PunishDiceChange>(plain->OtherSkill));
    EXPECT_TRUE(plain->Check);
    // Here other sets a flag and makes no second skill. Run then leaves the skill at 50 and does
    // not add the 5.
    auto blow = Effect("effect:skill,id:302,value:5,other:triggerweaponeffect");
    EXPECT_TRUE(blow->TriggerWeaponEffect);
    EXPECT_FALSE(blow->OtherSkill);
    Run(blow, {Self});
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 50);
    // The target has to be a number, such as the 3 used further down.
    EXPECT_ANY_THROW(Effect("effecttarget:all"));
}

TEST_F(ItemSkillsTest, WhatIsWornGivesBackExactlyWhatItTook)
{
    // A plain number is added and kept between 0 and 90: 85 + 10 gives 90, and 4 - 10 gives 0. A
    // number with an f is a factor, and the fraction is cut off: 45 x 1.5 = 67.5 gives 67.
    for (const auto& [keywords, before, worn] : {
             std::tuple{"effect:attr,id:3,value:10", 50, 60},
             {"effect:attr,id:3,value:10", 85, 90},
             {"effect:attr,id:3,value:-10", 4, 0},
             {"effect:attr,id:3,value:1.5f", 45, 67},
             {"effect:attr,id:3,value:0f", 45, 0},
         }) {
        SCOPED_TRACE(keywords);
        Hero->Attribute.SetValue(EHeroAttribute::INT, before);
        auto effect = Effect(keywords);
        Run(effect, {Self});
        EXPECT_EQ(Intelligence(), worn);
        // After a load the effect is a new one, with the result that its item saved.
        auto loaded = Effect(keywords);
        // Result holds what really changed. From 85 to 90 that is 5, and taking back the 10 of the
        // keyword would leave 80 instead of 85.
        loaded->Result = effect->Result;
        Finish(loaded->ReverseRun(Self, Self));
        EXPECT_EQ(Intelligence(), before);
    }
    Hero->FindSkill(EExploreSkill::Scout)->SetValue(88);
    auto effect = Effect("effect:skill,id:302,value:5");
    Run(effect, {Self});
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 90);
    // 88 + 5 stops at 90, so only 2 may be taken back.
    Finish(effect->ReverseRun(Self, Self));
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 88);
}

TEST_F(ItemSkillsTest, OneRollCountsForEverybody)
{
    Other->Data->Attribute.SetValue(EHeroAttribute::INT, 20);
    auto effect = Effect("effect:attr,id:3,value:1D6");
    BattleHelper::Record()->Random.Answer({4});
    // The single 4 serves both roles, 50 + 4 and 20 + 4, and the empty place between them is
    // passed over.
    Run(effect, {Self, nullptr, Other});
    EXPECT_EQ(Intelligence(), 54);
    EXPECT_EQ(Other->Data->Attribute.INT(), 24);
}

TEST_F(ItemSkillsTest, PointsGoThroughTheRole)
{
    for (const char* keywords :
         {"effect:attr,id:101,value:5", "effect:attr,id:101,value:0", "effect:attr,id:101,value:-3",
          "effect:attr,id:101,value:1.5f", "effect:attr,id:102,value:-2", "effect:attr,id:103,value:1"})
        Run(Effect(keywords), {Other});
    // For 101 a gain heals, while 0 and losses are hits with the sign turned. The factor 1.5f
    // leaves no note. For 102 the sign stays as it is, hence fear-2.
    EXPECT_EQ(Other->Notes, "heal5 hit0 hit3 fear-2 magic1 ");
    // Age has no method of its own on the role; it is changed in the data.
    Run(Effect("effect:attr,id:113,value:7"), {Other});
    EXPECT_EQ(Other->Data->Age, 7);
}

TEST_F(ItemSkillsTest, AnEffectMayChooseItsTargetsAndRefuseSome)
{
    auto dice = [](const Ref<BattleRole>& role) {
        return role->Data->GetAdditionalDiceCount(EDiceValueType::ExtraAttr, 103, false, false);
    };
    const char* others = "effecttarget:3,other:bonusroll,otherparam:attr-103,othervalue:2";
    Run(Effect(others), {Self});
    EXPECT_EQ(dice(Self), 2) << "no battle, so nobody to choose";

    auto fight = Make<BattleFightContent>();
    auto wolf = Make<BattleNpcRole>();
    wolf->Install(Make<NpcRoleData>());
    wolf->Data->Attribute.SetValue(EHeroAttribute::INT, 9);
    // Now there is an enemy to choose. The effect goes to the wolf in place of the target handed
    // in, so Self stays at 2 and does not reach 4.
    fight->CurWaveEnemies = {wolf};
    GameWorld::Instance()->FightContent = fight;
    auto effect = Effect(others);
    Run(effect, {Self});
    EXPECT_EQ(dice(Self), 2);
    EXPECT_EQ(dice(wolf), 2);
    // Only Self is named here, yet the wolf loses its dice: the effect remembers whom it chose.
    Finish(effect->ReverseRun(Self, Self));
    EXPECT_EQ(dice(wolf), 0);

    struct Case
    {
        const char* Param;
        bool OnHero, OnBoth, OnOther;
    };
    // With 1 all targets have to be heroes, with 0 none may be, so a mixed group fails both. With
    // 2, or with no parameter, anybody passes.
    for (const auto& [param, onHero, onBoth, onOther] : {
             Case{"", true, true, true},
             {",checkparam:0", false, false, true},
             {",checkparam:1", true, false, false},
             {",checkparam:2", true, true, true},
         }) {
        SCOPED_TRACE(param);
        auto check = Effect((std::string("check:ishero") + param).c_str())->Check;
        EXPECT_EQ(check->Check(nullptr, Self, {Self}), onHero);
        EXPECT_EQ(check->Check(nullptr, Self, {Self, wolf}), onBoth);
        EXPECT_EQ(check->Check(nullptr, Self, {wolf}), onOther);
    }
    auto forHim = Effect("effect:attr,id:3,value:5,check:ishero,checkparam:1");
    // This run succeeds and leaves a result in the effect. The wolf is refused afterwards, and
    // reversing on it must not use what was gained by Self.
    Run(forHim, {Self});
    Run(forHim, {wolf});
    Finish(forHim->ReverseRun(wolf, wolf));
    EXPECT_EQ(wolf->Data->Attribute.INT(), 9) << "it gained nothing, so it loses nothing";
    // A check that fails holds back the other skill too, not only the main effect.
    Run(Effect("check:ishero,checkparam:0,other:bonusroll,othervalue:1"), {Self});
    EXPECT_EQ(Hero->GetAdditionalDiceCount(EDiceValueType::None, -1, false, false), 0);
}

TEST_F(ItemSkillsTest, SkillsCanBeForbiddenAndStaySo)
{
    auto effect = Effect("effect:skill,id:302,switch:1");
    Run(effect, {Self});
    // Unlike a change of value, a ban is not lifted by reversing. It takes a switch:2, and id:-1
    // reaches Scout without naming it.
    Finish(effect->ReverseRun(Self, Self));
    EXPECT_FALSE(Hero->FindSkill(EExploreSkill::Scout)->CanUse);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 50);
    Run(Effect("effect:skill,id:-1,switch:2"), {Self});
    EXPECT_TRUE(Hero->FindSkill(EExploreSkill::Scout)->CanUse);
}

TEST_F(ItemSkillsTest, SpecialitiesComeAndGo)
{
    StandIn<Told>();
    for (int32_t id : {7, 8, 9}) {
        auto row = Make<sheets::RoleSpecialitySheet>();
        row->Id = id;
        Tables->RoleSpecialitySheet.Add(row);
    }
    for (int i = 0; i < 2; ++i) // the second time he has it, and that is no fault
        Run(Effect("effect:special,id:8,switch:2"), {Self});
    // With 8 known, 7 and 9 are lacking, so the answer 1 means 9.
    BattleHelper::Record()->Random.Answer({1});
    Run(Effect("effect:special,id:-1,switch:2"), {Self});
    EXPECT_TRUE(Hero->HaveSpeciality(9)) << "the second of those he lacked";
    // Without a switch one is lost. The answer 0 takes the first he has, which is 8.
    BattleHelper::Record()->Random.Answer({0});
    Run(Effect("effect:special,id:-1"), {Self});
    EXPECT_FALSE(Hero->HaveSpeciality(8));
    // With switch:1 nothing is lost, even though the speciality is named.
    Run(Effect("effect:special,id:9,switch:1"), {Self});
    EXPECT_TRUE(Hero->HaveSpeciality(9));
}

TEST_F(ItemSkillsTest, TimeTakesMoreFromAWeakWill)
{
    auto panel = StandIn<RollingPanel>();
    Hero->Age = 40;
    auto effect = Effect("effect:addtimecontrolbuff");
    Run(effect, {Self});
    EXPECT_EQ(Hero->Age, 40) << "only in a battle";
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    // A success costs one year, 40 to 39. Other is among the targets as well, and the investigator
    // still pays only once.
    Run(effect, {Self, Other});
    EXPECT_EQ(Hero->Age, 39);
    panel->Outcome = EDiceResult::Fail;
    // After a failure the years are rolled: 39 - 10 = 29.
    BattleHelper::Record()->Random.Answer({10});
    Run(effect, {Self});
    EXPECT_EQ(Hero->Age, 29);
}
