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

template <class T>
std::vector<T> OfAllStages(const MapData& map, std::vector<T> RecordSignConfig::*list)
{
    std::vector<T> result;
    for (auto& stage : map.Stages) {
        auto& part = stage->Data->RecordSign.*list;
        result.insert(result.end(), part.begin(), part.end());
    }
    return result;
}

} // namespace

void LevelRoomData::Describe(Fields& f)
{
    f("Key", Key);
    f("Type", Type);
    f("MoveType", MoveType);
    f("ArtPath", ArtPath);
    f("ActiveBranchId", ActiveBranchId);
}

void StageNodeData::Describe(Fields& f)
{
    f("Name", Name);
    f("NameLocalization", NameLocalization);
    f("Rooms", Rooms);
    f("RecordSign", RecordSign);
    f("LevelModules", LevelModules);
}

void StageConfig::Describe(Fields& f)
{
    f("Data", Data);
}

Ref<MapData> MapData::GetData(int32_t chaptId)
{
    return GetDataByPath("Chapter" + ToText(chaptId));
}

Ref<MapData> MapData::GetDataByPath(const std::string& folder)
{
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

std::vector<MapNPCRecordConfig> MapData::NpcRecords() const
{
    return OfAllStages(*this, &RecordSignConfig::NpcRecords);
}

void MapData::Describe(Fields& f)
{
    f("Stages", Stages);
    f("MapConfigList", MapConfigList);
}

void SubMapSaveData::Describe(Fields& f)
{
    f("MapKey", MapKey);
    f("EnterNodeNames", EnterNodeNames);
    f("LastNodeName", LastNodeName);
}

SubMapSaveData* MapSaveData::GetSubMapData(const std::string& subMapKey)
{
    for (auto& data : SaveDatas)
        if (data.MapKey == subMapKey)
            return &data;
    return nullptr;
}

void MapSaveData::Describe(Fields& f)
{
    f("BigMapKey", BigMapKey);
    f("Records", Records);
    f("SaveDatas", SaveDatas);
}

Ref<MapSaveData> ChaptMapSaveRecord::GetMapSaveData(const std::string& mapKey) const
{
    for (auto& data : MapDatas)
        if (data->BigMapKey == mapKey)
            return data;
    return nullptr;
}

void ChaptMapSaveRecord::Describe(Fields& f)
{
    f("MapDatas", MapDatas);
}
