/*
 * Registers the conditions for a battle's end and lists their fields.
 */
#include "battle/fight/FightCreateInfo.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BattleOverCheckData);

RECORD_FIELDS_OF(BattleOverCheckData, VictoryCheckType, FailCheckType, VictoryParam, FailParam)
