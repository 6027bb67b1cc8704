/*
 * Keeps one armour value for each of four kinds of damage and takes it off a blow. AddArmor finds
 * the value through Against, while GetDamageResult has a switch of its own, so a new kind needs a
 * case in both.
 */
#include "model/items/ItemArmor.h"

#include "core/helpers/GameHelper.h"

int32_t* ItemArmor::Against(EDamageType type)
{
    switch (type) {
    case EDamageType::ColdWeapon: return &ColdWeaponArmor;
    case EDamageType::HotWeapon: return &HotWeaponArmor;
    case EDamageType::Explosion: return &ExplosionArmor;
    case EDamageType::Magic: return &MagicArmor;
    }
    return nullptr;
}

void ItemArmor::AddArmor(int32_t value, EDamageType type)
{
    // For a kind without a value the change is dropped.
    if (auto* armor = Against(type))
        *armor = std::max(*armor + value, 0); // worn through, it stops nothing, and adds nothing
}

static int32_t Absorb(int32_t damage, int32_t armor, const char* kind)
{
    GameHelper::MyDebug(kind + ToText(armor), 5);
    // Armour beyond the damage leaves 0: a blow of 8 against 5 leaves 3, one of 5 against 8
    // nothing.
    return std::max(damage - armor, 0);
}

int32_t ItemArmor::GetDamageResult(int32_t damage, EDamageType type) const
{
    switch (type) {
    case EDamageType::ColdWeapon: return Absorb(damage, ColdWeaponArmor, "冷兵器护甲扣除: ");
    case EDamageType::HotWeapon: return Absorb(damage, HotWeaponArmor, "热武器护甲扣除: ");
    case EDamageType::Explosion: return Absorb(damage, ExplosionArmor, "爆炸护甲扣除: ");
    case EDamageType::Magic: return Absorb(damage, MagicArmor, "魔法护甲扣除: ");
    }
    return std::max(damage, 0);
}

RECORD_FIELDS_OF(ItemArmor, ColdWeaponArmor, HotWeaponArmor, ExplosionArmor, MagicArmor)
