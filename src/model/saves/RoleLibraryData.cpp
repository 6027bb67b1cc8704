#include "model/saves/RoleLibraryData.h"

#include "engine/data/Classes.h"

#include <random>

REGISTER_CLASS(RoleLibraryData);

static std::string NewSaveKey()
{
    std::random_device source;
    std::string key;
    for (int i = 0; i < 32; ++i)
        key += "0123456789ABCDEF"[source() % 16];
    return key;
}

RoleLibraryData::RoleLibraryData()
    : SaveKey(NewSaveKey()), SaveRecord(Make<PlayerSaveRecord>()), BaseData(Make<HeroRoleData>())
{}

void RoleLibraryData::Describe(Fields& f)
{
    f("BelongKey", BelongKey);
    f("Id", Id);
    f("SaveKey", SaveKey);
    f("InModuleId", InModuleId);
    f("SaveRecord", SaveRecord);
    f("Fails", Fails);
    f("Experience", Experience);
    f("BaseData", BaseData);
}
