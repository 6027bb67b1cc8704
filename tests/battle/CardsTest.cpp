/*
 * Checks cards and weapons at work: which weapon a card takes, what damage or healing a result
 * brings, and where things go when they are struck from a hand or the hero is replaced. The tests
 * write the dice result themselves and run the effect directly, so success isn't left to a roll.
 * Roles and action data serve several rows, so state that would carry over is reset between them.
 */
#include "tests/battle/Duel.h"

#include "ui_explore/items/UIRewardPanel.h"

using testing::ElementsAre;

namespace {

using enum EDiceResult;
using State = ELifeState;

// Takes everything that is offered.
class Greedy final : public UIRewardPanel
{
public:
    // Keeps the offer in RewardItems without asking a player, where the disarm test can read it.
    Task<> ShowReward(std::vector<Ref<ItemData>> rewards) override
    {
        RewardItems = rewards;
        return {};
    }
};

class CardsTest : public Duel
{
};

TEST_F(CardsTest, ACardTakesWhatIsInHand)
{
    auto strike = Card(101), shoot = Card(102), held = Card(Held), care = Card(Care);
    strike->InstallWeapon(Owner);
    EXPECT_EQ(strike->MasterHandWeapon, Hero->BaseWeapon);
    EXPECT_FALSE(shoot->CheckCanUse(Owner));
    EXPECT_FALSE(held->CheckCanUse(Owner));
    EXPECT_TRUE(care->CheckCanUse(Owner));
    EXPECT_EQ(care->GetSkillMaxActionCount(Hero), 1);
    EXPECT_EQ(care->Type, ESkillType::Effect);

    auto gun = Arm(Owner, Gun), knife = Arm(Owner, Knife, 1);
    Hero->Weapons.push_back(Factory().GetData(Club));
    strike->InstallWeapon(Owner);
    // The strike passes over the gun and takes the knife; the club, pushed in as a further weapon,
    // goes to the off hand.
    EXPECT_EQ(strike->MasterHandWeapon, knife);
    EXPECT_EQ(strike->OffHandWeapon->Id, Club);
    EXPECT_FALSE(shoot->CheckCanUse(Owner)) << "no bullets";
    Hero->Bullet = 1;
    EXPECT_TRUE(shoot->CheckCanUse(Owner));
    shoot->InstallWeapon(Owner);
    EXPECT_EQ(shoot->GetSkillMaxActionCount(Hero), 1) << "one bullet, one shot";
    EXPECT_EQ(shoot->GetTargetSelect(), ETargetSelect::Enemy_Single);

    BattleSkillData lost;
    // A card without a row reports an error on Reload and then can't be used.
    lost.Id = 999;
    lost.Reload();
    EXPECT_THAT(Errors(), ElementsAre("999技能不存在"));
    EXPECT_FALSE(lost.CheckCanUse(Owner));
}

TEST_F(CardsTest, AGreatSuccessShowsWhatTheWeaponIsMadeFor)
{
    First->Data->Armor = 0;
    // This 3 plays no part in the knife's damage below; it counts for weapon 51, which takes a
    // share of it.
    Hero->DamageBonus = DiceValueData("3");
    const struct
    {
        int32_t Weapon;
        EDiceResult Result;
        int32_t Damage;
    } cases[] = {
        {Knife, Success, 1},                                                       // 2 less 1 of the coat
        {Knife, GreatSuccess, 1}, {Club, GreatSuccess, 2}, {Gun, GreatSuccess, 7}, // pierces: twice
        {Gun, Success, 3},
    };
    Describe(50, [](auto&) {});
    auto coat = Factory().GetData(50);
    coat->Armor.ColdWeaponArmor = 1;
    First->Data->Equips = {coat};
    auto check = Make<DiceResultData>();
    for (auto& [weapon, result, damage] : cases) {
        check->Result = result;
        Finish(BattleSkillData::ActionWeaponEffect(Factory().GetData(weapon), Owner, First, check, std::nullopt, false));
        EXPECT_EQ(Lost(First), damage) << weapon << EnumText(result);
        EXPECT_EQ(BuffHelper::HaveBuff(First, GameConstants::BLEED_BUFF_ID), weapon == Knife && result == GreatSuccess);
        // Bleeding and lost hit points would carry over into the next row, so both are taken away.
        Finish(BuffHelper::RemoveBuff(First, GameConstants::BLEED_BUFF_ID));
        Heal(First);
    }
    // A share of the wielder's own strength, without its fraction.
    Describe(51, [](auto& row) { row.DamageBonus = 0.5f; });
    auto half = Factory().GetData(51);
    First->Data->Equips.clear();
    // 4 plus half of the wielder's 3, cut down from 1.5 to 1, makes 5. The coat is off by now, and
    // check still holds Success from the last row.
    Finish(BattleSkillData::ActionWeaponEffect(half, Owner, First, check, DiceValueData("4"), true));
    EXPECT_EQ(Lost(First), 5);
    Heal(First);

    // Nothing happens without a reason.
    auto tells = [&](int32_t weapon, const char* reason) {
        Fight->LogRecorder->ClearBattleMessageList();
        Finish(BattleSkillData::ActionWeaponEffect(Factory().GetData(weapon), Owner, First, check, std::nullopt, false));
        Fight->LogRecorder->UpdateFinalBattleMessageString();
        EXPECT_THAT(Fight->LogRecorder->BattleMessageString, testing::HasSubstr(reason));
        EXPECT_EQ(Lost(First), 0);
    };
    // The armor of 2 takes up the knife's whole damage of 2.
    First->Data->Armor = 2;
    tells(Knife, "armorchange");
    Finish(BuffHelper::AddBuff(First, First, GameConstants::IGNORE_BULLET_BUFF_ID, ""));
    tells(Gun, "triggerbuff");
}

TEST_F(CardsTest, CareIsAsGoodAsTheHands)
{
    // GreatSuccess lifts a severe wound or NearDeath by two steps. Success lifts NearDeath by one
    // but leaves a slight wound, DiffSuc lifts a severe wound by one, GreatFail costs hit points,
    // and death can't be undone.
    const struct
    {
        ELifeState Before;
        EDiceResult Result;
        ELifeState After;
        int32_t Least, Most; // gained
    } cases[] = {
        {State::None, GreatSuccess, State::None, 8, 8},
        {State::SlightWound, Success, State::SlightWound, 1, 4},
        {State::SevereWound, DiffSuc, State::SlightWound, 1, 4},
        {State::SevereWound, GreatSuccess, State::None, 8, 8},
        {State::NearDeath, Success, State::SevereWound, 1, 1},
        {State::NearDeath, GreatSuccess, State::SlightWound, 4, 4},
        {State::SlightWound, Fail, State::SlightWound, 0, 0},
        {State::SlightWound, GreatFail, State::SlightWound, -4, -1},
        {State::Death, GreatSuccess, State::Death, 0, 0},
    };
    auto action = Make<BattleActionData>();
    for (auto& [before, result, after, least, most] : cases) {
        First->Data->Hp = 10;
        First->Data->SetLifeState(before);
        action->RollDice->Result = result;
        Finish(Card(Care)->UseAction(Owner, First, action));
        EXPECT_EQ(First->Data->LifeState(), after) << EnumText(before) << EnumText(result);
        // An unchanged target at Hp 10 has a Lost of 10, as in the Fail row, so 10 - Lost is the
        // gain: a Lost of 2 means 8 gained, and 14 means 4 taken.
        EXPECT_GE(10 - Lost(First), least);
        EXPECT_LE(10 - Lost(First), most);
    }
}

TEST_F(CardsTest, WhatIsStruckFromAHandIsTheInvestigators)
{
    StandIn<Greedy>();
    auto action = Make<BattleActionData>();
    auto disarm = [&](Ref<BattleRole> unit, Ref<BattleRole> target, EDiceResult result) {
        action->RollDice->Result = result;
        // Cleared first, so that an old reward isn't taken for a new one when nothing is offered.
        // What is returned is a copy, because the next call clears the panel again.
        UIRewardPanel::Instance()->RewardItems.clear();
        Finish(Card(104)->UseAction(unit, target, action));
        return std::vector(UIRewardPanel::Instance()->RewardItems);
    };
    Describe(52, [](auto& row) { row.IsCanGrab = 1; });
    auto ring = Arm(First, 52), knife = Arm(First, Knife, 1);
    EXPECT_TRUE(disarm(Owner, First, Fail).empty());
    EXPECT_THAT(disarm(Owner, First, GreatSuccess), ElementsAre(knife));
    EXPECT_EQ(Places(*First->Data, knife), 0) << "it is in one bag";
    EXPECT_TRUE(disarm(Owner, First, Success).empty());
    disarm(Owner, First, GreatFail);
    EXPECT_THAT(First->Data->BagItems, ElementsAre(ring));

    auto own = Arm(Owner, Club);
    // With the sides turned round nothing is offered, and the hero's club ends in his own bag.
    EXPECT_TRUE(disarm(First, Owner, GreatSuccess).empty());
    EXPECT_THAT(Hero->BagItems, ElementsAre(own));
}

TEST_F(CardsTest, AnotherPersonTakesWhatTheFirstOneHad)
{
    auto player = Make<BattlePlayerRole>();
    Enter(player, Hero);
    Hero->Role = player;
    player->Data = Hero;
    // Both rows bring item 11, one bullet and one speciality, so anything beyond that comes from
    // the former hero.
    auto row = [this](int32_t id, const char* speciality) {
        auto role = Make<sheets::RoleSetSheet>();
        role->Id = id;
        role->SpecialityList = {speciality};
        role->ItemsListInBag = {"11"};
        role->Bullet = 1;
        Tables->RoleSetSheet.Add(role);
    };
    row(71, "1");
    row(72, "1");
    auto club = Factory().GetData(Club);
    Finish(Hero->EquipWeapon(club, 0));
    // The subscript alone creates the entry for speciality 2.
    Hero->Specialities[2];
    Hero->Bullet = 2;
    Hero->Info.ItemUsageRecords[5].Count = 4;

    // With both flags true the possessions are merged: item 11 and the club make two, 1 + 2
    // bullets make 3, and both specialities and the usage count of 4 are kept. The club was in the
    // hand and must now be in one place only.
    Finish(player->ReplaceData(71, true, true));
    auto now = player->HeroData();
    EXPECT_EQ(now->Id, 71);
    EXPECT_EQ(now->BagItems.size(), 2u);
    EXPECT_EQ(Places(*now, club), 1);
    EXPECT_EQ(now->Bullet, 3);
    EXPECT_TRUE(now->HaveSpeciality(1) && now->HaveSpeciality(2));
    EXPECT_EQ(now->Info.ItemUsageRecords[5].Count, 4);

    // With both flags false only the new row's things remain, although the first replacement had
    // carried more over.
    Finish(player->ReplaceData(72, false, false));
    EXPECT_EQ(player->Data->BagItems.size(), 1u);
    EXPECT_EQ(player->Data->BattleSkills.size(), 1u) << "he can always strike";
    EXPECT_EQ(player->Data->Bullet, 1);
    EXPECT_FALSE(player->Data->HaveSpeciality(2));
    EXPECT_TRUE(player->HeroData()->Info.ItemUsageRecords.IsEmpty());
    Lines();
}

} // namespace
