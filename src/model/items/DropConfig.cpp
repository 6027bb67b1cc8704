/*
 * Draws one entry of a pool by running weights, leaving out excluded ids.
 */
#include "model/items/DropConfig.h"

#include "core/helpers/BattleHelper.h"

std::optional<DropConfig::DropWeight> DropConfig::GetDropObject(const std::vector<int32_t>& excludes) const
{
    auto pool = DropPool;
    std::erase_if(pool, [&](const DropWeight& drop) {
        return std::find(excludes.begin(), excludes.end(), drop.Id) != excludes.end();
    });
    if (pool.empty())
        return std::nullopt;
    // An excluded entry's share falls to the next one left: with weights 10, 30, 60 and the second
    // excluded, 25 draws the third.
    const int32_t drawn = BattleHelper::RandomRange(0, pool.back().Weight);
    return *std::find_if(pool.begin(), pool.end(), [drawn](const DropWeight& drop) { return drop.Weight >= drawn; });
}
