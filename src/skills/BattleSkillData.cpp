#include "skills/BattleSkillData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BattleSkillData);

void BattleSkillData::Describe(Fields& f)
{
    f("Id", Id);
}
