/*
 * Checks the dial's angles first and then the real dice panel, driven by taps as a player would.
 * The fixture queues the numbers that the random source gives out, starts a roll and keeps its
 * task, which ends only when somebody taps on or the panel is closed. Where a test passes a number
 * other than 0 to the panel itself, that number is the roll and nothing needs to be queued. The
 * panel is shared by whoever rolls, so much here is about who may roll when, and whose outcome is
 * read.
 */
#include "battle/dice/UIDicePanel.h"

#include "battle/dice/DiceDial.h"
#include "engine/ui/Image.h"
#include "model/records/GameAchievement.h"
#include "services/AudioManager.h"
#include "tests/Panels.h"
#include "tests/model/Investigator.h"
#include "ui/UIRoot.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using enum EDiceResult;

TEST(DiceDialTest, EveryOutcomeHasItsArc)
{
    using enum EDiceShowType;
    // The result chooses the arc, and the roll only the place within it. That is why a 1 that is a
    // plain success lies at 85, where the arc of the ordinary rolls begins, and not at 138.
    struct
    {
        EDiceShowType Type;
        int32_t Value, Roll;
        EDiceResult Result;
        // In degrees, falling as the roll rises. Ordinary rolls of None share 170 degrees in 90
        // steps from 5 on, and a roll of 100 stops at step 89. A DiffSuc has 36 degrees for half
        // the value, rounded down: for 9 that is 4, so a roll of 1 lies 36 / 4 = 9 degrees below
        // 85.
        float Angle;
    } cases[] = {
        {None, 45, 1, GreatSuccess, 138},
        {None, 45, 4, GreatSuccess, 94},
        {None, 45, 5, Success, 85},
        {None, 45, 94, GreatFail, -94},
        {None, 45, 100, GreatFail, -138},
        {None, 5, 1, Success, 85},
        {None, 100, 100, Success, 85 - 170.f * 89 / 90},
        {NotBigAll, 45, 51, Fail, 0},
        {SkillDice, 60, 30, DiffSuc, 49},
        {SkillDice, 60, 31, Success, 44},
        {SkillDice, 9, 1, DiffSuc, 85 - 36.f / 4},
        {SkillDice, 100, 100, GreatFail, -94},
    };
    for (auto& [type, value, roll, result, angle] : cases)
        EXPECT_NEAR(DiceDial(type, value).AngleOf(roll, result), angle, 0.01f) << EnumText(type) << value << " " << roll;
    // The mark lies behind the last roll that succeeds: 45 itself is 40 steps from 5, the mark 41.
    EXPECT_NEAR(DiceDial(None, 45).ValueAngle(), 85 - 170.f * 41 / 90, 0.01f);
    EXPECT_NEAR(DiceDial(NotBigAll, 0).ValueAngle(), 85, 0.01f);
}

class UIDicePanelTest : public Investigator
{
protected:
    UIDicePanelTest()
    {
        Finish(UIRoot::CreateInstance());
        _panel = StandIn<UIDicePanel>();
        Hero->Attribute.SetValue(EHeroAttribute::Luck, 45);
    }

    // Static, so that the local struct and the lambda below can use it without a fixture at hand.
    static CheckDiceData Check(int32_t value)
    {
        CheckDiceData check;
        check.TypeName = "Listen";
        check.CheckVaule = value;
        check.Source = BattleHelper::HeroInfo();
        return check;
    }
    Task<> Roll(const CheckDiceData& check, std::deque<double> dice, EDiceResult wanted = Success,
                EDiceShowType type = EDiceShowType::None)
    {
        // Queued before the roll starts, as the panel may ask for its numbers at once.
        Random::General().Answer(std::move(dice));
        // The 0 at the end leaves the number to the random source.
        return _panel->Roll(type, check, true, wanted, 0);
    }
    void GoOn()
    {
        // The button takes no tap before the outcome is shown, so wait for it and give it some
        // frames.
        Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
        Frames();
        Tap("Trans_ButtonContent/Button_Continue");
    }
    static size_t Records() { return GameAchievement::RoleAchievement()->SkillDiceRecords.size(); }

    Ref<UIDicePanel> _panel;
};

