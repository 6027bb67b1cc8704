/*
 * Works out what is left in a container from its fixed contents and the list of ids that its unit
 * remembers. TakeOutItem adds to that list, GetTakeOutItems reads it, and GetAllItem and
 * GetAllGold subtract it from copies of Items and Golds. Items and money share one list for each
 * baseKey, and the container itself stays as it was.
 */
#include "model/items/ItemStorageData.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "events/BaseOption.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"

REGISTER_CLASS(GoldData);
REGISTER_CLASS(ItemStorageData);

void GoldData::FreshPaperMoneyRes() { Res = Resources::Load<Sprite>("UI/Textures/Icon/Item/icon_item_coin"); }

RECORD_FIELDS_OF(GoldData, Id, Num, Res)

static std::string SaveStorgeKey(const std::string& baseKey) { return "TakeOutId" + baseKey; }

std::vector<int32_t> ItemStorageData::GetTakeOutItems(const Ref<UnitRecordData>& data, const std::string& baseKey) const
{
    if (!data)
        return {};
    // A container that nobody has touched has no entry; it reads as an empty text.
    return GameHelper::ToList(data->DynamicDataMap.ValueOr(SaveStorgeKey(baseKey), ""));
}

std::vector<int32_t> ItemStorageData::GetAllItem(const Ref<UnitRecordData>& data, const std::string& baseKey) const
{
    // Each remembered id removes one copy: 5, 5, 7 with one 5 taken leaves 5, 7. An id that is not
    // found here may be that of some money.
    auto left = Items;
    for (int32_t id : GetTakeOutItems(data, baseKey)) {
        auto copy = std::find(left.begin(), left.end(), id);
        if (copy != left.end())
            left.erase(copy);
    }
    return left;
}

std::vector<Ref<GoldData>> ItemStorageData::GetAllGold(const Ref<UnitRecordData>& data, const std::string& baseKey) const
{
    // The list is copied, but the heaps in it are the same objects as in Golds.
    auto left = Golds;
    for (int32_t id : GetTakeOutItems(data, baseKey)) {
        auto heap = std::find_if(left.begin(), left.end(), [id](const Ref<GoldData>& gold) { return gold->Id == id; });
        if (heap != left.end())
            left.erase(heap);
    }
    return left;
}

void ItemStorageData::TakeOutItem(const Ref<MapUnitElement>& element, int32_t id, const std::string& baseKey)
{
    auto record = element->ViewData();
    if (!record)
        return;

    // What shows the item in the room goes with it; of several copies the last one that is left.
    if (auto node = element->Node()) {
        if (auto* index = Item2NodeIndexMaps.Find(id))
            node->ActiveSceneItemNode(*index, false);
        // Counted before the id is remembered below, so the copy that goes now is still among
        // them. With nodes 10 and 11 and two copies left, this call hides 11 and the next one 10.
        const auto left = GetAllItem(record, baseKey);
        const auto copies = static_cast<size_t>(std::count(left.begin(), left.end(), id));
        auto* indexes = Item2NodeIndexsMaps.Find(id);
        if (indexes && copies > 0 && indexes->size() >= copies)
            node->ActiveSceneItemNode((*indexes)[copies - 1], false);
    }

    // Makes the entry if there is none yet. The ids are joined by "|": "7" becomes "7|5". This
    // happens also when there is no node to change.
    auto& taken = record->DynamicDataMap[SaveStorgeKey(baseKey)];
    taken += (taken.empty() ? "" : "|") + ToText(id);
}

RECORD_FIELDS_OF(ItemStorageData, Items, Golds, Item2NodeIndexMaps, Item2NodeIndexsMaps, GetCallback, TakeOutId)
