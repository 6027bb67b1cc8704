#include "battle/ai/BattleBaseAI.h"

#include "battle/roles/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BattleBaseAI);

void BattleBaseAI::Describe(Fields& f)
{
    f("Self", Self);
}

bool BattleBaseAI::IsAllyAI() const { return false; }
Task<> BattleBaseAI::EnterAction(Ref<BattleRole>) { return OnSelectAction(); }
void BattleBaseAI::UseSkill(const Ref<BattleSkillData>&) {}
void BattleBaseAI::UseItem(const Ref<ItemData>&, EItemUsageType, int32_t, int32_t) {}
Task<> BattleBaseAI::UnequipAllWeapon() { return {}; }
