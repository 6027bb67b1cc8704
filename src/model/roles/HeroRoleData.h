#pragma once

#include "model/records/UnitRecordData.h"
#include "model/roles/RoleData.h"

// A clue that the investigator has found.
struct ClueRecord
{
    std::string ClueKey;
    std::string StageName;

    void Describe(Fields& f);
};

// How often the investigator has used items of one kind, and which one was the last.
struct ItemUsageRecord
{
    int32_t Count = 0;
    Ref<ItemData> Data;

    void Describe(Fields& f);
};

// What the investigator has done and found in this story.
struct HeroInfoData
{
    std::vector<Ref<MapRecordValue>> EventRecords;
    std::vector<ClueRecord> ClueRecords;
    OrderedMap<int32_t, ItemUsageRecord> ItemUsageRecords;

    void Describe(Fields& f);
};

class HeroRoleData final : public RoleData
{
public:
    HeroInfoData Info;

    // With empty records: a story begins.
    void Install(const Ref<BattleRole>& role) override;
    // After a great success.
    void SkillGrow(EExploreSkill type);
    float MaxEnergy() const;
    void AddItemUsageRecord(int32_t id, const Ref<ItemData>& data);
    void ResetItemUsageRecord() { Info.ItemUsageRecords.Clear(); }
    // Whether he has used something of that kind.
    bool CheckContainsItemTag(const std::string& tag) const;

    void Describe(Fields& f) override;
};
