#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "skills/Kinds.h"

#include <vector>

class FixedBuffKeyword;
namespace sheets {
struct BuffStateSheet;
}

// A row of buffs, read once for all who will have it. By group, then by place: what it does, and when.
class BuffConfig final : public Object
{
public:
    Ref<sheets::BuffStateSheet> Sheet;
    int32_t Id = 0;
    OrderedMap<int32_t, OrderedMap<ESkillModuleType, std::vector<Ref<FixedBuffKeyword>>>> BuffEffects;
    OrderedMap<int32_t, OrderedMap<ESkillModuleType, Ref<FixedBuffKeyword>>> BuffTriggers;
    OrderedMap<ESkillModuleType, Ref<FixedBuffKeyword>> BuffDismissTriggers;
};

// What the table knows of buffs.
class BuffResFactory final : public Object
{
public:
    OrderedMap<int32_t, Ref<BuffConfig>> BuffTable;

    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
    // None for an unknown id.
    Ref<BuffConfig> GetConfig(int32_t id) const { return BuffTable.ValueOr(id, nullptr); }
};
