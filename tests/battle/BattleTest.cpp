/*
 * Plays battles from start to finish through Arena and checks how they end and what they leave
 * behind. A test prepares the hero, calls Arena::Fight with enemies, friends, a seed and
 * conditions for the end, then looks at the returned End and calls ExpectSound. Arena's settings,
 * the hero and the sheet rows outlive a single fight, so they are set anew or put back. Two
 * scripts that throw show which failure a battle survives and which one ends it.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/config/GameConstants.h"
#include "engine/data/Classes.h"
#include "engine/scene/SavedTree.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffHelper.h"
#include "tests/core/Story.h"
#include "tools/battles/Arena.h"

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using enum EFightResult;

// Whole battles, by the rules and the chance of the game.
class BattleTest : public Story
{
protected:
    BattleTest()
    {
        Begin();
        Arena::Open();
        Arena::Player = "Sensible";
        Arena::SaysYes = true;
    }

    static Ref<BattleOverCheckData> Ends(EBattleOverCheck victory, EBattleOverCheck fail, const std::string& rounds = "")
    {
        auto ends = Make<BattleOverCheckData>();
        ends->VictoryCheckType = victory;
        ends->FailCheckType = fail;
        ends->VictoryParam = ends->FailParam = rounds;
        return ends;
    }
    // The investigator fights on as strong or as weak as this.
    static void SetStrength(int32_t skill, uint32_t hp)
    {
        // The hero is restored before the values are set, so that they are what goes into the
        // fight.
        Arena::Restore(1);
        auto& hero = *BattleHelper::HeroData();
        for (auto& ability : hero.InterestSkills)
            ability->SetValue(skill);
        hero.Hp = hero.MaxHp = hp;
    }
    // Holds what must be true after a battle however it ended: the map is active again, and the
    // hero wears the map's model, has no abnormal state and no more hit points than his maximum.
    static void ExpectSound()
    {
        auto& hero = *BattleHelper::HeroData();
        EXPECT_FALSE(BattleHelper::IsInBattle());
        EXPECT_EQ(hero.AbnormalState, EAbnormalState::None);
        EXPECT_LE(hero.Hp, hero.MaxHp);
        EXPECT_TRUE(BattleHelper::Record()->MapRoot->Owner()->IsActive());
        EXPECT_EQ(BattleHelper::HeroInfo()->Model, BattleHelper::MapHero()->Model);
    }
};

TEST_F(BattleTest, EndsAsItWasMeantTo)
{
    using enum EBattleOverCheck;
    constexpr bool yes = true, no = false;
    const struct
    {
        const char* What;
        int32_t Skill;
        uint32_t Hp;
        std::vector<int32_t> Enemies;
        Ref<BattleOverCheckData> Ends;
        bool Answer;
        EFightResult Result;
        // 0 means that the number of rounds isn't checked.
        int32_t Rounds = 0;
    } cases[] = {
        {"won", 90, 500, {2, 2}, Ends(AllDead, AllDead), yes, HeroWin},
        {"won against two waves", 90, 500, {2, 2, 2, 2}, Ends(AllDead, HeroDead), yes, HeroWin},
        {"lost", 1, 3, {2, 2, 2}, Ends(AllDead, AllDead), yes, EnemeyWin},
        {"held out", 1, 5000, {2}, Ends(Rounds, AllDead, "3"), yes, HeroWin, 3},
        {"too slow", 1, 5000, {2}, Ends(AllDead, Rounds, "2"), yes, EnemeyWin, 2},
        {"left them lying", 90, 500, {2}, Ends(AllComa, AllDead), yes, HeroWin},
        {"went on to the end", 90, 500, {2}, Ends(AllComa, AllDead), no, HeroWin},
        {"spared", 90, 500, {2}, Ends(AllNearDeathForStory, AllDead), yes, HeroWin},
        {"no number, and everybody dead", 1, 3, {2, 2, 2}, Ends(AllDead, Rounds, "soon"), yes, EnemeyWin},
    };
    for (auto& [what, skill, hp, enemies, ends, answer, result, rounds] : cases) {
        SetStrength(skill, hp);
        Arena::SaysYes = answer;
        const auto end = Arena::Fight({.Enemies = enemies, .Seed = 1, .Ends = ends});
        EXPECT_EQ(end.Result, result) << what;
        if (rounds)
            EXPECT_EQ(end.Rounds, rounds) << what;
        // The hero is dead exactly when the enemies win by fighting. With the limit of 2 rounds he
        // loses but lives; "soon" gives no limit, so that fight goes on until he falls.
        EXPECT_EQ(end.State == ELifeState::Death, result == EnemeyWin && !rounds) << what;
        ExpectSound();
    }
    // Row 6 is the one that answers no. The battle then changes the victory check in the shared
    // data, which the row still points to.
    EXPECT_EQ(cases[6].Ends->VictoryCheckType, EBattleOverCheck::None) << "nobody asks twice";
}

TEST_F(BattleTest, FriendsFightOnWhenTheInvestigatorHasFallen)
{
    int avenged = 0;
    for (int32_t seed = 0; seed < 20; ++seed) {
        SetStrength(30, 4);
        const auto end = Arena::Fight({.Enemies = {2}, .Friends = {4, 4}, .Seed = seed});
        // No particular seed has to bring a victory after the hero's death; one among the 20 is
        // enough.
        avenged += end.Result == HeroWin && end.State == ELifeState::Death;
        ExpectSound();
    }
    EXPECT_GT(avenged, 0);
}

TEST_F(BattleTest, GoesTheSameWayWithTheSameSeed)
{
    std::vector<Arena::End> ends;
    for (int32_t seed : {3, 4, 5, 3, 4, 5}) {
        // The hero is restored before each fight, so that only the seed makes a difference.
        Arena::Restore(1);
        ends.push_back(Arena::Fight({.Enemies = {2, 2}, .Friends = {4}, .Seed = seed}));
    }
    EXPECT_EQ(std::vector(ends.begin(), ends.begin() + 3), std::vector(ends.begin() + 3, ends.end()));
    // Three equal ends would suggest that the seed has no effect, and the comparison above would
    // prove little.
    EXPECT_FALSE(ends[0] == ends[1] && ends[1] == ends[2]);
}

// Whatever the player taps, he comes out of it, and what he brings back can be saved.
TEST_F(BattleTest, EveryPlayerComesBack)
{
    Arena::Player = "Anything";
    for (int32_t seed = 0; seed < 200; ++seed) {
        Arena::Restore(1);
        Arena::GiveEverything();
        Arena::SaysYes = seed % 2;
        // The remainders mix the settings: seed 9 gives five enemies, no friends, check 2 and the
        // answer yes. As 2, 3, 5 and 7 share no divisor, a mix would repeat only after 210 seeds.
        // The parentheses make that many copies of 2; braces would make a list of two numbers.
        Arena::Fight({.Enemies = std::vector<int32_t>(seed % 5 + 1, 2),
                      .Friends = std::vector<int32_t>(seed % 3, 4),
                      .Seed = seed,
                      .Ends = Ends(static_cast<EBattleOverCheck>(seed % 7), EBattleOverCheck::AllDead, "9")});
        ExpectSound();
        EXPECT_THAT(Arena::Examine(), IsEmpty());
    }
    EXPECT_NO_THROW(SavedTree::Write(BattleHelper::Record()->Owner()));
    EXPECT_THAT(Errors(), IsEmpty());
}

// --- What goes wrong ---

class Broken final : public BattleBaseAI
{
    // Without co_await or co_return this is an ordinary function, so it throws at the call and not
    // when the task is awaited.
    Task<> OnSelectAction() override { throw std::runtime_error("no idea"); }
};

class Absent final : public BattleBaseAI
{
    // A failure at this point ends the battle without a result, unlike one while an action is
    // chosen.
    Task<> OnBattleFirstRound() override { throw std::runtime_error("never came"); }
};

TEST_F(BattleTest, NobodyWaitsForABrokenScript)
{
    static const Classes::Registration<Broken> registration("Broken");
    SetStrength(90, 500);
    auto row = SheetManager::Instance()->MainSheet->RoleSetSheet.Find(2);
    // Other tests read the same row, so its script is put back below. EXPECT goes on after a
    // failure and lets that happen, where ASSERT would leave the test first.
    const std::string script = std::exchange(row->AI, "Broken");
    EXPECT_EQ(Arena::Fight({.Enemies = {2}, .Seed = 1}).Result, HeroWin);
    row->AI = script;
    EXPECT_THAT(Errors(), Contains(HasSubstr("no idea")));
}

TEST_F(BattleTest, GivesTheMapBackWhenItCantGoOn)
{
    const std::string stage = "Scene/BattleScene/Prefabs/Nowhere";
    auto mission = SheetManager::Instance()->MainSheet->MissionSheet.Find(1);
    const std::string place = std::exchange(mission->Res, "Nowhere");
    EXPECT_EQ(Arena::Fight({.Enemies = {2}, .Seed = 1}).Result, EFightResult::None);
    EXPECT_THAT(Errors(), Contains(HasSubstr(stage)));
    ExpectSound();
    // Put back before the second half, which has to get past the stage to reach the script.
    mission->Res = place;

    static const Classes::Registration<Absent> registration("Absent");
    auto row = SheetManager::Instance()->MainSheet->RoleSetSheet.Find(2);
    const std::string script = std::exchange(row->AI, "Absent");
    auto hero = BattleHelper::HeroInfo();
    // Given before the fight, so that there is something to remove when the fight breaks off.
    Finish(BuffHelper::AddBuff(hero, hero, GameConstants::CONFUSE_BUFF_ID, ""));
    EXPECT_EQ(Arena::Fight({.Enemies = {2}, .Seed = 1}).Result, EFightResult::None);
    EXPECT_THAT(Errors(), Contains(HasSubstr("never came")));
    ExpectSound();
    EXPECT_THAT(hero->Data->BuffList, IsEmpty()) << "what ends with a battle";
    row->AI = script;
}

} // namespace
