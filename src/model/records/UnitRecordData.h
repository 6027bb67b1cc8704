#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "map/Kinds.h"

#include <vector>

// A counter under a key, by which scripts remember what happened.
class MapRecordValue final : public Object
{
public:
    explicit MapRecordValue(std::string key = "", float value = 0, int32_t count = 0)
        : Key(std::move(key)), Value(value), Count(count)
    {
    }

    std::string Key;
    float Value = 0;
    int32_t Count = 0;

    void Describe(Fields& f) override;
};

// A lasting effect, to be shown again after a load.
struct FXRecordData
{
    std::string Path;
    ERolePointType Type = ERolePointType::None;
    std::string Spot; // the place in the room where it is, if not at the unit

    void Describe(Fields& f);
};

// Whether a thing that lies in a room is still there.
struct SceneItemRecordData
{
    int32_t Index = 0;
    bool IsActive = false;
    bool IsCreate = false;

    void Describe(Fields& f);
};

// What a save knows of one unit of the map.
class UnitRecordData : public Object
{
public:
    std::string Key;
    std::vector<FXRecordData> FxRecords;
    float CacheActionTime = 0;
    float CacheCheckDisTime = 0;
    std::vector<std::string> IsTriggerEvents;
    std::vector<Ref<MapRecordValue>> Records;
    std::vector<SceneItemRecordData> SceneItemActive;
    OrderedMap<std::string, std::string> DynamicDataMap;

    void Describe(Fields& f) override;
};

// The same for those who walk about.
class RoleRecordData final : public UnitRecordData
{
public:
    std::string Res;
    std::string LastRoomKey;
    std::vector<std::string> RecordSigns;
    bool IsReachTarget = false;
    bool IsLoopMove = false;
    bool IsFindWay = false;
    bool IsPlotMove = false;
    std::vector<Vec3> FindWayPath;
    std::vector<Vec3> CacheFindWayPath;
    std::vector<std::string> CacheMoveRoom;

    void Describe(Fields& f) override;
};
