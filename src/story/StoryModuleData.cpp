#include "story/StoryModuleData.h"

#include "core/config/SheetManager.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "model/saves/GameHallData.h"
#include "model/saves/RoleLibraryData.h"

REGISTER_CLASS(StoryModuleData);

Ref<sheets::StoryModuleSheet> StoryModuleData::Config()
{
    if (auto tables = SheetManager::Instance()->MainSheet; tables && !_config)
        _config = tables->StoryModuleSheet.Find(Id);
    return _config;
}

Ref<sheets::StoryModuleSheet> StoryModuleData::Row()
{
    auto row = Config();
    return row ? row : Make<sheets::StoryModuleSheet>();
}

Ref<RoleData> StoryModuleData::ContactRole()
{
    auto row = Row();
    return row->ContactsPath.empty() ? nullptr : GameHelper::GetRoleData(ParseInt(row->ContactsPath));
}

std::vector<int32_t> StoryModuleData::Roles() { return Row()->PrefabRolePath; }
std::string StoryModuleData::BGM() { return "Sound/Audio/BGM/" + Row()->ModuleBGM; }
EModuleLimit StoryModuleData::ModuleLimit() { return static_cast<EModuleLimit>(Row()->ModuleType); }
EModuleDuration StoryModuleData::ModuleDuration() { return static_cast<EModuleDuration>(Row()->ModuleDuration); }
EModuleYear StoryModuleData::ModuleYear() { return static_cast<EModuleYear>(Row()->ModuleYear); }

bool StoryModuleData::HasMap()
{
    auto folder = Row()->MapResPath;
    return !folder.empty() && Resources::Exists("GameModule/" + folder + "/MapData.json");
}

void StoryModuleData::Install(int32_t sheetId)
{
    if (std::exchange(IsInit, true))
        return;
    Id = sheetId;
    CreateRole();
}

void StoryModuleData::CreateRole()
{
    auto hall = HallWorld::Instance();
    for (int32_t id : Roles()) {
        if (id == 0 || hall->GetRole(id, Id))
            continue;
        auto role = Make<RoleLibraryData>();
        role->Id = id;
        role->BelongKey = Id;
        role->BaseData->LoadConfigData(id);
        hall->HallData->LibraryRoles.push_back(role);
    }
}

RECORD_FIELDS_OF(StoryModuleData, Id, ModuleProgress, IsInit)
