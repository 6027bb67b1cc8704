/*
 * Moves an item between the bag, the hands and the worn things of a role, and runs or undoes its
 * equip effects on the way. EquipItem, EquipWeapon and HoldItem first call TakeOff, which picks
 * the way out by InState. _wornEffects is the state they share: once set, the effects have been
 * started, and it lists what is to be undone. Putting on changes the role's lists before the
 * effects run; taking off undoes the effects before the lists change. RemoveItem ends in Leave at
 * once or, while the role is acting, leaves a mark that LeaveFor acts on.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/BaseKeyword.h"
#include "skills/CommonSkill.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/BaseItemUsageCheck.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"

static constexpr size_t MostEquips = 6;

RECORD_FIELDS_OF(WornEffect, Index, Result)

// What the owner meant to do may need another weapon now.
static void FreshChoices(const Ref<BattleRole>& role)
{
    if (role->CurrentBehaviourData)
        role->CurrentBehaviourData->ReloadWeapon();
    if (role->CurrentDefenseData)
        role->CurrentDefenseData->ReloadDefense();
    if (role->IsHero && BattleHelper::IsInBattle())
        UIBattlePanel::Instance()->ClearActionBehaviorSelect();
}

static bool IsHurt(const RoleData& role, ERoleBody part)
{
    const auto& hurt = role.BodyDisables;
    return std::find(hurt.begin(), hurt.end(), part) != hurt.end();
}

static bool IsHandHurt(const RoleData& role, int32_t hand)
{
    // Another index is not a hand, so no injury stands in its way.
    if (hand != 0 && hand != 1)
        return false;
    // An injury recorded for both hands blocks either one.
    return IsHurt(role, hand == 0 ? ERoleBody::MasterHand : ERoleBody::OffHand) || IsHurt(role, ERoleBody::BothHand);
}

Task<> ItemData::RunEquipEffects(Ref<BattleRole> role)
{
    // A copy, because other code can run during the waits below, and RefreshEffect would empty the
    // table under the loop.
    const auto effects = ExtraEffects;
    // Set even if no effect applies. An empty list still tells StartWearing that the effects have
    // had their turn.
    _wornEffects.emplace();
    for (size_t i = 0; i < effects.Count(); ++i) {
        // The index counts the skipped entries too: if only the second extra effect is an equip
        // effect, it is remembered as 1.
        const auto [trigger, effect] = effects.EntryAt(i);
        if (trigger->TriggerType != ESkillTriggerType::Equip || !BattleHelper::CheckModuleSatisfy(trigger->ModuleType))
            continue;
        // What it refuses to do is not undone later either.
        if (effect->Check && !effect->Check->Check(Ref<ItemData>(this), role, {role}))
            continue;
        // The task is held rather than awaited at once, since Result has to be read between the
        // call and the wait.
        auto run = effect->Run(Ref<ItemData>(this), role, {role});
        // Known before the player has read about it: he may save, or take the item off again.
        _wornEffects->push_back({static_cast<int32_t>(i), effect->Result});
        co_await run;
        if (!_wornEffects)
            co_return; // it came off meanwhile
    }
}

Task<> ItemData::StartWearing(Ref<BattleRole> role)
{
    // Without this test a second call would run the effects again on top of the first.
    if (!_wornEffects)
        co_await RunEquipEffects(role);
}

Task<> ItemData::ReverseEquipEffects(Ref<BattleRole> role)
{
    // Whatever is undone here is so at once for everybody who asks: two taps take a ring off once.
    const auto worn = std::exchange(_wornEffects, std::nullopt).value_or(std::vector<WornEffect>());
    for (const auto& [index, result] : worn) {
        // The table may have been rebuilt shorter since the item was put on; an index outside it
        // has nothing to undo.
        if (index < 0 || index >= static_cast<int32_t>(ExtraEffects.Count()))
            continue;
        const auto effect = ExtraEffects.EntryAt(index).second;
        // The effect object may have run again or been made anew since, so it gets back the result
        // of the time when the item was put on.
        effect->Result = result;
        co_await effect->ReverseRun(role, role);
    }
}

Task<> ItemData::EquipItem(Ref<BattleRole> role)
{
    // An item that is worn or held already comes off first, so its old effects are undone before
    // they run again.
    co_await TakeOff(role);
    // A role wears one item with this attribute at a time. The loop goes over a copy, because
    // UnEquipItem removes from the list itself.
    if (HaveAttr(EItemAttr::Only))
        for (const auto& worn : std::vector(role->Data->Equips))
            if (worn->HaveAttr(EItemAttr::Only))
                co_await worn->UnEquipItem(role);
    co_await role->Data->AddEquip(Ref<ItemData>(this));
    co_await RunEquipEffects(role);
    // A seventh item pushes out the first of the list, after its own effects have run. The Ref
    // holds that item while it leaves the list.
    if (role->Data->Equips.size() > MostEquips)
        co_await Ref<ItemData>(role->Data->Equips.front())->UnEquipItem(role);
}

Task<> ItemData::UnEquipItem(Ref<BattleRole> role)
{
    co_await ReverseEquipEffects(role);
    co_await role->Data->RemoveEquip(Ref<ItemData>(this));
}

Task<> ItemData::EquipWeapon(Ref<BattleRole> role, int32_t index)
{
    // Asked before TakeOff, so a refused weapon stays where it was. Only the investigator gets a
    // message; for others the call just ends.
    if (IsHandHurt(*role->Data, index)) {
        if (role->IsHero)
            co_await UIMsgConfirmPanel::Instance()->Show("role_bodyTip_hand_weapon");
        co_return;
    }
    co_await TakeOff(role);
    // As with worn items one such weapon is held at a time, but here a place in the list may be
    // empty, hence the test for null.
    if (HaveAttr(EItemAttr::Only))
        for (const auto& weapon : std::vector(role->Data->Weapons))
            if (weapon && weapon->HaveAttr(EItemAttr::Only))
                co_await weapon->UnEquipWeapon(role);
    co_await role->Data->EquipWeapon(Ref<ItemData>(this), index);
    co_await RunEquipEffects(role);
    // Comes last, so that the choices are made with the new weapon and its effects in place.
    FreshChoices(role);
}

Task<> ItemData::UnEquipWeapon(Ref<BattleRole> role)
{
    co_await ReverseEquipEffects(role);
    co_await role->Data->UnEquipWeapon(Ref<ItemData>(this));
    try {
        FreshChoices(role);
    } catch (const std::exception&) {
        // The weapon is in the bag, and that is what its owner wanted.
        Log::CurrentException("UnEquipWeapon");
    }
}

Task<> ItemData::HoldItem(Ref<BattleRole> role)
{
    // One injured hand is no hindrance here, unlike in EquipWeapon. Holding runs no equip effects.
    if (!IsHurt(*role->Data, ERoleBody::BothHand)) {
        co_await TakeOff(role);
        co_await role->Data->HoldOnItem(Ref<ItemData>(this));
    } else if (role->IsHero)
        co_await UIMsgConfirmPanel::Instance()->Show("role_bodyTip_hand_item");
}

Task<> ItemData::TakeOff(Ref<BattleRole> role)
{
    // An item in neither state has nothing to take off, so the callers need not ask first.
    if (InState == EItemInState::InEquip)
        co_await UnEquipItem(role);
    else if (InState == EItemInState::InHand)
        co_await UnEquipWeapon(role);
}

Task<> ItemData::RemoveItem(Ref<BattleRole> role)
{
    if (!role)
        co_return;
    // While the role acts the item stays with him. The mark and the role are kept for LeaveFor.
    if (role->IsActing()) {
        ToRemove = true;
        _loser = role;
        co_return;
    }
    co_await Leave(role);
}

Task<> ItemData::LeaveFor(Ref<RoleData> newOwner)
{
    const auto loser = _loser.Lock();
    // Nothing happens if the item goes back to the role that was to lose it, or if that role no
    // longer exists.
    if (ToRemove && loser && loser->Data != newOwner)
        co_await Leave(loser);
}

Task<> ItemData::Leave(Ref<BattleRole> role)
{
    // Cleared before the first wait, so a LeaveFor that comes in meanwhile does not start a second
    // removal.
    ToRemove = false;
    // The item comes off while the role still owns it, because undoing its effects needs both;
    // only then is it dropped from the battle usages and from the role's data.
    co_await TakeOff(role);
    role->ClearBattleItemUsage(Ref<ItemData>(this));
    co_await role->Data->RemoveItem(Ref<ItemData>(this));
}
