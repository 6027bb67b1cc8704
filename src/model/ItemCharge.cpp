/*
 * Rules for the charges of an item, and for whether it draws on these, on bound items or on
 * bullets.
 */
#include "core/SheetManager.h"
#include "model/ItemData.h"

// A limit of the row that means none.
static constexpr int32_t Endless = -1;

void ItemData::SetChargeCount(int32_t value)
{
    if (Config) {
        const int32_t most = Config->Sheet->MaxChargeCount;
        // With a limit of 5, 8 becomes 5. Other negative limits count as 0, which keeps the bounds
        // of clamp in order.
        value = std::clamp(value, 0, most == Endless ? std::numeric_limits<int32_t>::max() : std::max(most, 0));
    }
    _chargeCount = value;
}

bool ItemData::IsShowCharge() const
{
    return Config && (Config->Sheet->MaxChargeCount > 0 || Config->Sheet->MaxChargeCount == Endless);
}

bool ItemData::HaveBindItemCharge() const
{
    return Config && !Config->BindChargeItems.IsEmpty();
}

bool ItemData::IsUseBullet() const
{
    // Bullets are the last resort of a ranged weapon, after bound items and its own charges.
    return IsRangeWeapon() && !HaveBindItemCharge() && !IsShowCharge();
}

bool ItemData::IsExitCharge() const
{
    return HaveBindItemCharge() || IsShowCharge() || IsRangeWeapon();
}
