/*
 * Adds to the common role data what the investigator did in the running story. Install empties
 * these records, and AddItemUsageRecord fills them by item id. CheckContainsItemTag later looks
 * those ids up in the weapon table to find their tags.
 */
#include "model/roles/HeroRoleData.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "engine/data/Classes.h"
#include "model/items/ItemData.h"

REGISTER_CLASS(HeroRoleData);

RECORD_FIELDS_OF(ClueRecord, ClueKey, StageName)

RECORD_FIELDS_OF(ItemUsageRecord, Count, Data)

RECORD_FIELDS_OF(HeroInfoData, EventRecords, ClueRecords, ItemUsageRecords)

void HeroRoleData::Install(const Ref<BattleRole>& role)
{
    RoleData::Install(role);
    Info = {};
    if (role && BattleSkills.empty())
        Forget(role->AddSkill(StrikeBackCard)); // everybody can strike
}

void HeroRoleData::SkillGrow(EExploreSkill type)
{
    if (auto skill = FindSkill(type))
        skill->Grow();
}

float HeroRoleData::MaxEnergy() const
{
    // Without what multiplies them for a while.
    auto& stored = Attribute.AttrDict;
    // Stored POW 50 and CON 60 give 110 * 0.2 = 22.
    return static_cast<float>(stored.ValueOr(EHeroAttribute::POW, 0) + stored.ValueOr(EHeroAttribute::CON, 0)) * 0.2f;
}

void HeroRoleData::AddItemUsageRecord(int32_t id, const Ref<ItemData>& data)
{
    auto& record = Info.ItemUsageRecords[id];
    ++record.Count;
    record.Data = data;
}

bool HeroRoleData::CheckContainsItemTag(const std::string& tag) const
{
    auto tables = SheetManager::Instance()->MainSheet;
    // Ids that the weapon table doesn't have are passed over, and without tables the answer is
    // false.
    for (auto& [id, record] : Info.ItemUsageRecords)
        if (auto row = tables ? tables->ItemWeaponSheet.Find(id) : nullptr)
            if (std::find(row->Tag.begin(), row->Tag.end(), tag) != row->Tag.end())
                return true;
    return false;
}

void HeroRoleData::Describe(Fields& f)
{
    // The base goes first, so that the check below sees the age that was read.
    RoleData::Describe(f);
    f("Info", Info);
    if (f.IsReading() && IsCustomRole && Age == 0)
        Age = UsualAge; // made before anybody had an age
}
