/*
 * Checks how a thing is built from its sheet row and what it does afterwards: tags, charges,
 * bullets and supplies from the bag, costs, descriptions, armour and saving. Most tests describe a
 * row first and then take the thing from the factory or give it to the hero, since tags, charges
 * and effects are read from that row.
 */
#include "battle/fight/BattleFightContent.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;
using enum EItemTag;

class ItemDataTest : public Things
{
};

TEST_F(ItemDataTest, TagsAndAttributesComeFromItsRow)
{
    Describe(7, [](auto& row) {
        row.Tag = {"CanUse", "CanUse", "CanWeapon", "", "CanWeapon", "Nonsense"};
        row.ItemAttr = {"6", "6", "x", "9"};
        row.IsMythological = 1;
    });
    auto item = Factory().GetData(7);
    // An empty tag ends the list, so the second CanWeapon is not read, while repeated tags before
    // it are kept. Attributes work otherwise: a repeated one is dropped and an unreadable one is
    // passed over.
    EXPECT_THAT(item->ItemTags, ElementsAre(CanUse, CanUse, CanWeapon));
    EXPECT_THAT(item->ItemAttr, ElementsAre(EItemAttr::Sharp, EItemAttr::Vulnerable));
    EXPECT_TRUE(item->IsMythological);
    item->RemoveTag(CanUse);
    // RemoveTag takes away one of the two equal tags, so the other still answers.
    EXPECT_TRUE(item->HaveTag(CanUse));
}

TEST_F(ItemDataTest, ChargesKeepToTheLimitsOfTheRow)
{
    struct
    {
        // A most of -1 means no limit and 0 means no charges. What is asked for is held between 0
        // and the most: 5 becomes 3, -2 becomes 0.
        int32_t Most, Asked, Kept;
    } cases[] = {{0, 5, 0}, {-1, 5, 5}, {3, 5, 3}, {3, -2, 0}, {-1, INT32_MAX, INT32_MAX}};
    for (auto [most, asked, kept] : cases) {
        auto row = Make<sheets::ItemWeaponSheet>();
        row->MaxChargeCount = most;
        row->ChargeCount = asked;
        Factory().RefreshCard(row);
        EXPECT_EQ(Factory().GetData(0)->ChargeCount(), kept) << most << " " << asked;
    }
}

TEST_F(ItemDataTest, UsesMayComeFromBulletsOrFromTheBag)
{
    Describe(1, [](auto& row) {
        row.Tag = {"CanWeapon"};
        row.AttackType = 2;
    });
    auto gun = Factory().GetData(1);
    Hero->Bullet = 6;
    EXPECT_TRUE(gun->IsUseBullet());
    EXPECT_EQ(gun->GetCharge(Hero), 6);

    Describe(2, [](auto& row) { row.MaxChargeCount = row.ChargeCount = 7; });
    Describe(3, [](auto& row) { row.MaxChargeCount = row.ChargeCount = 6; });
    // Each pair is a thing's id and what one use takes of it. Oil with 7 lasts for 7 / 2 = 3 uses
    // and cloth with 6 for 2, so the torch has 2, the smaller number; while the cloth is missing
    // it has 0.
    Describe(4, [](auto& row) { row.BindItemDiscount = {"2:2", "3:3"}; });
    auto torch = Give(4), oil = Give(2);
    EXPECT_EQ(torch->GetCharge(Hero), 0);
    auto cloth = Give(3);
    EXPECT_EQ(torch->GetCharge(Hero), 2);
    // Going from 2 uses to 1 spends one use from both supplies: oil 7 - 2 = 5, cloth 6 - 3 = 3.
    Finish(torch->SetCharge(Owner, 1));
    EXPECT_EQ(oil->ChargeCount(), 5);
    EXPECT_EQ(cloth->ChargeCount(), 3);
    Finish(cloth->EquipItem(Owner));
    EXPECT_EQ(torch->GetCharge(Hero), 0) << "what is worn supplies nothing";
}

TEST_F(ItemDataTest, WhereItCanBeUsedIsAskedToTheLetter)
{
    Describe(1, [](auto& row) { row.SuccessEffect = {"effect:attr,id:1"}; });
    auto anywhere = Factory().GetData(1);
    // The effect names no module. That isn't taken as leave to use it in battle, nor by itself as
    // being unable to; with the CanEquipe tag below, the same effect does count as unable.
    EXPECT_FALSE(anywhere->CheckCanUseInModel(ESkillModuleType::Battle));
    EXPECT_FALSE(anywhere->UnableToUseInBattle());
    Describe(2, [](auto& row) {
        row.Tag = {"CanEquipe"};
        row.SuccessEffect = {"effect:attr,id:1"};
    });
    EXPECT_TRUE(Factory().GetData(2)->UnableToUseInBattle());
}

