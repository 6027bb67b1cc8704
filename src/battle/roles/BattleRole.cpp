/*
 * Ties a role's data to the records it fights with, and lets go of its figure afterwards. Install
 * makes new dice, then binds these and the plan, behaviour and defence records to the role; Reload
 * binds the ones it has and then reloads Data. The investigator gets Data as a clone of the chosen
 * card and an NPC gets it from the caller, in both cases before that base step. UnInstall drops
 * the figure but keeps Data.
 */
#include "battle/roles/BattleRole.h"

#include "battle/ai/BattleBaseAI.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/RoleLibraryData.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_explore/hud/UIMapPanel.h"

REGISTER_CLASS(BattleRole);
REGISTER_CLASS(BattlePlayerRole);
REGISTER_CLASS(BattleNpcRole);

BattleRole::BattleRole()
    : CurrentPlanActionData(Make<BattlePlanActionData>()), CurrentBehaviourData(Make<BattleActiveBehaviorData>()),
      CurrentDefenseData(Make<BattleDefenseActionData>())
{
}

void BattleRole::InstallRecords()
{
    const Ref<BattleRole> self(this);
    Forget(CurrentPlanActionData->Install(self));
    Forget(CurrentBehaviourData->Install(self));
    Forget(CurrentDefenseData->Install(self));
    // Install has just replaced all three dice when it comes here, so each must be told again
    // whose it is.
    for (auto& dice : {RollConDice, RollAgiDice, RollPowDice})
        dice->Role = self;
    PositionInBattle = -1;
}

void BattleRole::Install()
{
    RollConDice = Make<DiceResultData>();
    RollAgiDice = Make<DiceResultData>();
    RollPowDice = Make<DiceResultData>();
    InstallRecords();
}

void BattleRole::UnInstall()
{
    if (Data)
        Data->PlanStates.Clear();
    // The member is emptied before the figure is torn down, so a second call finds nothing and
    // recycles nothing twice.
    auto model = std::exchange(Model, nullptr).Lock();
    if (!model)
        return;
    model->UnInstall();
    GameHelper::Recycle(model->Trans(), true);
}

bool BattleRole::IsAlly() const { return IsHero || (Data && Data->AI && Data->AI->IsAllyAI()); }

bool BattleRole::IsDeath() const { return Data && Data->LifeState() == ELifeState::Death; }

void BattleRole::Reload()
{
    InstallRecords();
    if (Data)
        Data->Reload(Ref<BattleRole>(this));
}

// What was chosen for a round is gone with the battle: saves are made on the map.
RECORD_FIELDS_OF(BattleRole, Data, Skills, IsHero)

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
    // A card in the library panel wins; the hall's current role is asked only when the panel is
    // absent or has no card.
    auto chosen = UILibraryPanel::HasInstance() ? UILibraryPanel::Instance()->CardData : nullptr;
    if (auto card = chosen ? nullptr : HallWorld::Instance()->GetCurrentRole())
        chosen = card->BaseData;
    if (!chosen)
        throw std::runtime_error("no investigator was chosen");
    // The role works on a clone, so what happens to it leaves the chosen card's own fields alone.
    // Data must be set first, as the next line calls into it.
    SetHeroData(GameHelper::Clone(chosen));
    Data->Install(Ref<BattleRole>(this));
    BattleRole::Install();
}

Ref<HeroRoleData> BattlePlayerRole::HeroData() const { return Cast<HeroRoleData>(Data); }

void BattlePlayerRole::SetHeroData(const Ref<HeroRoleData>& data) { Data = data; }

void BattleNpcRole::Install(const Ref<RoleData>& data)
{
    Data = data;
    // The AI learns whom it decides for before the base Install runs.
    if (data->AI)
        data->AI->Self = Ref<BattleRole>(this);
    Install();
}

Ref<NpcRoleData> BattleNpcRole::NpcData() const { return Cast<NpcRoleData>(Data); }

Task<> BattlePlayerRole::ReplaceData(int32_t id, bool isInheritAttr, bool isInheritItem)
{
    const Ref<BattlePlayerRole> self(this);
    const auto old = HeroData();
    auto data = Make<HeroRoleData>();
    data->LoadConfigData(id);
    // Nothing of the old role has been touched yet, so an id without a sheet leaves him as he was.
    if (!data->Sheet)
        co_return;
    // Nobody takes the new clothes off the old shoulders: until all is packed, he is who he was.
    if (isInheritItem) {
        // Loops over a copy, because taking a weapon off may change the list itself.
        for (const auto& weapon : std::vector(old->Weapons))
            if (weapon)
                co_await weapon->UnEquipWeapon(self);
        for (const auto& item : std::vector(old->Equips))
            co_await item->UnEquipItem(self);
    }
    data->Install(self);
    if (isInheritAttr) {
        data->Info = old->Info;
        auto specialities = data->Specialities;
        // The new role's own entries win. If both have A and only the old one has B, the result is
        // the new A and the old B.
        for (auto& [speciality, entries] : old->Specialities)
            if (!specialities.Contains(speciality))
                specialities[speciality] = entries;
        data->TakeOverSpecialities(std::move(specialities));
    }
    if (isInheritItem) {
        // These add up instead of replacing: 5 bullets of the new role and 7 of the old make 12.
        data->BagItems.insert(data->BagItems.end(), old->BagItems.begin(), old->BagItems.end());
        data->Bullet += old->Bullet;
        data->SetGold(data->Gold + old->Gold);
    }
    if (auto panel = UIMapPanel::Existing())
        panel->UpdataHeroInfoDisPlay();
    co_await data->ReloadBuffFX(); // what the other one had isn't seen on him
}
