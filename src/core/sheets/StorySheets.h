#pragma once

#include "core/sheets/Row.h"

// Stories and everything that is read.

namespace sheets {

// One story to choose in the hall.
struct StoryModuleSheet : Row
{
    int32_t Id = 0;
    std::string Name; // text key
    std::string BgSprite;
    std::string Introduce; // text key
    int32_t ModuleYear = 0, ModuleType = 0, ModuleDuration = 0;
    std::string ModuleStoryBgDes;        // text key
    std::string MapResPath;              // its folder below "GameModule/"
    std::vector<int32_t> PrefabRolePath; // investigators that come with it
    std::string ModuleTaskSimple, ModuleTaskDes;
    std::string ContactsPath; // the role that asks for help; empty for nobody
    std::string ContactsDes;  // text key
    std::string ModuleKnown, ModuleBGM;
    std::string ModuleRecommend; // text key
    std::vector<int32_t> CanUseCareers;

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// Where a battle takes place.
struct MissionSheet : Row
{
    int32_t ID = 0;
    std::string Name; // text key
    std::string BGM;
    std::string Res; // template below "Scene/BattleScene/Prefabs/"

    int32_t RowKey() const { return ID; }
    void ListColumns(Columns& c) override;
};

// One entry of the help.
struct HelpSystemSheet : Row
{
    int32_t Id = 0;
    std::string CatalogueId;                 // text key
    std::vector<std::string> SubCatalogueId; // pages: "picture|text key"

    int32_t RowKey() const { return Id; }
    void ListColumns(Columns& c) override;
};

// One text in all languages.
struct LocalizationSheet : Row
{
    std::string Key, Chinese, English;

    std::string_view RowKey() const { return Key; }
    void ListColumns(Columns& c) override;
};

} // namespace sheets
