#pragma once

#include "engine/data/Fields.h"
#include "engine/data/Template.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "model/records/RecordSignConfig.h"

class BattleMapViewConfig;

// What a stage does beyond its rooms.
class BaseLevelModules : public Object
{
public:
    enum class State { Init, Run, Over };
    BOOST_DESCRIBE_NESTED_ENUM(State, Init, Run, Over)

    State CurrentState = State::Init;

    virtual void Install() { CurrentState = State::Run; }
    virtual void Reload() {}
    virtual void UnInstall() {}
    virtual void Run() {}
    // The hero lies dead. A stage where that is not the end brings him back.
    virtual Task<bool> RevivesHero() { return {}; }

    FIELDS(Object, CurrentState)
};

// What it keeps in a save.
class BaseLevelData : public Object
{
};

class LevelRoomData final : public Object
{
public:
    std::string Key;
    ERoomType Type = ERoomType::None;
    ERoomMoveType MoveType = ERoomMoveType::Normal;
    std::string ArtPath;
    int32_t ActiveBranchId = 0;

    // None where there is no such template.
    Ref<Template> GetArtObj() const { return Template::Load(ArtPath); }
    void Describe(Fields& f) override;
};

class StageNodeData final : public Object
{
public:
    std::string Name;
    std::string NameLocalization;
    std::vector<Ref<LevelRoomData>> Rooms;
    RecordSignConfig RecordSign;
    Ref<BaseLevelModules> LevelModules;

    void Describe(Fields& f) override;
};

class StageConfig final : public DataAsset
{
public:
    Ref<StageNodeData> Data = Make<StageNodeData>();

    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;
};

// The map of a chapter, stage by stage.
class MapData final : public DataAsset
{
public:
    std::vector<Ref<StageConfig>> Stages;
    std::vector<Ref<BattleMapViewConfig>> MapConfigList;

    static Ref<MapData> GetData(int32_t chaptId);
    // By the module's folder.
    static Ref<MapData> GetDataByPath(const std::string& folder);

    // Of all stages, in their order.
    std::vector<MapRecordConfig> ChaptRecordConfigs() const;
    std::vector<TrackClueConfig> ChaptClueConfigs() const;
    std::vector<MapNPCRecordConfig> NpcRecords() const;

    void Describe(Fields& f) override;
};

// Where the investigator has been on the area maps.
struct SubMapSaveData
{
    std::string MapKey;
    std::vector<std::string> EnterNodeNames;
    std::string LastNodeName;

    void Describe(Fields& f);
};

class MapSaveData final : public Object
{
public:
    std::string BigMapKey;
    std::vector<std::string> Records;
    std::vector<SubMapSaveData> SaveDatas;

    // For a moment only: the list may grow.
    SubMapSaveData* GetSubMapData(const std::string& subMapKey);
    void Describe(Fields& f) override;
};

class ChaptMapSaveRecord final : public Object
{
public:
    std::vector<Ref<MapSaveData>> MapDatas;

    Ref<MapSaveData> GetMapSaveData(const std::string& mapKey) const;
    void Describe(Fields& f) override;
};
