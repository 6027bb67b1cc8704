#include "map/people/BaseAI.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/NpcRoleModel.h"

REGISTER_CLASS(BaseAI);
REGISTER_CLASS(LevelRoleAIConfig);

void BaseAI::Update() {}
Task<> BaseAI::Run() { return {}; }

void BaseAI::ActionDeath()
{
    _isNeedFreshEvent = _isAcionEnterRoom = false;
}

void BaseAI::Describe(Fields& f)
{
    f("IsRandomMoveRoom", IsRandomMoveRoom);
    f("IsRestInEnd", IsRestInEnd);
    f("CanMoveRooms", CanMoveRooms);
    f("IsLoolMove", IsLoolMove);
    f("SelfPatrolWays", SelfPatrolWays);
}

void LevelRoleAIConfig::Describe(Fields& f)
{
    f("Data", Data);
}
