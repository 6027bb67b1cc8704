#pragma once

#include "engine/task/Task.h"
#include "map/rooms/MapData.h"

class BaseOption;

class LevelData_TownSend final : public BaseLevelData
{
public:
    static constexpr const char* ROLE_CHANGE_MONSTER = "role_change_monster";

    std::vector<std::string> CanMoveRooms;
    int32_t TimeMaxCount = 4;
    FIELDS(BaseLevelData, CanMoveRooms, TimeMaxCount)
};

// A stage whose day begins again whenever the investigator sleeps or dies there. Everything is as it was when he came,
// but he remembers, and so do those who have a mind of their own.
class LevelModules_Townsend final : public BaseLevelModules
{
public:
    struct LevelClean
    {
        std::vector<Ref<BaseOption>> Options;

        void Describe(Fields& f);
    };

    // He sleeps without much ado.
    bool IsNoAnim = false;
    Ref<LevelData_TownSend> OrginData = Make<LevelData_TownSend>();
    std::vector<LevelClean> ClearanceResults;
    // Before the day ends, the same without much ado, and when the new one has begun.
    std::vector<Ref<BaseOption>> RestList;
    std::vector<Ref<BaseOption>> NoAnimRestList;
    std::vector<Ref<BaseOption>> NewList;
    std::vector<std::string> Roles;

    void Install() override;
    Task<bool> RevivesHero() override;
    // Writes down how everything is, for the days to come.
    void EnterTownSendRecord();
    // If that can't be read, the day goes on.
    Task<bool> RestTownSendRecord();
    std::string GetSaveFileName() const;

    void Describe(Fields& f) override;
};
