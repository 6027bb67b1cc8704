/*
 * Loads the battle ratios on first use and shares one copy of them.
 */
#include "core/BattleConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"

REGISTER_CLASS(BattleConfig);

static Ref<BattleConfig> instance;

Ref<BattleConfig> BattleConfig::Instance()
{
    if (!instance)
        Reload();
    return instance;
}

void BattleConfig::Reload()
{
    auto loaded = Resources::Load<BattleConfig>("Config/BattleConfig");
    // If the resource can't be loaded, the defaults stand in, so Instance never returns null.
    instance = loaded ? loaded : Make<BattleConfig>();
}

void BattleConfig::Describe(Fields& f)
{
    f("HpCalculationRatio", HpCalculationRatio);
    f("MpCalculationRatio", MpCalculationRatio);
}
