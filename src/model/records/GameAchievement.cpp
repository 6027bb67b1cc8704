/*
 * Appends what the current role does to typed lists in the hall's save data and answers questions
 * about those lists. Both AddRecord overloads stamp a record and push it into the RecordData that
 * RoleAchievement finds, or makes, under the current role key. The queries read the same data
 * through Records(). New records go to the end, and the queries about runs depend on that order.
 */
#include "model/records/GameAchievement.h"

#include "battle/dice/CheckDiceData.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/saves/GameHallData.h"

#include <cmath>

namespace {

std::string GetTimeStamp() { return ToText(static_cast<int64_t>(std::llround(Clock::LocalUnixSeconds()))); }

// Adds the record if it is of the list's type. The result tells AddRecord whether to stop: its
// chain of || goes on to the next list only after a false.
template <class T>
bool Keep(const Ref<BaseRecord>& record, std::vector<Ref<T>>& list)
{
    auto fitting = Cast<T>(record);
    if (fitting)
        list.push_back(fitting);
    return bool(fitting);
}

// Searches the whole list before adding, so the first occurrence keeps its place.
template <class T, class V>
void AddOnce(std::vector<T>& list, const V& value)
{
    if (std::ranges::find(list, value) == list.end())
        list.push_back(value);
}

// Whether the list has so many neighbours that all match.
template <class F>
bool HasRun(const std::vector<Ref<SkillDiceRecord>>& records, int32_t length, F matches)
{
    // A record that does not match sets the count back to 0. With length 2, the sequence match,
    // miss, match, match counts 1, 0, 1, 2 and succeeds at the fourth record.
    int32_t count = 0;
    for (auto& record : records) {
        count = matches(*record) ? count + 1 : 0;
        // A length of zero or less is never reached, since a miss leaves the count at 0 and that
        // is ruled out here.
        if (count > 0 && count == length)
            return true;
    }
    return false;
}

} // namespace

void GameAchievement::AddRecord(const Ref<BaseRecord>& record)
{
    // Comes before the null check, so without an investigator even an empty record passes without
    // an error in the log.
    if (!BattleHelper::HeroInfo())
        return;
    if (!record) {
        Log::Error("参数为空");
        return;
    }
    auto records = RoleAchievement();
    if (!records)
        return;
    record->Stamp = GetTimeStamp();
    // The first record of a key stays with its stamp; a later one with the same key is dropped.
    if (auto clue = Cast<ClueGetRecord>(record)) {
        auto isSame = [&](auto& known) { return known->Key == clue->Key; };
        if (std::ranges::none_of(records->ClueGetRecords, isSame))
            records->ClueGetRecords.push_back(clue);
        return;
    }
    // Checks come by their own way, and the rest is not kept.
    Keep(record, records->BattleRecords) || Keep(record, records->TriggerSpecialityRecords) ||
        Keep(record, records->SpecialityGetRecords) || Keep(record, records->ItemUseRecords) ||
        Keep(record, records->ItemGetRecords);
}

void GameAchievement::AddRecord(const CheckDiceData& checkData, EDiceResult result, const Ref<MapUnitElement>& element)
{
    auto records = RoleAchievement();
    if (!records)
        return;
    auto record = Make<SkillDiceRecord>();
    record->Stamp = GetTimeStamp();
    record->Id = checkData.RollId;
    // Shifts the roll type down by one and stops at zero: 3 becomes 2, while 1 and 0 both become
    // 0.
    record->SkillType = std::max(static_cast<int32_t>(checkData.RollType) - 1, 0);
    record->IsDarkDice = checkData.IsDarkDice;
    record->TriggerId = checkData.UserId;
    record->TargeId = checkData.TargeId;
    record->DiceResult = result;
    auto node = element ? element->Node() : nullptr;
    // The name is kept only for an element that has an Npc or whose node has NodeData; for others
    // NodeName stays as it was made.
    if ((node && node->NodeData) || (element && element->Npc()))
        record->NodeName = element->Name();
    records->SkillDiceRecords.push_back(record);
}

Ref<RecordData> GameAchievement::RoleAchievement()
{
    auto hall = HallWorld::Instance();
    // Without hall data there is nowhere to keep records, so callers must be ready for null.
    if (!hall->HallData)
        return nullptr;
    auto& all = hall->HallData->AchievementData;
    auto entry = std::ranges::find(all, hall->CurrentRoleKey, [](auto& each) { return each->Key; });
    // Asking is enough to create the entry. insert returns the place of the new element, so
    // `entry` is valid again although the list may have moved.
    if (entry == all.end()) {
        entry = all.insert(all.end(), Make<RoleAchievementData>());
        (*entry)->Key = hall->CurrentRoleKey;
    }
    if (!(*entry)->Data)
        (*entry)->Data = Make<RecordData>();
    return (*entry)->Data;
}

// Replaces the data of an entry that has some already; unlike RoleAchievement it makes no entry.
void GameAchievement::SetRoleAchievement(const Ref<RecordData>& records)
{
    auto hall = HallWorld::Instance();
    if (hall->HallData)
        for (auto& entry : hall->HallData->AchievementData)
            if (entry->Key == hall->CurrentRoleKey && entry->Data)
                entry->Data = records;
}

