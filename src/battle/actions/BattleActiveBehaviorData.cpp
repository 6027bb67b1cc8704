/*
 * Holds what a role does on his turn, a card or an item, with its targets and its check.
 * EquipSkill drops the old card, takes the new one and lets ReloadWeapon find the weapon and fill
 * RollDice, which may end with another card or none. For the card in hand, GetTargetCompareSkill
 * then looks at the target's own plan and defence to find the dice that oppose it.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/sheets/SkillSheets.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/cards/BattleSkillData.h"

int32_t BattleActiveBehaviorData::TargetCount() const
{
    return static_cast<int32_t>(IsSelectPosition ? TargetsPos.size() : Targets.size());
}

ETargetSelect BattleActiveBehaviorData::GetTargetSelectType() const
{
    // An item that is being used counts before a card; without one this falls through to
    // SkillData.
    if (BehaviorType == BattleActiveBehaviorType::UseItem && ItemUsageData && ItemUsageData->Item)
        return ItemUsageData->Item->GetItemUsageTargetTypeInBattle(ItemUsageData);
    return SkillData ? SkillData->GetTargetSelect() : ETargetSelect::None;
}

bool BattleActiveBehaviorData::IsAOEAction() const
{
    using enum ETargetSelect;
    const auto type = GetTargetSelectType();
    return type == Enemy_All || type == Enemy_All_Pos || type == Self_All || type == Self_All_Pos;
}

void BattleActiveBehaviorData::EquipSkill(const Ref<BattleSkillData>& card)
{
    // Lets go of the old card's weapon and targets, so new targets have to be chosen after this
    // call.
    UnEquipSkill();
    SkillData = card;
    ReloadWeapon();
    // The weapon may be another one now, and striking back takes its check from a weapon. This
    // also sets ActionCount back to 1.
    if (auto self = Self.Lock())
        self->CurrentDefenseData->ReloadDefense();
}

void BattleActiveBehaviorData::UnEquipSkill()
{
    // Goes through the card, so it has to come before SkillData is emptied.
    if (SkillData)
        SkillData->UnInStallWeapon();
    SkillData = nullptr;
    Targets.clear();
    TargetsPos.clear();
}

void BattleActiveBehaviorData::ReloadWeapon()
{
    auto self = Self.Lock();
    if (SkillData && !SkillData->Row())
        UnEquipSkill();
    if (!SkillData || !self) {
        RollDice->Clear();
        return;
    }
    // 0 installs no weapon and takes the check from the card; 3 installs one but still takes the
    // card's check; other values take the check from the weapon itself.
    const int32_t weapon = SkillData->Row()->TriggerWeaponType;
    if (weapon == 0)
        SetCardCheck(SkillData->Row()->CheckSkill);
    else if (weapon == 3) {
        SkillData->InstallWeapon(self);
        // Comes before the test, because SetCardCheck reads SkillData and UnEquipSkill empties it.
        SetCardCheck(SkillData->Row()->CheckSkill);
        if (!self->Data->HoldWeapon)
            UnEquipSkill();
    } else {
        SkillData->InstallWeapon(self);
        if (!SkillData->MasterHandWeapon) {
            // Nothing to do it with: bare hands are always there, but not where he aimed.
            UnEquipSkill();
            SkillData = self->Data->StrikeBackSkill;
            if (SkillData)
                SkillData->InstallWeapon(self);
        }
        if (SkillData && SkillData->MasterHandWeapon)
            SetCardCheck(SkillData->MasterHandWeapon->WeaponSkillCheck());
    }
    // Targets are held weakly, so those whose role no longer exists are dropped here.
    if (!IsSelectPosition)
        std::erase_if(Targets, [](const Weak<BattleRole>& target) { return !target; });
}

void BattleActiveBehaviorData::SetCardCheck(int32_t id)
{
    RollDice->IsNoRoll = id == 0;
    BattleDiceHelper::SetDiceValue(id, Self.Lock(), RollDice);
    RollDice->CheckName = SkillData->Name();
    if (auto icon = SkillData->Icon())
        RollDice->Icon = icon;
}

void BattleActiveBehaviorData::Clear()
{
    BattleActionData::Clear();
    UnEquipSkill();
    BehaviorType = BattleActiveBehaviorType::None;
    ItemUsageData = nullptr;
    IsSelectPosition = false;
    IsRunning = false;
}

// --- Who opposes it ---

// An ambush is over before the target has raised a hand, unless he keeps watch.
bool BattleActiveBehaviorData::IsSurprised(const Ref<BattleRole>& target) const
{
    auto self = Self.Lock();
    const auto plan = self->CurrentPlanActionData, other = target->CurrentPlanActionData;
    const auto weapon = SkillData->MasterHandWeapon;
    if (plan->Type != EPlanActionType::Strike || !weapon || weapon->AttackType == EAttackType::None ||
        !plan->RollDice->IsSuccess())
        return false;
    const auto tell = [](const DiceResultData& dice) { return EnumText(dice.Result) + "|" + ToText(dice.ResultValue); };
    if (other->Type != EPlanActionType::BeAlert) {
        GameHelper::MyDebug(self->Data->Name() + "突袭直接成功：" + tell(*other->RollDice), 5);
        return true;
    }
    GameHelper::MyDebug(self->Data->Name() + "突袭对抗：" + tell(*plan->RollDice) + "目标对象：" + tell(*other->RollDice),
                        5);
    // A tie goes to the one who keeps watch: level 2 against 2 is no surprise, 3 against 2 is.
    return plan->RollDice->GetLevel() > other->RollDice->GetLevel();
}

Ref<DiceResultData> BattleActiveBehaviorData::GetTargetCompareSkill(const Ref<BattleRole>& target) const
{
    if (!target || target->IsUnableAct() || !SkillData || !SkillData->Row())
        return nullptr;
    const auto& card = *SkillData->Row();
    if (SkillData->Type == ESkillType::Effect) {
        if (card.PKTargetSkill == 0)
            return nullptr;
        // Made fresh for this question, so the target's defence dice and ActionCount stay out of
        // it.
        auto check = Make<DiceResultData>();
        BattleDiceHelper::SetDiceValue(card.PKTargetSkill, target, check);
        return check;
    }
    auto defence = target->CurrentDefenseData;
    if (defence->ActionCount == 0 || IsSurprised(target))
        return nullptr;
    using enum EAttackEffectType;
    const auto effect = SkillData->MasterHandWeapon ? SkillData->MasterHandWeapon->AttackEffectType : None;
    // A NoDodging weapon, for example, stops a dodge but can still be answered by striking back,
    // unless TriggerWeaponType is 3. With no defence chosen the result is false and nothing
    // opposes the card.
    const bool canDefend =
        defence->Type == EDefenseActionType::StrikeBack
            ? effect != NoStrikeBack && effect != NoDodgingAndStrikeBack && card.TriggerWeaponType != 3
            : defence->Type == EDefenseActionType::Dodge && effect != NoDodging && effect != NoDodgingAndStrikeBack;
    // These are the target's own dice, not a copy: a roll made on them shows in his defence.
    return canDefend ? defence->RollDice : nullptr;
}
