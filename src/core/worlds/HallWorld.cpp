/*
 * Keeps the list of stories in step with the story table and finds what is chosen in the hall.
 * Install loads HallData, then FreshModules adds the stories it lacks and works out the progress
 * of all. The lookups share FindFirst. FinshModule and ChallengeFailure note an ending with the
 * current investigator, so CurrentRoleKey and CurrentModuleId must be set before them.
 */
#include "core/worlds/HallWorld.h"

#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "model/records/AchievementRecords.h"
#include "model/saves/GameHallData.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "story/StoryModuleData.h"

// The first one for which it holds.
template <class T, class F>
static Ref<T> FindFirst(const Ref<GameHallData>& hall, std::vector<Ref<T>> GameHallData::* list, F fits)
{
    if (hall)
        for (auto& entry : (*hall).*list)
            if (fits(*entry))
                return entry;
    return nullptr;
}

void HallWorld::Initialize()
{
    Install();
    Config = HallConfig::Instance();
}

void HallWorld::Install()
{
    HallData = SaveManager::Instance()->LoadHallWorld();
    FreshModules();
}

// Somebody may be in the middle of what others have finished.
static EModuleProgressState ProgressOf(const GameHallData& hall, int32_t module)
{
    // A finish isn't returned at once, since a later role who is still in the story outweighs it.
    // If the first role has 3 in Experience and the second is in 3 with a save, story 3 is
    // InProgress.
    bool isFinished = false;
    for (auto& role : hall.LibraryRoles)
        if (std::ranges::find(role->Experience, module) != role->Experience.end())
            isFinished = true;
        else if (role->InModuleId == module && SaveManager::Instance()->CheckIsHaveSaveData(role->SaveKey))
            return EModuleProgressState::InProgress;
    return isFinished ? EModuleProgressState::Finish : EModuleProgressState::UnProgress;
}

void HallWorld::FreshModules()
{
    bool isChanged = false;
    // CreateRole and Install may add people to the library. The count shows it afterwards: 4
    // before and 5 after means the hall must be saved, even without a new story.
    const size_t people = HallData->LibraryRoles.size();
    if (auto tables = SheetManager::Instance()->MainSheet)
        for (auto& row : tables->StoryModuleSheet) {
            auto isKnown = [&](const StoryModuleData& module) { return module.Id == row->Id; };
            // New stories join the searched list at once, so a second row with the same Id finds
            // the first and adds no other entry.
            if (auto known = FindFirst(HallData, &GameHallData::StoryModules, isKnown)) {
                known->CreateRole(); // a story may bring more of them in its next edition
                continue;
            }
            auto module = Make<StoryModuleData>();
            module->Install(row->Id);
            HallData->StoryModules.push_back(module);
            isChanged = true;
        }
    if (isChanged || HallData->LibraryRoles.size() != people)
        SaveManager::Instance()->SaveHallWorld();
    for (auto& module : HallData->StoryModules)
        module->ModuleProgress = ProgressOf(*HallData, module->Id);
}

bool HallWorld::IsInHall() { return !GameWorld::HasInstance(); }

bool HallWorld::HasStory(int32_t moduleId)
{
    // Asks the table and not HallData, where FreshModules leaves stories whose row is gone.
    auto tables = SheetManager::Instance()->MainSheet;
    return tables && tables->StoryModuleSheet.Find(moduleId);
}

Ref<StoryModuleData> HallWorld::GetCurrentModule() const
{
    return FindFirst(HallData, &GameHallData::StoryModules, [&](auto& module) { return module.Id == CurrentModuleId; });
}

Ref<RoleLibraryData> HallWorld::GetCurrentRole() const
{
    return FindFirst(HallData, &GameHallData::LibraryRoles, [&](auto& role) { return role.SaveKey == CurrentRoleKey; });
}

Ref<RoleLibraryData> HallWorld::GetRole(int32_t id, int32_t belongKey) const
{
    // With role 7 of story 1 before role 7 of story 2, GetRole(7) gives the first and GetRole(7,
    // 2) the second.
    return FindFirst(HallData, &GameHallData::LibraryRoles,
                     [&](auto& role) { return role.Id == id && (belongKey == 0 || role.BelongKey == belongKey); });
}

static bool AddOnce(std::vector<int32_t>& list, int32_t id)
{
    if (std::ranges::find(list, id) != list.end())
        return false;
    list.push_back(id);
    return true;
}

void HallWorld::FinshModule()
{
    auto role = GetCurrentRole();
    if (!role) {
        Log::Error("角色经历变更失败");
        return;
    }
    // ModuleProgress isn't touched here; FreshModules works it out from Experience.
    AddOnce(role->Experience, CurrentModuleId);
    SaveManager::Instance()->SaveHallWorld();
}

void HallWorld::ChallengeFailure()
{
    auto role = GetCurrentRole();
    if (!role) {
        Log::Error("角色经历变更失败");
        return;
    }
    // A repeated failure in the same story changes nothing, so nothing is written.
    if (AddOnce(role->Fails, CurrentModuleId))
        SaveManager::Instance()->SaveHallWorld();
}

void HallWorld::ClearAchievementData(const std::string& roleKey)
{
    auto entry = FindFirst(HallData, &GameHallData::AchievementData, [&](auto& each) { return each.Key == roleKey; });
    if (entry && entry->Data)
        entry->Data = Make<RecordData>();
}
