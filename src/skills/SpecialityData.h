#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"
#include "skills/BaseKeyword.h"
#include "skills/Kinds.h"

class ChangeInfoData;
namespace sheets {
struct RoleSpecialitySheet;
}

// One of the effects that a speciality's row names, and when it happens.
class SpecialityConfig final : public Object
{
public:
    // The last number of "triggertype".
    enum ETriggerType
    {
        EveryTime,
        Once,
        OncePerRoom
    };

    Ref<sheets::RoleSpecialitySheet> Sheet;
    int32_t Id = 0;
    int32_t Index = 0;
    // Whoever has this speciality can't gain that one.
    int32_t MutualExclusive = 0;
    ESpecialityTrigger Trigger = ESpecialityTrigger::None;
    std::string TriggerParam;
    int32_t TriggerType = EveryTime;
    // None where the row leaves the effect empty.
    Ref<BaseKeyword> Keyword;
};

// What the table knows of specialities.
class SpecialityResFactory final : public Object
{
public:
    OrderedMap<int32_t, std::vector<Ref<SpecialityConfig>>> SpecialityTable;

    void Reload();
    // Empty for an unknown id.
    std::vector<Ref<SpecialityConfig>> Find(int32_t id) const;
    Ref<SpecialityConfig> Find(int32_t id, int32_t index) const;
};

// One effect of a speciality that a role has.
class SpecialityData : public Object
{
public:
    int32_t Id = 0;
    int32_t Index = 0;
    ESpecialityTrigger Trigger = ESpecialityTrigger::None;
    std::string TriggerParam;
    Ref<SpecialityConfig> Config;
    bool TriggerOnce = false;
    bool MultiRoomTrigger = false;
    bool Effected = false;
    bool Enabled = false;
    // What it was last asked about.
    SpecialityParam ActualParam;

    void Install(const Ref<SpecialityConfig>& config);
    // These find the configuration again; without one the entry does nothing any more.
    void Install();
    void Reload();
    void Reset();

    // Whether it happens on this occasion; it remembers what it was asked about.
    virtual bool Matches(ESpecialityTrigger type, const SpecialityParam& param);
    virtual bool CheckConditions() const { return true; }
    // What changes is told in the record, if there is one.
    virtual Task<> OnSpecialityDoEffect(Ref<ChangeInfoData> changeData, int32_t id);
    // Passive effects work from the moment in which the speciality is gained.
    Task<> TriggerNoneEffect(Ref<ChangeInfoData> changeData, int32_t id);
    virtual Task<> OnSpecialityRemoved();

    void Describe(Fields& f) override;
};
