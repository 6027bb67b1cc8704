#include "battle/roles/BattleRole.h"

#include "battle/ai/BattleBaseAI.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/RoleLibraryData.h"
#include "skills/BattleSkillData.h"
#include "ui_character/UILibraryPanel.h"

REGISTER_CLASS(BattleRole);
REGISTER_CLASS(BattlePlayerRole);
REGISTER_CLASS(BattleNpcRole);

BattleRole::BattleRole()
    : CurrentPlanActionData(Make<BattlePlanActionData>()), CurrentBehaviourData(Make<BattleActiveBehaviorData>()),
      CurrentDefenseData(Make<BattleDefenseActionData>())
{
}

void BattleRole::Install() { PositionInBattle = -1; }
void BattleRole::UnInstall() {}
bool BattleRole::IsAlly() const { return IsHero || (Data && Data->AI && Data->AI->IsAllyAI()); }

bool BattleRole::IsDeath() const
{
    return Data && Data->LifeState() == ELifeState::Death;
}

void BattleRole::Reload()
{
    PositionInBattle = -1;
    if (Data)
        Data->Reload(Ref<BattleRole>(this));
}

// What was chosen for a round is gone with the battle: saves are made on the map.
void BattleRole::Describe(Fields& f)
{
    f("Data", Data);
    f("Skills", Skills);
    f("IsHero", IsHero);
}

bool BattleRole::IsActing() const
{
    return BattleHelper::IsInBattle() && CurrentBehaviourData && CurrentBehaviourData->IsRunning;
}

bool BattleRole::IsUnableAct() const
{
    return Data && (Data->LifeState() == ELifeState::Death || Data->AbnormalState == EAbnormalState::Coma);
}

void BattlePlayerRole::Install()
{
    IsHero = true;
    auto chosen = UILibraryPanel::HasInstance() ? UILibraryPanel::Instance()->CardData : nullptr;
    if (auto card = chosen ? nullptr : HallWorld::Instance()->GetCurrentRole())
        chosen = card->BaseData;
    if (!chosen)
        throw std::runtime_error("no investigator was chosen");
    SetHeroData(GameHelper::Clone(chosen));
    Data->Install(Ref<BattleRole>(this));
    BattleRole::Install();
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

Task<> BattlePlayerRole::ReplaceData(int32_t, bool, bool) { return {}; }