// --- What the end of a story tells ---

static Ref<RecordData> Records()
{
    // Never null: without hall data it hands out a new, empty RecordData that belongs to no save.
    auto records = GameAchievement::RoleAchievement();
    return records ? records : Make<RecordData>();
}

std::vector<int32_t> GameAchievement::SiftMythologicalItems() const
{
    std::vector<int32_t> ids;
    // An id for which the factory has no item is passed over.
    for (auto& record : Records()->ItemGetRecords)
        if (auto item = ResManager::Instance()->BattleItemFactory->GetData(record->Id); item && item->IsMythological)
            AddOnce(ids, record->Id);
    return ids;
}

std::vector<Ref<ClueGetRecord>> GameAchievement::SiftAcievementClues() const
{
    // No two records have one key.
    auto clues = Records()->ClueGetRecords;
    // Erases from a copy of the list, so the saved clues stay.
    std::erase_if(clues, [](auto& clue) { return !clue->IsAchievement; });
    return clues;
}

std::vector<int32_t> GameAchievement::SiftEnemy() const
{
    std::vector<int32_t> ids;
    for (auto& battle : Records()->BattleRecords)
        if (battle->FightResult == EFightResult::HeroWin)
            for (int32_t id : battle->Enemies)
                AddOnce(ids, id);
    return ids;
}

std::vector<Ref<SkillDiceRecord>> GameAchievement::SiftSkillDiceRecords(int32_t roleId, int32_t finishCount,
                                                                        EDiceResult result) const
{
    std::vector<Ref<SkillDiceRecord>> found;
    const auto records = Records()->SkillDiceRecords;
    // Each record of the role is tried as the start of a run. Looking for 2 successes in skill 5
    // success, skill 7 failure, skill 5 success: the start counts 1, passes over skill 7, counts 2
    // and keeps the third record.
    for (auto start = records.begin(); start != records.end(); ++start) {
        if ((*start)->TriggerId != roleId)
            continue;
        int32_t count = 0;
        for (auto next = start; next != records.end(); ++next) {
            auto& record = *next;
            if (record->TriggerId != roleId || record->Id != (*start)->Id || record->SkillType != (*start)->SkillType)
                continue;
            // Another outcome in the same skill ends this start; a later start may still succeed.
            if (record->DiceResult != result)
                break;
            if (++count != finishCount)
                continue;
            // A longer run is reached from several starts. Three successes with a finishCount of 2
            // fit from the first and from the second, and the second find is dropped here.
            auto isSame = [&](auto& known) { return known->Id == record->Id; };
            if (std::ranges::none_of(found, isSame))
                found.push_back(record);
            break;
        }
    }
    return found;
}

bool GameAchievement::CheckSkillConsecutiveRecord(bool isHero, int32_t roleId, int32_t finishCount,
                                                  EDiceResult result) const
{
    return HasRun(Records()->SkillDiceRecords, finishCount, [&](const SkillDiceRecord& record) {
        // A roll by the other side also breaks the run, as nothing is filtered out first. For the
        // role with a finishCount of 3, the rolls role, other, role, role count 1, 0, 1, 2 and
        // fail.
        return record.DiceResult == result && (record.TriggerId == roleId) == isHero;
    });
}

bool GameAchievement::CheckSkillConsecutiveDarkRecord(int32_t finishCount) const
{
    // Neither the roller nor the outcome matters; one open roll between breaks the run.
    return HasRun(Records()->SkillDiceRecords, finishCount,
                  [](const SkillDiceRecord& record) { return record.IsDarkDice; });
}

bool GameAchievement::CheckSkillConsecutive(int32_t roleId, int32_t skillId, int32_t finishCount, EDiceResult result) const
{
    auto records = Records()->SkillDiceRecords;
    // Taking other rolls out of this copy first makes the remaining ones neighbours, so they
    // cannot interrupt the run.
    std::erase_if(records, [&](auto& record) { return record->TriggerId != roleId || record->Id != skillId; });
    return HasRun(records, finishCount, [&](const SkillDiceRecord& record) { return record.DiceResult == result; });
}

bool GameAchievement::CheckUseSkillToEnemy(int32_t roleId, int32_t skillId, EDiceResult result) const
{
    // The target only has to differ from the role; what it is does not matter here.
    return std::ranges::any_of(Records()->SkillDiceRecords, [&](auto& record) {
        return record->TriggerId == roleId && record->Id == skillId && record->DiceResult == result &&
               record->TargeId != roleId;
    });
}

bool GameAchievement::SiftBattleRecords(int32_t enemyCount, ELifeState beginState, EFightResult result) const
{
    // One battle must meet all three conditions. enemyCount is a minimum, while the life state at
    // the beginning and the result must be equal.
    return std::ranges::any_of(Records()->BattleRecords, [&](auto& battle) {
        return std::ssize(battle->Enemies) >= enemyCount && battle->BeginLifeState == beginState &&
               battle->FightResult == result;
    });
}
