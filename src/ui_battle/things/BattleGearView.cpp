/*
 * Shows what the investigator holds, wears and carries, and lets the player move items between
 * these. ShowCharacterItemMenu opens the view and fills it through Update. A tap on a place goes
 * to OnClickItem, which keeps the item in _curSelectItem, describes it and has Offer make a button
 * for what can be done with it. Such a button runs Make, which waits for the change and calls
 * Update again, so the places are read anew from the role's data and not altered one by one.
 */
#include "ui_battle/things/BattleGearView.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/sheets/ItemSheets.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_battle/choice/BattlePositionBox.h"
#include "ui_battle/things/BattleElements.h"
#include "ui_battle/things/BattleItemView.h"
#include "ui_explore/items/UICommonInfoPanel.h"

REGISTER_CLASS(BattleGearView);

namespace {

// WeaponPlaces counts what is drawn, Hands what can be used: places 0 and 1 are open, 2 and 3 are
// barred.
constexpr size_t Hands = 2, WeaponPlaces = 4, EquipPlaces = 6;

// These wrap methods of the item as plain functions, since Change is a function pointer.
Task<> PutOn(Ref<ItemData> item, Ref<BattleRole> role) { return item->EquipItem(role); }
Task<> TakeOff(Ref<ItemData> item, Ref<BattleRole> role) { return item->UnEquipItem(role); }
Task<> PutAway(Ref<ItemData> item, Ref<BattleRole> role) { return item->UnEquipWeapon(role); }

bool NeedsBothHands(const ItemData& weapon) { return weapon.Config && weapon.Config->Sheet->NeedBothHands == 1; }

// What takes both hands is always held by the main one.
template <int32_t Hand>
Task<> Wield(Ref<ItemData> item, Ref<BattleRole> role)
{
    // A weapon that is already held is put away first, so changing hands is two steps: out of the
    // old one, then into the new.
    if (item->InState != EItemInState::InBag)
        co_await item->UnEquipWeapon(role);
    // For a one-handed weapon Wield<1> passes 1; for one that needs both hands it passes 0.
    co_await item->EquipWeapon(role, NeedsBothHands(*item) ? 0 : Hand);
}

// Whatever has run out or is broken stays in the bag.
bool IsUsable(const ItemData& item)
{
    // A maximum of 0 or less means that there is no charge to run out of. With a maximum of 6 the
    // item needs at least 1 left.
    const bool hasCharge =
        !item.Config || item.Config->Sheet->MaxChargeCount <= 0 || item.GetCharge(BattleHelper::HeroInfo()->Data) > 0;
    return hasCharge && !item.IsBroken();
}

} // namespace

void BattleGearView::Describe(Fields& f)
{
    Component::Describe(f);
    const std::string places = "BG/Trans_WeaponAndEquipSelectContent/";
    f.Bind(places + "WeaponAndEquipw/WeaponContent/Trans_WeaponElementRoot", Trans_WeaponElementRoot);
    f.Bind(places + "WeaponAndEquipw/EquipContent/Trans_EquipElementRoot", Trans_EquipElementRoot);
    f.Bind(places + "ItemInfoContent/Trans_ItemInfoScrollView/Viewport/Trans_ItemInfoElementRoot",
           Trans_ItemInfoElementRoot);
    f.Bind("BG/Trans_ItemInfoContent", Trans_ItemInfoContent);
    f.Bind("BG/Trans_ItemInfoContent/Text_ItemNameText", Text_ItemNameText);
    f.Bind("BG/Trans_ItemInfoContent/ItemInfoScrollView/Viewport/Trans_ItemInfoDetail/Text_ItemInfo", Text_ItemInfo);
    f.Bind("BG/Trans_ItemInfoButtonScrollView/Viewport/Trans_ItemInfoButtonRoot", Trans_ItemInfoButtonRoot);
}

// Works at once, without waiting for anything, and returns an empty task. The other views of the
// panel are closed before this one is shown.
Task<> BattleGearView::ShowCharacterItemMenu(Ref<BattleRole> role)
{
    if (!role)
        return {};
    auto panel = UIBattlePanel::Instance();
    panel->Button_CloseSwitchSelect->Owner()->SetActive(true);
    panel->ChoiceRow->Owner()->SetActive(false);
    panel->DetailBox->HideDetailInfo();
    panel->ItemView->HideItemSelectPanel();
    panel->PositionBox->HideChangePositionPanel();
    Update();
    Owner()->SetActive(true);
    // Hands can be empty, so the list may hold nulls. The first weapon found is opened as if it
    // had been tapped.
    for (auto& weapon : role->Data->Weapons)
        if (weapon) {
            OnClickItem(weapon);
            break;
        }
    return {};
}

// --- The places ---

void BattleGearView::Update()
{
    // Has to come first. If the old item stayed selected, the next tap on it would count as a
    // repeat and OnClickItem would return early.
    OnClickItem(nullptr);
    UpdateEquipElements();
    auto is = [](EItemTag tag) { return [tag](const ItemData& item) { return item.HaveTag(tag); }; };
    // Weapons come before things to wear. An item that is both is listed among the weapons.
    BattleBag::Fill(_itemElements, Trans_ItemInfoElementRoot.Lock(),
                    BattleBag::List({is(EItemTag::CanWeapon), is(EItemTag::CanEquipe)}),
                    [self = Weak(this)](Ref<ItemData> item) { self->OnClickItem(item); });
}

