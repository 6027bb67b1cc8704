/*
 * Describes the places where a story is saved. The automatic one is made with the record, so it
 * exists before anything is read.
 */
#include "model/PlayerSaveRecord.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(SaveData);
REGISTER_CLASS(PlayerSaveRecord);

void SaveData::Describe(Fields& f)
{
    f("Key", Key);
    f("IsEmpty", IsEmpty);
    f("IsAuto", IsAuto);
    f("LocationName", LocationName);
    f("SaveTime", SaveTime);
    f("FolderPath", FolderPath);
}

PlayerSaveRecord::PlayerSaveRecord() : AutoSave(Make<SaveData>())
{
    // The fixed key sets it apart from the numbered places.
    AutoSave->Key = SaveData::AutoKey;
    AutoSave->IsAuto = true;
}

void PlayerSaveRecord::Describe(Fields& f)
{
    f("AutoSave", AutoSave);
    f("Saves", Saves);
}
