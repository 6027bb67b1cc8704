/*
 * Sets an item up from its table row and answers what it is and where it can be used. A new item
 * goes through Install, which sets charges, tags and attributes afresh; a loaded one goes through
 * Reload, which finds the row again and remakes the effects but keeps those three.
 * CheckCanUseInModel looks through the effects, so one of the two has to run before it.
 */
#include "model/items/ItemData.h"

#include "core/config/SheetManager.h"
#include "core/objects/ResManager.h"
#include "engine/data/Classes.h"
#include "model/items/ItemResFactory.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(ItemData);

void ItemData::Install(const Ref<ItemConfig>& config)
{
    if (!config)
        return;
    Config = config;
    Id = config->Id;
    // Needs Config, which holds the limit: a row with 8 charges and a limit of 5 gives 5.
    SetChargeCount(config->Sheet->ChargeCount);
    ToRemove = false;
    IsMythological = config->Sheet->IsMythological == 1;

    ItemTags.clear();
    // Tags are parsed as enum values and attributes below as numbers; a cell that can't be read is
    // skipped.
    for (const auto& cell : config->Sheet->Tag) {
        EItemTag tag;
        if (ParseEnum(cell, tag))
            AddTag(tag);
    }
    ItemAttr.clear();
    for (const auto& cell : config->Sheet->ItemAttr) {
        int32_t attr;
        if (TryParse(cell, attr))
            AddAttr(static_cast<EItemAttr>(attr));
    }
    RefreshEffect();
}

void ItemData::Install()
{
    // For an unknown id Config becomes null, and the other Install then leaves the rest untouched.
    Config = ResManager::Instance()->BattleItemFactory->Find(Id);
    Install(Config);
}

void ItemData::Reload()
{
    Config = ResManager::Instance()->BattleItemFactory->Find(Id);
    if (!Config)
        return;
    // A removal that was waiting when the game was saved is dropped.
    ToRemove = false;
    RefreshEffect();
}

template <class T>
static bool Contains(const std::vector<T>& list, T value)
{
    return std::find(list.begin(), list.end(), value) != list.end();
}

template <class T>
static void RemoveFirst(std::vector<T>& list, T value)
{
    // Takes out one entry at most. As CanUse may be there several times, removing it once leaves
    // the tag in force while another usage has it.
    auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end())
        list.erase(found);
}

bool ItemData::HaveTag(EItemTag tag) const { return Contains(ItemTags, tag); }

bool ItemData::HaveAttr(EItemAttr attr) const { return Contains(ItemAttr, attr); }

void ItemData::AddTag(EItemTag tag)
{
    if (tag == EItemTag::CanUse || !HaveTag(tag))
        ItemTags.push_back(tag);
}

void ItemData::AddAttr(EItemAttr attr)
{
    if (!HaveAttr(attr))
        ItemAttr.push_back(attr);
}

void ItemData::RemoveTag(EItemTag tag) { RemoveFirst(ItemTags, tag); }

void ItemData::RemoveAttr(EItemAttr attr) { RemoveFirst(ItemAttr, attr); }

std::string ItemData::Name() const { return Config ? Localized(Config->Sheet->Name) : ""; }

bool ItemData::IsHide() const { return Config && Config->Sheet->IsHide == 1; }

bool ItemData::IsRangeWeapon() const
{
    return HaveTag(EItemTag::CanWeapon) && Config && Config->Sheet->AttackType == static_cast<int>(EAttackType::Remote);
}

int32_t ItemData::WeaponSkillCheck() const
{
    if (!HaveTag(EItemTag::CanWeapon) || !Config)
        return 0;
    // A skill named by the row goes before the one that follows from the attack type.
    if (Config->Sheet->SpecialWeaponSkill > 0)
        return Config->Sheet->SpecialWeaponSkill;
    switch (static_cast<EAttackType>(Config->Sheet->AttackType)) {
    case EAttackType::Melee: return static_cast<int>(EExploreSkill::Combat);
    case EAttackType::Remote: return static_cast<int>(EExploreSkill::LongRange);
    default: return 0;
    }
}

bool ItemData::CheckCanUseInModel(ESkillModuleType moduleType) const
{
    // The match is exact: asking for Battle doesn't find effects made for Any.
    for (const auto& [usage, data] : NormalUsageEffect)
        if (data.HaveModuleType(moduleType))
            return true;
    for (const auto& [usage, outcomes] : SkillUsageEffects)
        for (const auto& data : outcomes)
            if (data.HaveModuleType(moduleType))
                return true;
    return false;
}

bool ItemData::UnableToUseInBattle() const
{
    // With CanWeapon or CanEquipe as its single tag it can only be worn, so its effects aren't
    // even looked at. With CanUse beside it, the test below decides.
    if (ItemTags.size() == 1 && (HaveTag(EItemTag::CanWeapon) || HaveTag(EItemTag::CanEquipe)))
        return true;
    return !CheckCanUseInModel(ESkillModuleType::Battle) && !CheckCanUseInModel(ESkillModuleType::Any);
}

void ItemData::Describe(Fields& f)
{
    // Config and the usage effects aren't among the fields; Reload gets them back through Id.
    DescribeDice(f);
    f("IsMythological", IsMythological);
    f("Id", Id);
    f("InState", InState);
    f("ItemTags", ItemTags);
    f("ItemAttr", ItemAttr);
    f("Armor", Armor);
    f("CanUse", CanUse);
    f("ToRemove", ToRemove);
    f("_chargeCount", _chargeCount);
    f("_wornEffects", _wornEffects);
}
