/*
 * Follows a role's data from its sheet row through installation, a save and a load, and checks how
 * it counts bonus dice and used items. The fixture writes one row, 12, whose lists mix good
 * entries with malformed ones, and the rows these refer to. LoadConfigData turns the row into
 * lists and attributes, and Install works out the starting points from them. Reload, used on data
 * that comes from a file, keeps the points as they were.
 */
#include "battle/ai/BattleBaseAI.h"
#include "core/objects/ResManager.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "model/items/ItemData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/RoleLibraryData.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"
#include "skills/specialities/SpecialityData.h"
#include "tests/model/Investigator.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Biter final : public BattleBaseAI
{
};
REGISTER_CLASS(Biter);

std::vector<int32_t> IdsOf(const auto& list)
{
    std::vector<int32_t> ids;
    for (auto& thing : list)
        ids.push_back(thing->Id);
    return ids;
}

} // namespace

class RoleDataTest : public Investigator
{
protected:
    RoleDataTest()
    {
        AddSkill(EExploreSkill::Listen);
        AddRow<sheets::VoroCareerSheet>(Tables->VoroCareerSheet, [](auto& row) {
            row.Id = 3;
            row.Name = "career_keeper";
        });
        AddRow<sheets::BattleCardSheet>(Tables->BattleCardSheet, [](auto& row) { row.ID = RoleData::StrikeBackCard; });
        AddRow<sheets::BattleCardSheet>(Tables->BattleCardSheet, [](auto& row) { row.ID = 103; });
        ResManager::Instance()->BattleCardFactory->Reload();
        AddRow<sheets::RoleBattleSetSheet>(Tables->RoleBattleSetSheet, [](auto& row) {
            row.NpcTypeId = "hound";
            row.HpRecoverPerRound = 2;
            row.ActionTimePerRound = 3;
        });
        AddRow<sheets::RoleSetSheet>(Tables->RoleSetSheet, [](auto& row) {
            row.Id = 12;
            // Only entries of the form id:value count. "5" has no value and "2:3:4" has one part
            // too many, so both are dropped.
            row.Attribute = {"1:60", "6:52", "3:40", "4:35", "5", "2:3:4"};
            // 95 is cut to 90, skill 999 has no row, and the last two entries give no value, so
            // one skill is left.
            row.SkillList = {"301:95", "999:10", "301", "301:"};
            // The number after the colon is how many: "1002:3" becomes three items of their own,
            // and no number means one. A count of 0, an id of 0, a third part or an empty entry
            // adds nothing.
            row.ItemsListInBag = {"1001", "1002:3", "1003:0", "0:2", "1:2:3", ""};
            row.EquipList = {"2001", ""};
            row.WeaponList = {"3001"};
            row.SpecialityList = {"5", "5", "7"};
            row.BattleSkills = {"103", "888"};
            row.RoleTags = {"Cat", "Dog"};
            row.CareerId = 3;
            row.NpcBattleSet = "hound";
            row.AI = "Biter";
            row.AlarmDistance = 4;
            row.SpeedOfMove = 1.25f;
            row.HideState = 2;
            row.HideCheckState = 5;
        });
    }

    Ref<NpcRoleData> Hound = Make<NpcRoleData>();
};

