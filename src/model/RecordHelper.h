#pragma once

#include "model/Kinds.h"
#include "model/UnitRecordData.h"

class MapUnitElement;

// What scripts remember: with the investigator for the whole story, or with one unit of the map. Use a record at once:
// the next one that is made may move it.
namespace RecordHelper {

// None if there is no such record, or no unit to have it.
MapRecordValue* LoadRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);
// Makes it where it is missing.
MapRecordValue* SaveRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);
void DeleteRecord(const std::string& key, ERecordType type, const Ref<MapUnitElement>& element);

} // namespace RecordHelper
