/*
 * Turns what an NPC is told into reactions that run one at a time. The triggers only set flags;
 * while he lives and the player has control, Update starts Run, which clears each flag and waits
 * for its hook. Death drops both flags.
 */
#include "map/people/BaseAI.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"

REGISTER_CLASS(BaseAI);
REGISTER_CLASS(LevelRoleAIConfig);

void BaseAI::Update()
{
    auto hero = BattleHelper::MapHero();
    if (!Self || !Self->Role || !hero || !hero->IsEnableControl())
        return;
    if (!Self->Role->IsDeath()) {
        if (!_isAction && (_isNeedFreshEvent || _isAcionEnterRoom))
            Forget(Run());
        _isDeathOver = false;
        ActionUpdate();
    } else if (!std::exchange(_isDeathOver, true))
        ActionDeath();
}

// One thing after the other; what happens meanwhile waits for the next time.
Task<> BaseAI::Run()
{
    struct Guard
    {
        // The reference keeps the script alive until Run is over, and the destructor frees
        // _isAction however the coroutine ends.
        Ref<BaseAI> Script;
        ~Guard() { Script.Raw()->_isAction = false; }
    } guard{Ref<BaseAI>(this)};
    _isAction = true;
    if (std::exchange(_isNeedFreshEvent, false))
        co_await ActionSign();
    if (std::exchange(_isAcionEnterRoom, false))
        co_await ActionEnterRoom();
}

void BaseAI::ActionDeath() { _isNeedFreshEvent = _isAcionEnterRoom = false; }

RECORD_FIELDS_OF(BaseAI, IsRandomMoveRoom, IsRestInEnd, CanMoveRooms, IsLoolMove, SelfPatrolWays)

RECORD_FIELDS_OF(LevelRoleAIConfig, Data)
