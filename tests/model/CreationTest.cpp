/*
 * Checks the rules by which a new character is made, from the points moved between a purse and the
 * attributes or skills to the drawing of luck, traits and items. The fixture loads the sheets and
 * sets the skill unit to 10 before a test body runs, and the expected numbers rest on both. Where
 * chance plays a part, the tests use a fixed seed, prepared answers or many draws.
 */
#include "model/roles/Creation.h"
#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Random.h"
#include "model/items/ItemData.h"
#include "tests/Game.h"

#include <set>

using testing::ElementsAre;
using testing::SizeIs;

class CreationTest : public Game
{
protected:
    CreationTest()
    {
        SheetManager::Instance()->Load();
        HallWorld::Instance()->Config->SkillUnit = 10;
    }
    // Position decides the attribute: values[0] goes to attribute 1. A shorter list leaves the
    // later attributes as the constructor made them.
    static HeroAttr Attributes(std::vector<int32_t> values)
    {
        HeroAttr attributes;
        for (size_t i = 0; i < values.size(); ++i)
            attributes.SetValue(static_cast<EHeroAttribute>(i + 1), values[i]);
        return attributes;
    }
};

TEST_F(CreationTest, PointsGoFromThePurseIntoAttributesAndBack)
{
    struct Case
    {
        int32_t Value, Step, Left, NewValue, NewLeft; // 0: nothing is moved
    };
    // The limits are 15 and 90, and the purse holds at most 200. 88 rises to 90 and costs 2; 18
    // falls to 15 and gives back 3. With 3 points left, 30 still becomes 35 and the purse stops at
    // 0.
    for (auto& [value, step, left, newValue, newLeft] : {
             Case{30, 5, 110, 35, 105},
             Case{88, 5, 50, 90, 48},
             Case{90, 5, 50, 0, 50},
             Case{30, 5, 3, 35, 0},
             Case{30, 5, 0, 0, 0},
             Case{30, -5, 0, 25, 5},
             Case{15, -5, 50, 0, 50},
             Case{30, -5, 200, 0, 200},
             Case{18, -5, 50, 15, 53},
         }) {
        Creation::Purse purse{left, 200};
        // An empty result means that no step was possible; 0 can stand for it because 15 is the
        // lowest value allowed here.
        EXPECT_EQ(Creation::StepAttribute(value, 15, 90, step, purse).value_or(0), newValue) << value << " " << step;
        EXPECT_EQ(purse.Left, newLeft) << value << " " << step;
    }
}

TEST_F(CreationTest, PointsGoIntoSkillsAsFarAsTheProfessionAllows)
{
    struct Case
    {
        int32_t Value, First, Most, Step, Left, NewValue, NewLeft;
    };
    // Unlike an attribute, a skill takes a part of a step: with 5 points left, 30 becomes 35, not
    // 40. A first value of 60 above the most of 50 stays, and the purse keeps its 50.
    for (auto& [value, first, most, step, left, newValue, newLeft] : {
             Case{30, 30, 50, 10, 100, 40, 90},
             Case{45, 30, 50, 10, 50, 50, 45},
             Case{50, 30, 50, 10, 50, 50, 50},
             Case{30, 30, 50, 10, 5, 35, 0},
             Case{35, 30, 50, -10, 0, 30, 5},
             Case{30, 30, 50, -10, 50, 30, 50},
             Case{60, 60, 50, 10, 50, 60, 50},
         }) {
        Creation::Purse purse{left, 100};
        EXPECT_EQ(Creation::StepSkill(value, first, most, step, purse), newValue) << value << " " << step;
        EXPECT_EQ(purse.Left, newLeft) << value << " " << step;
    }
}

TEST_F(CreationTest, AProfessionGivesPointsForWhatOneIs)
{
    // A number in brackets stands for the attribute of that number, so intellect 60 gives 20 + 60
    // * 4 = 260. With 62 the sum is 268, which comes out as 270. [8] counts as a plain 8 here: 20
    // + 10 * 8 = 100.
    auto points = [](const char* add, int32_t intellect) {
        sheets::VoroCareerSheet career;
        career.AddPoint1 = "20";
        career.AddPoint2 = add;
        return Creation::GetFullSkillPoint(career, Attributes({50, 0, intellect}));
    };
    EXPECT_EQ(points("[3]*4", 60), 260);
    EXPECT_EQ(points("【3】*4", 60), 260);
    EXPECT_EQ(points("[3]*4", 62), 270);
    EXPECT_EQ(points("[1]+[3]", 60), 130);
    EXPECT_EQ(points("[3]*[8]", 10), 100);
    // With these formulas the whole result is 0, so even the fixed 20 is lost.
    for (auto* nothing : {"[0]*4", "[x]*4", "[3]", ""})
        EXPECT_EQ(points(nothing, 60), 0) << nothing;

    sheets::VoroCareerSheet bare;
    bare.AddPoint2 = "[3]*4";
    EXPECT_EQ(Creation::GetFullSkillPoint(bare, Attributes({50, 0, 60})), 240);
}

TEST_F(CreationTest, AProfessionMayAskForMoreThanOneHas)
{
    const auto he = Attributes({45, 45, 45, 45, 45, 45});
    using Needs = std::vector<std::string>;
    // The same text is a lower bound in one check and an upper bound in the other; 45 meets a
    // limit of 45 in both. An empty entry ends the list: the 3-90 behind it would fail as a lower
    // bound, yet the check passes.
    for (auto& [needs, least, most] : {
             std::tuple{Needs{}, true, true},
             {{"3-50"}, false, true},
             {{"6-40"}, true, false},
             {{"3-45", "1-45"}, true, true},
             {{"", "3-90"}, true, true},
             {{"strong"}, false, true},
             {{"-40"}, true, false},
             {{"9-90"}, true, true},
         }) {
        EXPECT_EQ(Creation::CheckProfessionNeedsMin(needs, he), least) << testing::PrintToString(needs);
        EXPECT_EQ(Creation::CheckProfessionNeedsMax(needs, he), most) << testing::PrintToString(needs);
    }
}