TEST_F(UIDicePanelTest, LastsUntilThePlayerGoesOn)
{
    auto roll = Roll(Check(45), {0});
    // This task ends without a tap, because the first check is still open, and it leaves neither
    // an outcome nor a record.
    Finish(Roll(Check(45), {1}));
    EXPECT_EQ(_panel->CurrentResult, GreatFail) << "0 is a hundred, and nobody rolls while a check is open";
    Seconds(5);
    auto next = _panel->UntilFree();
    EXPECT_FALSE(roll.IsDone() || next.IsDone());
    EXPECT_THAT(ReadText("Trans_CheckDiceContent"), HasSubstr("0\n0"));
    GoOn();
    EXPECT_TRUE(roll.IsDone() && next.IsDone());
    EXPECT_FALSE(_panel->IsCheckVec);
    EXPECT_EQ(Records(), 1u);

    // A 3 would be a great success against 45, so the old GreatFail shows that the panel wasn't
    // touched.
    Finish(_panel->Roll(EDiceShowType::None, Check(45), true, None, 3));
    EXPECT_EQ(_panel->CurrentResult, GreatFail) << "where nothing is asked, nothing is rolled";
    // With this type of roll 4 is still a great success, which is more than DiffSuc, but 5 is only
    // a plain success, although it is far below half of 45.
    for (auto [die, isEnough] : {std::pair(4, true), std::pair(5, false)}) {
        Forget(_panel->Roll(EDiceShowType::None, Check(45), true, DiffSuc, die));
        EXPECT_EQ(_panel->IsCheckVec, isEnough);
        // An open check would turn the next one away.
        _panel->Close();
    }
}

// What he wears may ask for a check before he rolls.
TEST_F(UIDicePanelTest, ACheckWithinACheckIsRolled)
{
    struct Wearer final : BattleRole
    {
        // Called while the outer roll is under way, so the panel must accept this one although a
        // check has already begun.
        Task<> TriggerEquipsSkillUsageEffect(int32_t) override
        {
            return UIDicePanel::Instance()->Roll(EDiceShowType::None, Check(1), false, Success, 50);
        }
    };
    auto wearer = Make<Wearer>();
    auto check = Check(99);
    check.RollType = EDiceValueType::Skill;
    check.Source = wearer;
    auto roll = _panel->Roll(EDiceShowType::None, check, false, Success, 50);
    // The inner check comes first, with 50 against 1, then the outer one, with 50 against 99. The
    // outer task must wait for both taps.
    for (auto result : {Fail, Success}) {
        EXPECT_EQ(_panel->CurrentResult, result);
        EXPECT_FALSE(roll.IsDone());
        GoOn();
    }
    EXPECT_TRUE(roll.IsDone());
}

// Two scripts roll at the same time, and the first of them twice.
TEST_F(UIDicePanelTest, EverybodyHasHisOwnOutcome)
{
    using Outcomes = std::vector<std::pair<int32_t, EDiceResult>>;
    auto seen = std::make_shared<Outcomes>();
    // Everything comes in as a parameter, because a coroutine keeps copies of its parameters while
    // it is suspended. The outcome is read straight after the roll, before anybody else can roll.
    auto rolls = [](Ref<UIDicePanel> panel, int32_t value, int times, std::shared_ptr<Outcomes> seen) -> Task<> {
        for (; times > 0; --times) {
            co_await panel->UntilFree();
            co_await panel->Roll(EDiceShowType::None, Check(value), true, Success, 50);
            seen->emplace_back(value, panel->CurrentResult);
        }
    };
    Forget(rolls(_panel, 99, 2, seen));
    Forget(rolls(_panel, 1, 1, seen));
    for (int i = 0; i < 3; ++i)
        GoOn();
    // The 50 succeeds against 99 and fails against 1, so a mixed-up outcome would show. The first
    // script gets its second roll before the one who waits.
    EXPECT_THAT(*seen, ElementsAre(std::pair(99, Success), std::pair(99, Success), std::pair(1, Fail)));

    // One comes in the very frame in which another's roll ends.
    seen->clear();
    Forget(rolls(_panel, 99, 1, seen));
    // The first script hasn't read its outcome yet when the second one asks. The second must wait,
    // or the first would read Fail.
    _panel->Close();
    Forget(rolls(_panel, 1, 1, seen));
    Frames();
    GoOn();
    EXPECT_THAT(*seen, ElementsAre(std::pair(99, Success), std::pair(1, Fail)));
}

