/*
 * Checks how damage, healing and injuries change a role's hit points and life state, in a fight,
 * on the map and across a save. Fights are made by putting a BattleFightContent into the GameWorld
 * singleton, which has to be emptied again before the test ends. Rows of a table share one role,
 * so what a row leaves behind reaches the next unless it is reset.
 */
#include "battle/fight/BattleFightContent.h"
#include "core/config/GameConstants.h"
#include "skills/buffs/BuffHelper.h"
#include "tests/battle/UnseenBattle.h"
#include "tests/events/Script.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

namespace {

using enum ELifeState;

class WoundsTest : public Script
{
protected:
    Ref<NpcRoleData> Her = Tamsin()->NpcData();
};

TEST_F(WoundsTest, AWoundIsAsBadAsTheBlow)
{
    constexpr bool faints = true;
    const struct
    {
        uint32_t Hp;
        ELifeState Before;
        uint32_t Damage;
        ELifeState After;
        // Rows that leave this out expect no fainting. With 10 as the maximum, 4 wounds slightly
        // and 5, which is half, severely; 10 at one blow kills.
        bool Faints = false;
    } cases[] = {
        {10, None, 0, None},
        {10, None, 4, SlightWound},
        {10, None, 5, SevereWound, faints},
        {10, None, 10, Death},
        {3, None, 3, SevereWound, faints},
        {3, SlightWound, 3, SevereWound, faints},
        {2, SevereWound, 2, NearDeath, faints},
        {2, NearDeath, 2, Death},
        {8, NearDeath, 6, NearDeath, faints},
        {8, Death, 5, Death},
    };
    StandIn<UnseenBattle>();
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    for (auto& [hp, before, damage, after, isFainting] : cases) {
        // The role is shared by the rows, so a coma from the row before has to go first, or a row
        // that expects no fainting would still see it.
        Finish(Tamsin()->Role->SetAbnormalState(EAbnormalState::None));
        Her->MaxHp = 10;
        Her->Hp = hp;
        Her->SetLifeState(before);
        Finish(Tamsin()->Role->SetDamage(damage));
        EXPECT_EQ(Her->LifeState(), after) << damage << " of " << hp;
        EXPECT_EQ(Her->Hp, hp - damage);
        EXPECT_EQ(Her->AbnormalState == EAbnormalState::Coma, isFainting) << damage << " of " << hp;
    }
    GameWorld::Instance()->FightContent = nullptr;
}

TEST_F(WoundsTest, AScriptWoundsAndCareHeals)
{
    Her->Hp = Her->MaxHp = 10;
    Run(R"({"$type": "ChangeRoleValueOption", "NpcKey": "tamsin", "ChangeDatas": [{"EattrType": "CurrentHp", "ChangeValue": -6}]})");
    // 10 - 6 = 4, and a loss of 6 is more than half of 10, hence the severe wound.
    EXPECT_EQ(Her->Hp, 4u);
    EXPECT_EQ(Her->LifeState(), SevereWound);
    EXPECT_EQ(Her->AbnormalState, EAbnormalState::None) << "nobody faints on the map";
    Finish(Tamsin()->Role->RecoverSelf(5));
    // 4 + 5 = 9 is still short of the maximum, so the wound stays severe. The next 5 stop at 10
    // instead of 14, and only then does it become slight.
    EXPECT_EQ(Her->LifeState(), SevereWound);
    Finish(Tamsin()->Role->RecoverSelf(5));
    EXPECT_EQ(Her->Hp, 10u);
    EXPECT_EQ(Her->LifeState(), SlightWound);
    Her->Armor = 3;
    Finish(Tamsin()->Role->OnHit(nullptr, 3, nullptr));
    EXPECT_EQ(Her->Hp, 10u);

    // The water mends whoever has something left to mend.
    Her->AutoRecoverHpInBattle = 2;
    for (auto [hp, after] : {std::pair{5u, 7u}, {0u, 0u}}) {
        Her->Hp = hp;
        Tamsin()->Role->OnRecoverConCheckOver();
        EXPECT_EQ(Her->Hp, after);
    }
}

// A bad wound leaves something behind. While he reads about it, somebody looks after him.
class Bandaged final : public UIRoleChangeInfoTipPanel
{
    Task<> Open(Ref<ChangeInfoData>, bool) override
    {
        // Runs while the wound is being reported, so hit points that the blow took to 0 are 3
        // again by the time SetDamage finishes.
        BattleHelper::HeroData()->Hp = 3;
        return {};
    }
};

TEST_F(WoundsTest, WhoeverIsHealedInTimeLives)
{
    StandIn<Bandaged>();
    auto hero = BattleHelper::HeroData();
    hero->MaxHp = 20;
    // The life state carries over from row to row: the first 8 wound severely, the same 8 on top
    // of that bring him near death.
    for (auto [damage, expected] : {std::pair{8u, SevereWound}, {8u, NearDeath}, {20u, NearDeath}}) {
        hero->Specialities.Clear();
        hero->Hp = 8;
        Finish(BattleHelper::HeroInfo()->SetDamage(damage));
        EXPECT_EQ(hero->Hp, 3u);
        EXPECT_EQ(hero->LifeState(), expected);
    }
}

TEST_F(WoundsTest, ALoadKeepsWhatAFightHasLeft)
{
    // Looked up anew at each call, so that the lambdas below read the loaded hero and not the one
    // from before SaveAndLoad.
    auto hero = [] { return BattleHelper::HeroInfo(); };
    auto penalty = [&] { return hero()->Data->GetAdditionalDiceCount(EDiceValueType::None, -1, false, true); };
    auto combat = [&] { return hero()->Data->GetSkillValue(EExploreSkill::Combat); };
    const int32_t before = combat();
    constexpr int32_t dazzled = 202;
    StandIn<UnseenBattle>();
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    // More than half whatever the maximum is: of 11 it takes 6.
    Finish(hero()->SetDamage(hero()->Data->MaxHp / 2 + 1));
    Finish(hero()->SetAbnormalState(EAbnormalState::None));
    for (int32_t id : {GameConstants::FRACTURE_BUFF_ID, GameConstants::BODYINJURY_BUFF_ID, dazzled})
        Finish(BuffHelper::AddBuff(hero(), hero(), id, ""));
    GameWorld::Instance()->FightContent = nullptr;
    const auto hp = hero()->Data->Hp;
    const auto injuries = hero()->Data->BodyDisables;
    SaveAndLoad();

    auto data = hero()->Data;
    EXPECT_EQ(data->Hp, hp);
    EXPECT_EQ(data->LifeState(), SevereWound);
    EXPECT_EQ(data->BodyDisables, injuries);
    EXPECT_EQ(injuries.size(), 1u);
    EXPECT_EQ(penalty(), 1);
    EXPECT_LT(combat(), before);
    for (int32_t id : {GameConstants::FRACTURE_BUFF_ID, GameConstants::BODYINJURY_BUFF_ID, dazzled})
        Finish(BuffHelper::RemoveBuff(hero(), id));
    EXPECT_TRUE(data->BodyDisables.empty());
    EXPECT_EQ(penalty(), 0);
    EXPECT_EQ(combat(), before);
}

} // namespace
