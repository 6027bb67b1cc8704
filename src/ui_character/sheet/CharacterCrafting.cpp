/*
 * Runs the crafting view of the character sheet, from the first ingredient to the finished craft.
 * _ShowItemCraftPanel puts the first item in, a tap on another item fills the second place and
 * brings up the results, and choosing a result reveals the confirm button. _OnConfirmItemCraft
 * then leaves the view and hands everything to ItemActions. _curSelectedCraftElement is shared by
 * sources and results, so one of them at most is selected.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/task/Busy.h"
#include "model/items/ItemActions.h"
#include "model/items/ItemData.h"
#include "services/AudioManager.h"
#include "ui_character/sheet/SheetElements.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIItemElement.h"

// Putting two things together: the first one is chosen by its button, the second among all that he has.

static constexpr int32_t AnyResult = 2; // recipes that name neither thing leave open what comes of them

void UICharacterInfoPanel::_ShowItemCraftPanel(const Ref<ItemData>& item)
{
    _view.Begin();
    _inItemCraftState = true;
    for (auto* row : {&ItemCraftSource, &ItemCraftResult})
        for (auto& element : *row)
            element->Reset();
    // Has to follow the reset, which would empty it again, and come before the item slots are
    // updated, since these are compared with the first ingredient.
    SetIngredient(0, item);
    _curSelectedCraftElement = ItemCraftSource[0];
    _curSelectedCraftElement->SetSelected(true);
    _UpdateItemElementsOnCraft();
    // Stays hidden until a result is chosen; choosing a source hides it again.
    Trans_ConfirmCraft->SetActive(false);
    Trans_Craft->SetActive(true);
    Trans_LeftRange->SetActive(false);
    Info()->ClearButtonElements();
    Forget(Info()->ShowItemCraftInfo(item));
}

void UICharacterInfoPanel::LeaveCrafting()
{
    _inItemCraftState = false;
    _curSelectedCraftElement = nullptr;
    Trans_Craft->SetActive(false);
    Trans_LeftRange->SetActive(true);
    Trans_ConfirmCraft->SetActive(false);
    // Takes the locks and covers off every slot, so the ordinary item list is usable again. Both
    // giving up and confirming pass through here.
    ForEachSlot([](UIItemElement& slot) {
        slot.SetLocked(false);
        slot.SetMasked(false);
    });
}

void UICharacterInfoPanel::_HideItemCraftPanel()
{
    LeaveCrafting();
    Forget(_UpdateItemInfo(_selectedItem));
}

// --- The things ---

Ref<ItemData> UICharacterInfoPanel::Ingredient(size_t index) const
{
    // An empty place gives null, which callers use to tell whether an ingredient is there.
    const auto& items = ItemCraftSource[index]->Items;
    return items.empty() ? nullptr : items[0];
}

void UICharacterInfoPanel::SetIngredient(int32_t index, const Ref<ItemData>& item)
{
    auto tap = [self = Weak<UICharacterInfoPanel>(this)](int32_t index) {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        self->_OnClickItemCraftSource(index);
    };
    ItemCraftSource[index]->SetElement(index, {item}, tap, false);
    ItemCraftSource[index]->SetLocked(true);
}

void UICharacterInfoPanel::_UpdateItemElementsOnCraft()
{
    ForEachSlot([this](UIItemElement& slot) { _UpdateItemElementCraftState(slot); });
}

// What is in already is locked, what doesn't go with the first thing is covered.
void UICharacterInfoPanel::_UpdateItemElementCraftState(UIItemElement& element) const
{
    if (!element.ItemData)
        return;
    const auto first = Ingredient(0);
    const bool isIn = element.ItemData == first || element.ItemData == Ingredient(1);
    element.SetLocked(isIn);
    // A locked item is never covered as well. With a first ingredient A, A itself is locked, a B
    // that combines with it stays free, and a C that doesn't is covered.
    element.SetMasked(!isIn && !BattleHelper::CheckCanCraft(element.ItemData, first));
}

void UICharacterInfoPanel::_OnClickItemElementInCraft(const Ref<UIItemElement>& element)
{
    SetIngredient(1, element->ItemData);
    // Needs the new second ingredient in place: the one it replaced is unlocked, and the results
    // are worked out from the pair.
    _UpdateItemElementsOnCraft();
    _UpdateItemCraftResult();
    // The second place may be the selected one already, and _OnClickItemCraftSource would then
    // return early and leave the information of the replaced item on show.
    _curSelectedCraftElement = nullptr;
    _OnClickItemCraftSource(1);
}

void UICharacterInfoPanel::_UpdateItemCraftResult()
{
    const auto results = ItemActions::ResultsOf(Ingredient(0), Ingredient(1));
    for (size_t i = 0; i < results.size(); ++i)
        ItemCraftResult[i]->SetElement(
            static_cast<int32_t>(i), results[i],
            [self = Weak<UICharacterInfoPanel>(this)](int32_t index) { self->_OnClickItemCraftResult(index); }, true);
}

// --- What is chosen of them ---

void UICharacterInfoPanel::SelectCraftElement(const Weak<UIItemCraftElement>& element)
{
    for (auto* row : {&ItemCraftSource, &ItemCraftResult})
        for (auto& each : *row)
            each->SetSelected(each == element);
    _curSelectedCraftElement = element;
}

void UICharacterInfoPanel::_OnClickItemCraftSource(int32_t index)
{
    // An empty place or the one already selected needs no new information.
    if (!Ingredient(index) || ItemCraftSource[index] == _curSelectedCraftElement)
        return;
    SelectCraftElement(ItemCraftSource[index]);
    Trans_ConfirmCraft->SetActive(false);
    Forget(Info()->ShowItemCraftInfo(Ingredient(index)));
}

void UICharacterInfoPanel::_OnClickItemCraftResult(int32_t index)
{
    auto result = ItemCraftResult[index];
    if (result->Items.empty() || result == _curSelectedCraftElement)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    SelectCraftElement(result);
    Trans_ConfirmCraft->SetActive(true);
    Forget(Info()->ShowItemCraftResultInfo(result->Items));
}

Task<> UICharacterInfoPanel::_OnConfirmItemCraft()
{
    auto chosen = _curSelectedCraftElement.Lock();
    if (_isActing || !_inItemCraftState || !chosen || chosen->Items.empty())
        co_return;
    // Holds _isActing until the coroutine ends, waits included, so a second confirmation is turned
    // away above.
    const Busy busy(_isActing);
    // Ingredients and results are copied before the view is left, so the craft doesn't depend on
    // what the elements hold after the wait.
    const std::vector ingredients{Ingredient(0), Ingredient(1)};
    const auto results = chosen->Items;
    // The index is the result's position in the row: 0 and 1 are definite results, 2 and above are
    // open ones.
    const bool isAny = chosen->Index >= AnyResult;
    LeaveCrafting();
    Select(nullptr);
    // The old selection and its information are cleared first, as the craft may use up the item
    // they show.
    co_await _UpdateItemInfo(nullptr);
    co_await ItemActions::Craft(BattleHelper::HeroInfo(), ingredients, results, isAny);
}
