/*
 * Names the fields by which each of these config structs describes itself to Fields.
 */
#include "model/records/RecordSignConfig.h"

#include "engine/data/Fields.h"

RECORD_FIELDS_OF(MapRecordConfig, RecordKey)

RECORD_FIELDS_OF(MapNPCRecordConfig, Name, EventRecords)

RECORD_FIELDS_OF(TrackClueConfig, ClueKey, IsAchievement, Name, ClueDec, TarStr, TarPointName)

RECORD_FIELDS_OF(RecordSignConfig, ChaptRecordConfigs, ChaptClueConfigs, NpcRecords)
