#pragma once

#include "engine/data/Asset.h"

// The numbers by which the game is tuned.
class BattleConfig final : public DataAsset
{
public:
    // Of the constitution and the intelligence.
    float HpCalculationRatio = 0.2f;
    float MpCalculationRatio = 0.2f;

    // What stands above, where the asset is missing.
    static Ref<BattleConfig> Instance();
    static void Reload();

    void Describe(Fields& f) override;
};
