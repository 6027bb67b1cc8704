#include "skills/CommonSkill.h"

Task<> CommonSkill::ItemChange(Ref<BattleRole>, Targets, Ref<BaseKeyword>, Ref<ItemData>) { return {}; }
Task<> CommonSkill::ItemChargeChange(Ref<BattleRole>, Targets, Ref<BaseKeyword>, Ref<ItemData>) { return {}; }
Task<> CommonSkill::ArmorChange(Ref<BaseKeyword>, Ref<ItemData>) { return {}; }
