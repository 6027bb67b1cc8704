/*
 * Lists what a character carries and wears in pooled slots, and turns a tap on a slot into a
 * choice, a description and buttons that act on the thing. _UpdateItemMenu filters the bag for
 * FillBag, FillWorn takes equipment and weapons straight from the role, and both go through Fill,
 * which hands a slot its item and its tap. A tap runs through _OnClickItemElement to
 * _UpdateItemInfo, whose buttons end in Act. Marks are set after filling, since MarkSelected
 * compares the item that a slot holds at that moment.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/sheets/ItemSheets.h"
#include "engine/task/Busy.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemActions.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/widgets/Inks.h"
#include "ui_character/sheet/SheetElements.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"

// The things on the sheet: what he wears, what he carries, and what he does with it.

static constexpr size_t SmallestBag = 25, BagRow = 5;

// Goes through the bag first, then equipment, then weapons. MarkSelected relies on this order, as
// it marks the first match.
void UICharacterInfoPanel::ForEachSlot(const std::function<void(UIItemElement&)>& act) const
{
    for (auto* slots : {&Items, &Equips, &Weapons})
        for (auto& slot : *slots)
            if (slot)
                act(*slot.Lock());
}

// --- The slots ---

void UICharacterInfoPanel::SetItemMenu(ItemMenuType type)
{
    // The choice itself is kept when the page changes, so _selectedItem may be something that no
    // bag slot shows now. The slots are reused for other items, so the marks must be worked out
    // again after the refill.
    _itemMenuType = type;
    Trans_ItemMenuScrollRect->BeginAtTop();
    _UpdateItemMenu();
    MarkSelected();
}

// What can be worn lies on top.
static std::vector<Ref<ItemData>> Listed(const BattleRole& role, bool isStory)
{
    std::vector<Ref<ItemData>> gear, rest;
    for (auto& item : role.AllItem()) {
        if (item->InState != EItemInState::InBag || item->IsHide())
            continue;
        const bool isGear = item->HaveTag(EItemTag::CanWeapon) || item->HaveTag(EItemTag::CanEquipe);
        const bool isProp = item->HaveAttr(EItemAttr::StoryProp);
        // Gear that is also a story prop appears on both pages, while a prop that cannot be worn
        // appears on the story page alone. On the story page nothing goes into gear, so the role's
        // own order is kept there.
        if (isStory ? isProp : isGear || !isProp)
            (isGear && !isStory ? gear : rest).push_back(item);
    }
    gear.insert(gear.end(), rest.begin(), rest.end());
    return gear;
}

void UICharacterInfoPanel::_UpdateItemMenu()
{
    const bool isStory = _itemMenuType == ItemMenuType::Novel;
    Image_Item->SetActive(!isStory);
    Image_NovelItem->SetActive(isStory);
    Text_Title_Item->Color = isStory ? LightInk : DarkInk;
    Text_Title_NovelItem->Color = isStory ? DarkInk : LightInk;
    const auto items = Listed(*DisplayRole, isStory);
    Trans_NoItems->SetActive(items.empty());
    FillBag(items);
}

void UICharacterInfoPanel::FillBag(const std::vector<Ref<ItemData>>& items)
{
    // Rounds up to whole rows, with 25 as the least: 0 to 25 items give 25 slots, 26 give (26 + 4)
    // / 5 * 5 = 30, and 31 give 35.
    const size_t size = std::max(SmallestBag, (items.size() + BagRow - 1) / BagRow * BagRow);
    while (Items.size() < size) {
        auto slot = Pool_ItemInfo->Alloc<UIItemElement>();
        slot->Owner()->SetActive(true);
        Items.push_back(slot);
    }
    // The surplus slot is cleared and given back while it is still the last one; pop_back runs
    // after the body, so the list keeps no recycled slot.
    for (; Items.size() > size; Items.pop_back()) {
        Items.back()->Clear();
        Pool_ItemInfo->Recycle(Items.back()->Trans());
    }
    // Slots beyond the list are filled with null, or a reused one would go on showing its former
    // item.
    for (size_t i = 0; i < size; ++i) {
        Fill(Items[i], static_cast<int32_t>(i), i < items.size() ? items[i] : nullptr);
        if (_inItemCraftState)
            _UpdateItemElementCraftState(*Items[i].Lock());
    }
}

void UICharacterInfoPanel::FillWorn()
{
    const auto& data = *DisplayRole->Data;
    // The number of worn slots comes from the pools and not from the role, so a shorter list
    // yields null for the rest.
    auto at = [](const std::vector<Ref<ItemData>>& items, size_t i) { return i < items.size() ? items[i] : nullptr; };
    for (size_t i = 0; i < Equips.size(); ++i)
        Fill(Equips[i], static_cast<int32_t>(i), at(data.Equips, i));
    auto first = at(data.Weapons, 0);
    const bool needsBoth = first && first->Config && first->Config->Sheet->NeedBothHands == 1;
    // With a two-handed first weapon and two slots, both show that weapon and the second is
    // flagged as second hand; whatever stands at index 1 of the role's weapons is not shown.
    for (size_t i = 0; i < Weapons.size(); ++i)
        Fill(Weapons[i], static_cast<int32_t>(i), needsBoth ? first : at(data.Weapons, i), needsBoth && i > 0);
    if (_inItemCraftState)
        for (auto* slots : {&Equips, &Weapons})
            for (auto& slot : *slots)
                _UpdateItemElementCraftState(*slot.Lock());
}

// What takes both hands shows in the second one too, but is chosen in the first.
void UICharacterInfoPanel::Fill(const Weak<UIItemElement>& slot, int32_t index, const Ref<ItemData>& item,
                                bool isSecondHand)
{
    std::function<void()> tap;
    // Panel and slot are held weakly, so a tap that the slot keeps does not make the slot own
    // itself. For the second hand the tap stays empty.
    if (!isSecondHand)
        tap = [self = Weak<UICharacterInfoPanel>(this), slot] { self->_OnClickItemElement(slot.Lock()); };
    slot->FreshData(index, item, std::move(tap), isSecondHand, Trans_ItemMenuScrollRect.Lock());
}

// --- What is chosen ---

void UICharacterInfoPanel::MarkSelected()
{
    // Counts as found from the start when nothing is chosen, because an empty slot holds null as
    // well and would otherwise match.
    bool isFound = !_selectedItem; // once: what takes both hands shows twice
    ForEachSlot([&](UIItemElement& slot) {
        const bool isChosen = !isFound && slot.ItemData == _selectedItem;
        isFound |= isChosen;
        slot.SetElementSelected(isChosen);
    });
}

// Passing null takes away the choice and the marks. The description is not touched, so callers
// renew it themselves.
void UICharacterInfoPanel::Select(const Ref<ItemData>& item)
{
    _selectedItem = item;
    MarkSelected();
}

// Empty slots get a tap from Fill too, which is why the item is checked here.
void UICharacterInfoPanel::_OnClickItemElement(const Ref<UIItemElement>& element)
{
    // Outside of crafting something else may lie where it was explained.
    if (!element->ItemData || (_inItemCraftState && element->ItemData == _selectedItem))
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    HideBuffDetailInfo();
    // An item and a speciality share one description panel, so choosing an item puts out the
    // speciality's button.
    for (auto& button : SpecialityButtons)
        button->SetButtonState(false);
    Select(element->ItemData);
    if (_inItemCraftState)
        _OnClickItemElementInCraft(element);
    else
        Forget(_UpdateItemInfo(element->ItemData));
}

// Shows the item and then builds one button for each action it offers. Null takes the same way but
// ends before the buttons.
Task<> UICharacterInfoPanel::_UpdateItemInfo(Ref<ItemData> item)
{
    // The number taken here tells after the wait whether this description is still the current
    // one. Another description begins a new view, and Close ends it.
    const uint32_t view = _view.Begin();
    HideBuffDetailInfo();
    auto info = Info();
    // The old buttons go before the wait, or they could still be pressed for the former item while
    // the new one is loading.
    info->UpdateRightRegionShow(false);
    info->ClearButtonElements();
    co_await info->ShowItemInfo(item);
    // Without this check a slow description could put its buttons beside something chosen later.
    if (!_view.Is(view) || !item || !CanAct())
        co_return;
    std::vector<UICommonInfoPanel::ButtonElement> buttons;
    for (auto& action : ItemActions::Of(*item)) {
        auto& button = buttons.emplace_back();
        // The new button is counted already, so the first one gets 1 - 1 = 0.
        button.Index = static_cast<int32_t>(buttons.size()) - 1;
        button.UsageType = action.Type;
        button.Id = action.Id;
        button.NormalUsageIndex = action.NormalUsageIndex;
        button.ButtonLocKey = action.Label;
        // Item and action are copied, since the callback outlives both the loop and this
        // coroutine.
        button.OnClickCallBack = [self = Weak<UICharacterInfoPanel>(this), item, action](int32_t index, auto) {
            Forget(self->Act(item, action, index));
        };
    }
    info->UpdateButtons(buttons, std::nullopt);
}

// Drops whatever is chosen, whichever item is passed in, and leaves crafting first if that is
// open.
void UICharacterInfoPanel::UpdateCurrentItemShow(const Ref<ItemData>&)
{
    if (!IsOpen)
        return;
    if (_inItemCraftState)
        LeaveCrafting();
    Select(nullptr);
    Forget(_UpdateItemInfo(nullptr));
}

// --- What he does with it ---

static Task<> PutOnOrOff(const Ref<ItemData>& item)
{
    // Whatever is not in the bag counts as worn and is taken off.
    return item->InState == EItemInState::InBag ? UIItemElement::EquipItem(item) : UIItemElement::UnEquip(item);
}

// Runs one action at a time: _isActing is shared with _OnClickDeleteItemButton, so using and
// throwing away do not overlap.
Task<> UICharacterInfoPanel::Act(Ref<ItemData> item, ItemAction action, int32_t button)
{
    if (_isActing || !IsOpen)
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Making only opens the craft panel, so it returns before the panel is marked as busy.
    if (action.Type == EItemUsageType::Make)
        co_return _ShowItemCraftPanel(item);
    const Busy busy(_isActing);
    Info()->SetButtonsSelectState(false);
    Info()->SetButtonSelectState(button, true);

    // The other page of the bag may lie open.
    const auto hero = DisplayRole;
    // Looks through everything the role has and not through the slots. The list is kept in a local
    // so that find and end speak of the same one.
    const auto all = hero->AllItem();
    if (std::ranges::find(all, item) == all.end())
        co_return; // he has lost it
    auto work = action.Type == EItemUsageType::Equip ? PutOnOrOff(item) : ItemActions::Run(hero, item, action);
    // What is rolled stays chosen until the dice lie.
    const bool isRolled = action.Type == EItemUsageType::Skill || action.Type == EItemUsageType::Attribute ||
                          action.Type == EItemUsageType::Repair;
    // Plain actions drop the choice and the description before the work is awaited, and refresh
    // again after it to show the result. Rolled ones do both afterwards.
    if (!isRolled)
        co_await _OnClickItemButtonFinish();
    co_await work;
    if (isRolled)
        co_await _OnClickItemButtonFinish();
    else
        FreshData();
}

Task<> UICharacterInfoPanel::_OnClickItemButtonFinish()
{
    // The panel may be closed during this wait, so IsOpen is asked again before anything is drawn.
    co_await EndOfFrame();
    if (!IsOpen)
        co_return;
    // Must come before FreshData, which marks the slots by _selectedItem.
    Select(nullptr);
    FreshData();
    co_await _UpdateItemInfo(nullptr);
}

Task<> UICharacterInfoPanel::_OnClickDeleteItemButton()
{
    // Kept in a local, so a change of choice while the question is open does not change what is
    // removed.
    auto item = _selectedItem;
    // Only bag slots are searched, so something worn, or left chosen on the other page, cannot be
    // thrown away.
    const bool isSeen = std::ranges::any_of(Items, [&](auto& slot) { return slot->ItemData == item; });
    if (_isActing || !CanAct() || !item || !isSeen)
        co_return;
    const Busy busy(_isActing);
    if (item->Config->Sheet->ThrowType == 0)
        co_return co_await UIMsgHintPanel::Instance()->ShowPopup("ui_characterdetail_cannotdeleteitem", false);
    // The callback holds its own share of the answer, so neither side depends on how long the
    // other lives. Unless it is confirmed, it stays false.
    auto isSure = std::make_shared<bool>(false);
    co_await UIMsgConfirmPanel::Instance()->ShowOpt(
        "ui_characterdetail_deleteitem", "ui_popup_button_confirm", "ui_popup_button_cancel", [isSure] { *isSure = true; },
        nullptr);
    if (!*isSure)
        co_return;
    co_await Data->RemoveItem(item);
    UpdateCurrentItemShow(item);
}
