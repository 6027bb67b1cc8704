#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"
#include "model/Kinds.h"

#include <vector>

// Something that an investigator has done, and when.
class BaseRecord : public Object
{
public:
    // Seconds since 1970 on the player's own clock.
    std::string Stamp;

    void Describe(Fields& f) override;
};

class ItemGetRecord final : public BaseRecord
{
public:
    explicit ItemGetRecord(int32_t id = 0, std::string nodeName = "") : Id(id), NodeName(std::move(nodeName)) {}

    int32_t Id = 0;
    std::string Tag; // nobody writes it
    std::string NodeName;

    void Describe(Fields& f) override;
};

class ItemUseRecord final : public BaseRecord
{
public:
    explicit ItemUseRecord(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
    // Nobody writes these two.
    bool IsNeedDice = false;
    EDiceResult DiceResult = EDiceResult::None;

    void Describe(Fields& f) override;
};

class ClueGetRecord final : public BaseRecord
{
public:
    explicit ClueGetRecord(std::string key = "", bool isAchievement = false, std::string desKey = "")
        : Key(std::move(key)), IsAchievement(isAchievement), DesKey(std::move(desKey))
    {
    }

    std::string Key;
    bool IsAchievement = false;
    std::string DesKey;

    void Describe(Fields& f) override;
};

class SkillDiceRecord final : public BaseRecord
{
public:
    int32_t Id = 0;        // of the skill or attribute
    int32_t SkillType = 0; // 0 for a skill, 1 for an attribute, 2 for what else a role has in numbers
    bool IsDarkDice = false;
    int32_t TriggerId = 0; // the role that rolled
    int32_t TargeId = 0;
    EDiceResult DiceResult = EDiceResult::None;
    std::string NodeName;

    void Describe(Fields& f) override;
};

class SpecialityGetRecord final : public BaseRecord
{
public:
    explicit SpecialityGetRecord(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
    int32_t NodeName = 0; // nobody writes it

    void Describe(Fields& f) override;
};

class TriggerSpecialityRecord final : public BaseRecord
{
public:
    explicit TriggerSpecialityRecord(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
    int32_t NodeName = 0; // nobody writes it

    void Describe(Fields& f) override;
};

class BattleRecord final : public BaseRecord
{
public:
    // Only those who are worth remembering.
    std::vector<int32_t> Enemies;
    std::vector<int32_t> Members;
    // These two come when the battle is left.
    EFightResult FightResult = EFightResult::None;
    ELifeState EndLifeState = ELifeState::None;
    ELifeState BeginLifeState = ELifeState::None;

    void Describe(Fields& f) override;
};

// Nothing keeps it yet.
class NpcFavorDegreeRecord final : public BaseRecord
{
};

// All that one investigator has done, in the order in which it happened.
class RecordData final : public Object
{
public:
    std::vector<Ref<ItemGetRecord>> ItemGetRecords;
    std::vector<Ref<ItemUseRecord>> ItemUseRecords;
    std::vector<Ref<ClueGetRecord>> ClueGetRecords;
    std::vector<Ref<SkillDiceRecord>> SkillDiceRecords;
    std::vector<Ref<SpecialityGetRecord>> SpecialityGetRecords;
    std::vector<Ref<TriggerSpecialityRecord>> TriggerSpecialityRecords;
    std::vector<Ref<BattleRecord>> BattleRecords;

    void Describe(Fields& f) override;
};

class RoleAchievementData final : public Object
{
public:
    // The investigator's save key.
    std::string Key;
    Ref<RecordData> Data = Make<RecordData>();

    void Describe(Fields& f) override;
};
