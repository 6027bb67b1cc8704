#pragma once

#include "engine/base/Object.h"

#include <vector>

struct MapRecordConfig
{
    std::string RecordKey;

    void Describe(Fields& f);
};

struct MapNPCRecordConfig
{
    std::string Name;
    std::vector<std::string> EventRecords;

    void Describe(Fields& f);
};

// A clue of a chapter. Name and ClueDec are keys of texts.
struct TrackClueConfig
{
    std::string ClueKey;
    bool IsAchievement = false;
    std::string Name;
    std::string ClueDec;
    std::string TarStr{};
    std::string TarPointName{};

    void Describe(Fields& f);
};

// What the scripts of a stage remember, so that authors can choose from it.
struct RecordSignConfig
{
    std::vector<MapRecordConfig> ChaptRecordConfigs;
    std::vector<TrackClueConfig> ChaptClueConfigs;
    std::vector<MapNPCRecordConfig> NpcRecords;

    void Describe(Fields& f);
};
