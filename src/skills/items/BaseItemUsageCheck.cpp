/*
 * Decides whether an item's effect may work on its targets; the base check lets everything pass,
 * HeroCheck goes by "checkparam".
 */
#include "skills/items/BaseItemUsageCheck.h"

#include "battle/roles/BattleRole.h"
#include "engine/base/Text.h"
#include "skills/BaseKeyword.h"

#include <algorithm>

bool BaseItemUsageCheck::Check(const Ref<ItemData>&, const Ref<BattleRole>&, const std::vector<Ref<BattleRole>>&)
{
    return true;
}

bool HeroCheck::Check(const Ref<ItemData>&, const Ref<BattleRole>&, const std::vector<Ref<BattleRole>>& targets)
{
    int32_t param;
    if (!KeywordCfg->HaveEffectParams("checkparam") || !TryParse(KeywordCfg->GetEffectParams("checkparam"), param))
        return true;
    const auto isHero = [](const Ref<BattleRole>& role) { return role->IsHero; };
    if (param == 0)
        return std::ranges::none_of(targets, isHero);
    // Other numbers pass, as does a missing or unreadable one above. An empty list of targets
    // passes too, for 0 and for 1.
    return param != 1 || std::ranges::all_of(targets, isHero);
}
