#pragma once

#include "core/sheets/StorySheets.h"
#include "story/Kinds.h"

class RoleData;

// A story as the hall knows it.
class StoryModuleData final : public Object
{
public:
    int32_t Id = 0;
    // The hall finds it out anew each time it looks.
    EModuleProgressState ModuleProgress = EModuleProgressState::Any;
    bool IsInit = false;

    // None once the story has left the tables.
    Ref<sheets::StoryModuleSheet> Config();
    // Who asks for help; none for nobody.
    Ref<RoleData> ContactRole();
    // Investigators who come with the story.
    std::vector<int32_t> Roles();
    std::string BGM();
    EModuleLimit ModuleLimit();
    EModuleDuration ModuleDuration();
    EModuleYear ModuleYear();
    // A story without a map is only announced: it can't be begun.
    bool HasMap();

    // Once in the life of a hall: its investigators join the library.
    void Install(int32_t sheetId);
    // Each as his row has him now.
    void CreateRole();

    void Describe(Fields& f) override;

private:
    // Its row, or an empty one.
    Ref<sheets::StoryModuleSheet> Row();

    Ref<sheets::StoryModuleSheet> _config;
};
