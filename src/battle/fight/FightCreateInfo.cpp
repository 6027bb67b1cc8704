#include "battle/fight/FightCreateInfo.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BattleOverCheckData);

void BattleOverCheckData::Describe(Fields& f)
{
    f("VictoryCheckType", VictoryCheckType);
    f("FailCheckType", FailCheckType);
    f("VictoryParam", VictoryParam);
    f("FailParam", FailParam);
}
