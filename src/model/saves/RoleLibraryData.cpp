/*
 * Makes a blank card with a random key and its own empty records, and names the fields to store.
 */
#include "model/saves/RoleLibraryData.h"

#include "engine/data/Classes.h"

#include <random>

REGISTER_CLASS(RoleLibraryData);

static std::string NewSaveKey()
{
    std::random_device source;
    std::string key;
    // SaveManager's CheckRoleKey accepts exactly this form: 32 upper-case hex digits.
    for (int i = 0; i < 32; ++i)
        key += "0123456789ABCDEF"[source() % 16];
    return key;
}

RoleLibraryData::RoleLibraryData()
    : SaveKey(NewSaveKey()), SaveRecord(Make<PlayerSaveRecord>()), BaseData(Make<HeroRoleData>())
{
}

RECORD_FIELDS_OF(RoleLibraryData, BelongKey, Id, SaveKey, InModuleId, SaveRecord, Fails, Experience, BaseData)