TEST_F(CreationTest, NobodyHasMoreEnergyThanTheChartSays)
{
    constexpr auto energy = ERoleExtraAttribute::Energy;
    const auto best = Attributes({90, 90, 90, 90, 90, 90});
    EXPECT_EQ(Creation::GetDerivedValue(energy, best), Creation::GetHighestDerivedValue(energy));
}

TEST_F(CreationTest, SkillsBeginWithWholeSquares)
{
    const auto he = Attributes({50, 55, 66, 40, 71, 30});
    EXPECT_EQ(Creation::GetGroupPoint(100, he), 30); // exactly, where fractions would say 31
    EXPECT_EQ(Creation::GetGroupPoint(400, he), 42);
    for (auto [group, first] : {std::pair(45, 50), {44, 40}, {0, 0}})
        EXPECT_EQ(Creation::GetFirstPoint(301, group, he), first);
    // Skill 202 starts from half the dexterity, rounded to a ten, and ignores the group's 90: 55 /
    // 2 = 27.5 gives 30, 49 / 2 = 24.5 gives 20.
    for (auto [dexterity, first] : {std::pair(55, 30), {49, 20}, {50, 30}})
        EXPECT_EQ(Creation::GetFirstPoint(202, 90, Attributes({0, dexterity})), first);
}

// Whatever somebody is made of, he can spend all his points, or he could never leave the page.
TEST_F(CreationTest, EveryProfessionHasRoomForItsPoints)
{
    auto tables = SheetManager::Instance()->MainSheet;
    for (auto& career : tables->VoroCareerSheet)
        for (auto& he : {Attributes({15, 15, 90, 15, 15, 15}), Attributes({90, 90, 90, 15, 60, 15}),
                         Attributes({90, 15, 15, 60, 90, 90})}) {
            int32_t room = 0;
            for (auto& group : tables->VoroSkillSheet)
                for (auto& skill : Creation::GetSkillsOf(Creation::IsSkillGroup(group->SkillId) ? group->SkillId : -1)) {
                    const int32_t first =
                        Creation::GetFirstPoint(skill->SkillId, Creation::GetGroupPoint(group->SkillId, he), he);
                    const int32_t most = Creation::GetMaxPoint(*career, Creation::IsGoodAt(*career, skill->SkillId));
                    // A first value may lie above the most; without the floor of 0 such a skill
                    // would take room away from the others.
                    room += std::max(0, most - first);
                }
            EXPECT_GE(room, Creation::GetFullSkillPoint(*career, he)) << career->Name;
        }
}

TEST_F(CreationTest, LuckComesInFives)
{
    // A quarter of the circle, at the distance that gives this value.
    auto answer = [](double value) { return 1 - std::exp(-std::pow((value - 42.5) / 15.5, 2) / 2); };
    // The answers undo a Box-Muller draw with mean 42.5 and deviation 15.5, where a quarter of the
    // circle makes the sine 1. Luck is the value rounded down to a five, so 47.6 gives 45, not 50.
    for (auto [drawn, luck] : {std::pair(42.9, 40), {47.6, 45}, {94.4, 90}}) {
        Random::AnswerFresh({answer(drawn), 0.25});
        EXPECT_EQ(Creation::GetSingleNumner(), luck);
    }
    // A raw draw falls below 15 about once in 26, so 300 draws are enough to put the lower limit
    // to work.
    for (int i = 0; i < 300; ++i) {
        const int32_t luck = Creation::GetSingleNumner();
        ASSERT_TRUE(luck >= 15 && luck <= 90 && luck % 5 == 0) << luck;
    }
}

TEST_F(CreationTest, TraitsStandTogetherHoweverManyAreAskedFor)
{
    Random random(7);
    for (size_t count : {3, 3, 3, 3, 100}) {
        std::set<int32_t> ids;
        for (auto& row : Creation::DrawSpecialities(count, random)) {
            EXPECT_FALSE(ids.contains(row->MutuallyExclusive)) << row->Name;
            EXPECT_TRUE(ids.insert(row->Id).second) << row->Name;
        }
        // A request beyond the sheet's size gives one trait fewer than it has rows.
        EXPECT_EQ(ids.size(),
                  std::min<size_t>(count, SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Count() - 1));
    }
}

TEST_F(CreationTest, ThingsToChooseFromAreAllDifferent)
{
    Random random(7);
    auto draw = [&](std::vector<std::string> ids, size_t most) { return Creation::DrawItems(ids, most, random); };
    EXPECT_THAT(draw({"1003", "1005", "2001"}, 5).Items, SizeIs(3));
    EXPECT_THAT(draw({"1003", "1005", "2001"}, 2).Items, SizeIs(2));
    EXPECT_THAT(draw({"1003", "1003"}, 5).Items, SizeIs(1));
    EXPECT_THAT(draw({"1003", ""}, 5).Items, SizeIs(1)) << "a list may end with its separator";
    auto broken = draw({"77"}, 5);
    EXPECT_THAT(broken.Items, SizeIs(0));
    EXPECT_EQ(broken.Missing, 77);
}
