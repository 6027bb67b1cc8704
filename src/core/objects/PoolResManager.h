#pragma once

#include "core/objects/FastPrefabPool.h"
#include "core/objects/PrefabSingleton.h"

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
