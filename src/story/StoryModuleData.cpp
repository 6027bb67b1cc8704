/*
 * Answers questions about a story from its table row and brings its investigators into the hall's
 * library. The getters go through Row, which is never null, so a story without a row answers with
 * the defaults of an empty one. Install has to set Id before anything else, since both the row and
 * the library entries are looked up by it.
 */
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
    // A row that was found is kept for good, so changing Id later has no effect on it; a failed
    // search is repeated at the next call.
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
    // The flag is raised before the work and is among the recorded fields, so a second call
    // returns at once and leaves Id as it is.
    if (std::exchange(IsInit, true))
        return;
    Id = sheetId;
    CreateRole();
}

void StoryModuleData::CreateRole()
{
    auto hall = HallWorld::Instance();
    for (int32_t id : Roles()) {
        if (id == 0)
            continue;
        auto role = hall->GetRole(id, Id);
        // An entry is known by role id and story Id together, so a repeated call renews its data
        // instead of adding a second one.
        if (!role) {
            role = Make<RoleLibraryData>();
            role->Id = id;
            role->BelongKey = Id;
            hall->HallData->LibraryRoles.push_back(role);
        }
        // His row may have changed since, and what he lives through is written elsewhere.
        auto data = Make<HeroRoleData>();
        data->LoadConfigData(id);
        // If no sheet was found for the id, the entry keeps the data it had.
        if (data->Sheet)
            role->BaseData = data;
    }
}

RECORD_FIELDS_OF(StoryModuleData, Id, ModuleProgress, IsInit)
