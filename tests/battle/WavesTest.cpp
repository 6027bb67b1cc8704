/*
 * Runs real battles in the arena, from the map into the fight and back. Meet enters a battle and
 * waits until its first action stage, where it stands still because nobody decides for the player;
 * the test then changes things itself and calls Leave. Each battle has to be left before the next
 * begins, as there is one world for all of them. The tests look at how enemies are split into
 * waves, who stands where, and what becomes of models and effects that belong to the map.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleScene.h"
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/text/Markup.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/buffs/BuffResFactory.h"
#include "tests/core/Story.h"
#include "tools/battles/Arena.h"

using testing::ElementsAre;

namespace {

class WavesTest : public Story
{
protected:
    WavesTest()
    {
        Begin();
        Arena::Open();
        // Shared by the whole program, so the destructor puts a player back for whoever comes
        // next.
        Arena::Player = "";
    }
    ~WavesTest() override { Arena::Player = "Sensible"; }

    // A battle that has just begun, with nobody who decides anything.
    Ref<BattleFightContent> Meet(int count, std::vector<Ref<BattleRole>> allies = {})
    {
        std::vector<Ref<BattleNpcRole>> enemies;
        for (int i = 0; i < count; ++i) {
            auto role = Make<BattleNpcRole>();
            auto data = Make<NpcRoleData>();
            // The second enemy is of another kind than the rest, so that names and places can be
            // told apart.
            data->Install(i == 1 ? 3 : 2, role);
            role->Install(data);
            enemies.push_back(role);
        }
        // Not waited for, as this task lasts as long as the battle. Waiting for the phase is
        // enough.
        Forget(GameWorld::Instance()->EnterBattle(1, allies, enemies, Make<BattleOverCheckData>(), true));
        auto fight = BattleHelper::FightContent();
        Until([=] { return fight->CurrentPhase == EFightPhase::ActionStage; });
        return fight;
    }
    void Leave() { Finish(GameWorld::Instance()->AbandonBattle()); }
};

TEST_F(WavesTest, NobodyComesAloneAfterTheOthers)
{
    // The entry at i is for i + 1 enemies. There are at most 3 in a wave, and a last one who would
    // be left alone gets company from the wave before: 4 come as 2 and 2, not 3 and 1, and 7 as 3,
    // 2 and 2.
    const std::vector<std::vector<size_t>> waves{{1}, {2}, {3}, {2, 2}, {3, 2}, {3, 3}, {3, 2, 2}, {3, 3, 2}};
    for (size_t i = 0; i < waves.size(); ++i) {
        auto fight = Meet(static_cast<int>(i) + 1);
        std::vector<size_t> sizes;
        for (auto& wave : fight->EnemyWaves)
            sizes.push_back(wave.size());
        EXPECT_EQ(sizes, waves[i]) << i + 1 << " enemies";
        Leave();
    }
}

TEST_F(WavesTest, ThePlayersNamesAreShownAsTyped)
{
    auto hero = BattleHelper::HeroData();
    hero->IsCustomRole = true;
    // The first name looks like a key for a text and the second like markup. Neither may be
    // translated, stripped or given a capital letter at the start of a sentence.
    for (std::string name : {"role_cook", "<b>ann</b>"}) {
        hero->RoleName = name;
        Meet(1);
        EXPECT_EQ(StripMarkup(hero->Name()), name);
        EXPECT_EQ(StripMarkup(BeginSentences(hero->NameInSentence() + " hits.")), name + " hits.");
        Leave();
    }
}

// A script may send somebody who has died since.
TEST_F(WavesTest, AgainstTheDeadItIsWonAtOnce)
{
    auto enemies = Arena::Bring({2});
    enemies[0]->Data->SetLifeState(ELifeState::Death);
    auto battle = GameWorld::Instance()->EnterBattle(1, {}, enemies, Make<BattleOverCheckData>(), true);
    // Nobody has to act or tap here: with its only enemy dead, the battle must end by itself.
    Until([&] { return battle.IsDone(); });
    EXPECT_EQ(GameWorld::Instance()->FightResult, EFightResult::HeroWin);
}

TEST_F(WavesTest, TheDeadMakeRoomAndTheNextOnesCome)
{
    auto fight = Meet(5);
    // A copy, since the fight's own list changes when the next wave comes.
    auto first = fight->CurWaveEnemies;
    // Two of the same kind get numbers, the one between them is alone of his kind and gets none.
    EXPECT_EQ(first[0]->Data->Name(), "晚归人1");
    EXPECT_EQ(first[1]->Data->Name(), "塔姆辛·奥瑞尔");
    EXPECT_EQ(first[2]->Data->Name(), "晚归人2");

    // Whoever goes to the front pushes the others back.
    Finish(fight->ChangeRolePosition(first[2], 0));
    // The third goes to 0, the first from 0 to 1 and the second from 1 to 2. Place 3 is past the
    // last one and gives null.
    EXPECT_EQ(fight->GetPositionRole(1, false), first[0]);
    EXPECT_EQ(first[1]->PositionInBattle, 2);
    EXPECT_NEAR(first[2]->Model->Trans()->Position().X, fight->CurrentScene->EnemyPos[0]->Position().X, 1e-4f);
    EXPECT_EQ(fight->GetPositionRole(3, false), nullptr);

    first[0]->Data->SetLifeState(ELifeState::Death);
    Finish(fight->CheckFightOver(false));
    EXPECT_EQ(fight->GetPositionRole(1, false), nullptr);
    EXPECT_EQ(fight->GetRolePositionIndex(first[1], false), 2) << "the others stay where they are";
    EXPECT_FALSE(first[0]->Model);

    for (auto& enemy : first)
        enemy->Data->SetLifeState(ELifeState::Death);
    // Ends the action stage, which would otherwise wait for the player. Only then does the battle
    // go on to the next wave.
    BattleHelper::HeroInfo()->IsActionDecision = true;
    Until([&] { return fight->CurWave == 2; });
    // 5 enemies come as 3 and 2.
    EXPECT_EQ(fight->CurWaveEnemies.size(), 2u);
    EXPECT_TRUE(fight->CurWaveEnemies[1]->Model);
    Leave();
    EXPECT_EQ(BattleHelper::HeroInfo()->Model, BattleHelper::MapHero()->Model);
}

TEST_F(WavesTest, WhatIsOnTheMapStaysThere)
{
    auto hero = BattleHelper::HeroInfo();
    std::vector<Ref<BattleRole>> allies{hero};
    // Three besides the hero, one more than there are places for, so the last has to be put in by
    // hand.
    for (auto* room : {"kitchen", "cellar", "attic"})
        allies.push_back(AddRoom(room)->Npcs[0]->Role);
    auto fight = Meet(1, allies);
    Finish(fight->ChangeRolePosition(allies[3], 0)); // there was no place for him
    GameWorld::Instance()->ReplaceHeroModel("Charator/Prefabs/Model_Hero_002");
    EXPECT_TRUE(hero->Model->Owner()->IsBelow(fight->CurrentScene->Owner())) << "he takes off a disguise, and fights on";
    Leave();
    EXPECT_EQ(hero->Model, BattleHelper::MapHero()->Model);
    // He came with a model from his room, and leaving the battle must not destroy it.
    EXPECT_TRUE(allies[3]->Model);
}

TEST_F(WavesTest, AStateIsSeenAsLongAsItLasts)
{
    auto row = Make<sheets::BuffStateSheet>();
    row->Id = 999;
    row->FX = "fx:Fire";
    // Gives the effect a file to load, so that the state has something to show.
    Resources::Give("Effect/Fire.json", R"({"Name": "Flames", "Transform": {}})");
    SheetManager::Instance()->MainSheet->BuffStateSheet.Add(row);
    ResManager::Instance()->BuffFactory->Reload();
    const auto isSeen = [](auto& role) {
        // An entry of the list may be null, so its length alone proves nothing.
        return std::ranges::any_of(role->Model->FxList, [](auto& fx) { return bool(fx); });
    };
    auto hero = BattleHelper::HeroInfo();
    const std::vector<Ref<BattleRole>> allies{hero, AddRoom("kitchen")->Npcs[0]->Role};
    for (auto& role : allies) {
        Finish(BuffHelper::AddBuff(role, role, row->Id, ""));
        Until([&] { return isSeen(role); });
    }
    Meet(1, allies);
    // In the battle the effect has to appear again, and it may take some frames, so wait for it.
    Until([&] { return isSeen(allies[1]); });
    Finish(BuffHelper::RemoveBuff(allies[1], row->Id));
    EXPECT_FALSE(isSeen(allies[1]));
    Leave();
    // The state was lifted during the battle, so the role on the map must have lost the effect as
    // well, while the hero keeps his.
    EXPECT_FALSE(isSeen(allies[1]));
    Until([&] { return isSeen(hero); });
    Finish(hero->ReplaceData(1, false, false));
    EXPECT_FALSE(isSeen(hero)) << "that was somebody else";
}

} // namespace
