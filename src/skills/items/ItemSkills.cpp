/*
 * Carries out what item effects do. BaseItemSkill calls OnAction and OnReverseAction with the
 * chosen targets; the simple effects hand these and their keyword on to CommonSkill, while growing
 * younger, armour for worn things, disguises and reactions with buffs are worked out here. Effects
 * without an OnReverseAction of their own do nothing on the way back. Reactions run further item
 * effects from the interaction table, which go through BaseItemSkill::Run again.
 */
#include "skills/items/ItemSkills.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/config/GameData.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/BaseKeyword.h"
#include "skills/CommonSkill.h"
#include "skills/buffs/BuffHelper.h"
#include "ui_battle/UIBattlePanel.h"

namespace itemskills {

Task<> AttrChange::OnAction(ItemSkillUse use)
{
    // OnReverseAction later hands this same object to CommonSkill, so it has to be in place before
    // the change begins.
    Result = Make<AttributeChangeResult>();
    return CommonSkill::AttributeChange(use.Unit, use.Targets, KeywordCfg, Result);
}

Task<> AttrChange::OnReverseAction(ItemSkillUse use)
{
    return CommonSkill::AttributeReverseChange(use.Targets, KeywordCfg, Result);
}

Task<> AttrChange::MedTagSkillOnAction(Ref<BattleRole> target)
{
    // The treatment gets a result of its own, so Result still tells of the last run and not of
    // this.
    return CommonSkill::AttributeChange(target, {target}, KeywordCfg, Make<AttributeChangeResult>());
}

Task<> SkillChange::OnAction(ItemSkillUse use)
{
    if (TriggerWeaponEffect)
        return {};
    Result = Make<AttributeChangeResult>();
    return CommonSkill::SkillChange(use.Targets, KeywordCfg, Result);
}

Task<> SkillChange::OnReverseAction(ItemSkillUse use)
{
    if (TriggerWeaponEffect)
        return {};
    return CommonSkill::SkillReverseChange(use.Targets, KeywordCfg, Result);
}

Task<> ItemChange::OnAction(ItemSkillUse use)
{
    return CommonSkill::ItemChange(use.Unit, use.Targets, KeywordCfg, use.Item);
}

Task<> BuffChange::OnAction(ItemSkillUse use) { return CommonSkill::BuffChange(use.Unit, use.Targets, KeywordCfg); }

Task<> BuffChange::OnReverseAction(ItemSkillUse use)
{
    return CommonSkill::BuffReverseChange(use.Unit, use.Targets, KeywordCfg);
}

Task<> SpecialityChange::OnAction(ItemSkillUse use) { return CommonSkill::SpecialityChange(use.Targets, KeywordCfg); }

Task<> ArmorChange::OnAction(ItemSkillUse use) { return CommonSkill::ArmorChange(KeywordCfg, use.Item); }

static Task<> GrowYounger(Ref<BattleRole> unit, Ref<BattleRole> role, int32_t years)
{
    // The change goes in as text with its sign: 7 years become "-7". The age before is kept
    // because the record needs both, and the age after is read again rather than reckoned. The
    // buff gets the years as a positive number.
    const int32_t before = role->Data->Age;
    co_await role->Data->ChangeRoleExtraAttribute(ERoleExtraAttribute::Age, ToText(-years), "");
    auto change = Make<ChangeInfoData>(EChangeType::Attr);
    change->CreatExtraData(ERoleExtraAttribute::Age, before, role->Data->Age, "");
    co_await change->Show();
    co_await BuffHelper::AddBuff(role, unit, GameConstants::TIMECONTROL_BUFF_ID, ToText(years));
}

Task<> AddTimeControlBuff::OnAction(ItemSkillUse use)
{
    if (!BattleHelper::IsInBattle())
        co_return;
    std::vector<Ref<DiceResultData>> checks;
    // Others among the targets make no check, and so neither grow younger nor get the buff.
    for (const auto& target : use.Targets)
        if (target->IsHero)
            checks.push_back(BattleDiceHelper::NewAttributeCheck(EHeroAttribute::POW, target));
    if (checks.empty())
        co_return;
    co_await UIBattlePanel::Instance()->ShowRoleSkillDice(checks, false);
    // A success costs 1 year, anything else a roll of 1 to 10, made anew for each role. One role's
    // record and buff are done before the next one's turn.
    for (const auto& check : checks)
        co_await GrowYounger(use.Unit, check->Role.Lock(), check->IsSuccess() ? 1 : DiceValueData("1D10").GetValue());
}

template <bool IsTemp, bool IsPunish>
Task<> DiceChange<IsTemp, IsPunish>::OnAction(ItemSkillUse use)
{
    return CommonSkill::AdditionalDiceChange(use.Targets, KeywordCfg, IsTemp, IsPunish, true);
}

template <bool IsTemp, bool IsPunish>
Task<> DiceChange<IsTemp, IsPunish>::OnReverseAction(ItemSkillUse use)
{
    return CommonSkill::AdditionalDiceChange(use.Targets, KeywordCfg, IsTemp, IsPunish, false);
}

// The bodies stand only in this file, so without these lines FixedKeyword.cpp couldn't link the
// dice effects it makes.
template class DiceChange<false, false>;
template class DiceChange<false, true>;
template class DiceChange<true, false>;
template class DiceChange<true, true>;

Task<> ChargeChange::OnAction(ItemSkillUse use)
{
    return CommonSkill::ItemChargeChange(use.Unit, use.Targets, KeywordCfg, use.Item);
}

Task<> ChangeEquipArmor::OnAction(ItemSkillUse use)
{
    const int32_t id = ParseInt(KeywordCfg->GetEffectParams("otherparam"));
    const int32_t amount = ParseInt(KeywordCfg->GetEffectParams("othervalue"));
    const auto type = static_cast<EDamageType>(ParseInt(KeywordCfg->GetEffectParams("hittype")));
    // Equips may have empty places. Only the first thing with the id gains armour, even if the
    // user wears two of them.
    for (const auto& item : use.Unit->Data->Equips) {
        if (item && item->Id == id) {
            item->Armor.AddArmor(amount, type);
            break;
        }
    }
    co_return;
}

// Only the investigator's looks can change, and only where there is somebody to be seen.
Task<> ReplaceModel::OnAction(ItemSkillUse use)
{
    const std::string name = KeywordCfg->GetEffectParams("othervalue");
    auto hero = BattleHelper::HeroData();
    auto model = BattleHelper::MapHero();
    if (name.empty() || !hero || !model || !use.Unit->IsHero)
        co_return;
    const std::string disguise = RoleModel::PathOf(name);
    // It is asked twice, before and after the swap. Without the disguise the first answer is no,
    // so the disguise is put on and the second answer, yes, makes the state Disguise; a further
    // use goes the other way and ends in Normal.
    const auto isWorn = [&] { return model->CurrentRecordData->Res == disguise; };
    GameWorld::Instance()->ReplaceHeroModel(isWorn() ? RoleModel::PathOf(hero->Res) : disguise);
    hero->ExploseStateData.HideState = isWorn() ? ERoleHideState::Disguise : ERoleHideState::Normal;
}

Task<> ReplaceModel::OnReverseAction(ItemSkillUse use)
{
    auto hero = BattleHelper::HeroData();
    if (!hero || !BattleHelper::MapHero() || !use.Unit->IsHero)
        co_return;
    // Any other state is left as it is; the model goes back to the hero's own either way.
    if (hero->ExploseStateData.HideState == ERoleHideState::Disguise)
        hero->ExploseStateData.HideState = ERoleHideState::Normal;
    GameWorld::Instance()->ReplaceHeroModel(RoleModel::PathOf(hero->Res));
}

// --- What things meet ---

// True if any of the row's effects works here and now.
static Task<bool> RunInteraction(ItemInteractData row, ItemSkillUse use, Ref<BattleRole> role)
{
    bool hasReacted = false;
    for (const auto& result : row.Effects) {
        if (!BattleHelper::CheckModuleSatisfy(result.ModuleType))
            continue;
        // hasReacted is still false only before the first effect that works, so the row's visual
        // effect plays once however many follow.
        if (auto model = role->Model.Lock(); model && !hasReacted && !row.FXPath.empty())
            Forget(model->PlayFx(row.FXPath, false, row.FXPosType));
        hasReacted = true;
        // The effect is run for this one role, but its own EffectTargetSelect may still choose
        // others.
        co_await result.Effect->Run(use.Item, use.Unit, {role});
    }
    co_return hasReacted;
}

Task<> AttachItemAttrSkill::OnAction(ItemSkillUse use)
{
    if (!KeywordCfg->HaveEffectParams("othervalue"))
        co_return;
    const auto type = KeywordCfg->GetEffectParams("otherparam") == "itemtag" ? EItemInteractElementType::ItemTag
                                                                             : EItemInteractElementType::ItemAttr;
    const std::string property = KeywordCfg->GetEffectParams("othervalue");
    std::vector<ItemInteractData> reactions;
    std::optional<ItemInteractData> otherwise; // if nothing reacts
    for (const auto& row : GameData::Instance()->ItemInteractList) {
        if (!row.Element1 || row.Element1->Type != type || row.Element1->Param != property)
            continue;
        // A row whose second element is of type None is the fallback; if several fit, the last one
        // counts. Its path is emptied in the copy alone, so the fallback plays no visual effect
        // and the table keeps its own.
        if (row.Element2 && row.Element2->Type == EItemInteractElementType::None) {
            otherwise = row;
            otherwise->FXPath.clear();
        } else if (row.Element2 && row.Element2->Type == EItemInteractElementType::Buff)
            reactions.push_back(row);
    }

    for (const auto& role : use.Targets) {
        bool hasReacted = false;
        for (const auto& row : reactions) {
            // Asked before each row, since an earlier reaction may have killed the role.
            if (role->IsDeath())
                break;
            auto buff = BuffHelper::GetBuff(role, ParseInt(row.Element2->Param));
            if (!buff)
                continue;
            if (auto fight = BattleHelper::FightContent())
                fight->LogRecorder->AddBuffTriggeredLog(role, buff);
            co_await BattleHelper::ShowBattleLog();
            hasReacted |= co_await RunInteraction(row, use, role);
            co_await BattleHelper::ShowBattleLog();
        }
        // A role with a fitting buff still gets the fallback if none of the row's effects suits
        // the present module.
        if (!hasReacted && otherwise)
            co_await RunInteraction(*otherwise, use, role);
    }
}

} // namespace itemskills
