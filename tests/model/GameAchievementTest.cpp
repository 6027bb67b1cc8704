/*
 * Feeds dice rolls, battles and clues into the achievement records and asks them for streaks,
 * beaten enemies and clues; a second fixture checks the lines that tell a player what changed.
 * Records go in through the static AddRecord and are read back through the shared instance, so the
 * order of the rolls in a test is part of what it checks.
 */
#include "model/records/GameAchievement.h"
#include "battle/dice/CheckDiceData.h"
#include "core/worlds/HallWorld.h"
#include "model/records/ChangeInfoData.h"
#include "tests/model/Investigator.h"

using testing::ElementsAre;

namespace {

constexpr int32_t Nell = 1, Crow = 9;

class GameAchievementTest : public Investigator
{
protected:
    void Roll(int32_t role, int32_t skill, EDiceResult result, int32_t target = 0)
    {
        CheckDiceData check;
        check.RollType = EDiceValueType::Skill;
        check.RollId = skill;
        check.UserId = role;
        check.TargeId = target;
        GameAchievement::AddRecord(check, result, nullptr);
    }
    // The base constructor has already put the world and its record in place when this initializer
    // asks for the instance.
    Ref<GameAchievement> All = GameAchievement::Instance();
};

TEST_F(GameAchievementTest, FindsStreaks)
{
    using enum EDiceResult;
    // Nell's rolls of 302 are split by her rolls of 301, yet each skill has a streak of three,
    // because a streak is followed skill by skill. 302 comes first since its first roll is the
    // oldest.
    Roll(Nell, 302, GreatSuccess);
    for (int i = 0; i < 3; ++i) {
        Roll(Nell, 301, GreatSuccess);
        Roll(Crow, 102, Success);
    }
    Roll(Nell, 302, GreatSuccess);
    Roll(Nell, 302, GreatSuccess);
    std::vector<int32_t> skills;
    for (auto& record : All->SiftSkillDiceRecords(Nell, 3, GreatSuccess))
        skills.push_back(record->Id);
    EXPECT_THAT(skills, ElementsAre(302, 301)) << "in the order in which they began";
    EXPECT_TRUE(All->SiftSkillDiceRecords(Nell, 4, GreatSuccess).empty());
    EXPECT_TRUE(All->SiftSkillDiceRecords(Nell, 0, GreatSuccess).empty());

    // Here the rolls of everybody count in one row. The last two are Nell's, but the third from
    // the end is her 301, and the crow's roll lies between that and them.
    EXPECT_TRUE(All->CheckSkillConsecutiveRecord(true, Nell, 2, GreatSuccess));
    EXPECT_FALSE(All->CheckSkillConsecutiveRecord(true, Nell, 3, GreatSuccess)) << "the crow rolled between";
    EXPECT_FALSE(All->CheckSkillConsecutiveRecord(false, Nell, 2, Success));

    Roll(Nell, 102, GreatFail);
    Roll(Crow, 101, Success);
    Roll(Nell, 102, GreatFail);
    EXPECT_FALSE(All->CheckSkillConsecutive(Nell, 102, 3, GreatFail));
    // The crow's roll of 101 doesn't break this streak, so the third failure completes it. It is
    // also the one roll in the test with a target, which CheckUseSkillToEnemy looks for.
    Roll(Nell, 102, GreatFail, Crow);
    EXPECT_TRUE(All->CheckSkillConsecutive(Nell, 102, 3, GreatFail));
    EXPECT_TRUE(All->CheckUseSkillToEnemy(Nell, 102, GreatFail));
    EXPECT_FALSE(All->CheckSkillConsecutiveDarkRecord(1));
}

TEST_F(GameAchievementTest, KeepsWhatAnInvestigatorDid)
{
    // Two wins with a defeat between them. Enemies 7 and 2 are listed once though beaten twice, 5
    // is left out because that battle was lost, and the two wins count together without being
    // neighbours.
    for (auto result : {EFightResult::HeroWin, EFightResult::EnemeyWin, EFightResult::HeroWin}) {
        auto battle = Make<BattleRecord>();
        battle->Enemies = result == EFightResult::HeroWin ? std::vector<int32_t>{7, 2} : std::vector<int32_t>{5};
        battle->FightResult = result;
        GameAchievement::AddRecord(battle);
    }
    EXPECT_THAT(All->SiftEnemy(), ElementsAre(7, 2));
    EXPECT_TRUE(All->SiftBattleRecords(2, ELifeState::None, EFightResult::HeroWin));
    GameAchievement::AddRecord(Make<ClueGetRecord>("oil", true, "first"));
    GameAchievement::AddRecord(Make<ClueGetRecord>("oil", true, "again"));
    GameAchievement::AddRecord(Make<ClueGetRecord>("boat", false, ""));
    // Of two records with the same key the first one counts, and the boat, recorded with false, is
    // left out.
    ASSERT_EQ(All->SiftAcievementClues().size(), 1u);
    EXPECT_EQ(All->SiftAcievementClues()[0]->DesKey, "first");
    GameAchievement::AddRecord(nullptr);
    EXPECT_THAT(Errors(), ElementsAre("参数为空"));

    // The instance stays the same, so the records must be sifted by the current role at the time
    // of the call.
    HallWorld::Instance()->CurrentRoleKey = "somebody else";
    EXPECT_TRUE(All->SiftEnemy().empty());
}

class ChangeInfoDataTest : public Investigator
{
};

TEST_F(ChangeInfoDataTest, TellsWhatChanged)
{
    using enum ERoleExtraAttribute;
    for (auto [id, name] : {std::pair{CurrentHp, "health"}, {CurrentSan, "mind"}, {Gold, "gold"}}) {
        auto row = Make<sheets::VoroSttrSheet>();
        row->Id = static_cast<int32_t>(id);
        row->Name = name;
        Tables->VoroSttrSheet.Add(row);
    }
    for (auto& [key, text] : std::vector<std::pair<std::string, std::string>>{{"ui_changepanel_dec_01", "more {0}"},
                                                                              {"ui_changepanel_dec_02", "less {0}"},
                                                                              {"{0}数量提升", "{0}+"},
                                                                              {"ui_cluepanel_title_name_02", " stays"}}) {
        auto row = Make<sheets::LocalizationSheet>();
        row->Key = key;
        row->Chinese = row->English = text;
        Tables->LocalizationSheet.Add(row);
    }
    auto tip = Make<ChangeInfoData>();
    // A text given by the caller replaces the built one, as for the loss of health from 9 to 4.
    // Equal values give the line for no change, and gold has a wording of its own. POW has no row
    // here, so its name is empty and the line ends after "less ".
    tip->CreatExtraData(CurrentSan, 50, 45, "");
    tip->CreatExtraData(Gold, 10, 30, "");
    tip->CreatExtraData(CurrentHp, 9, 4, "by [1D6]=5");
    tip->CreatExtraData(CurrentHp, 4, 4, "");
    tip->CreatAttrData(EHeroAttribute::POW, 50, 40, "");
    std::vector<std::string> lines;
    for (auto& line : tip->datas)
        lines.push_back(line->DecStr);
    EXPECT_THAT(lines, ElementsAre("less mind", "gold+", "by [1D6]=5", "health stays", "less "));
    EXPECT_THAT(tip->GetShowMaskTipsData(), ElementsAre(1, 2));
    tip->TitleStr = "mine";
    tip->SetDefaultTitleStr(EChangeType::SpecTri);
    EXPECT_EQ(tip->TitleStr, "mine");
}

} // namespace
