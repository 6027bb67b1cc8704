#pragma once

#include "model/Kinds.h"
#include "model/records/UnitRecordData.h"

class MapUnitElement;

// What scripts remember: with the investigator for the whole story, or with one unit of the map.
namespace RecordHelper {

// None if there is no such record, or no unit to have it.
Ref<MapRecordValue> LoadRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);
// Makes it where it is missing. Asking for one of a unit that keeps none is an error.
Ref<MapRecordValue> SaveRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);
// Whether there was one.
bool DeleteRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);

} // namespace RecordHelper
