/*
 * Checks how an explore skill grows through great successes and how injuries change the value in
 * use. Learn ties a skill to Hero and puts it in his list, where SkillGrow looks it up by id.
 */
#include "core/config/ConfigureFactory.h"
#include "engine/files/Resources.h"
#include "tests/model/Investigator.h"

class InterestSkillTest : public Investigator
{
protected:
    Ref<InterestSkill> Learn(EExploreSkill id, int32_t value)
    {
        auto skill = Make<InterestSkill>(id, value);
        skill->Reload(Hero);
        Hero->InterestSkills.push_back(skill);
        return skill;
    }
};

TEST_F(InterestSkillTest, GrowsAfterGreatSuccesses)
{
    AddSkill(EExploreSkill::Listen, 3, 5);
    auto skill = Learn(EExploreSkill::Listen, 60);
    skill->AddRatio(0.5f);
    // The row asks for 3 successes and gives 5 points, so the third call makes 65. The ratio of
    // 0.5 is in force during the growth and is taken off just for reading, which shows that the
    // base grows and not the halved value.
    for (int expected : {60, 60, 65}) {
        Hero->SkillGrow(EExploreSkill::Listen);
        skill->ReturnRatio(0.5f);
        EXPECT_EQ(skill->Value(), expected);
        skill->AddRatio(0.5f);
    }
    EXPECT_EQ(skill->Value(), 32);
    EXPECT_EQ(skill->GreatSuccessCount, 0);

    Hero->SkillGrow(EExploreSkill::None);
    Hero->SkillGrow(EExploreSkill::Law);
    // Law has no row, hence the empty name, and Grow brings 95 down to 90.
    auto unknown = Learn(EExploreSkill::Law, 95);
    unknown->Grow();
    EXPECT_EQ(unknown->Value(), 90);
    EXPECT_EQ(unknown->Name(), "");
}

TEST_F(InterestSkillTest, SuffersFromTheFirstInjuryThatNamesIt)
{
    Resources::Give("Config/ConfigureFactory.json", R"({"$type": "ConfigureFactory", "BodyDisableInfluences": [
        {"Type": "Eyes", "InfluenceSkillMap": {"Halve": ["Scout"], "Enhance10": ["Listen"]}},
        {"Type": "Ears", "InfluenceSkillMap": {"Unable": ["Scout", "Listen"]}}]})");
    ConfigureFactory::Reload();
    auto scout = Learn(EExploreSkill::Scout, 45);
    auto listen = Learn(EExploreSkill::Listen, 85);
    auto read = Learn(EExploreSkill::Read, 40);
    EXPECT_EQ(scout->GetValue(), 45);

    Hero->BodyDisables = {ERoleBody::Eyes, ERoleBody::Ears};
    // Eyes come first in the list, so Scout is halved and the ban from Ears isn't reached. Halves
    // go to the even number: 22.5 gives 22, 23.5 gives 24. Value() stays at the unhurt 47.
    EXPECT_EQ(scout->GetValue(), 22);
    scout->SetValue(47);
    EXPECT_EQ(scout->GetValue(), 24);
    EXPECT_EQ(scout->Value(), 47);
    EXPECT_EQ(listen->GetValue(), 95);
    EXPECT_EQ(read->GetValue(), 40);

    Hero->BodyDisables = {ERoleBody::Ears, ERoleBody::Eyes};
    EXPECT_EQ(scout->GetValue(), 0);
}
