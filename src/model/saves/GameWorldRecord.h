#pragma once

#include "core/Kinds.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"

#include <string>
#include <vector>

class BaseLevelData;
class BaseLevelModules;
class BattlePlayerRole;
class BattleRoom;
class ChaptMapSaveRecord;
class HeroRoleModel;
class MapData;
class MapUnitElement;
class ShopViewRecord;
class StageConfig;

// The running story as a save keeps it: the map stands below it.
class GameWorldRecord final : public Component
{
public:
    static constexpr const char* ResKey = "GameModule/Common/Prefabs/WorldRoot";

    GameWorldRecord();

    Weak<Transform> MapRoot;
    Ref<MapData> Data;
    EGameTimeState GameTimeState = EGameTimeState::Normal;
    EVolumeEffectType VolumeEffectType = EVolumeEffectType::None;
    // In hours; its whole part modulo 24 is the hour of the day.
    float GameTime = 0;
    int32_t RandomSeed = 0;
    ::Random Random;
    std::string CurrentMissionId;
    Ref<BattlePlayerRole> HeroRole;
    Weak<HeroRoleModel> HeroModel;
    Weak<MapUnitElement> CurrentTriggerNode;
    std::string CurrentActiveRoomKey;
    Ref<StageConfig> CurrentStage;
    Ref<BaseLevelData> LevelData;
    std::vector<Ref<BattleRoom>> Rooms;
    std::vector<std::string> LookTimelineRecords;
    Ref<ChaptMapSaveRecord> MapRecord;
    std::vector<Ref<ShopViewRecord>> ShopViewRecords;

    Ref<BattleRoom> CurrentActiveRoom() const;
    void SetCurrentActiveRoom(const Ref<BattleRoom>& room);
    Ref<BaseLevelModules> LevelModule() const;
    // Of the clock: no two stories, and no two loads of one, roll the same.
    void NewRandom();
    // Puts a loaded world together again.
    Task<> Reload();

    void Describe(Fields& f) override;

private:
    void TakeStage();
};
