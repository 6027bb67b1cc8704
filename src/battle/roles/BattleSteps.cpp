/*
 * Carries a role through the steps of a battle round: recovery, checks against coma and confusion,
 * the choice of an action, and the order of acting. The Install methods prepare a dice record, and
 * the matching methods ending in Over read that same record later, so the roll has to happen in
 * between. ActionSelect waits for the choice through OnSelectBehavirAction, which NPCs override to
 * ask their AI, and IsActionDecision marks that the choice is made.
 */
#include "battle/ai/BattleBaseAI.h"
#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"

// Old targets must not carry over into a new battle. Nothing here waits, so it hands back an empty
// task.
Task<> BattleRole::OnBattleFirstRound()
{
    CurrentBehaviourData->Targets.clear();
    CurrentBehaviourData->TargetsPos.clear();
    CurrentDefenseData->EquipDefenseSkill();
    CurrentBehaviourData->ReloadWeapon();
    return {};
}

// --- What it recovers, and what it shakes off ---

void BattleRole::OnRecoverConCheckOver() { Forget(Recover()); }

Task<> BattleRole::Recover()
{
    auto fight = BattleHelper::FightContent();
    // Whoever has nothing left stays down, and whoever is whole has nothing to mend.
    const bool isHurt = Data->Hp < Data->MaxHp || Data->LifeState() != ELifeState::None;
    // A role at 10 of 10 hit points with a wound still counts as hurt: RecoverSelf must run, since
    // it is what eases the wound. No mending is logged then, because no hit points come back.
    const bool isMended = Data->AutoRecoverHpInBattle > 0 && Data->Hp > 0 && isHurt;
    if (fight && isMended && Data->Hp < Data->MaxHp && !IsDeath())
        fight->LogRecorder->AddMendingLog(Ref<BattleRole>(this));
    // Each recovery is awaited before the next, so hit points, sanity and magic change one after
    // the other.
    if (isMended)
        co_await RecoverSelf(Data->AutoRecoverHpInBattle);
    if (Data->AutoRecoverSanInBattle > 0)
        co_await RecoverSan(Data->AutoRecoverSanInBattle);
    if (Data->AutoRecoverMpInBattle > 0)
        co_await RecoverMp(Data->AutoRecoverMpInBattle);
}

void BattleRole::InstallConCheck()
{
    BattleDiceHelper::SetAttributeCheck(EHeroAttribute::CON, Ref<BattleRole>(this), RollConDice);
}

void BattleRole::InstallPowCheck()
{
    BattleDiceHelper::SetAttributeCheck(EHeroAttribute::POW, Ref<BattleRole>(this), RollPowDice);
}

bool BattleRole::CheckComaNeedConCheck() const { return Data->AbnormalState == EAbnormalState::Coma; }

static void Tell(const RoleData& role, const char* check, const DiceResultData& dice)
{
    GameHelper::MyDebug(
        role.Name() + check + ToText(dice.CheckValue) + "|" + EnumText(dice.Result) + "|" + ToText(dice.ResultValue), 5);
}

void BattleRole::OnComaConCheckOver()
{
    Tell(*Data, ",昏迷检定", *RollConDice);
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddCheckComaStateLog(Ref<BattleRole>(this), RollConDice->Result);
    // Success ends the coma. A plain failure changes nothing, while a great failure also puts a
    // punish die on this same record, labelled with its cause.
    if (RollConDice->IsSuccess())
        Forget(SetAbnormalState(EAbnormalState::None));
    else if (RollConDice->Result == EDiceResult::GreatFail)
        RollConDice->AddTempPunishDice(1, Localized("attr_con") + BattleHelper::GetLocalization(RollConDice->Result));
}

void BattleRole::OnConfusePowCheckOver()
{
    Tell(*Data, ",混乱检定", *RollPowDice);
    if (RollPowDice->IsSuccess())
        Forget(BuffHelper::RemoveBuff(Ref<BattleRole>(this), GameConstants::CONFUSE_BUFF_ID));
}

// --- What it chooses ---

void BattleRole::InstallPlanCheck() { CurrentPlanActionData->EquipPlanSkill(); }

Task<> BattleRole::ActionSelect(Ref<BattleRole> role)
{
    // Whoever can't act makes no choice and runs no defence. The dice are cleared so that no
    // earlier result is left standing for him.
    if (IsUnableAct()) {
        CurrentPlanActionData->RollDice->Clear();
        CurrentBehaviourData->RollDice->Clear();
        CurrentDefenseData->RollDice->Clear();
        co_return;
    }
    // Defence skill and weapon are brought up to date before the choice, and the defence runs only
    // after it.
    CurrentDefenseData->EquipDefenseSkill();
    CurrentBehaviourData->ReloadWeapon();
    co_await OnSelectBehavirAction(role);
    co_await CurrentDefenseData->Run();
}

Task<> BattleRole::OnSelectBehavirAction(Ref<BattleRole>)
{
    // The flag is lowered first, or last round's decision would end the wait at once. The loop
    // looks once a frame, and also ends if the role falls or the world is gone, so it can't hang
    // on a choice that will not come.
    IsActionDecision = false;
    while (!IsActionDecision && !IsUnableAct() && GameWorld::HasInstance())
        co_await EndOfFrame();
}

Task<> BattleNpcRole::OnBattleFirstRound()
{
    co_await BattleRole::OnBattleFirstRound();
    if (Data->AI)
        co_await Data->AI->OnBattleFirstRound();
}

Task<> BattleNpcRole::OnSelectBehavirAction(Ref<BattleRole> role)
{
    if (Data->AI)
        co_await Data->AI->EnterAction(role);
    // An NPC without an AI counts as decided too, so nobody waits for it.
    IsActionDecision = true;
}

// --- What it does ---

// Nobody rolls for this: the quick act first, and a bullet is quicker than a fist.
void BattleRole::InstallAgilityCheck()
{
    BattleDiceHelper::SetAttributeCheck(EHeroAttribute::DEX, Ref<BattleRole>(this), RollAgiDice);
    const auto card = CurrentBehaviourData->SkillData;
    // With a check value of 60, a remote weapon makes it 110, and that becomes the result as well.
    // Without a card or a main-hand weapon it stays 60.
    if (card && card->MasterHandWeapon && card->MasterHandWeapon->AttackType == EAttackType::Remote)
        RollAgiDice->CheckValue += 50;
    RollAgiDice->ResultValue = RollAgiDice->CheckValue;
    RollAgiDice->Result = EDiceResult::Success;
}

Task<> BattleRole::OnPlanAcion() { return CurrentPlanActionData->Run(); }

Task<> BattleRole::ResultAction()
{
    const Ref<BattleRole> self(this);
    // Asking first keeps a role that already has cover from being given the buff again.
    if (Data->PlanStates.Contains(EPlanState::FindCover) && !BuffHelper::HaveBuff(self, GameConstants::FINDCOVER_BUFF_ID))
        co_await BuffHelper::AddBuff(self, self, GameConstants::FINDCOVER_BUFF_ID, "");
}