TEST_F(UIDicePanelTest, ExtraDiceMayChangeTheOutcome)
{
    Hero->AddAdditionalDice(EDiceValueType::None, -1, true, false, 2);
    // The first number is the roll itself, the others are the two extra dice. The 30 makes it a
    // success, while RollResultValue stays at 80. GreatSuccess is asked for so that the check
    // still fails and may be rolled again.
    auto roll = Roll(Check(45), {80, 30, 90}, GreatSuccess);
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    EXPECT_EQ(_panel->CurrentResult, Success);
    EXPECT_EQ(_panel->RollResultValue, 80);
    EXPECT_THAT(ReadText("Trans_CheckDiceContent"), HasSubstr("3\n0"));
    EXPECT_EQ(Records(), 1u);

    // They were for one roll alone.
    Random::General().Answer({90});
    Tap("Button_Again");
    EXPECT_EQ(_panel->CurrentResult, Fail);
    GoOn();
    EXPECT_EQ(Records(), 1u);
    EXPECT_TRUE(roll.IsDone());
}

TEST_F(UIDicePanelTest, LuckBuysAnotherRollForTwiceThePrice)
{
    Hero->Attribute.SetValue(EHeroAttribute::Luck, 8);
    auto roll = Roll(Check(45), {80, 80, 80});
    std::vector<int32_t> luck;
    for (int i = 0; i < 2; ++i) {
        Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
        Frames();
        Tap("Button_Again");
        luck.push_back(Hero->Attribute.Luck());
    }
    // The first price is 2 and the second 4: 8 - 2 = 6, 6 - 4 = 2.
    EXPECT_THAT(luck, ElementsAre(6, 2));
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    Frames();
    Tap("Button_Again");
    EXPECT_EQ(Hero->Attribute.Luck(), 2) << "8 is more than he has";
    GoOn();

    // Exactly the first price, which would leave him with 0.
    Hero->Attribute.SetValue(EHeroAttribute::Luck, 2);
    roll = Roll(Check(45), {80});
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    Frames();
    Tap("Button_Again");
    EXPECT_EQ(Hero->Attribute.Luck(), 2) << "nobody gives his last luck away";
    GoOn();

    Hero->Attribute.SetValue(EHeroAttribute::Luck, 50);
    roll = Roll(Check(45), {20});
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    Tap("Button_Again");
    EXPECT_EQ(_panel->CurrentResult, Success) << "nor a success";
    EXPECT_EQ(Hero->Attribute.Luck(), 50);
}

TEST_F(UIDicePanelTest, WhoeverTapsOnAndOnSeesTheOutcome)
{
    auto roll = Roll(Check(45), {80});
    GoOn();
    roll = Roll(Check(45), {80});
    // The outcome has to stay in sight for about two seconds, even for somebody in a hurry. There
    // is no GoOn after this, yet the roll is over.
    EXPECT_GT(SeenFor([&] { return Find("Trans_ButtonContent")->IsActiveInTree(); }, 0.3f), 1.9);
    EXPECT_TRUE(roll.IsDone());
}

TEST_F(UIDicePanelTest, ATieIsLost)
{
    struct
    {
        int32_t Mine, Theirs;
        // 40 and 55 are both plain successes, 50 and 70 both failures. 20 is within half of 45 and
        // beats a plain 55. The best level reaches to a tenth of the value, rounded down: 4 of 45
        // and 6 of 60 are a tie, while 7 is just beyond.
        bool IsWon;
    } cases[] = {{40, 55, false}, {20, 55, true}, {50, 70, false}, {4, 6, false}, {4, 7, true}};
    for (auto& [mine, theirs, isWon] : cases) {
        Forget(_panel->RollSkill(EDiceShowType::SkillDice, Check(45), Check(60), false, EDarkType::None, mine, theirs));
        EXPECT_EQ(_panel->IsCombatVec, isWon) << mine << " against " << theirs;
        _panel->Close();
    }
    // Both sides of each of the five contests are recorded, as both checks have the hero as their
    // source.
    EXPECT_EQ(Records(), 10u);
}

