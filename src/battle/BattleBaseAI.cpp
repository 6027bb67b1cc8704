/*
 * Registers BattleBaseAI and describes its only field, Self.
 */
#include "battle/BattleBaseAI.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BattleBaseAI);

void BattleBaseAI::Describe(Fields& f)
{
    f("Self", Self);
}