TEST_F(RoleDataTest, ReadsItsRow)
{
    Hound->LoadConfigData(12);
    EXPECT_EQ(Hound->Attribute.STR(), 60);
    EXPECT_FALSE(Hound->Attribute.AttrDict.Contains(EHeroAttribute::APP));
    ASSERT_EQ(Hound->InterestSkills.size(), 1u);
    EXPECT_EQ(Hound->GetSkillValue(EExploreSkill::Listen), 90);
    EXPECT_THAT(IdsOf(Hound->BagItems), ElementsAre(1001, 1002, 1002, 1002));
    EXPECT_THAT(IdsOf(Hound->Equips), ElementsAre(2001));
    EXPECT_THAT(IdsOf(Hound->Weapons), ElementsAre(3001));
    EXPECT_EQ(Hound->BaseWeapon->Id, RoleData::BareHands);
    EXPECT_THAT(IdsOf(Hound->BattleSkills), ElementsAre(103));
    EXPECT_EQ(Hound->Specialities.Count(), 2u);
    EXPECT_THAT(Hound->Tags, ElementsAre(ERoleTag::Cat));
    EXPECT_EQ(Hound->ProfName, "career_keeper");
    EXPECT_EQ(Hound->AutoRecoverHpInBattle, 2);
    EXPECT_EQ(Hound->ActionCountPerRound, 3);
    EXPECT_TRUE(Cast<Biter>(Hound->AI));
    EXPECT_EQ(Hound->ExploseStateData.HideState, ERoleHideState::Stealth);
    EXPECT_EQ(static_cast<int>(Hound->ExploseStateData.DetectionState), 5);

    // An id of 0 passes quietly, while the unknown 13 is reported. Neither wipes the role: it is
    // still 12 afterwards.
    Hound->LoadConfigData(0);
    EXPECT_THAT(Errors(), testing::IsEmpty());
    Hound->LoadConfigData(13);
    EXPECT_THAT(Errors(), ElementsAre("[Error]读取不到角色数据：13"));
    EXPECT_EQ(Hound->Id, 12);
}

TEST_F(RoleDataTest, WhoeverIsGivenNoSpeedCanWalk)
{
    Tables->RoleSetSheet.Find(12)->SpeedOfMove = 0;
    Hound->LoadConfigData(12);
    EXPECT_EQ(Hound->ActionSpeed, 1.5f);
}

TEST_F(RoleDataTest, AScriptThatIsNoneFightsNobody)
{
    // A name in the wrong case, none at all, or that of a class that is no AI must still leave the
    // role with some AI, never with null.
    for (const char* name : {"biter", "", "GameWorldRecord", "ItemData"}) {
        auto row = Make<sheets::RoleSetSheet>();
        row->Id = static_cast<int32_t>(100 + Tables->RoleSetSheet.Count());
        row->AI = name;
        Tables->RoleSetSheet.Add(row);
        Hound->LoadConfigData(row->Id);
        ASSERT_TRUE(Hound->AI) << name;
        EXPECT_FALSE(Cast<Biter>(Hound->AI)) << name;
    }
}

TEST_F(RoleDataTest, StartsWithFullPoints)
{
    // Raises only the ceiling: StagePower begins at its base of 5, while MaxPower is 5 + 3 = 8.
    Hound->ExtraPower = 3;
    auto role = Make<BattleNpcRole>();
    Hound->Install(12, role);
    EXPECT_EQ(Hound->Role.Lock(), role);
    // Hp is a fifth of the row's 52, rounded up: 10.4 gives 11. Mp is a fifth of 40, and sanity
    // starts at the full 35.
    EXPECT_EQ(Hound->Hp, 11u);
    EXPECT_EQ(Hound->MaxHp, 11u);
    EXPECT_EQ(Hound->Mp, 8u);
    EXPECT_EQ(Hound->San(), 35);
    EXPECT_EQ(Hound->StagePower, 5);
    EXPECT_EQ(Hound->MaxPower(), 8);
    EXPECT_EQ(Hound->DamageBonus.StrValue, "1D4");
    EXPECT_EQ(Hound->BagItems[0]->InState, EItemInState::InBag);
    EXPECT_EQ(Hound->Equips[0]->InState, EItemInState::InEquip);
    EXPECT_EQ(Hound->Weapons[0]->InState, EItemInState::InHand);

    // Values set in the sheet outrank those worked out from the attributes. The cast picks the
    // base class's Install, which takes no row id.
    Hound->Sheet->SetHp = 12;
    Hound->Sheet->SetSan = 40;
    Hound->Sheet->Damage = "1D6";
    static_cast<RoleData&>(*Hound).Install(role);
    EXPECT_EQ(Hound->Hp, 12u);
    EXPECT_EQ(Hound->MaxHp, 12u);
    EXPECT_EQ(Hound->San(), 40);
    EXPECT_EQ(Hound->DamageBonus.StrValue, "1D6");

    Hero->Install(role);
    EXPECT_EQ(Hero->Weapons.size(), 2u);
}

