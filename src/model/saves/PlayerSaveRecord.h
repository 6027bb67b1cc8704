#pragma once

#include "model/saves/SaveData.h"

#include <vector>

// Where an investigator's story is saved.
class PlayerSaveRecord final : public Object
{
public:
    PlayerSaveRecord();

    Ref<SaveData> AutoSave;
    // In the order in which they were made.
    std::vector<Ref<SaveData>> Saves;

    // Saves the running story in a new place. False if it wasn't written: then the place is gone again.
    Task<bool> AddSave();
    // Back to a place where nothing was saved.
    void ResetAutoSave();

    void Describe(Fields& f) override;
};
