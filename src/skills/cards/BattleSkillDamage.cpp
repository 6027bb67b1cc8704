/*
 * Plays a battle card from the roll to its last consequences. UseAction sends an effect card
 * through its skills in WorkOn, and any other through ActionWeaponEffect, with FollowUp for a
 * second weapon. ActionWeaponEffect has CountDamage work out the blow, lets the target take it and
 * then sets off the triggers of both sides. The dice come in already rolled, except for the second
 * weapon, which rolls anew into the same object.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/ActionSkills.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_battle/UIBattlePanel.h"

static void Tell(const std::string& line) { GameHelper::MyDebug(line, 5); }

static void PlaySound(const std::string& name)
{
    if (auto audio = AudioManager::Existing())
        audio->PlaySound(name);
}

// --- Playing a card ---

static Task<> WorkOn(Ref<BattleSkillData> card, Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData> check)
{
    PlaySound(card->Row()->Sound);
    if (auto model = target ? target->Model.Lock() : nullptr) {
        // Not awaited: the effects of the card start while this still plays.
        Forget(model->PlayFx(card->Row()->FX_Skill, false, ERolePointType::Center));
        // Whoever lies there doesn't get up for it.
        model->PlayBattleAnim(target->IsUnableAct() ? "" : card->Row()->TargetSpriteAnim, card->Row()->TargetAnim);
    }
    // A copy, because RefreshEffect clears and refills Skills, and that must not happen under a
    // loop that waits in between.
    const auto skills = card->Skills;
    // One after another, in the order of the keywords, so a later effect finds what an earlier one
    // has done.
    for (const auto& skill : skills)
        co_await skill->Use(unit, target, check);
    co_await Seconds(1);
}

Task<> BattleSkillData::UseAction(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<BattleActionData> action)
{
    if (!Row())
        co_return;
    if (Type == ESkillType::Effect)
        co_return co_await WorkOn(Ref<BattleSkillData>(this), unit, target, action->RollDice);
    // On the map he strikes with what he holds now, and in a battle another card may have dropped the weapon.
    if (!MasterHandWeapon || !BattleHelper::IsInBattle())
        InstallWeapon(unit);
    // No damage of its own is given, so the weapon's DamageValue counts.
    co_await ActionWeaponEffect(MasterHandWeapon, unit, target, action->RollDice, std::nullopt, false);
    auto fight = BattleHelper::FightContent();
    // Asked only after the first blow, which may have ended the fight or killed the target. On the
    // map there is no fight, and so no second blow.
    if (fight && fight->CurrentResult == EFightResult::None && OffHandWeapon && target && !target->IsDeath())
        co_await FollowUp(unit, target, action->RollDice);
}

// The other hand strikes too, if it can.
Task<> BattleSkillData::FollowUp(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData> check)
{
    // Kept here, since UnInStallWeapon may empty the slot while the dice are shown.
    const auto weapon = OffHandWeapon;
    // Overwrites the roll of the first blow, so whoever reads the action's RollDice afterwards
    // finds this one. The penalty die is added after the skill has been set.
    BattleDiceHelper::SetDiceValue(weapon->WeaponSkillCheck(), unit, check);
    check->AddTempPunishDice(1, Localized("battle_cheakfuwuqi"));
    co_await UIBattlePanel::Instance()->ShowRoleSkillDice({check}, false);
    Tell(unit->Data->Name() + ",副武器技能检定" + weapon->Name() + "," + EnumText(check->Result) + "|" +
         ToText(check->ResultValue));
    const auto select = GetTargetSelect();
    if (auto model = unit->Model.Lock();
        model && select != ETargetSelect::Enemy_All && select != ETargetSelect::Enemy_All_Pos)
        model->PlayBattleAnim(Row()->SpriteAnim, Row()->Anim);
    // ActionWeaponEffect doesn't ask whether the check succeeded, so that must be decided here.
    if (check->IsSuccess())
        co_await ActionWeaponEffect(weapon, unit, target, check, std::nullopt, false);
}

// --- A blow ---

// What the target holds and wears takes its part of the blow. Returns the rest.
static int32_t PassArmor(const Ref<BattleRole>& target, int32_t damage, EDamageType type)
{
    // Weapons first, then equipment, each given what the one before let through: if the first
    // leaves 7 of 10, the next is asked about 7. At 0 the rest are spared.
    for (auto* items : {&target->Data->Weapons, &target->Data->Equips})
        for (auto& item : *items)
            if (item && damage > 0)
                damage = item->Armor.GetDamageResult(damage, type);
    return damage;
}

// Works out the blow up to the target's own armour, which is not yet taken off in the number
// returned. It isn't mere arithmetic: it can add bleeding to the target and write to the fight's
// log.
static Task<int32_t> CountDamage(Ref<ItemData> weapon, Ref<BattleRole> unit, Ref<BattleRole> target, EDiceResult result,
                                 DiceValueData dice)
{
    // Then all dice give their most, and the weapon shows what it is made for: one thing at a time.
    const bool isGreat = result == EDiceResult::GreatSuccess;
    bool ignoresArmor = BuffHelper::HaveBuff(unit, GameConstants::IGNORE_ARMOR_BUFF_ID);
    int32_t damage = 0;
    Tell("----------------伤害计算开始----------------");
    Tell(unit->Data->Name() + "武器检定结果：" + EnumText(result));
    // The first match wins: a weapon both sharp and blunt causes bleeding but doesn't ignore
    // armour. A target immune to penetration gets no extra damage from the third case.
    if (isGreat && weapon->HaveAttr(EItemAttr::Sharp)) {
        co_await BuffHelper::AddBuff(target, unit, GameConstants::BLEED_BUFF_ID, "");
        Tell("锐器效果生效，添加流血buff");
    } else if (isGreat && weapon->HaveAttr(EItemAttr::Blunt)) {
        ignoresArmor = true;
        Tell("钝器效果生效，无视护甲");
    } else if (isGreat && weapon->HaveAttr(EItemAttr::Penetration) && !target->Data->IsPenetrationImmunity) {
        // The highest roll comes on top of the base below, which is the highest too: 1D6 makes 6 +
        // 6 = 12 before the bonus.
        damage = dice.GetValue(true);
        Tell("贯穿伤害: " + ToText(damage));
    }

    const int32_t base = dice.GetValue(isGreat);
    Tell("基础伤害: " + ToText(base));
    // The cast drops the fraction: a factor of 0.5 and a bonus of 5 give 2.
    const auto bonus = static_cast<int32_t>(weapon->Config->Sheet->DamageBonus *
                                            static_cast<float>(unit->Data->DamageBonus.GetValue(isGreat)));
    Tell("角色加值伤害: " + ToText(bonus));
    damage += base + bonus;
    const auto fight = BattleHelper::FightContent();
    const auto bulletproof = BuffHelper::GetBuff(target, GameConstants::IGNORE_BULLET_BUFF_ID);
    // Wipes out the whole sum, bonus and penetration included, and comes before armour so that
    // none is logged as having stopped it.
    if (weapon->IsUseBullet() && bulletproof) {
        GameHelper::MyDebug("目标有忽略弹药伤害buff，伤害归零", 0);
        damage = 0;
        if (fight)
            fight->LogRecorder->AddBuffTriggeredLog(target, bulletproof);
    }
    Tell("计算护甲扣值前总伤害: " + ToText(damage));
    const int32_t meant = damage;
    // Ignoring armour skips only what is held and worn; the target's own armour is still counted
    // in the log entry below.
    if (!ignoresArmor)
        damage = PassArmor(target, damage, weapon->DamageType);
    // His own armour takes its part when he is hit.
    const int32_t stopped = meant - damage + std::max(0, std::min(target->Data->Armor, damage));
    // For the log alone. If 10 were meant, 7 got past the equipment and the own armour is 4, then
    // 3 + 4 = 7 is logged, while 7 is still returned.
    if (fight && stopped > 0)
        fight->LogRecorder->AddArmorOffsetLog(target, stopped);
    Tell("扣减护甲后伤害: " + ToText(damage));
    Tell("----------------伤害计算结束----------------");
    co_return damage;
}

// A given damage replaces the weapon's own dice, and isItemUse only picks which trigger the
// target's buffs get. The check must exist whenever there is a target and a weapon with Config.
Task<> BattleSkillData::ActionWeaponEffect(Ref<ItemData> weapon, Ref<BattleRole> unit, Ref<BattleRole> target,
                                           Ref<DiceResultData> check, std::optional<DiceValueData> damage, bool isItemUse)
{
    const auto sound = weapon && weapon->Config ? weapon->Config->Sheet->Sound : "";
    // A blow at nobody still shows the attack and makes its sound, but sets off no triggers.
    if (!target) {
        if (unit)
            Forget(unit->OnAttack(nullptr, 0));
        PlaySound(sound);
        co_return;
    }
    if (!weapon || !weapon->Config)
        co_return;
    const auto result = check->Result;
    const int32_t hurt = co_await CountDamage(weapon, unit, target, result, damage.value_or(weapon->DamageValue));
    // Not awaited, so the attack goes on beside the sound and the hit.
    Forget(unit->OnAttack(target, hurt));
    PlaySound(sound);
    target->PlayEquipsAndWeaponsHitEffect();
    // Awaited, because what follows depends on whether the target has survived. A blow of 0 comes
    // this way too.
    co_await target->OnHit(unit, hurt, weapon);

    const auto module = BuffHelper::CurrentModule();
    // The attacker's triggers run even if the blow has killed; those of the target only while it
    // lives.
    co_await weapon->TriggerExtraEffect(unit, {target}, ESkillTriggerType::Damage);
    co_await unit->TriggerBuffs(module, EBuffTriggerType::Damage);
    if (target->IsDeath())
        co_return;
    co_await target->TriggerEquipItemsEffect(ESkillTriggerType::BeHit);
    co_await target->TriggerBuffs(module, EBuffTriggerType::BeHit);
    co_await target->TriggerBuffs(module, isItemUse ? EBuffTriggerType::BeHitItem : EBuffTriggerType::BeHitWeapon);
    if (result != EDiceResult::None)
        co_await target->TriggerEquipBrokenEffect();
}
