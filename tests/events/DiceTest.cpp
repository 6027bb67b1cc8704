/*
 * Tests the steps and contents that roll dice. Loaded dice stand in for the real ones: a test sets
 * the outcome in advance, runs a step, and looks at the words that were spoken, at what the dice
 * were asked, and at the game time that passed. The outcome picks a list of steps, and the step
 * types differ in how they fall back when no list fits exactly. Other tests cover when no roll is
 * made at all, and how an option announces a roll to the player.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/OperationViewData.h"
#include "events/dice/SkillContent.h"
#include "events/talk/BranchContent.h"
#include "tests/battle/LoadedDice.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum EDiceResult;

namespace {

using List = std::vector<std::string>;

class DiceTest : public Script
{
protected:
    DiceTest() : Dice(StandIn<LoadedDice>()) {}

    // How many of the steps of time passed that a failure costs.
    int Lapses()
    {
        // Counts from the previous call, or from time 0 at first, and moves the mark on. A test
        // that asks after several rolls gets their sum, and the next call starts from nothing.
        const float now = BattleHelper::Record()->GameTime;
        const float steps = (now - _time) / (3 * BattleConfig::Instance()->TimeGridUnit);
        // One lapse is three units of the time grid. The quotient of two floats may come out just
        // below a whole number, so it is rounded, not cut off.
        _time = now;
        return static_cast<int>(std::lround(steps));
    }
    List Roll(EDiceResult outcome, const std::string& step, Ref<MapUnitElement> element = nullptr)
    {
        // The outcome has to be set before the step runs, since the roll happens within Run.
        Dice->Next = outcome;
        return Run(step, element);
    }
    Ref<LoadedDice> Dice;

private:
    float _time = 0;
};

TEST_F(DiceTest, WhoeverChoosesARollIsToldBefore)
{
    const std::string roll = R"({"$type": "DiceCheckOption", "CheckSkillId": "Listen"})",
                      no = R"({"$type": "RecordCheck", "WorldKey": "never"})";
    // What counts is the branch that would be taken now. The check "no" fails, as nothing was
    // recorded under "never", so a roll in SuccessOpts is not announced, but the same roll in
    // FailOpts is.
    struct
    {
        std::string Funcs;
        bool IsRoll;
    } const cases[] = {
        {"#said, " + roll, true},
        {R"({"$type": "ActiveTagRunOption", "TarTag": "Stealth"})", false}, // which the well doesn't have
        {R"({"$type": "CheckOption", "Checks": [)" + no + R"(], "SuccessOpts": [)" + roll + "]}", false},
        {R"({"$type": "CheckOption", "Checks": [)" + no + R"(], "FailOpts": [)" + roll + "]}", true},
        {R"({"$type": "CheckSwitchOption", "CheckOptions": [{"Checks": [)" + no + R"(], "Options": [)" + roll + "]}, {}]}",
         false},
        {R"({"$type": "CheckSwitchOption", "CheckOptions": [{"Options": [)" + roll + "]}]}", true},
    };
    for (auto& [funcs, isRoll] : cases) {
        std::vector<OptionViewData> options;
        GameHelper::GetOption(
            {Read<OptionData>(R"({"$type": "OptionData", "OptionTip": "quietly", "Funcs": [)" + funcs + "]}")}, nullptr,
            nullptr, Node("well"), options);
        EXPECT_EQ(options.at(0).IsSkillBtn, isRoll) << funcs;
        EXPECT_EQ(options[0].OptionDes.SecondDes.empty(), !isRoll) << funcs;
        // An announced roll takes the first line for itself, so the option's own tip moves to
        // OtherDes.
        EXPECT_EQ(isRoll ? options[0].OptionDes.OtherDes : options[0].OptionDes.FirstDes, "quietly") << funcs;
    }
}

TEST_F(DiceTest, ACheckIsNamedAfterWhatIsRolled)
{
    auto told = [](const std::string& check) {
        std::vector<OptionViewData> options;
        GameHelper::GetOption(
            std::vector{Read<SkillContent>(R"({"$type": "SkillContent", "$id": 5, "TrackData": {)" + check + "}}")},
            Node("well"), options);
        return options.at(0).OptionDes.FirstDes;
    };
    // Both a skill and an attribute are given, and the attribute lends its name.
    EXPECT_THAT(told(R"("CheckSkill": "Listen", "CheckAttr": "STR")"),
                HasSubstr(BattleHelper::GetLocalization(EHeroAttribute::STR, true)));
    EXPECT_THAT(told(""), testing::Not(HasSubstr("$"))) << "nothing is rolled";
}

TEST_F(DiceTest, TheOutcomeOfAContentChoosesItsSteps)
{
    // The text stops right after the key of ResultFuncs, so each case adds its own value there.
    const std::string lists = R"("TrackData": {"CheckSkill": "Listen", "CheckDifficulty": "Success", "SuccessOpts": [#yes],
        "FailOpts": [#no]}, "ResultFuncs": )";
    // A list in ResultFuncs counts only for exactly its outcome; otherwise TrackData decides. So
    // GreatSuccess passes over the own "Success" list and says "yes". Either kind of failure costs
    // one lapse.
    struct
    {
        EDiceResult Outcome;
        std::string Funcs;
        std::string Word;
        int Lapses;
    } const cases[] = {
        {GreatSuccess, R"({"Success": [#own]})", "yes", 0},
        {Success, R"({"Success": [#own]})", "own", 0},
        {Fail, R"({"Success": [#own]})", "no", 1},
        {GreatFail, R"({"GreatFail": [#own], "Fail": [#other]})", "own", 1},
    };
    for (auto& [outcome, funcs, word, lapses] : cases) {
        auto content =
            Read<SkillContent>(R"({"$type": "SkillContent", "$id": 5, "IsDouble": true, )" + lists + funcs + "}");
        Dice->Next = outcome;
        Finish(content->Action(Node("well")));
        EXPECT_THAT(Words(), ElementsAre(word)) << EnumText(outcome);
        EXPECT_EQ(Lapses(), lapses);
        // CheckEnter is true once a content is used up for a unit. IsDouble lets it be used again,
        // so it stays false here.
        EXPECT_FALSE(content->CheckEnter(Node("well")));
    }
    EXPECT_EQ(Dice->Last.CheckVaule, BattleHelper::HeroData()->GetSkillValue(EExploreSkill::Listen));
}

TEST_F(DiceTest, AContentIsUsedOnceForEachUnitAlsoAfterALoad)
{
    const std::string text = R"({"$type": "SkillContent", "$id": 6, "TrackData": {"CheckSkill": "Listen",
        "CheckDifficulty": "Success"}})";
    Dice->Next = Fail;
    // The content is read anew for each call, so no object can remember its use. Only what was
    // stored under its $id can, and that has to survive the load. The failed roll counts as a use
    // as well.
    Finish(Read<SkillContent>(text)->Action(Node("well")));
    SaveAndLoad();
    EXPECT_TRUE(Read<SkillContent>(text)->CheckEnter(Node("well")));
    EXPECT_FALSE(Read<SkillContent>(text)->CheckEnter(Tamsin()));
}

// Whatever the panel held from the check before it.
TEST_F(DiceTest, WithoutADifficultyNothingIsRolled)
{
    // A leftover result that would choose "bad" if it were taken for the outcome of this content.
    Dice->CurrentResult = GreatFail;
    Finish(Read<SkillContent>(R"({"$type": "SkillContent", "IsDouble": true, "TrackData": {"SuccessOpts": [#yes],
        "FailOpts": [#no]}, "ResultFuncs": {"GreatFail": [#bad]}})")
               ->Action(Node("well")));
    EXPECT_THAT(Words(), ElementsAre("yes"));
    EXPECT_EQ(Dice->Rolls, 0);
    EXPECT_EQ(Lapses(), 0);
}

TEST_F(DiceTest, WhoeverHasToDoGreatlyCan)
{
    for (auto [difficulty, best] : {std::pair(Success, Success), {DiffSuc, GreatSuccess}, {GreatSuccess, GreatSuccess}}) {
        Finish(
            Read<SkillContent>(Format(R"({"$type": "SkillContent", "IsDouble": true, "TrackData": {"CheckSkill": "Listen",
            "CheckDifficulty": "{0}"}})",
                                      EnumText(difficulty)))
                ->Action(Node("well")));
        // Judges the best possible throw, a 1 against a value of 50, by the type the content asked
        // for. It must reach the difficulty: under DiffSuc and GreatSuccess it counts as
        // GreatSuccess, while a plain check knows nothing above Success.
        EXPECT_EQ(BattleDiceHelper::Judge(Dice->Type, 1, 50), best) << EnumText(difficulty);
    }
}

TEST_F(DiceTest, GreatOutcomesFallBackToTheLesserOnes)
{
    // Falling back goes one way: GreatSuccess may use "Success", but Success never uses
    // "GreatSuccess". For LoadDiceOption, DiffSuc leads to the "Fail" list and None to "Success".
    struct
    {
        const char* Type;
        EDiceResult Outcome;
        std::string Funcs;
        List Expected;
    } const cases[] = {
        {"DiceCheckOption", GreatSuccess, R"({"Success": [#a], "Fail": [#b]})", {"a"}},
        {"DiceCheckOption", Success, R"({"GreatSuccess": [#a]})", {}},
        {"DiceCheckOption", GreatFail, R"({"Success": [#a], "Fail": [#b]})", {"b"}},
        {"DiceCheckOption", GreatFail, R"({"GreatFail": [#a], "Fail": [#b]})", {"a"}},
        {"LoadDiceOption", GreatSuccess, R"({"Success": [#a], "Fail": [#b]})", {"a"}},
        {"LoadDiceOption", DiffSuc, R"({"Success": [#a], "Fail": [#b]})", {"b"}},
        {"LoadDiceOption", None, R"({"Success": [#a], "Fail": [#b]})", {"a"}},
    };
    for (auto& [type, outcome, funcs, expected] : cases) {
        // The outcome is set both as the current result and, by Roll, as the next throw, so either
        // type of step finds it where it looks.
        Dice->CurrentResult = outcome;
        EXPECT_EQ(Roll(outcome, Format(R"({"$type": "{0}", "CheckSkillId": "Listen", "ResultFuncs": {1}})", type, funcs)),
                  expected)
            << type << " " << EnumText(outcome);
    }
}

TEST_F(DiceTest, TheGiftedNeedNoDice)
{
    const int32_t skill = BattleHelper::HeroData()->GetSkillValue(EExploreSkill::Listen);
    auto step = [](int32_t limit) {
        return Format(R"({"$type": "DiceCheckOption", "CheckSkillId": "Listen", "NeedSkillPoint": true,
            "PassSkillPoint": {0}, "ResultFuncs": {"Success": [#yes], "Fail": [#no]}})",
                      limit);
    };
    // Fail is loaded, so "yes" can only come from skipping the dice. A skill equal to the limit is
    // enough; one point short of it means a roll.
    EXPECT_THAT(Roll(Fail, step(skill)), ElementsAre("yes"));
    EXPECT_EQ(Dice->Rolls, 0);
    EXPECT_THAT(Roll(Fail, step(skill + 1)), ElementsAre("no"));
    // The pass without dice cost no time, so this single lapse belongs to the failed roll.
    EXPECT_EQ(Lapses(), 1);
    // With an entry for the skill in this table, the limit that was enough before no longer spares
    // the roll.
    BattleHelper::HeroData()->SpecialityCheckSkillEffectTable[EExploreSkill::Listen] = 1;
    EXPECT_THAT(Roll(Fail, step(skill)), ElementsAre("no")) << "a speciality decides";
}

TEST_F(DiceTest, HiddenChecksAreSomebodys)
{
    // The caller's fields follow a comma, so at least one has to be given.
    auto hidden = [](const std::string& fields) {
        return R"({"$type": "DarkDiceCheckOption", "CheckSkill": "Listen", "SuccessOpts": [#yes], "FailOpts": [#no], )" +
               fields + "}";
    };
    EXPECT_THAT(Roll(Fail, hidden(R"("CheckDifficulty": "None")")), ElementsAre("yes"));
    EXPECT_EQ(Dice->Rolls, 0);
    EXPECT_THAT(Roll(Fail, hidden(R"("CheckDifficulty": "Success", "IsRole": false, "NpcKey": "tamsin")")),
                ElementsAre("no"));
    // 3 is Tamsin's id: the check is rolled for her and not for the hero.
    EXPECT_EQ(Dice->Last.UserId, 3);
    EXPECT_TRUE(Dice->Last.IsDarkDice);
    // With nobody to roll for, neither list runs, not even the one for failure, and one error is
    // logged.
    EXPECT_THAT(Roll(Fail, hidden(R"("CheckDifficulty": "Success", "IsRole": false, "NpcKey": "nobody")")), IsEmpty());
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("gone")));
}

TEST_F(DiceTest, AContestIsWonByTheBetterOne)
{
    const std::string contest = R"({"$type": "SkillCompareOption", "AtkData": {"IsHero": true, "SkillType": "Charm"},
        "DefData": {"Attribute": "INT"}, "SucOpt": [#won], "FailOpt": [#lost]})";
    // The attacker is the hero with a skill, the defender the unit with an attribute. GreatSuccess
    // wins against her; a plain Success is not enough.
    EXPECT_THAT(Roll(GreatSuccess, contest, Tamsin()), ElementsAre("won"));
    EXPECT_EQ(Dice->Last.TargeId, 3);
    EXPECT_EQ(Dice->LastDefence.UserId, 3);
    EXPECT_THAT(Roll(Success, contest, Tamsin()), ElementsAre("lost"));
    EXPECT_THAT(Roll(Success, contest), IsEmpty()) << "a well does not talk back";
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("contest")));
}

TEST_F(DiceTest, WhatIsSeenCostsSanity)
{
    StandIn<Told>(); // so much at once may leave something behind, and he reads about it
    auto hero = BattleHelper::HeroData();
    const std::string check = R"({"$type": "SanCheckOption", "SuccessValue": "", "FailValue": "1D3"})";
    // Read once for the whole test: the success in between must not change it, so the loss below
    // can be measured from here.
    const int32_t before = hero->San();
    Roll(Success, check);
    EXPECT_EQ(hero->San(), before);
    Roll(Fail, R"({"$type": "SanCheckOption", "FailValue": "1D3+3"})");
    // The loss is thrown as 1D3+3, which lies between 1 + 3 = 4 and 3 + 3 = 6. The dice were asked
    // with the sanity from before the loss.
    EXPECT_THAT(before - hero->San(), testing::AllOf(testing::Ge(4), testing::Le(6)));
    EXPECT_EQ(Dice->Last.CheckVaule, before);
}

} // namespace
