/*
 * Decides whether a buff may join a role, how it combines with one that he already has, and in
 * which order its effects start and end. Adding by id goes through the immunity and overlay rules,
 * then makes a BuffData and passes it to the other AddBuff, which puts it on the list and wakes
 * it. Removal takes it off the list first and undoes its effects afterwards. The role's BuffList
 * and ImmunizationBuffs are the state that all of this works on.
 */
#include "skills/buffs/BuffHelper.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Text.h"
#include "map/people/RoleModel.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffResFactory.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"

namespace BuffHelper {

ESkillModuleType CurrentModule() { return BattleHelper::IsInBattle() ? ESkillModuleType::Battle : ESkillModuleType::Map; }

// Only panels that exist already are told; none is opened for this. In a battle the panels of the
// map are left alone.
void FreshShown(const Ref<BattleRole>& unit)
{
    if (BattleHelper::IsInBattle()) {
        if (auto panel = UIBattlePanel::Existing())
            panel->UpdateRoleBuffShow(unit);
        return;
    }
    if (auto panel = UICharacterInfoPanel::Existing())
        panel->FreshData();
    if (auto panel = UIMapPanel::Existing())
        panel->UpdataHeroBuffList();
}

// --- Adding ---

static Task<> AddNew(Ref<BattleRole> unit, Ref<BattleRole> source, int32_t id, int32_t layer)
{
    auto config = ResManager::Instance()->BuffFactory->GetConfig(id);
    // The dead break no bones.
    if (!config || (unit->IsDeath() && config->Sheet->MaintainAfterDeath != 1))
        co_return;
    auto buff = Make<BuffData>();
    buff->Install(config);
    co_await AddBuff(unit, buff, source, layer);
}

Task<> AddBuff(Ref<BattleRole> unit, Ref<BattleRole> source, int32_t id, std::string param)
{
    if (HaveImmunizationBuff(unit, id))
        co_return;
    int32_t layer = 1;
    // The layer is set again because a failed parse may have changed it.
    if (!TryParse(param, layer))
        layer = 1;
    auto held = GetBuff(unit, id);
    // Say the role holds 2 layers and 3 are added: OverlyLayer makes it 5, Replace ends the old
    // buff and starts one with 3, and Occupy keeps the 2. Any other kind puts a second buff beside
    // the first.
    if (held && held->OverlayType == EBuffOverlyingType::OverlyLayer)
        co_await held->ChangeLayer(unit, layer);
    else if (!held || held->OverlayType != EBuffOverlyingType::Occupy) {
        // The old one must go before the new one comes, since RemoveBuff finds its buff by id and
        // both have the same.
        if (held && held->OverlayType == EBuffOverlyingType::Replace)
            co_await RemoveBuff(unit, id);
        co_await AddNew(unit, source, id, layer);
    }
    FreshShown(unit);
}

// Immunity and overlay are not asked here; a caller with a finished buff adds it regardless.
Task<> AddBuff(Ref<BattleRole> unit, Ref<BuffData> data, Ref<BattleRole> source, int32_t layer)
{
    if (!data)
        co_return;
    data->Source = source;
    // It must be on the list before its layers are added, because TriggerBuffEffect runs no effect
    // of a buff that the role doesn't have.
    unit->Data->BuffList.push_back(data);
    if (auto model = unit->Model.Lock(); model && !data->FX_Path.empty() && data->FXPlayType == EBuffFXPlayType::Stable)
        Forget(model->PlayFx(data->FX_Path, true, data->FXPosType));
    // The layers come first, so effects that wait for Stable already see the full number. With 0
    // or fewer layers the buff is removed again here.
    co_await data->ChangeLayer(unit, layer);
    co_await data->TriggerBuffEffect(unit, CurrentModule(), EBuffTriggerType::Stable, "");
}

// --- Taking away ---

Task<> RemoveBuff(Ref<BattleRole> unit, int32_t id)
{
    // This reference keeps the buff alive once it is off the list, for its effects are still to be
    // undone and logged.
    auto buff = GetBuff(unit, id);
    if (!buff)
        co_return;
    if (auto model = unit->Model.Lock(); model && !buff->FX_Name.empty())
        model->RemoveFx(buff->FX_Name);
    // First, so that nothing it undoes finds it there and undoes it again.
    std::erase(unit->Data->BuffList, buff);
    co_await buff->TriggerBuffReverseEffect(unit);
    FreshShown(unit);
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddClearBuffLog(unit, buff);
}

Task<> ClearBuffAfterDeath(Ref<BattleRole> unit)
{
    if (unit->Data->LifeState() != ELifeState::Death)
        co_return;
    // Goes through a copy, since RemoveBuff erases from the list itself. A buff without a config
    // stays, as there is no row to say whether it should.
    for (const auto& buff : std::vector(unit->Data->BuffList))
        if (buff->Config && buff->Config->Sheet->MaintainAfterDeath != 1)
            co_await RemoveBuff(unit, buff->Id);
}

// --- What a role has ---

Ref<BuffData> GetBuff(const Ref<BattleRole>& unit, int32_t id)
{
    // A missing role, missing data and empty entries all count as not having the buff.
    if (unit && unit->Data)
        for (auto& buff : unit->Data->BuffList)
            if (buff && buff->Id == id)
                return buff;
    return nullptr;
}

bool HaveBuff(const Ref<BattleRole>& unit, int32_t id) { return bool(GetBuff(unit, id)); }

bool CheckBuffActive(const Ref<BattleRole>& unit, int32_t id)
{
    auto buff = GetBuff(unit, id);
    return buff && buff->Active;
}

void ActiveBuff(const Ref<BattleRole>& unit, int32_t id, bool active)
{
    if (auto buff = GetBuff(unit, id))
        buff->Active = active;
}

// --- Immunity ---

Task<> AddImmunizationBuff(Ref<BattleRole> unit, int32_t id)
{
    // Each id is entered once. That happens before the removal, so that nothing can add the buff
    // by id again while its end is awaited.
    if (!HaveImmunizationBuff(unit, id))
        unit->Data->ImmunizationBuffs.push_back(id);
    co_await RemoveBuff(unit, id);
}

void RemoveImmunizationBuff(const Ref<BattleRole>& unit, int32_t id) { std::erase(unit->Data->ImmunizationBuffs, id); }

bool HaveImmunizationBuff(const Ref<BattleRole>& unit, int32_t id)
{
    const auto& immune = unit->Data->ImmunizationBuffs;
    return std::ranges::find(immune, id) != immune.end();
}

} // namespace BuffHelper
