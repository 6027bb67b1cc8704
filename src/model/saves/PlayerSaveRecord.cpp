/*
 * Keeps an investigator's automatic save and his numbered ones, and sees to it that the automatic
 * one exists after construction and after reading.
 */
#include "model/saves/PlayerSaveRecord.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(PlayerSaveRecord);

PlayerSaveRecord::PlayerSaveRecord() { ResetAutoSave(); }

void PlayerSaveRecord::ResetAutoSave()
{
    AutoSave = Make<SaveData>();
    AutoSave->Key = SaveData::AutoKey;
    AutoSave->IsAuto = true;
}

Task<bool> PlayerSaveRecord::AddSave()
{
    // Above all others: the number of places may be the key of one, once another was deleted.
    int32_t number = 0;
    // Keys 0 and 2 give 3; one that doesn't parse is passed over.
    for (auto& save : Saves)
        if (int32_t used; TryParse(save->Key, used))
            number = std::max(number, used + 1);
    auto save = Make<SaveData>();
    save->Key = ToText(number);
    Saves.push_back(save);
    co_await save->Save();
    // Save() returns no result; IsEmpty turning false is the sign of success.
    if (save->IsEmpty)
        std::erase(Saves, save);
    co_return !save->IsEmpty;
}

void PlayerSaveRecord::Describe(Fields& f)
{
    f("AutoSave", AutoSave);
    f("Saves", Saves);
    if (!f.IsReading())
        return;
    std::erase(Saves, nullptr);
    if (!AutoSave)
        ResetAutoSave();
}