// Everything that isn't worked out again after a load has to be in the file, temporary changes above all.
TEST_F(RoleDataTest, ComesBackAsItWasSaved)
{
    auto card = Make<RoleLibraryData>();
    auto& hero = card->BaseData;
    hero->IsCustomRole = true;
    hero->Attribute.SetValue(EHeroAttribute::POW, 60);
    hero->Attribute.SetValue(EHeroAttribute::CON, 45);
    hero->InterestSkills.push_back(Make<InterestSkill>(EExploreSkill::Listen, 50));
    hero->Weapons = {nullptr, Make<ItemData>(3001)};
    hero->BagItems = {Make<ItemData>(1001)};
    hero->Install(nullptr);
    EXPECT_FLOAT_EQ(hero->MaxEnergy(), 21);

    // A ratio changes what is read, not what was learned: 60 * 0.5 reads as 30 and 50 * 1.5 as 75.
    // If the file lost the ratios or applied them twice, giving them back below would miss 60 and
    // 50.
    hero->Attribute.AddRatio(EHeroAttribute::POW, 0.5f);
    hero->InterestSkills[0]->AddRatio(1.5f);
    hero->Hp = 3;
    hero->SetSan(33);
    hero->SetLifeState(ELifeState::SevereWound);
    hero->AddAdditionalDice(EDiceValueType::Skill, 301, true, false, 2);
    hero->BagItems[0]->AddAdditionalDice(EDiceValueType::None, -1, false, true, 1);
    // The second use raises the count to 2 and replaces the item that is remembered. The new one
    // also lies in the bag, and after the load both must still be one object.
    hero->AddItemUsageRecord(1001, Make<ItemData>(1001));
    hero->AddItemUsageRecord(1001, hero->BagItems[0]);
    hero->Info.EventRecords.push_back(Make<MapRecordValue>("warned", 1, 2));
    hero->PlanStates[EPlanState::FindCover] = EDiceResult::Success;

    hero->Age = 0; // as all were once

    FieldWriter writer(Saved);
    auto value = writer.WriteWhole(card);
    FieldReader reader(Saved, "hall");
    auto loaded = Cast<RoleLibraryData>(reader.ReadWhole(value));
    reader.Connect();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->SaveKey, card->SaveKey);
    auto same = loaded->BaseData;
    EXPECT_EQ(same->InterestSkills[0]->Name(), "Listen") << "the library shows it without a reload";

    // Leaves Hp, sanity and records alone, unlike the Install at the end, which starts the event
    // records afresh.
    same->Reload(nullptr);
    EXPECT_EQ(same->Hp, 3u);
    EXPECT_EQ(same->San(), 33);
    EXPECT_EQ(same->MaxSan, 60);
    EXPECT_GT(same->Age, 18) << "the first touch of a small guest would make him a child";
    EXPECT_EQ(same->LifeState(), ELifeState::SevereWound);
    EXPECT_EQ(same->Attribute.POW(), 30);
    EXPECT_EQ(same->GetSkillValue(EExploreSkill::Listen), 75);
    same->Attribute.ReturnRatio(EHeroAttribute::POW, 0.5f);
    same->InterestSkills[0]->ReturnRatio(1.5f);
    EXPECT_EQ(same->Attribute.POW(), 60);
    EXPECT_EQ(same->GetSkillValue(EExploreSkill::Listen), 50);
    ASSERT_EQ(same->Weapons.size(), 2u);
    // An empty hand keeps its slot; otherwise the weapon would move to the first one.
    EXPECT_FALSE(same->Weapons[0]);
    EXPECT_EQ(same->Weapons[1]->Id, 3001);
    EXPECT_EQ(same->GetAdditionalDiceCount(EDiceValueType::Skill, 301, true, false), 2);
    // Added with -1 and asked for with 0: under None the id plays no part.
    EXPECT_EQ(same->BagItems[0]->GetAdditionalDiceCount(EDiceValueType::None, 0, false, true), 1);
    EXPECT_EQ(same->Info.ItemUsageRecords.At(1001).Count, 2);
    EXPECT_EQ(same->Info.ItemUsageRecords.At(1001).Data, same->BagItems[0]);
    EXPECT_EQ(same->Info.EventRecords[0]->Count, 2);
    EXPECT_EQ(same->PlanStates.At(EPlanState::FindCover), EDiceResult::Success);

    same->Install(nullptr);
    EXPECT_TRUE(same->Info.EventRecords.empty());
}

