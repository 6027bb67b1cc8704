#pragma once

#include "core/objects/Singleton.h"
#include "model/records/AchievementRecords.h"

class MapUnitElement;
struct CheckDiceData;

// Remembers what the current investigator does, beyond the end of his story, and finds what is worth telling in it.
class GameAchievement final : public Singleton<GameAchievement>
{
public:
    static constexpr bool AutoCreate = true;

    // Only while a story runs. A clue is found once.
    static void AddRecord(const Ref<BaseRecord>& record);
    // A check that was rolled, perhaps on a unit of the map.
    static void AddRecord(const CheckDiceData& checkData, EDiceResult result, const Ref<MapUnitElement>& element);

    // Of the current investigator; empty ones are made when he has none yet.
    static Ref<RecordData> RoleAchievement();
    static void SetRoleAchievement(const Ref<RecordData>& records);

    // Each id or key comes once, in the order of the records.
    std::vector<int32_t> SiftMythologicalItems() const;
    std::vector<Ref<ClueGetRecord>> SiftAcievementClues() const;
    // Those whom he has beaten.
    std::vector<int32_t> SiftEnemy() const;

    // The skills in which the role had that outcome so many times running, whatever else was rolled meanwhile: one record
    // for each.
    std::vector<Ref<SkillDiceRecord>> SiftSkillDiceRecords(int32_t roleId, int32_t finishCount, EDiceResult result) const;
    // So many rolls running of the role, or with isHero false of all others, whatever they were for.
    bool CheckSkillConsecutiveRecord(bool isHero, int32_t roleId, int32_t finishCount, EDiceResult result) const;
    bool CheckSkillConsecutiveDarkRecord(int32_t finishCount) const;
    // So many times running in this one skill. An attribute of the same number counts as well.
    bool CheckSkillConsecutive(int32_t roleId, int32_t skillId, int32_t finishCount, EDiceResult result) const;
    bool CheckUseSkillToEnemy(int32_t roleId, int32_t skillId, EDiceResult result) const;
    bool SiftBattleRecords(int32_t enemyCount, ELifeState beginState, EFightResult result) const;
};
