/*
 * Carries out the buffs that alter a role's attributes, skills, other buffs, weapons, age or
 * damage. Those driven by a keyword hand KeywordCfg to CommonSkill; attribute and skill changes
 * leave their result in the buff's Applied under Index, where the matching OnReverseAction looks
 * for it. The rest work on the role directly. LionViolentBuff piles up dice which its reverse
 * takes away again, and LionCheckMindBuff can end that frenzy by removing its buff.
 */
#include "skills/buffs/ValueBuffs.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/CommonSkill.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_battle/UIBattlePanel.h"

namespace buffs {

// --- Common changes ---

Task<> AttrChangeBuff::OnAction(BuffSkillUse use)
{
    // Read before the next line puts a new result in the same slot, or the sum so far would be
    // lost.
    const auto earlier = use.Buff->Applied.ValueOr(Index, nullptr);
    auto result = use.Buff->Applied[Index] = Make<AttributeChangeResult>();
    // The recorder is told of the buff before the change and released after it has been awaited,
    // so both calls must stay around it.
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->SetBuffAttrChange(true, use.Buff, use.Target);
    // Not awaited yet: the lines below read result first, so they count on it being filled by
    // then. With 2 from earlier layers and 3 now, FinalValue becomes 5, and that is what the
    // reverse is given.
    auto told = CommonSkill::AttributeChange(use.Target, {use.Target}, KeywordCfg, result);
    // What each layer has given goes with the last.
    if (earlier && earlier->Id == result->Id && result->IsWorth())
        result->FinalValue += earlier->FinalValue;
    co_await told;
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->SetBuffAttrChange(false, nullptr, use.Target);
}

Task<> AttrChangeBuff::OnReverseAction(BuffSkillUse use)
{
    // Passes null if nothing was stored under Index.
    return CommonSkill::AttributeReverseChange({use.Target}, KeywordCfg, use.Buff->Applied.ValueOr(Index, nullptr));
}

Task<> SkillChangeBuff::OnAction(BuffSkillUse use)
{
    // Each run stores a fresh result without adding the earlier one, so the reverse gets the
    // latest.
    auto result = use.Buff->Applied[Index] = Make<AttributeChangeResult>();
    return CommonSkill::SkillChange({use.Target}, KeywordCfg, result);
}

Task<> SkillChangeBuff::OnReverseAction(BuffSkillUse use)
{
    return CommonSkill::SkillReverseChange({use.Target}, KeywordCfg, use.Buff->Applied.ValueOr(Index, nullptr));
}

Task<> BuffChangeBuff::OnAction(BuffSkillUse use) { return CommonSkill::BuffChange(use.Target, {use.Target}, KeywordCfg); }

Task<> BuffChangeBuff::OnReverseAction(BuffSkillUse use)
{
    return CommonSkill::BuffReverseChange(use.Target, {use.Target}, KeywordCfg);
}

Task<> BuffLayeraChangeBuff::OnAction(BuffSkillUse use)
{
    int32_t layers;
    // A "value" that is no number, or is 0, leaves the layers alone.
    if (TryParse(KeywordCfg->GetEffectParams("value"), layers) && layers != 0)
        co_await use.Buff->ChangeLayer(use.Target, layers);
}

// --- Unsteady hands ---

Task<> BanPlanSkillBuff::OnAction(BuffSkillUse use)
{
    // Looks at the first two weapons only. The size is read again on each turn, since the list may
    // change while unequipping is awaited.
    for (size_t hand = 0; hand < 2 && hand < use.Target->Data->Weapons.size(); ++hand)
        if (auto weapon = use.Target->Data->Weapons[hand]; weapon && weapon->AttackType == EAttackType::Remote)
            co_await weapon->UnEquipWeapon(use.Target);
    auto behaviour = use.Target->CurrentBehaviourData;
    const auto card = behaviour ? behaviour->SkillData : nullptr;
    // The planned card goes too if it is one of these three. A card here implies a behaviour, so
    // that needs no check of its own.
    if (card && (card->Id == GameConstants::LONG_RANGE_ATTACK || card->Id == 105 || card->Id == 106))
        behaviour->UnEquipSkill();
}

// --- Time ---

static constexpr int32_t AgeOfAChild = 8, MostLayers = 17;

Task<> TimeControlBuff::OnAction(BuffSkillUse use)
{
    co_await UpdateAgeModel(use);
    co_await UpdateBattleResult(use);
}

Task<> TimeControlBuff::UpdateAgeModel(BuffSkillUse use)
{
    // The flag is set only once the age is 8 or less: at 9 the call ends without using up the one
    // chance.
    if (use.Target->Data->Age > AgeOfAChild || std::exchange(_modelReplaced, true))
        co_return;
    co_await Say(use.Target, "!");
    auto fight = BattleHelper::FightContent();
    if (auto scene = fight ? fight->CurrentScene.Lock() : nullptr)
        co_await scene->ReplaceRoleModel(use.Target, RoleModel::PathOf("Model_Hero_002"));
}

Task<> TimeControlBuff::UpdateBattleResult(BuffSkillUse use)
{
    // 17 layers are still survived, the 18th kills. The flag keeps later layers from killing
    // again.
    if (use.Buff->CurLayer <= MostLayers || std::exchange(_battleLoseTrigger, true))
        co_return;
    co_await Say(use.Target, "!!!");
    co_await use.Target->SetLiftState(ELifeState::Death);
    if (auto fight = BattleHelper::FightContent())
        co_await fight->CheckFightOver(false);
}

// --- Frenzy ---

// A die for the skill of each card that strikes.
template <class F>
static void ForEachStrike(const RoleData& role, F change)
{
    // Goes card by card, so a skill shared by two attack cards is changed twice, both when adding
    // and when removing.
    for (auto& card : role.BattleSkills)
        if (card->Type == ESkillType::Attack)
            change(card->Row()->CheckSkill);
}

Task<> LionViolentBuff::OnAction(BuffSkillUse use)
{
    auto& data = *use.Target->Data;
    data.DamageBonus.AddDiceValue("1D6");
    ForEachStrike(data, [&](int32_t skill) { data.AddAdditionalDice(EDiceValueType::Skill, skill, false, false, 1); });
    co_return;
}

Task<> LionViolentBuff::OnReverseAction(BuffSkillUse use)
{
    auto& data = *use.Target->Data;
    // The bonus is built anew from StrValue to be rid of every added 1D6. AddValue is saved before
    // that and put back after it.
    const int32_t worth = data.DamageBonus.AddValue; // of rings, for example
    data.DamageBonus.FreshDiceValue(data.DamageBonus.StrValue);
    data.DamageBonus.AddValue = worth;
    ForEachStrike(data, [&](int32_t skill) {
        // OnAction gives one die per run and card, so at three layers three are taken back for
        // each card.
        data.RemoveAdditionalDice(EDiceValueType::Skill, skill, false, false, use.Buff->CurLayer);
    });
    co_return;
}

Task<> LionCheckMindBuff::OnAction(BuffSkillUse use)
{
    auto role = use.Target;
    // No roll for a role in a coma or dead; the frenzy stays, as it does after a failed check.
    if (role->Data->AbnormalState == EAbnormalState::Coma || role->IsDeath())
        co_return;
    auto check = BattleDiceHelper::NewAttributeCheck(EHeroAttribute::POW, role);
    co_await UIBattlePanel::Instance()->ShowRoleSkillDice({check}, false);
    if (!check->IsSuccess())
        co_return;
    role->CurrentBehaviourData->Clear();
    if (auto model = role->Model.Lock())
        co_await model->PlayFear();
    co_await BuffHelper::RemoveBuff(role, GameConstants::LION_VIOLENTBUFF_ID);
}

} // namespace buffs
