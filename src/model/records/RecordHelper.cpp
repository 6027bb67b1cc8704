/*
 * Finds, makes and deletes records by key in one of two lists: the EventRecords of the
 * investigator or the Records in a unit's view data. RecordsOf picks the list for all three
 * functions. SaveRecord searches before it adds, so it never adds a key that the list already has.
 */
#include "model/records/RecordHelper.h"

#include "core/helpers/BattleHelper.h"
#include "map/units/MapUnitElement.h"
#include "model/roles/HeroRoleData.h"

using Records = std::vector<Ref<MapRecordValue>>;

// Points into the owner's own list, so changes reach it directly. The element is ignored for
// World; null means that there is no owner.
static Records* RecordsOf(ERecordType type, const Ref<MapUnitElement>& element)
{
    if (type == ERecordType::World) {
        auto hero = BattleHelper::HeroData();
        return hero ? &hero->Info.EventRecords : nullptr;
    }
    auto data = element ? element->ViewData() : nullptr;
    return data ? &data->Records : nullptr;
}

Ref<MapRecordValue> RecordHelper::LoadRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    if (auto* records = RecordsOf(type, element))
        for (const auto& record : *records)
            if (record && record->Key == key)
                return record;
    return nullptr;
}

Ref<MapRecordValue> RecordHelper::SaveRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    if (auto record = LoadRecord(key, type, element))
        return record;
    auto* records = RecordsOf(type, element);
    if (!records)
        throw MissingObject("nobody keeps the record " + key);
    return records->emplace_back(Make<MapRecordValue>(key));
}

bool RecordHelper::DeleteRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    auto record = LoadRecord(key, type, element);
    // The list needs no null check here, because a record was just found in it.
    return record && std::erase(*RecordsOf(type, element), record) > 0;
}
