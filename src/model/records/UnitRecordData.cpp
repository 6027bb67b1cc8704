/*
 * Registers the three record classes that derive from Object and names the fields that each type
 * here describes to Fields. RoleRecordData names UnitRecordData as its base and lists only its own
 * fields.
 */
#include "model/records/UnitRecordData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(MapRecordValue);
REGISTER_CLASS(UnitRecordData);
REGISTER_CLASS(RoleRecordData);

RECORD_FIELDS_OF(MapRecordValue, Key, Value, Count)

RECORD_FIELDS_OF(FXRecordData, Path, Type, Spot)

RECORD_FIELDS_OF(SceneItemRecordData, Index, IsActive, IsCreate)

RECORD_FIELDS_OF(UnitRecordData, Key, FxRecords, CacheActionTime, CacheCheckDisTime, IsTriggerEvents, Records,
                 SceneItemActive, DynamicDataMap)

FIELDS_OF(RoleRecordData, UnitRecordData, Res, LastRoomKey, RecordSigns, IsReachTarget, IsLoopMove, IsFindWay, IsPlotMove,
          FindWayPath, CacheFindWayPath, CacheMoveRoom)
