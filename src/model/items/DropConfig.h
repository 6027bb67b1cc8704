#pragma once

#include "core/sheets/UnreadSheets.h"
#include "model/Kinds.h"

#include <optional>
#include <vector>

// A pool of things to draw from by weight. No table fills one yet.
class DropConfig final : public Object
{
public:
    struct DropWeight
    {
        int32_t Id = 0;
        int32_t Num = 0;
        int32_t Weight = 0; // with those of all entries before it
    };

    Ref<sheets::DropSheet> Cfg;
    int32_t Id = 0;
    EDropType DropType = EDropType::None;
    std::vector<DropWeight> DropPool;

    // An id of the list doesn't drop.
    std::optional<DropWeight> GetDropObject(const std::vector<int32_t>& excludes) const;
};
