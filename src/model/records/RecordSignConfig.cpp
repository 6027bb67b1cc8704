#include "model/records/RecordSignConfig.h"

#include "engine/data/Fields.h"

void MapRecordConfig::Describe(Fields& f)
{
    f("RecordKey", RecordKey);
}

void MapNPCRecordConfig::Describe(Fields& f)
{
    f("Name", Name);
    f("EventRecords", EventRecords);
}

void TrackClueConfig::Describe(Fields& f)
{
    f("ClueKey", ClueKey);
    f("IsAchievement", IsAchievement);
    f("Name", Name);
    f("ClueDec", ClueDec);
    f("TarStr", TarStr);
    f("TarPointName", TarPointName);
}

void RecordSignConfig::Describe(Fields& f)
{
    f("ChaptRecordConfigs", ChaptRecordConfigs);
    f("ChaptClueConfigs", ChaptClueConfigs);
    f("NpcRecords", NpcRecords);
}
