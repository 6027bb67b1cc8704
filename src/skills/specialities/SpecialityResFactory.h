#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "skills/Kinds.h"

#include <string>
#include <vector>

class FixedSpecialityKeyword;
namespace sheets {
struct RoleSpecialitySheet;
}

// One of the effects that a speciality's row names, and when it happens.
class SpecialityConfig final : public Object
{
public:
    // The last number of "triggertype".
    enum ETriggerType { EveryTime, Once, OncePerRoom };

    Ref<sheets::RoleSpecialitySheet> Sheet;
    int32_t Id = 0;
    int32_t Index = 0;
    // Whoever has this speciality can't gain that one.
    int32_t MutualExclusive = 0;
    ESpecialityTrigger Trigger = ESpecialityTrigger::None;
    std::string TriggerParam;
    int32_t TriggerType = EveryTime;
    // None where the row leaves the effect empty.
    Ref<FixedSpecialityKeyword> Keyword;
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
