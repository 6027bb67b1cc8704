#include "core/helpers/BattleHelper.h"

#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "tests/Panels.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

class BattleHelperTest : public Game
{
};

TEST_F(BattleHelperTest, FindsWhomAnEffectReaches)
{
    using enum ETargetSelect;
    Ref<BattleRole> hero = Make<BattlePlayerRole>(), wolf = Make<BattleNpcRole>(), crow = Make<BattleNpcRole>();
    using Roles = std::vector<Ref<BattleRole>>;
    EXPECT_EQ(BattleHelper::GetTargetsBySelectType(Self, hero), Roles{hero});
    EXPECT_EQ(BattleHelper::GetTargetsBySelectType(Enemy_All, hero), Roles{}) << "there is no battle";
    EXPECT_TRUE(BattleHelper::CheckModuleSatisfy(ESkillModuleType::Map));

    auto fight = Make<BattleFightContent>();
    fight->Allies = {hero};
    fight->CurWaveEnemies = {Cast<BattleNpcRole>(wolf), Cast<BattleNpcRole>(crow)};
    fight->AlliesPos[0] = hero;
    // The crow is in the wave but has no place, and place 0 is empty, so selecting by role and
    // selecting by place give different answers.
    fight->EnemiesPos[0] = nullptr;
    fight->EnemiesPos[1] = wolf;
    GameWorld::Instance()->FightContent = fight;
    EXPECT_FALSE(BattleHelper::CheckModuleSatisfy(ESkillModuleType::Map));
    EXPECT_TRUE(BattleHelper::CheckModuleSatisfy(ESkillModuleType::Battle));

    struct Case
    {
        ETargetSelect Type;
        Ref<BattleRole> Source;
        Roles Expected;
        // Below 0 means that no random number is laid ready for the row. A drawn 1 picks the crow,
        // second in the wave, for Enemy_Random, but the wolf on place 1 for Enemy_Random_Pos; a
        // drawn 0 hits the empty place and reaches nobody.
        int Drawn = -1;
    };
    for (const auto& [type, source, expected, drawn] : {
             Case{None, hero, {}},
             {Enemy_All, hero, {wolf, crow}},
             {Enemy_All, wolf, {hero}},
             {Self_All_Pos, crow, {wolf, crow}},
             {Enemy_Single, hero, {}},
             {Enemy_Single, wolf, {hero}},
             {Self_Single_Pos, hero, {hero}},
             {Enemy_Random, hero, {crow}, 1},
             {Enemy_Random_Pos, hero, {wolf}, 1},
             {Enemy_Random_Pos, hero, {}, 0},
         }) {
        SCOPED_TRACE(EnumText(type));
        if (drawn >= 0)
            Random::General().Answer({double(drawn)});
        EXPECT_EQ(BattleHelper::GetTargetsBySelectType(type, source), expected);
    }
    // The fight is global, so it must not stay for later tests.
    GameWorld::Instance()->FightContent = nullptr;
}

TEST_F(BattleHelperTest, KnowsWhatKeepsTheInvestigatorFromActing)
{
    StandIn<UIOptionOperationPanel>()->IsOpen = true;
    EXPECT_FALSE(BattleHelper::IsScreenOpen()) << "he may walk on past it";
    auto dice = StandIn<UIDicePanel>();
    for (bool isOpen : {true, false}) {
        dice->IsOpen = isOpen;
        EXPECT_EQ(BattleHelper::IsScreenOpen(), isOpen);
    }
    auto box = StandIn<UIMsgConfirmPanel>();
    // The task isn't waited for, as the box has to be still open on the next line.
    Forget(box->Show("You are too tired."));
    EXPECT_TRUE(BattleHelper::IsScreenOpen());
    box->Close();
    EXPECT_FALSE(BattleHelper::IsScreenOpen());
}