TEST_F(ItemDataTest, OneCostForEachOccasion)
{
    Describe(1, [](auto& row) {
        row.CheckSkill = {"", "Check:skill,id:301"};
        row.SuccessEffect = {"other:charge,othervalue:-1", "other:charge,othervalue:-2"};
        row.FailureEffect = {"", "other:charge,othervalue:-9"};
        row.ItemExtraEffect = {"trigger:attack,other:charge,othervalue:-4|trigger:equip,other:charge,othervalue:3"};
    });
    auto item = Factory().GetData(1);
    std::vector<std::pair<ESkillTriggerType, int32_t>> costs;
    for (const auto& [trigger, cost] : item->ChargeCostDic)
        costs.emplace_back(trigger->TriggerType, cost);
    // The two costs of use leave one entry, with 2. The failure's 9 doesn't show, nor does the 3
    // on equipping, which is a gain and not a cost.
    EXPECT_THAT(costs, ElementsAre(std::pair(ESkillTriggerType::Use, 2), std::pair(ESkillTriggerType::Attack, 4)));

    // What the story needs stays, so its single try isn't counted; several are.
    item->AddAttr(EItemAttr::StoryProp);
    for (int32_t most : {1, 3}) {
        item->Config->Sheet->MaxChargeCount = most;
        EXPECT_EQ(item->GetChargeCostDescribe().empty(), most == 1);
    }
}

TEST_F(ItemDataTest, TellsHowHardItHits)
{
    auto text = [&](const char* dice, float share) {
        auto row = Make<sheets::ItemWeaponSheet>();
        row->Tag = {"CanWeapon"};
        row->EffectValue = dice;
        row->DamageBonus = share;
        // The row keeps id 0, so each call replaces the card that GetData(0) builds from.
        Factory().RefreshCard(row);
        return Factory().GetData(0)->WeaponDescribe();
    };
    auto texts = [this](const char* key, const char* chinese) {
        auto row = Make<sheets::LocalizationSheet>();
        row->Key = key;
        row->Chinese = chinese;
        Tables->LocalizationSheet.Add(row);
    };
    texts("item_damagetime", "");
    // The brackets mark where a number begins and ends, so that a check can't match a part of a
    // longer one.
    texts("item_damagerange", "<{0}-{1}>");
    texts("item_damage", "<{0}>");
    Hero->DamageBonus = DiceValueData("1D4");
    // The hero's 1D4 is added by share: 3 to 13 becomes 4 to 17. A share of 0.2 makes at most 0.8,
    // which is cut to 0, so a plain 3 remains.
    EXPECT_THAT(text("2D6+1", 1), HasSubstr("<4-17>"));
    EXPECT_THAT(text("3", 1), HasSubstr("<4-7>"));
    EXPECT_THAT(text("3", 0.2f), HasSubstr("<3>"));
    // Here a small d is not read as a die: no range is shown, and the one error expected below
    // comes from it.
    EXPECT_THAT(text("1d6", 1), Not(HasSubstr("<")));
    EXPECT_THAT(Errors(), SizeIs(1));
}

TEST_F(ItemDataTest, ArmourNeverHeals)
{
    ItemArmor armor;
    armor.AddArmor(3, EDamageType::HotWeapon);
    EXPECT_EQ(armor.GetDamageResult(5, EDamageType::HotWeapon), 2);
    // 2 - 3 would be -1, which would heal; the result stops at 0. Armour against one kind of
    // damage leaves another kind whole.
    EXPECT_EQ(armor.GetDamageResult(2, EDamageType::HotWeapon), 0);
    EXPECT_EQ(armor.GetDamageResult(5, EDamageType::ColdWeapon), 5);
}

TEST_F(ItemDataTest, ALoadKeepsWhatHappenedToIt)
{
    Describe(1, [](auto& row) {
        row.Tag = {"CanEquipe"};
        row.MaxChargeCount = row.ChargeCount = 5;
        row.ItemExtraEffect = {"trigger:attack,effect:attr"};
    });
    auto item = Factory().GetData(1);
    item->SetChargeCount(2);
    item->Break();
    item->Armor.AddArmor(4, EDamageType::Magic);
    item->AddAdditionalDice(EDiceValueType::Skill, 301, false, false, 2);
    item->ToRemove = true;

    const auto saved = FieldWriter(Saved).WriteWhole(item);
    auto same = Cast<ItemData>(FieldReader(Saved, "save").ReadWhole(saved));
    // Reload finds the row's config again but must not reset the thing to it: the charge stays 2,
    // not the row's 5. The extra effect is counted once, so reading and reloading don't double it,
    // and ToRemove doesn't outlive the save.
    same->Reload();
    EXPECT_EQ(same->Config, item->Config);
    EXPECT_EQ(same->ChargeCount(), 2);
    EXPECT_TRUE(same->IsBroken());
    EXPECT_EQ(same->Armor.MagicArmor, 4);
    EXPECT_EQ(same->GetAdditionalDiceCount(EDiceValueType::Skill, 301, false, false), 2);
    EXPECT_FALSE(same->ToRemove);
    EXPECT_EQ(same->ExtraEffects.Count(), 1u);
}