TEST_F(UIDicePanelTest, NothingStaysOfTheRollBefore)
{
    auto check = Check(45);
    // Gives the contest something to show beside the dice, which the plain rolls afterwards must
    // not show.
    check.PunishDiceCount = 2;
    auto contest = _panel->RollSkill(EDiceShowType::SkillDice, check, check, false, EDarkType::None, 50, 50);
    GoOn();
    std::vector<float> light;
    for (double die : {20, 80}) {
        auto roll = Roll(Check(45), {die});
        Seconds(1);
        EXPECT_EQ(ReadText("Trans_LeftReward") + ReadText("Trans_RightReward"), "");
        light.push_back(Get<Image>("Image_Glow")->Alpha());
        GoOn();
    }
    // The first roll follows a contest and succeeds, the second follows a success and fails. After
    // the same second the glow must be equally strong.
    EXPECT_FLOAT_EQ(light[0], light[1]);
}

// He hears what he reads, not what his own dice would have been worth alone.
TEST_F(UIDicePanelTest, ATieSoundsLikeALoss)
{
    Finish(AudioManager::CreateInstance());
    auto& sounds = BattleConfig::Instance()->SoundFxCfg;
    auto hears = [](const AudioClipData& sound) {
        return std::ranges::any_of(Scene::Find("AudioManager")->AllInChildren<AudioSource>(), [&](auto& source) {
            return source->Clip == Resources::Load<AudioClip>(sound.AudioRes);
        });
    };
    // 40 against 45 would be a success on its own, but 55 against 60 is one too, so the contest is
    // lost.
    auto roll = _panel->RollSkill(EDiceShowType::SkillDice, Check(45), Check(60), false, EDarkType::None, 40, 55);
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    Frames();
    EXPECT_TRUE(hears(sounds.Roll_Fail));
    EXPECT_FALSE(hears(sounds.Roll_Success));
    Mixer::Close();
}

TEST_F(UIDicePanelTest, DarkDiceTellNothing)
{
    auto check = Check(45);
    check.RewardDiceCount = 1;
    auto roll = Roll(check, {87, 86}, Success, EDiceShowType::DarkDiceNone);
    Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
    const std::string seen = ReadText("UIDicePanel");
    // The digits of the roll, the value, the skill and the word for the outcome. The result is
    // still worked out for the caller, as the next check shows.
    for (const char* secret : {"8", "7", "45", "Listen", "common_dicecheck_fail"})
        EXPECT_THAT(seen, Not(HasSubstr(secret)));
    EXPECT_EQ(_panel->CurrentResult, Fail);
    _panel->Close();

    // Nor do the colours, where he sees his own.
    std::vector<Color> lit;
    // Against 60, 55 is a tie and lost, 70 is a failure and won. His own 40 is the same both
    // times, so a different colour would give the hidden dice away.
    for (int32_t theirs : {55, 70}) {
        auto contest =
            _panel->RollSkill(EDiceShowType::DarkSkill, Check(45), Check(60), false, EDarkType::RightDark, 40, theirs);
        Until([this] { return Find("Trans_ButtonContent")->IsActiveInTree(); });
        EXPECT_EQ(_panel->IsCombatVec, theirs == 70);
        lit.push_back(Get<Image>("Trans_DiceCheckFrame/Image_Success")->Color);
        _panel->Close();
    }
    EXPECT_EQ(lit[0], lit[1]);
}

TEST_F(UIDicePanelTest, ClosingEndsWhateverStillRolls)
{
    auto check = Check(45);
    check.PunishDiceCount = 3;
    auto roll = Roll(check, {20});
    // Long enough to have begun and too short to be over.
    Seconds(1.6f);
    _panel->Close();
    Frames(2);
    EXPECT_TRUE(roll.IsDone());
    auto next = Roll(Check(45), {3});
    // Time enough for anything left of the closed roll to come to its end. If it still ran, it
    // could write its own result over the 3.
    Seconds(4);
    EXPECT_EQ(_panel->CurrentResult, GreatSuccess);
    EXPECT_EQ(_panel->RollResultValue, 3);
}
