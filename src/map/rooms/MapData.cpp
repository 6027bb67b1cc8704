/*
 * Loads a chapter's map from its module folder, gathers the record signs of its stages into flat
 * lists, and finds map saves by key. The three gathering methods share one template and differ
 * only in the list they name. Lookups go through their list in order: the first match counts, and
 * no match gives null.
 */
#include "map/rooms/MapData.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"
#include "map/rooms/BattleMapViewConfig.h"

REGISTER_CLASS(LevelRoomData);
REGISTER_CLASS(StageNodeData);
REGISTER_CLASS(StageConfig);
REGISTER_CLASS(MapData);
REGISTER_CLASS(MapSaveData);
REGISTER_CLASS(ChaptMapSaveRecord);

namespace {

// The member pointer picks the list to read. Entries are copied, stage by stage and within a stage
// in their own order, without removing duplicates: lists of 2, 0 and 3 entries give 5. Each stage
// and its Data must be there, since neither is checked.
template <class T>
std::vector<T> OfAllStages(const MapData& map, std::vector<T> RecordSignConfig::* list)
{
    std::vector<T> result;
    for (auto& stage : map.Stages) {
        auto& part = stage->Data->RecordSign.*list;
        result.insert(result.end(), part.begin(), part.end());
    }
    return result;
}

} // namespace

RECORD_FIELDS_OF(LevelRoomData, Key, Type, MoveType, ArtPath, ActiveBranchId)

RECORD_FIELDS_OF(StageNodeData, Name, NameLocalization, Rooms, RecordSign, LevelModules)

RECORD_FIELDS_OF(StageConfig, Data)

Ref<MapData> MapData::GetData(int32_t chaptId) { return GetDataByPath("Chapter" + ToText(chaptId)); }

Ref<MapData> MapData::GetDataByPath(const std::string& folder)
{
    // Folder "Chapter3" leads to "GameModule/Chapter3/MapData".
    return Resources::Load<MapData>("GameModule/" + folder + "/MapData");
}

std::vector<MapRecordConfig> MapData::ChaptRecordConfigs() const
{
    return OfAllStages(*this, &RecordSignConfig::ChaptRecordConfigs);
}

std::vector<TrackClueConfig> MapData::ChaptClueConfigs() const
{
    return OfAllStages(*this, &RecordSignConfig::ChaptClueConfigs);
}

std::vector<MapNPCRecordConfig> MapData::NpcRecords() const { return OfAllStages(*this, &RecordSignConfig::NpcRecords); }

RECORD_FIELDS_OF(MapData, Stages, MapConfigList)

RECORD_FIELDS_OF(SubMapSaveData, MapKey, EnterNodeNames, LastNodeName)

SubMapSaveData* MapSaveData::GetSubMapData(const std::string& subMapKey)
{
    for (auto& data : SaveDatas)
        if (data.MapKey == subMapKey)
            return &data;
    return nullptr;
}

RECORD_FIELDS_OF(MapSaveData, BigMapKey, Records, SaveDatas)

Ref<MapSaveData> ChaptMapSaveRecord::GetMapSaveData(const std::string& mapKey) const
{
    // Hands out the save itself, not a copy, so changes made through it are changes to the record.
    for (auto& data : MapDatas)
        if (data->BigMapKey == mapKey)
            return data;
    return nullptr;
}

RECORD_FIELDS_OF(ChaptMapSaveRecord, MapDatas)
