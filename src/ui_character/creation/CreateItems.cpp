/*
 * Runs page four, where items move between two pools and two bags, one pair for the career and one
 * for common things. ResetPageFour draws the items, fills all four lists of slots and works out
 * how many have to be packed. PutAndTakeItem then moves the selected item to the other side of its
 * pair, and FreshItemNum keeps the count that unlocks Button_Complicate.
 */
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/Creation.h"
#include "services/LocalizationManager.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/creation/UIItemChooseElement.h"

// Page four: the luggage. What there is to choose from is drawn anew at each visit.

namespace {

using Slots = std::vector<Weak<UIItemChooseElement>>;

// One slot for each entry of items, null entries included; that is how the bags get their empty
// slots.
void Refill(Slots& slots, const Weak<FastPrefabPool>& pool, const std::vector<Ref<ItemData>>& items, EItemState state)
{
    for (auto& slot : std::exchange(slots, {}))
        pool->Recycle(slot->Trans());
    for (auto& item : items)
        if (auto slot = pool->Alloc<UIItemChooseElement>()) {
            slot->Fresh(item, state);
            slots.push_back(slot);
        }
}

Weak<UIItemChooseElement> FirstEmpty(const Slots& slots)
{
    // Searches from the front, so bags fill up in order. A full list gives null.
    auto found = std::ranges::find_if(slots, [](auto& slot) { return slot->IsEmpty; });
    return found == slots.end() ? nullptr : *found;
}

// Where something that is packed was taken from.
Weak<UIItemChooseElement> Origin(const Slots& slots, int32_t id)
{
    // The slot must count as empty and still know its item. So if two slots have the same id, the
    // one that is still full isn't taken for the origin.
    auto found =
        std::ranges::find_if(slots, [id](auto& slot) { return slot->IsEmpty && slot->Data && slot->Data->Id == id; });
    return found == slots.end() ? nullptr : *found;
}

} // namespace

void UICreateCharacterPanel::DescribeItems(Fields& f)
{
    BIND_ALL("", Pool_CommonItems, Pool_CareerItems, Pool_BagItems, Pool_CareerBagItems);
    f.Bind("Anim_Content/Trans_ChooseItems/BG/BG/Down/Bag/Text_ItemsCount", Text_ItemsCount);
}

void UICreateCharacterPanel::ResetPageFour()
{
    // A profession has to be chosen by now; its lists are read without a check.
    const auto career = CurrentCareer;
    auto& random = Random::General();
    const auto own = Creation::DrawItems(career->CareerStartItem, ITEM_CAREER_NUM, random);
    const auto common = Creation::DrawItems(career->StartItems, ITEM_COMMON_NUM, random);
    // A missing item is only logged. The page goes on with those that were drawn.
    if (own.Missing)
        Log::Error("道具加载数据为空:" + ToText(*own.Missing));
    if (common.Missing || career->StartItems.empty())
        Log::Error("道具加载数据为空" + (common.Missing ? ToText(*common.Missing) : ""));

    using Items = std::vector<Ref<ItemData>>;
    Refill(CommonBagItems, Pool_BagItems, Items(ITEM_COMMONBAG_NUM), EItemState::InCommonBag);
    Refill(CareerBagItems, Pool_CareerBagItems, Items(ITEM_CAREERBAG_NUM), EItemState::InCareerBag);
    // The career allows StartItemNum slots, so the first one beyond them is switched off: with 2
    // slots and a StartItemNum of 1, the slot at index 1.
    if (static_cast<size_t>(career->StartItemNum) < CareerBagItems.size())
        CareerBagItems[career->StartItemNum]->Disable();
    Refill(CareerItems, Pool_CareerItems, own.Items, EItemState::InCareerPool);
    Refill(CommonItems, Pool_CommonItems, common.Items, EItemState::InCommonPool);

    // Nobody has to pack more than there is, or than there is room for.
    ItemNum = std::min<int32_t>(ITEM_COMMONBAG_NUM, CommonItems.size()) +
              std::min({career->StartItemNum, ITEM_CAREERBAG_NUM, static_cast<int32_t>(CareerItems.size())});
    // ItemNum must be known by now, as FreshItemNum compares with it. If the common bag holds 4 of
    // 6 items drawn, and the career allows 1 where there is room for 2, it is 4 + 1 = 5. If it is
    // 0, the button is free at once.
    CurrentItemNum = 0;
    FreshItemNum(0);
    if (!CommonItems.empty())
        CommonItems.front()->OnClick();
}

bool UICreateCharacterPanel::HasRoom(bool isCareer) const
{
    if (!isCareer)
        return bool(FirstEmpty(CommonBagItems));
    // Only the first StartItemNum slots count for the career, and no more than there are.
    const auto room = std::min<size_t>(CareerBagItems.size(), CurrentCareer->StartItemNum);
    return bool(FirstEmpty({CareerBagItems.begin(), CareerBagItems.begin() + room}));
}

void UICreateCharacterPanel::PutAndTakeItem()
{
    const auto from = SelectItem;
    if (!from || !from->Data)
        return;
    const bool isCareer = from->IsCareer(), isInBag = from->IsInBag();
    const auto item = from->Data;
    // From a bag, an item goes back to the slot it came from; from a pool, it goes to the first
    // empty slot of the matching bag.
    const auto to = isInBag ? Origin(isCareer ? CareerItems : CommonItems, item->Id)
                            : FirstEmpty(isCareer ? CareerBagItems : CommonBagItems);
    // With a full bag or no origin, nothing moves and the count stays as it is.
    if (!to)
        return;
    if (isInBag) {
        to->Fresh(item, isCareer ? EItemState::InCareerPool : EItemState::InCommonPool);
        // Emptied but with its state kept, so that it is still a slot of the same bag.
        from->Fresh(nullptr, from->ItemState);
    } else {
        to->Fresh(item, isCareer ? EItemState::InCareerBag : EItemState::InCommonBag);
    }
    FreshItemNum(isInBag ? -1 : 1);
}

void UICreateCharacterPanel::FreshItemNum(int32_t num)
{
    // Kept between 0 and ItemNum: with an ItemNum of 5, one more than 5 stays 5.
    CurrentItemNum = std::clamp(CurrentItemNum + num, 0, ItemNum);
    Text_ItemsCount->SetContent(Format(Localized("ui_createrole_yixuanzedaoju"), CurrentItemNum, ItemNum));
    Button_Complicate->SetInteractable(CurrentItemNum == ItemNum);
}