// People have two hands; the other places stay barred.
void BattleGearView::UpdateEquipElements()
{
    auto pool = UIBattlePanel::Instance()->Pool_ItemSelectElement;
    // The places are made on the first call and kept; later calls only fill them again.
    while (_weaponElements.size() < WeaponPlaces)
        _weaponElements.push_back(pool->Alloc<UIBattleItemElement>(Trans_WeaponElementRoot.Lock()));
    while (_equipElements.size() < EquipPlaces)
        _equipElements.push_back(pool->Alloc<UIBattleItemElement>(Trans_EquipElementRoot.Lock()));

    auto& role = *BattleHelper::HeroInfo()->Data;
    auto fill = [&](const Weak<UIBattleItemElement>& slot, const std::vector<Ref<ItemData>>& items, size_t index) {
        // The list may be shorter than the row of places, and a hidden item shows as an empty
        // place.
        auto item = index < items.size() ? items[index] : nullptr;
        slot->Reset();
        slot->FreshData(item && !item->IsHide() ? item : nullptr,
                        [self = Weak(this)](Ref<ItemData> picked) { self->OnClickItem(picked); });
    };
    for (size_t i = 0; i < EquipPlaces; ++i)
        fill(_equipElements[i], role.Equips, i);
    for (size_t i = 0; i < WeaponPlaces; ++i) {
        // Relies on place 0 having been filled just before. If it shows a two-handed weapon, place
        // 1 is filled from index 0 too and masked, so the same weapon appears in both hands.
        const bool isHeldWithBoth = i == 1 && _weaponElements[0]->Data && NeedsBothHands(*_weaponElements[0]->Data);
        fill(_weaponElements[i], role.Weapons, isHeldWithBoth ? 0 : i);
        // Both states come after the filling, which resets them.
        _weaponElements[i]->SetMaskState(isHeldWithBoth);
        _weaponElements[i]->SetDisableState(i >= Hands);
    }
}

// --- One item ---

void BattleGearView::OnClickItem(const Ref<ItemData>& item)
{
    if (item)
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Trans_ItemInfoContent->SetActive(bool(item));
    // A repeated tap on the same item changes nothing. None always goes on, to clear marks and
    // buttons.
    if (item && item == _curSelectItem)
        return;
    _curSelectItem = item;
    // One mark at most: a two-handed weapon stands in two places, and the first in order gets it.
    // With no item this starts as true, so every place is unmarked.
    bool isMarked = !item;
    for (auto* slots : {&_weaponElements, &_equipElements, &_itemElements})
        for (auto& slot : *slots) {
            const bool isIt = !isMarked && slot->Data == item;
            slot->SetSelectState(isIt);
            isMarked |= isIt;
        }
    // The buttons belong to the item before, so they go even if the new one gets none.
    UIBattlePanel::Instance()->Pool_ItemUsageButtonElement->Recycle(_itemButtonElements);
    if (!item)
        return;
    Text_ItemNameText->SetContent(UICommonInfoPanel::TitleOf(*item));
    Text_ItemInfo->SetContent(item->GetDescribeInBattle());
    Text_ItemInfo->Owner()->GetInParents<ScrollView>()->BeginAtTop();

    // Of others the player only sees what they have.
    auto shown = UIBattlePanel::Instance()->RoleView->CurRole();
    // With somebody else's page open the text is shown, but no button is made.
    if (shown && shown != BattleHelper::HeroInfo())
        return;
    const bool isInBag = item->InState == EItemInState::InBag;
    // Asked first, so an item with both tags is offered as something to wear and not as a weapon.
    if (item->HaveTag(EItemTag::CanEquipe)) {
        if (item->InState == EItemInState::InEquip)
            Offer("item_use_tip_xiexia", TakeOff);
        else if (isInBag && IsUsable(*item))
            Offer("item_use_tip_zhuangbei", PutOn);
    } else if (item->HaveTag(EItemTag::CanWeapon)) {
        auto& weapons = BattleHelper::HeroInfo()->Data->Weapons;
        // The list may have fewer entries than there are hands.
        auto isHeld = [&](size_t hand) { return hand < weapons.size() && weapons[hand] == item; };
        const bool isFree = isInBag && IsUsable(*item);
        // From the bag a usable weapon can go to either hand; a held one is offered the other
        // hand. A one-handed weapon in hand 0 thus gets two buttons, to move to hand 1 and to be
        // put away.
        if (isFree || isHeld(1))
            Offer("itemTip_equip_master", Wield<0>);
        if (isFree || isHeld(0))
            Offer("itemTip_equip_off", Wield<1>);
        if (!isInBag)
            Offer("item_use_tip_xiexia", PutAway);
    }
}

void BattleGearView::Offer(const char* key, Change change)
{
    auto button = UIBattlePanel::Instance()->Pool_ItemUsageButtonElement->Alloc<BattleItemButtonElement>(
        Trans_ItemInfoButtonRoot.Lock());
    // Cleared here because SetButtonElement leaves the mark alone, and a pooled button may still
    // have one.
    button->SetSelectState(false);
    // The item passed back isn't needed: Make takes _curSelectItem, and the buttons are recycled
    // whenever that changes.
    button->SetButtonElement(Localized(key), _curSelectItem,
                             [self = Weak(this), change](Ref<ItemData>) { Forget(self->Make(change)); });
    _itemButtonElements.push_back(button);
}

// One change at a time: the places show what has really become of it.
Task<> BattleGearView::Make(Change change)
{
    // Sets the flag and reads its old value in one step. A tap during a running change ends here.
    if (std::exchange(_isChanging, true))
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    try {
        // The item goes in by value, so the change keeps its own even if the player picks another
        // one meanwhile.
        co_await change(_curSelectItem, BattleHelper::HeroInfo());
    } catch (const std::exception& failure) {
        // Caught so that the lines below still run. Otherwise the flag would stay set and no
        // further change could start.
        Log::Exception(failure);
    }
    _isChanging = false;
    // Runs after a failure too, as the item may have been moved halfway. It also clears the
    // selection, so the player picks anew.
    Update();
}
