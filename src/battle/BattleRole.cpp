#include "battle/BattleRole.h"

#include "model/HeroRoleData.h"
#include "model/NpcRoleData.h"

BattleRole::BattleRole()
    : CurrentPlanActionData(Make<BattlePlanActionData>()), CurrentBehaviourData(Make<BattleActiveBehaviorData>()),
      CurrentDefenseData(Make<BattleDefenseActionData>())
{
}

Ref<HeroRoleData> BattlePlayerRole::HeroData() const
{
    return Cast<HeroRoleData>(Data);
}

void BattlePlayerRole::SetHeroData(const Ref<HeroRoleData>& data)
{
    Data = data;
}

void BattleNpcRole::Install(const Ref<RoleData>& data)
{
    Data = data;
    Install();
}

Ref<NpcRoleData> BattleNpcRole::NpcData() const
{
    return Cast<NpcRoleData>(Data);
}
