/*
 * Sets up the records a fighting role acts with, and reaches its items and its hero or NPC data
 * through the shared Data.
 */
#include "battle/BattleRole.h"

#include "core/BattleHelper.h"
#include "model/HeroRoleData.h"
#include "model/NpcRoleData.h"

BattleRole::BattleRole()
    : CurrentPlanActionData(Make<BattlePlanActionData>()), CurrentBehaviourData(Make<BattleActiveBehaviorData>()),
      CurrentDefenseData(Make<BattleDefenseActionData>())
{
}

bool BattleRole::IsActing() const
{
    return BattleHelper::IsInBattle() && CurrentBehaviourData && CurrentBehaviourData->IsRunning;
}

std::vector<Ref<ItemData>> BattleRole::AllItem() const
{
    // Data must be set. The held weapon is added even when it is null; the erase at the end drops
    // it along with other empty entries.
    std::vector<Ref<ItemData>> items = Data->Weapons;
    items.push_back(Data->HoldWeapon);
    items.insert(items.end(), Data->BagItems.begin(), Data->BagItems.end());
    items.insert(items.end(), Data->Equips.begin(), Data->Equips.end());
    std::erase(items, nullptr);
    return items;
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
    // Data goes in first, so that Install() already finds the new one.
    Data = data;
    Install();
}

Ref<NpcRoleData> BattleNpcRole::NpcData() const
{
    return Cast<NpcRoleData>(Data);
}
