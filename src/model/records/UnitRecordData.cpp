#include "model/records/UnitRecordData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(MapRecordValue);
REGISTER_CLASS(UnitRecordData);
REGISTER_CLASS(RoleRecordData);

void MapRecordValue::Describe(Fields& f)
{
    f("Key", Key);
    f("Value", Value);
    f("Count", Count);
}

void FXRecordData::Describe(Fields& f)
{
    f("Path", Path);
    f("Type", Type);
}

void SceneItemRecordData::Describe(Fields& f)
{
    f("Index", Index);
    f("IsActive", IsActive);
    f("IsCreate", IsCreate);
}

void UnitRecordData::Describe(Fields& f)
{
    f("Key", Key);
    f("FxRecords", FxRecords);
    f("CacheActionTime", CacheActionTime);
    f("CacheCheckDisTime", CacheCheckDisTime);
    f("IsTriggerEvents", IsTriggerEvents);
    f("Records", Records);
    f("SceneItemActive", SceneItemActive);
    f("DynamicDataMap", DynamicDataMap);
}

void RoleRecordData::Describe(Fields& f)
{
    UnitRecordData::Describe(f);
    f("Res", Res);
    f("LastRoomKey", LastRoomKey);
    f("RecordSigns", RecordSigns);
    f("IsReachTarget", IsReachTarget);
    f("IsLoopMove", IsLoopMove);
    f("IsFindWay", IsFindWay);
    f("IsPlotMove", IsPlotMove);
    f("FindWayPath", FindWayPath);
    f("CacheFindWayPath", CacheFindWayPath);
    f("CacheMoveRoom", CacheMoveRoom);
}
