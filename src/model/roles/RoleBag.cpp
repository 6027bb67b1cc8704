/*
 * Moves items between a role's bag, equipment, weapon slots and HoldWeapon. Whatever puts an item
 * somewhere first takes it out of all four, then sets its state and refreshes the panel. Things
 * taken off go back through AddItem, so they end in the bag. Weapons make room by waiting for the
 * old one's effects to end, and the slots are looked at again after each wait. Worn and wielded
 * items also trigger effects, break and give additional dice here.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/worlds/GameWorld.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/records/GameAchievement.h"
#include "model/roles/HeroRoleData.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

// What this item gives is counted, not carried.
static constexpr int32_t BulletItem = 30002;

static Ref<ItemData> NewItem(int32_t id) { return ResManager::Instance()->BattleItemFactory->GetData(id); }

// Null if there is none; RemoveItem and RemoveEquip take that as nothing to do.
static Ref<ItemData> FindItem(const std::vector<Ref<ItemData>>& items, int32_t id)
{
    auto found = std::find_if(items.begin(), items.end(), [id](const Ref<ItemData>& item) { return item->Id == id; });
    return found == items.end() ? nullptr : *found;
}

Ref<ItemData> RoleData::FindInBag(int32_t id) const { return FindItem(BagItems, id); }

static bool NeedsBothHands(const Ref<ItemData>& weapon)
{
    return weapon && weapon->Config && weapon->Config->Sheet->NeedBothHands == 1;
}

// An item is in one place at a time: whoever puts it somewhere calls this first.
static void TakeFromEverywhere(RoleData& role, const Ref<ItemData>& item)
{
    // The bag and the equipment close up, but a weapon slot is only emptied, because its position
    // tells the hand.
    std::erase(role.BagItems, item);
    std::erase(role.Equips, item);
    std::replace(role.Weapons.begin(), role.Weapons.end(), item, Ref<ItemData>());
    if (role.HoldWeapon == item)
        role.HoldWeapon = nullptr;
}

static void FreshPanel()
{
    if (auto panel = UICharacterInfoPanel::Existing())
        panel->FreshData();
}

// What has to go before a weapon takes this hand, or both.
static Ref<ItemData> InTheWay(const std::vector<Ref<ItemData>>& weapons, int32_t index, bool bothHands)
{
    // A weapon for both hands is stopped by anything in either slot, and one already held blocks
    // both. Otherwise only the wanted slot matters, and null means that it is free.
    for (const auto& weapon : weapons)
        if (weapon && (bothHands || NeedsBothHands(weapon)))
            return weapon;
    return weapons.at(index);
}

// Makes room for something else: what the item did to its owner ends.
static Task<> PutAway(Ref<RoleData> role, Ref<ItemData> item)
{
    // Effects are reversed while the item is still in its place; without an owner in battle it is
    // just moved.
    if (auto owner = role->Role.Lock())
        co_await item->ReverseEquipEffects(owner);
    co_await role->UnEquipWeapon(item);
}

Task<> RoleData::AddItem(int32_t id, std::string nodeName) { return AddItem(NewItem(id), std::move(nodeName)); }

Task<> RoleData::AddItem(Ref<ItemData> data, std::string nodeName)
{
    if (!data)
        co_return;
    co_await data->LeaveFor(Ref<RoleData>(this));
    if (data->Id == BulletItem) {
        Forget(data->TriggerNormalUsageEffect(Role.Lock(), 0, std::nullopt, false));
        co_return;
    }
    // An item that is already in the bag moves to its end instead of being there twice.
    TakeFromEverywhere(*this, data);
    data->InState = EItemInState::InBag;
    BagItems.push_back(data);
    if (!GameWorld::HasInstance())
        co_return; // in the hall
    FreshPanel();
    // Only what the investigator himself gets is recorded, and he is told by his Id.
    auto hero = BattleHelper::HeroData();
    if (hero && hero->Id == Id)
        GameAchievement::AddRecord(Make<ItemGetRecord>(data->Id, nodeName));
}

Task<> RoleData::RemoveItem(int32_t id) { return RemoveItem(FindInBag(id)); }

Task<> RoleData::RemoveItem(Ref<ItemData> data)
{
    if (!data)
        return {};
    // Searches the bag alone: an item that is worn or held stays where it is.
    std::erase(BagItems, data);
    FreshPanel();
    return {};
}

Task<> RoleData::AddEquip(int32_t id) { return AddEquip(NewItem(id)); }

Task<> RoleData::AddEquip(Ref<ItemData> data)
{
    if (!data)
        return {};
    TakeFromEverywhere(*this, data);
    data->InState = EItemInState::InEquip;
    Equips.push_back(data);
    FreshPanel();
    return {};
}

Task<> RoleData::RemoveEquip(int32_t id) { return RemoveEquip(FindItem(Equips, id)); }

Task<> RoleData::RemoveEquip(Ref<ItemData> data)
{
    // Somebody who was quicker may have taken it off, or away.
    if (!data || std::erase(Equips, data) == 0)
        return {};
    return AddItem(data, "");
}

Task<> RoleData::EquipWeapon(Ref<ItemData> data, int32_t index)
{
    if (!data)
        co_return;
    // Two slots at least, so that index 0 and 1 are valid; at() throws beyond the size.
    Weapons.resize(std::max<size_t>(Weapons.size(), 2));
    const bool bothHands = NeedsBothHands(data);
    if (bothHands)
        index = 0;
    // Once more after each wait: another weapon may have been quicker.
    while (auto weapon = InTheWay(Weapons, index, bothHands))
        co_await PutAway(Ref<RoleData>(this), weapon);

    // There is no wait between the last look at the slots and filling one, so the room just made
    // is still there. If this very weapon was in the way, it has gone to the bag and is taken out
    // again here.
    TakeFromEverywhere(*this, data);
    data->InState = EItemInState::InHand;
    Weapons.at(index) = data;
    FreshPanel();
}

Task<> RoleData::UnEquipWeapon(Ref<ItemData> data)
{
    if (!data)
        return {};
    // An item in neither place ends the call, so a second call for the same weapon can't put it
    // into the bag again.
    if (HoldWeapon == data)
        HoldWeapon = nullptr;
    else if (auto slot = std::find(Weapons.begin(), Weapons.end(), data); slot != Weapons.end())
        *slot = nullptr;
    else
        return {};
    return AddItem(data, "");
}

Task<> RoleData::HoldOnItem(Ref<ItemData> data)
{
    // Checked again after each wait, since something else may have been picked up meanwhile.
    while (HoldWeapon)
        co_await PutAway(Ref<RoleData>(this), HoldWeapon);
    TakeFromEverywhere(*this, data);
    data->InState = EItemInState::InHand;
    HoldWeapon = data;
    FreshPanel();
}

Task<> RoleData::TriggerEquipItemEffect(ESkillTriggerType type, Ref<BattleRole> source)
{
    // Works on a copy, because an effect may change the lists while it is waited for. Empty weapon
    // slots come along and are skipped; HoldWeapon is not asked.
    auto items = Equips;
    items.insert(items.end(), Weapons.begin(), Weapons.end());
    for (const auto& item : items)
        if (item)
            co_await item->TriggerExtraEffect(source, {source}, type);
}

// True only for a vulnerable item, which is then already broken; the log entry needs a running
// fight.
static bool Breaks(const Ref<BattleRole>& role, const Ref<ItemData>& item)
{
    if (!item || !item->HaveAttr(EItemAttr::Vulnerable))
        return false;
    item->Break();
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddBreakItemLog(role, item);
    return true;
}

Task<> RoleData::TriggerBrokenAttributeEffect(Ref<BattleRole> role)
{
    // Goes through copies, as taking a broken item off changes the lists under the loop.
    for (const auto& item : std::vector(Equips))
        if (Breaks(role, item))
            co_await item->UnEquipItem(role);
    for (const auto& weapon : std::vector(Weapons))
        if (Breaks(role, weapon))
            co_await weapon->UnEquipWeapon(role);
}

int32_t RoleData::GetAdditionalDiceCount(EDiceValueType type, int32_t id, bool isTemp, bool isPunish)
{
    // The base class is named because a plain call would come back to this method without end.
    // Dice from weapons and equipment are added to the role's own.
    int32_t count = AdditionalDice::GetAdditionalDiceCount(type, id, isTemp, isPunish);
    for (auto* items : {&Weapons, &Equips})
        for (auto& item : *items)
            if (item)
                count += item->GetAdditionalDiceCount(type, id, isTemp, isPunish);
    return count;
}
