#pragma once

#include "core/FastPrefabPool.h"
#include "core/PrefabSingleton.h"

// The pools of what roles show on the map and in battles.
class PoolResManager : public PrefabSingleton<PoolResManager>
{
public:
    static constexpr const char* ResKey = "Prefabs/PoolResManager";

    Weak<FastPrefabPool> Pool_Dialog;
    Weak<FastPrefabPool> Pool_FxHit;
    Weak<FastPrefabPool> Pool_FxRecover;

    void ClearPoolCache();
    void Describe(Fields& f) override;
};