TEST_F(RoleDataTest, SpendsTemporaryDiceByCountingThem)
{
    // Asking has a side effect: temporary dice are used up by being counted, lasting ones stay.
    auto count = [this](EDiceValueType type, int32_t id, bool isTemp) {
        return Hero->GetAdditionalDiceCount(type, id, isTemp, false);
    };
    auto ring = Make<ItemData>(2001);
    ring->AddAdditionalDice(EDiceValueType::Attr, 2, false, false, 1);
    // Holding the ring isn't wearing it. Its dice count only once it is among the Equips.
    Hero->HoldWeapon = ring;
    EXPECT_EQ(count(EDiceValueType::Attr, 2, false), 0);
    Hero->Equips = {ring};
    Hero->Weapons.resize(2);
    EXPECT_EQ(count(EDiceValueType::Attr, 2, false), 1);

    Hero->AddAdditionalDice(EDiceValueType::Skill, 302, true, false, 2);
    Hero->AddAdditionalDice(EDiceValueType::Skill, 302, true, false, 1);
    // Dice for the same type and id share one entry, so 2 + 1 = 3.
    EXPECT_EQ(Hero->TempRewardDiceList.size(), 1u);
    EXPECT_EQ(count(EDiceValueType::Skill, 302, true), 3);
    EXPECT_EQ(count(EDiceValueType::Skill, 302, true), 0);

    Hero->AddAdditionalDice(EDiceValueType::None, -1, false, false, 2);
    EXPECT_EQ(count(EDiceValueType::None, 302, false), 2);
    EXPECT_EQ(count(EDiceValueType::Skill, 302, false), 0);
    // The first call takes the entry to 0, which removes it. The second finds nothing and must
    // pass quietly.
    Hero->RemoveAdditionalDice(EDiceValueType::None, 0, false, false, 2);
    Hero->RemoveAdditionalDice(EDiceValueType::None, 0, false, false, 2);
    EXPECT_TRUE(Hero->RewardDiceList.empty());
}

TEST_F(RoleDataTest, RemembersWhatKindOfItemsWereUsed)
{
    AddRow<sheets::ItemWeaponSheet>(Tables->ItemWeaponSheet, [](auto& row) { row.ID = 1; });
    AddRow<sheets::ItemWeaponSheet>(Tables->ItemWeaponSheet, [](auto& row) {
        row.ID = 2;
        row.Tag = {"CanHeal", "CanUse"};
    });
    // The answer comes from the sheet tags of items whose use was recorded: false before any use,
    // true once item 2 is recorded.
    EXPECT_FALSE(Hero->CheckContainsItemTag("CanHeal"));
    Hero->AddItemUsageRecord(1, Make<ItemData>(1));
    Hero->AddItemUsageRecord(2, Make<ItemData>(2));
    EXPECT_TRUE(Hero->CheckContainsItemTag("CanHeal"));
    EXPECT_FALSE(Hero->CheckContainsItemTag("CanEat"));
}
