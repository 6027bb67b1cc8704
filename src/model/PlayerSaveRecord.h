#pragma once

#include "engine/base/Object.h"

#include <vector>

// One place to save a story in.
class SaveData final : public Object
{
public:
    static constexpr const char* AutoKey = "Auto";

    // "Auto", or the number of the place.
    std::string Key;
    bool IsEmpty = true;
    bool IsAuto = false;
    // Text key of the room where the hero was.
    std::string LocationName;
    // In seconds since 1970; 0 for never.
    int64_t SaveTime = 0;
    std::string FolderPath;

    void Describe(Fields& f) override;
};

// Where an investigator's story is saved.
class PlayerSaveRecord final : public Object
{
public:
    PlayerSaveRecord();

    Ref<SaveData> AutoSave;
    std::vector<Ref<SaveData>> Saves;

    void Describe(Fields& f) override;
};
