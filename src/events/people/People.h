#pragma once

#include "core/helpers/BattleHelper.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"

// Whom the steps of this folder mean, and whether a script waits for them.
namespace People {

using Steps = std::vector<Ref<IOptionFunction>>;

// The unit itself for an empty key. A key that nobody has is logged.
inline Ref<NpcRoleModel> Named(const std::string& key, const Ref<MapUnitElement>& unit)
{
    return key.empty() ? unit->Npc() : BattleHelper::GetTarNpcModel(key);
}

inline Ref<BaseRoleModel> HeroOrNamed(bool isHero, const std::string& key, const Ref<MapUnitElement>& unit)
{
    if (isHero)
        return BattleHelper::MapHero();
    return Named(key, unit);
}

// Like Named, but nobody minds if he isn't there.
inline Ref<NpcRoleModel> Found(const std::string& key, const Ref<MapUnitElement>& unit)
{
    return key.empty() ? unit->Npc() : BattleHelper::MapContent()->GetNpcRoleModel(key);
}

inline Ref<BaseRoleModel> FoundOrHero(const std::string& key)
{
    if (key.empty())
        return BattleHelper::MapHero();
    return BattleHelper::MapContent()->GetNpcRoleModel(key);
}

// Nobody could go on from the middle of it.
inline Task<> Beside(Task<> work)
{
    const MapEventHelper::Telling telling;
    co_await work;
}

// Steps that may be told not to wait for their own work.
inline Task<> WaitUnless(bool isUnBlock, Task<> work)
{
    if (!isUnBlock)
        return work;
    Forget(Beside(std::move(work)));
    return {};
}

} // namespace People
