/*
 * Works out how many uses an item has left, spends them, and deals with what runs out. The uses
 * come from items bound to it, from its own count or from its owner's bullets; GetCharge and
 * SetCharge choose the source, and ChangeCharge and ConsumeItem build on them. What runs out while
 * the owner is acting stays as it is until CheckItemStateAfterActionEnd.
 */
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"

// A limit of the row that means none.
static constexpr int32_t Endless = -1;

void ItemData::SetChargeCount(int32_t value)
{
    if (Config) {
        const int32_t most = Config->Sheet->MaxChargeCount;
        // With a limit of 5, 7 becomes 5 and -2 becomes 0; with Endless, 7 stays. Negative limits
        // other than Endless count as 0.
        value = std::clamp(value, 0, most == Endless ? std::numeric_limits<int32_t>::max() : std::max(most, 0));
    }
    _chargeCount = value;
}

bool ItemData::IsShowCharge() const
{
    return Config && (Config->Sheet->MaxChargeCount > 0 || Config->Sheet->MaxChargeCount == Endless);
}

bool ItemData::IsOnlyTry() const { return HaveAttr(EItemAttr::StoryProp) && Config && Config->Sheet->MaxChargeCount == 1; }

bool ItemData::HaveBindItemCharge() const { return Config && !Config->BindChargeItems.IsEmpty(); }

bool ItemData::IsUseBullet() const { return IsRangeWeapon() && !HaveBindItemCharge() && !IsShowCharge(); }

bool ItemData::IsExitCharge() const { return HaveBindItemCharge() || IsShowCharge() || IsRangeWeapon(); }

int32_t ItemData::GetCharge(const Ref<RoleData>& role) const
{
    if (!IsExitCharge())
        return 0;
    if (!HaveBindItemCharge())
        return IsShowCharge() ? _chargeCount : role->Bullet;
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const auto& [id, ratio] : Config->BindChargeItems) {
        auto bound = role->FindInBag(id);
        if (!bound || ratio == 0)
            return 0;
        // The scarcest item sets the limit, rounded down: 7 charges at 2 a use and 8 at 4 give
        // min(3, 2) = 2. The call goes down through bound items, so they must not bind each other
        // in a circle.
        least = std::min(least, bound->GetCharge(role) / ratio);
    }
    return least;
}

Task<> ItemData::SetCharge(Ref<BattleRole> role, int32_t value)
{
    if (!IsExitCharge())
        co_return;
    if (HaveBindItemCharge())
        co_return co_await SetBoundCharge(role, value);
    if (IsUseBullet())
        co_return co_await SpendBullets(role, value);
    SetChargeCount(value);
    // Tests the stored count, not value, because a negative value has been raised to 0 by now.
    if (_chargeCount == 0 && !role->IsActing())
        co_await UseUp(role);
}

Task<> ItemData::ChangeCharge(Ref<BattleRole> role, int32_t change)
{
    return _isPaid ? Task<>() : SetCharge(role, GetCharge(role->Data) + change);
}

Task<> ItemData::SetBoundCharge(Ref<BattleRole> role, int32_t value)
{
    // Counted once, before the loop, since each change to a bound item changes GetCharge. Going
    // from 3 uses to 1 spends 2; at a ratio of 2, an item with 7 charges keeps 3. The 64 bits keep
    // the product from overflowing.
    const int64_t uses = int64_t(GetCharge(role->Data)) - std::max(value, 0);
    // Holds the row while the task waits, even if Config is replaced meanwhile.
    const auto config = Config;
    for (size_t i = 0; i < config->BindChargeItems.Count(); ++i) {
        const auto [id, ratio] = config->BindChargeItems.EntryAt(i);
        auto bound = role->Data->FindInBag(id);
        if (!bound)
            co_return;
        const int64_t left = bound->GetCharge(role->Data) - uses * ratio;
        co_await bound->SetCharge(role, static_cast<int32_t>(std::clamp<int64_t>(left, 0, INT32_MAX)));
    }
}

Task<> ItemData::SpendBullets(Ref<BattleRole> role, int32_t value)
{
    // A weapon never makes bullets.
    const int32_t spent = role->Data->Bullet - std::max(value, 0);
    if (spent > 0)
        co_await role->Data->ChangeRoleExtraAttribute(ERoleExtraAttribute::Bullet, ToText(-spent), "");
    if (role->Data->Bullet == 0 && InState == EItemInState::InHand && !role->IsActing())
        co_await UnEquipWeapon(role);
}

Task<> ItemData::UseUp(Ref<BattleRole> role)
{
    // Comes off first, so that what wearing it does is undone before it is removed or broken. With
    // a ThrowType other than 2 or 3 it stays, without charges.
    co_await TakeOff(role);
    switch (Config->Sheet->ThrowType) {
    case 2: co_await role->Data->RemoveItem(Ref<ItemData>(this)); break;
    case 3:
        Break();
        FreshShownItem();
        break;
    default: break;
    }
}

Task<> ItemData::ConsumeItem(Ref<BattleRole> role, int32_t chargeConsumed)
{
    if (!role || !role->Data)
        co_return;
    // The amount matters only for what can run out. Anything else costs one whole piece, and a
    // piece with the same id in the bag goes first.
    if (IsExitCharge())
        co_await SetCharge(role, GetCharge(role->Data) - chargeConsumed);
    else if (auto spare = role->Data->FindInBag(Id))
        co_await role->Data->RemoveItem(spare);
    else
        co_await RemoveItem(role); // he wears it
}

Task<> ItemData::CheckItemStateAfterActionEnd(Ref<BattleRole> role)
{
    if (!role || !BattleHelper::IsInBattle())
        co_return;
    // Goes before the tests for charges: an item that leaves needs none of them.
    if (ToRemove)
        co_return co_await Leave(role);
    if (HaveBindItemCharge()) {
        const auto config = Config;
        for (size_t i = 0; i < config->BindChargeItems.Count(); ++i) {
            auto bound = role->Data->FindInBag(config->BindChargeItems.EntryAt(i).first);
            if (!bound)
                co_return;
            co_await bound->CheckItemStateAfterActionEnd(role);
        }
        co_return;
    }
    if (IsUseBullet()) {
        if (role->Data->Bullet == 0 && InState == EItemInState::InHand)
            co_await UnEquipWeapon(role);
    } else if (IsShowCharge() && _chargeCount == 0)
        co_await UseUp(role);
}
