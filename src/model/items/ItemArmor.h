#pragma once

#include "engine/data/Fields.h"
#include "model/Kinds.h"

// How much an item takes off a blow of each kind.
struct ItemArmor
{
    int32_t ColdWeaponArmor = 0;
    int32_t HotWeaponArmor = 0;
    int32_t ExplosionArmor = 0;
    int32_t MagicArmor = 0;

    // None for a kind that no armour stops.
    int32_t* Against(EDamageType type);
    void AddArmor(int32_t value, EDamageType type);
    // What is left of the damage.
    int32_t GetDamageResult(int32_t damage, EDamageType type) const;

    void Describe(Fields& f);
};
