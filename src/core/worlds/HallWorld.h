#pragma once

#include "core/objects/Singleton.h"
#include "model/Kinds.h"

#include <string>

class GameHallData;
class HallConfig;
class RoleLibraryData;
class StoryModuleData;

// What is there between stories: the list of them, the library of investigators, and which of both the player has chosen.
class HallWorld final : public Singleton<HallWorld>
{
public:
    static constexpr bool AutoCreate = true;

    Ref<GameHallData> HallData;
    int32_t CurrentModuleId = 0;
    // The save key of the investigator.
    std::string CurrentRoleKey;
    // What the guide speaks about.
    EHallNpcState HallEnviorment = EHallNpcState::EnterModulesPanel;
    Ref<HallConfig> Config;

    void Initialize() override;
    // Reads the hall again.
    void Install();
    // After a change of the tables or of the saves.
    void FreshModules();

    // No story is running.
    static bool IsInHall();
    // It may have left the game with the last edition. Then nobody is on the way in it any more, nor can go on with it.
    static bool HasStory(int32_t moduleId);
    // These give none where nothing fits.
    Ref<StoryModuleData> GetCurrentModule() const;
    Ref<RoleLibraryData> GetCurrentRole() const;
    // Several stories may bring the same person, each her own; 0 for whoever is found first.
    Ref<RoleLibraryData> GetRole(int32_t id, int32_t belongKey = 0) const;

    // How the current story ended for the current investigator.
    void FinshModule();
    void ChallengeFailure();
    void ClearAchievementData(const std::string& roleKey);
};
