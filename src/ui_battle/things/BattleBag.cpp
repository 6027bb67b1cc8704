/*
 * Collects the items to show from the investigator's bag and lays them out in a grid of pooled
 * places. A view calls List with its groups and passes the result on to Fill, together with what a
 * tap should do.
 */
#include "ui_battle/things/BattleBag.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "model/items/ItemData.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/things/BattleElements.h"

#include <algorithm>

static constexpr size_t DEFAULT_ITEM_ELEMENT_COUNT = 20, Columns = 5;

// The order of the groups decides the order of the items. One that fits two groups is listed once,
// under the first.
std::vector<Ref<ItemData>> BattleBag::List(const std::vector<Group>& groups)
{
    std::vector<Ref<ItemData>> list;
    const auto all = BattleHelper::HeroInfo()->AllItem();
    for (auto& belongs : groups)
        for (auto& item : all)
            if (item->InState == EItemInState::InBag && !item->IsHide() && belongs(*item) &&
                std::ranges::count(list, item) == 0)
                list.push_back(item);
    return list;
}

void BattleBag::Fill(Slots& slots, const Ref<Transform>& root, const std::vector<Ref<ItemData>>& items,
                     const std::function<void(Ref<ItemData>)>& onPick)
{
    auto pool = UIBattlePanel::Instance()->Pool_ItemSelectElement.Lock();
    pool->Recycle(slots);
    // Rounds up to whole rows: 23 items need (23 + 4) / 5 = 5 rows, so 25 places. With 7 items two
    // rows would do, but the minimum of 20 holds.
    const size_t rows = (items.size() + Columns - 1) / Columns;
    const size_t count = std::max(DEFAULT_ITEM_ELEMENT_COUNT, rows * Columns);
    for (size_t i = 0; i < count; ++i) {
        auto slot = pool->Alloc<UIBattleItemElement>(root);
        // Places past the last item get none and show as empty.
        slot->FreshData(i < items.size() ? items[i] : nullptr, onPick);
        slots.push_back(slot);
    }
}
