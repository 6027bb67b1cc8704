/*
 * Finds, makes and deletes keyed records in one of two lists, that of a map unit or that of the
 * hero. RecordsOf chooses the list, and when there is none, loading and saving give null and
 * deleting does nothing.
 */
#include "model/RecordHelper.h"

#include "core/helpers/BattleHelper.h"
#include "map/units/MapUnitElement.h"
#include "model/HeroRoleData.h"

using Records = std::vector<MapRecordValue>;

static Records* RecordsOf(ERecordType type, const Ref<MapUnitElement>& element)
{
    // For World the element is ignored and may be null.
    if (type == ERecordType::World) {
        auto hero = BattleHelper::HeroData();
        return hero ? &hero->Info.EventRecords : nullptr;
    }
    auto data = element ? element->ViewData() : nullptr;
    return data ? &data->Records : nullptr;
}

static Records::iterator FindRecord(Records& records, const std::string& key)
{
    return std::find_if(records.begin(), records.end(),
                        [&](const MapRecordValue& record) { return record.Key == key; });
}

MapRecordValue* RecordHelper::LoadRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    auto* records = RecordsOf(type, element);
    if (!records)
        return nullptr;
    auto found = FindRecord(*records, key);
    // Points into the vector, so it must not be kept across a later SaveRecord or DeleteRecord on
    // the same list.
    return found == records->end() ? nullptr : &*found;
}

MapRecordValue* RecordHelper::SaveRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    // An existing record is returned unchanged, which keeps a key from being added twice.
    if (auto* record = LoadRecord(key, type, element))
        return record;
    auto* records = RecordsOf(type, element);
    return records ? &records->emplace_back(MapRecordValue{key}) : nullptr;
}

void RecordHelper::DeleteRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element)
{
    auto* records = RecordsOf(type, element);
    if (!records)
        return;
    if (auto found = FindRecord(*records, key); found != records->end())
        records->erase(found);
}
