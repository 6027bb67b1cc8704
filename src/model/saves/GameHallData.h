#pragma once

#include "engine/base/Object.h"

#include <vector>

class RoleAchievementData;
class RoleLibraryData;
class StoryModuleData;

// What the player has beyond single stories. One file keeps it.
class GameHallData final : public Object
{
public:
    std::vector<Ref<StoryModuleData>> StoryModules;
    // Investigators: those whom the player made, and those whom stories bring with them.
    std::vector<Ref<RoleLibraryData>> LibraryRoles;
    std::vector<Ref<RoleAchievementData>> AchievementData;

    void Describe(Fields& f) override;
};
