#include "model/saves/GameHallData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "model/records/AchievementRecords.h"
#include "model/saves/RoleLibraryData.h"
#include "story/StoryModuleData.h"

REGISTER_CLASS(GameHallData);

void GameHallData::Describe(Fields& f)
{
    f("StoryModules", StoryModules);
    f("LibraryRoles", LibraryRoles);
    f("AchievementData", AchievementData);
    // A damaged entry is none; nobody who walks these lists expects that.
    if (f.IsReading()) {
        std::erase(StoryModules, nullptr);
        std::erase(LibraryRoles, nullptr);
        std::erase(AchievementData, nullptr);
    }
}
