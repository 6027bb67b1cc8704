/*
 * Carries out the effects that change a role's condition: injuries, coma, lasting wounds, poison,
 * parasites and revival. OnAction runs when the buff's group is triggered, which may happen many
 * times, and OnReverseAction runs when the buff ends. To take back what they gave, they rely on
 * what the buff holds: the hurt part, its layers, or a mark in Applied under the effect's own
 * Index.
 */
#include "skills/buffs/StateBuffs.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/CommonSkill.h"
#include "skills/buffs/BuffHelper.h"
#include "ui_battle/UIBattlePanel.h"

namespace buffs {

// --- Injuries ---

static bool IsHurt(const RoleData& role, ERoleBody part)
{
    return std::ranges::find(role.BodyDisables, part) != role.BodyDisables.end();
}

static std::vector<ERoleBody> WholeParts(const RoleData& role)
{
    using enum ERoleBody;
    // Once both hands are hurt, no entry for hands may be drawn again, even if neither hand is
    // listed singly. Otherwise just the hurt parts drop out: with only Eyes hurt, five of the six
    // remain.
    std::vector<ERoleBody> parts{MasterHand, OffHand, BothHand, BothLeg, Eyes, Ears};
    if (IsHurt(role, BothHand))
        parts = {BothLeg, Eyes, Ears};
    std::erase_if(parts, [&](ERoleBody part) { return IsHurt(role, part); });
    return parts;
}

// Slot 0 goes with MasterHand and slot 1 with OffHand. A short list or an empty slot means that
// there is nothing to drop.
static Task<> DropWeapon(Ref<BattleRole> role, size_t hand)
{
    const auto& weapons = role->Data->Weapons;
    if (auto weapon = hand < weapons.size() ? weapons[hand] : nullptr)
        co_await weapon->UnEquipWeapon(role);
}

Task<> BodyInjuryBuff::OnAction(BuffSkillUse use)
{
    auto role = use.Target;
    const auto parts = WholeParts(*role->Data);
    // With no whole part left, another injury kills. This return also keeps the draw below from an
    // empty list.
    if (parts.empty()) {
        co_await Say(role, "battle_dialog_nuoyi_bisha_01");
        co_await role->SetLiftState(ELifeState::Death);
        co_return;
    }
    const ERoleBody hurt = parts[BattleHelper::RandomRange(0, static_cast<int32_t>(parts.size()))];
    // Whoever loses one hand after the other has none.
    const bool isSecondHand = (hurt == ERoleBody::MasterHand && IsHurt(*role->Data, ERoleBody::OffHand)) ||
                              (hurt == ERoleBody::OffHand && IsHurt(*role->Data, ERoleBody::MasterHand));
    // The buff must remember exactly what goes into BodyDisables, or its end won't find it. If
    // OffHand was hurt and MasterHand follows, BothHand is stored, while the weapons go by the
    // part drawn and only slot 0 is emptied.
    use.Buff->BodyInjuryType = isSecondHand ? ERoleBody::BothHand : hurt;
    if (hurt == ERoleBody::MasterHand || hurt == ERoleBody::BothHand)
        co_await DropWeapon(role, 0);
    if (hurt == ERoleBody::OffHand || hurt == ERoleBody::BothHand)
        co_await DropWeapon(role, 1);
    role->Data->BodyDisables.push_back(use.Buff->BodyInjuryType);
}

Task<> BodyInjuryBuff::OnReverseAction(BuffSkillUse use)
{
    auto& hurt = use.Target->Data->BodyDisables;
    // Erases a single entry, so the same part listed by another injury stays hurt. Dropped weapons
    // are not given back.
    if (auto part = std::ranges::find(hurt, use.Buff->BodyInjuryType); part != hurt.end())
        hurt.erase(part);
    co_return;
}

// --- Coma ---

Task<> ComaBuff::OnAction(BuffSkillUse use)
{
    auto data = use.Target->Data;
    // Another abnormal state is not overwritten, and an end of the coma clears only Coma. The
    // fight is asked whether it is over, because one role fewer can act now.
    if (data->AbnormalState == EAbnormalState::None) {
        data->AbnormalState = EAbnormalState::Coma;
        if (auto fight = BattleHelper::FightContent())
            co_await fight->CheckFightOver(false);
    }
    if (auto model = use.Target->Model.Lock())
        co_await model->ShowComaTip();
}

Task<> ComaBuff::OnReverseAction(BuffSkillUse use)
{
    auto data = use.Target->Data;
    if (data->AbnormalState == EAbnormalState::Coma)
        data->AbnormalState = EAbnormalState::None;
    if (auto model = use.Target->Model.Lock())
        model->CloseComaTip();
    co_return;
}

// --- Wounds that go on ---

// Such dice count for every check, whoever gave them; so nobody takes away more than he gave.
static void GivePenaltyDie(const BuffSkillUse& use)
{
    use.Target->Data->AddAdditionalDice(EDiceValueType::None, -1, false, true, 1);
}

static void TakePenaltyDice(const BuffSkillUse& use, int32_t count)
{
    use.Target->Data->RemoveAdditionalDice(EDiceValueType::None, -1, false, true, count);
}

Task<> FractureBuff::OnAction(BuffSkillUse use)
{
    GivePenaltyDie(use);
    co_return;
}

Task<> FractureBuff::OnReverseAction(BuffSkillUse use)
{
    // CurLayer still holds its last value here, since ChangeLayer removes the buff without
    // lowering it first.
    TakePenaltyDice(use, use.Buff->CurLayer);
    co_return;
}

// By no weapon but its own body.
static Task<> Hurt(Ref<BattleRole> role, Ref<BattleRole> source, int32_t damage)
{
    return role->OnHit(source, damage, role->Data->BaseWeapon);
}

Task<> TwineBuff::OnAction(BuffSkillUse use)
{
    auto source = use.Buff->Source.Lock();
    if (!source)
        co_return;
    // A dead source lets go: the buff removes itself in the middle of its own action.
    // TriggerBuffEffect keeps it alive and skips its remaining effects.
    if (source->IsDeath()) {
        co_await BuffHelper::RemoveBuff(use.Target, use.Buff->Id);
        co_return;
    }
    // The source heals by as much as the target loses, and the hit doesn't wait for the healing.
    Forget(source->RecoverSelf(3));
    co_await Hurt(use.Target, source, 3);
}

Task<> BleedBuff::OnAction(BuffSkillUse use)
{
    // One die times the layers: three layers do 3, 6 or 9. The role counts as the source of his
    // own wound.
    return Hurt(use.Target, use.Target, DiceValueData("1D3").GetValue() * use.Buff->CurLayer);
}

Task<> BurnBuff::OnAction(BuffSkillUse use)
{
    // One die for each layer: three layers roll 3D3, which is anything from 3 to 9.
    return Hurt(use.Target, use.Target, DiceValueData(ToText(use.Buff->CurLayer) + "D3").GetValue());
}

// --- Poison and parasites: the buff remembers whether they have changed the role already ---

Task<> PoisonBuff::OnAction(BuffSkillUse use)
{
    auto& applied = use.Buff->Applied;
    const int32_t layers = use.Buff->CurLayer;
    // The penalty die belongs to 4, 5 and 6 layers. Going from 3 to 4 gives it, 5 adds no second
    // one because the mark is there, and falling back to 3 takes it away. At 7 it is taken away
    // too, and the role dies.
    const bool isWeak = layers >= 4 && layers < 7;
    if (isWeak && !applied.Contains(Index)) {
        // The empty result is only a mark that the die was given. It is saved with the buff, so an
        // end after a load still takes the die back.
        applied[Index] = Make<AttributeChangeResult>();
        GivePenaltyDie(use);
    } else if (!isWeak && applied.Remove(Index))
        TakePenaltyDice(use, 1);
    if (layers >= 7)
        co_await use.Target->SetLiftState(ELifeState::Death);
}

Task<> PoisonBuff::OnReverseAction(BuffSkillUse use)
{
    // Remove tells whether the mark was there, so a poison that never reached 4 layers takes no
    // die.
    if (use.Buff->Applied.Remove(Index))
        TakePenaltyDice(use, 1);
    co_return;
}

Task<> ParasitismBuff::OnAction(BuffSkillUse use)
{
    if (use.Buff->Applied.Contains(Index))
        co_return;
    // Marked before the wait, so that a second trigger meanwhile doesn't add the skill again.
    use.Buff->Applied[Index] = Make<AttributeChangeResult>();
    co_await use.Target->AddSkill(GameConstants::PARASITIC_SKILL_ID);
}

Task<> ParasitismBuff::OnReverseAction(BuffSkillUse use)
{
    if (use.Buff->Applied.Remove(Index))
        co_await use.Target->RemoveSkill(GameConstants::PARASITIC_SKILL_ID);
}

// --- Blessings, of a kind ---

Task<> PenetrationImmunityBuff::OnAction(BuffSkillUse use)
{
    use.Target->Data->IsPenetrationImmunity = true;
    co_return;
}

Task<> PenetrationImmunityBuff::OnReverseAction(BuffSkillUse use)
{
    use.Target->Data->IsPenetrationImmunity = false;
    co_return;
}

Task<> GoldenFingerBuff::OnAction(BuffSkillUse use)
{
    auto role = use.Target;
    // Works on the dead alone; for the living the trigger passes without effect.
    if (!role->IsDeath())
        co_return;
    // Both states are cleared before the hit points are given, so the role is no longer dead when
    // they change.
    co_await role->SetAbnormalState(EAbnormalState::None);
    co_await role->SetLiftState(ELifeState::None);
    co_await role->Data->ChangeRoleExtraAttribute(ERoleExtraAttribute::CurrentHp, ToText(role->Data->MaxHp), "");
    // The role is back even without a model; only the animation and the reloading of the buffs'
    // effects are left out then.
    if (auto model = role->Model.Lock()) {
        model->PlayRecover();
        co_await Seconds(0.5f);
        model->PlaySpriteAnim("idle", false, 1);
        co_await role->Data->ReloadBuffFX();
    }
    if (auto panel = UIBattlePanel::Existing())
        panel->UpdateAllCharacterElements(true);
}

} // namespace buffs
