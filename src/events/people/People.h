#pragma once

#include "core/helpers/BattleHelper.h"
#include "engine/ways/PathFollower.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/records/UnitRecordData.h"

#include <optional>

// Whom the steps of this folder mean, and how they make somebody walk.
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

// Lets somebody walk for a script. The investigator's own legs are the player's otherwise.
class Walk
{
public:
    explicit Walk(const Ref<BaseRoleModel>& role) : _role(role), _legs(role->PathFind), _isHero(role->Hero())
    {
        if (_legs && _isHero)
            _legs->SetEnabled(true);
    }
    ~Walk()
    {
        if (_record)
            _record->IsPlotMove = false;
        auto legs = _legs.Lock();
        if (legs && _isHero)
            legs->SetEnabled(false);
        if (legs && _oldSpeed)
            legs->MaxSpeed = *_oldSpeed;
    }
    Walk(const Walk&) = delete;

    // Everybody stands still while the player has no control, and a step that waits takes it from him: whoever waits for
    // the walk has to insist.
    void Insist()
    {
        _record = _role->CurrentRecordData;
        _record->IsPlotMove = true;
    }
    // Only for this walk.
    void SetSpeed(float speed)
    {
        _oldSpeed = _legs->MaxSpeed;
        _legs->MaxSpeed = speed;
    }

private:
    Weak<BaseRoleModel> _role;
    Ref<RoleRecordData> _record;
    Weak<PathFollower> _legs;
    bool _isHero;
    std::optional<float> _oldSpeed;
};

} // namespace People
