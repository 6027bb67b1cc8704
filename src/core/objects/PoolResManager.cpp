/*
 * Clears three prefab pools in one call. They are held weakly, so a pool that is unset or gone is
 * passed over.
 */
#include "core/objects/PoolResManager.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(PoolResManager);

void PoolResManager::ClearPoolCache()
{
    for (auto& pool : {Pool_Dialog, Pool_FxHit, Pool_FxRecover})
        if (pool)
            pool->ClearPoolCache();
}

void PoolResManager::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_Dialog, Pool_FxHit, Pool_FxRecover);
}
