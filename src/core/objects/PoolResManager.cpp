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
    f.Bind("Pool_Dialog", Pool_Dialog);
    f.Bind("Pool_FxHit", Pool_FxHit);
    f.Bind("Pool_FxRecover", Pool_FxRecover);
}
