/*
 * Carries a round from phase to phase. EnterPhase shows the tip and runs the work of the phase:
 * Preprepare brings in the wave, tidies the kept choice and lets the comatose and confused roll;
 * Choose starts all decisions at once and waits for them; Resolve carries out the plans and then
 * lets the fighters act by their agility. The phases share the two sides, CurrentResult and
 * SequenceList, and a result ends both the waiting and the acting early.
 */
#include "battle/fight/BattleFightContent.h"

#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Log.h"
#include "engine/task/Time.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"

// A round: everybody chooses at once, and acts in turn.

std::vector<Ref<BattleRole>> BattleFightContent::Fighters() const
{
    // This is a copy, so a loop that waits in its middle can go on even if somebody leaves a side
    // meanwhile. Allies come first, and CheckActionSequence relies on that for ties.
    auto all = Allies;
    all.insert(all.end(), CurWaveEnemies.begin(), CurWaveEnemies.end());
    return all;
}

Task<> BattleFightContent::EnterPhase(EFightPhase phase)
{
    if (phase == CurrentPhase || _isFightOver)
        co_return;
    // Set before the first wait, so that a second call for the same phase returns at once while
    // the tip is still shown.
    CurrentPhase = phase;
    co_await UIBattlePanel::Instance()->ShowRoundTip(phase);
    if (phase == EFightPhase::LookStage)
        co_await Look();
    else if (phase == EFightPhase::PreprepareStage)
        co_await Preprepare();
    else if (phase == EFightPhase::ActionStage)
        co_await Choose();
    else if (phase == EFightPhase::ResultStage)
        co_await Resolve();
}

Task<> BattleFightContent::Look()
{
    for (auto& role : Fighters())
        co_await role->OnBattleFirstRound();
    UIBattlePanel::Instance()->UpdateWaveTip(false);
}

// --- Before they choose ---

// What he chose last time stays, unless he can't do it any more.
static void KeepChoice(const Ref<BattleRole>& hero)
{
    auto& choice = *hero->CurrentBehaviourData;
    // The dead have no card, so the player couldn't take back what was for them.
    std::erase_if(choice.Targets, [](auto& target) { return !target || target->IsDeath(); });
    // Without a card only the fallen targets are removed; the rest of the choice stays.
    if (!choice.SkillData)
        return;
    auto& data = *hero->Data;
    // The card is given up if he no longer has it or it is banned. Otherwise only the surplus
    // targets go, from the end: with three targets and two actions left, the first two stay.
    if (std::ranges::count(data.BattleSkills, choice.SkillData) == 0 ||
        std::ranges::count(data.BannedBattleSkill, choice.SkillData->Id) > 0)
        choice.UnEquipSkill();
    else if (const auto most = static_cast<size_t>(choice.SkillData->GetSkillMaxActionCount(hero->Data));
             choice.Targets.size() > most)
        choice.Targets.resize(most); // there are fewer bullets than last time
    // Asked last, because both the dead and the lack of actions can leave the card without a
    // target.
    if (choice.Targets.empty())
        choice.UnEquipSkill();
}

Task<> BattleFightContent::Preprepare()
{
    // The new wave has to be in place before its number is logged and the fighters are listed.
    co_await UpdateCurrentWaveEnemies();
    LogRecorder->AddRoundLog(CurWave, Round);
    const auto fighters = Fighters();
    for (auto& role : fighters) {
        auto card = role->CurrentBehaviourData->SkillData;
        // A weapon whose card can't be used leaves the hand before KeepChoice looks at what is
        // left of the choice.
        if (card && card->MasterHandWeapon && !card->CheckCanUse(role))
            co_await card->MasterHandWeapon->UnEquipWeapon(role);
        if (role->IsHero)
            KeepChoice(role);
        role->OnRecoverConCheckOver();
    }
    // Done for everybody before the two steps below, which read the dice for constitution and
    // power.
    for (auto& role : fighters) {
        role->InstallConCheck();
        role->InstallPowCheck();
    }
    // Waking comes first: whoever wakes now can shake off his confusion in the same round, and
    // whoever sleeps on is passed over there.
    co_await WakeComatose();
    co_await ClearConfused();
}

Task<> BattleFightContent::WakeComatose()
{
    std::vector<Ref<BattleRole>> sleepers;
    std::vector<Ref<DiceResultData>> dice;
    for (auto& role : Fighters())
        if (role->CheckComaNeedConCheck()) {
            sleepers.push_back(role);
            dice.push_back(role->RollConDice);
        }
    auto panel = UIBattlePanel::Instance();
    LogRecorder->ResetActionString();
    panel->ClearBattleMessageText();
    // Even if nobody sleeps, the old message is cleared and the panel hidden.
    if (dice.empty()) {
        panel->HideBattleMessagePanel();
        co_return;
    }
    panel->ShowBattleMessagePanel();
    co_await panel->ShowRoleSkillDice(dice, false);
    for (auto& role : sleepers) {
        // Asked again, because time has passed since the dice were gathered and he may be awake by
        // now.
        if (!role->CheckComaNeedConCheck())
            continue;
        LogRecorder->ResetActionString();
        role->OnComaConCheckOver();
        co_await panel->UpdateBattleMessageAfterActionEnd();
    }
    panel->HideBattleMessagePanel();
    panel->ClearBattleMessageText();
    co_await Seconds(0.5f);
}

Task<> BattleFightContent::ClearConfused()
{
    std::vector<Ref<BattleRole>> confused;
    std::vector<Ref<DiceResultData>> dice;
    for (auto& role : Fighters())
        if (!role->CheckComaNeedConCheck() && BuffHelper::HaveBuff(role, GameConstants::CONFUSE_BUFF_ID)) {
            confused.push_back(role);
            dice.push_back(role->RollPowDice);
        }
    if (dice.empty())
        co_return;
    co_await UIBattlePanel::Instance()->ShowRoleSkillDice(dice, false);
    // The dice are shown together first, and only then do the results take effect.
    for (auto& role : confused)
        role->OnConfusePowCheckOver();
    co_await Seconds(0.5f);
}

// --- They choose ---

// Nobody waits for somebody who can't choose, or whose script fails.
Task<> BattleFightContent::EnterActionStage(Ref<BattleRole> role, std::shared_ptr<int> decided)
{
    // Nobody waits for this task itself, so a failure has to be caught here. The count goes up on
    // every path, for the dead as well, or Choose would wait for one who never decides.
    try {
        if (!role->IsDeath())
            co_await role->ActionSelect(role);
    } catch (const std::exception& failure) {
        Log::Exception(failure, role->Data->NameInBattle + " can't decide");
    }
    ++*decided;
}

Task<> BattleFightContent::Choose()
{
    for (auto& role : Fighters())
        co_await UpdateRoleItems(role);
    auto panel = UIBattlePanel::Instance();
    if (Hero && !Hero->IsUnableAct())
        panel->SwitchSelectPanel(EShowType::Action);
    IsOpenEnemeyDes = true;
    CurrentSelectLookRole = Hero;
    const auto fighters = Fighters();
    // Every check for a plan is ready before the first fighter begins to choose.
    for (auto& role : fighters)
        role->InstallPlanCheck();
    // The count is shared, because a decision may still be running after a result has ended the
    // waiting in Choose.
    auto decided = std::make_shared<int>(0);
    for (auto& role : fighters)
        Forget(EnterActionStage(role, decided));
    Ref<BattleFightContent> self(this);
    // Taken from the same list that started the decisions, so the number to wait for stays right
    // even if a side changes.
    const int all = static_cast<int>(fighters.size());
    co_await Until([=] { return *decided == all || self->CurrentResult != EFightResult::None; });
    panel->SwitchSelectPanel(EShowType::None);
}

bool BattleFightContent::IsChoosing() const
{
    // Without a hero the whole phase counts as choosing.
    return CurrentPhase == EFightPhase::ActionStage && !(Hero && Hero->IsActionDecision);
}

void BattleFightContent::OnActionOver() { Forget(ConfirmChoice()); }

Task<> BattleFightContent::ConfirmChoice()
{
    using enum BattleActiveBehaviorType;
    auto hero = BattleHelper::HeroInfo();
    auto& choice = *hero->CurrentBehaviourData;
    const bool hasItem = choice.ItemUsageData && choice.ItemUsageData->Item;
    // Passing is asked first, since it needs neither card nor target. Then a missing card or item
    // is reported before a missing target, and after either message he remains undecided.
    if (BattleChoiceRow::MayPass(choice))
        hero->IsActionDecision = true;
    else if ((choice.BehaviorType == UseSkill && !choice.SkillData) || (choice.BehaviorType == UseItem && !hasItem))
        co_await UIMsgConfirmPanel::Instance()->Show("未选择主动技能");
    else if (choice.TargetCount() > 0)
        hero->IsActionDecision = true;
    else
        co_await UIMsgConfirmPanel::Instance()->Show("未选择目标");
}

// --- They act ---

Task<> BattleFightContent::TriggerRound(EBuffTriggerType trigger)
{
    // The dead are left out, except those who have this state: their buffs still work.
    for (auto& role : Fighters())
        if (!role->IsDeath() || BuffHelper::HaveBuff(role, GameConstants::GOLDENFINGER_BUFF_ID))
            co_await role->TriggerBuffs(ESkillModuleType::Battle, trigger);
}

// Plans always work out. They are made before anybody acts.
Task<> BattleFightContent::MakePlans()
{
    const auto fighters = Fighters();
    bool hasPlan = false;
    for (auto& role : fighters)
        if (role->CurrentPlanActionData->Type != EPlanActionType::None && !role->CheckComaNeedConCheck()) {
            // The roll is overwritten, whatever it was. The comatose don't get this, and their
            // plan alone doesn't set the others going.
            role->CurrentPlanActionData->RollDice->Result = EDiceResult::Success;
            hasPlan = true;
        }
    // One plan is enough for everybody to be called, including those who have none.
    if (hasPlan)
        for (auto& role : fighters)
            co_await role->OnPlanAcion();
}

Task<> BattleFightContent::Resolve()
{
    UIBattlePanel::Instance()->ShowBattleMessagePanel();
    co_await TriggerRound(EBuffTriggerType::RoundStart);
    // Asked after the buffs of the round's start, so a coma that begins or ends there already
    // counts.
    for (auto& role : Fighters())
        if (!role->CheckComaNeedConCheck())
            role->InstallAgilityCheck();
    co_await MakePlans();
    for (auto& role : Fighters())
        co_await role->ResultAction();
    CheckActionSequence();
    co_await OnCalculationResult();
    // The choice is checked while it still refers to the item used, before UpdateRoleItems deals
    // with what is used up.
    DropStaleChoice();
    for (auto& role : Fighters())
        co_await UpdateRoleItems(role);
    co_await CheckFightOver(true);
    // If the fight has just ended, the buffs for the end of the round no longer work.
    if (!_isFightOver)
        co_await TriggerRound(EBuffTriggerType::RoundEnd);
}

// The nimblest first; of equals, the investigator's side.
void BattleFightContent::CheckActionSequence()
{
    const auto speed = [](auto& role) { return role->RollAgiDice->CheckValue; };
    SequenceList.clear();
    // Each is put behind all who are at least as fast. With an ally at 60 and enemies at 70 and
    // 60, the order is the enemy at 70, the ally, then the enemy at 60. The comatose have no turn.
    for (auto& role : Fighters())
        if (!role->CheckComaNeedConCheck())
            SequenceList.insert(std::ranges::upper_bound(SequenceList, speed(role), std::greater(), speed), role);
}

Task<> BattleFightContent::OnCalculationResult()
{
    while (!SequenceList.empty() && CurrentResult == EFightResult::None) {
        LogRecorder->ResetActionString();
        LogRecorder->SetRoleActionPeriod(true);
        auto actor = SequenceList.front();
        co_await actor->ActionStart();
        co_await actor->CurrentBehaviourData->Run();
        co_await actor->ActionEnd();
        // Removed by who he is and not by his place, so it stays right if his action changed the
        // list.
        std::erase(SequenceList, actor);
        LogRecorder->SetRoleActionPeriod(false);
        if (!actor->CheckComaNeedConCheck())
            co_await UIBattlePanel::Instance()->UpdateBattleMessageAfterActionEnd();
    }
    LogRecorder->SetRoleActionPeriod(false);
    LogRecorder->ResetActionString();
}

// What the investigator can do once more he may keep for the next round.
void BattleFightContent::DropStaleChoice()
{
    if (!Hero)
        return;
    auto& choice = *Hero->CurrentBehaviourData;
    auto card = choice.SkillData;
    const int32_t weapons = card && card->Row() ? card->Row()->TriggerWeaponType : 0;
    // Only cards with weapon type 1 or 2 keep their targets; a card without a row counts as 0 and
    // loses them.
    if (card && weapons != 1 && weapons != 2) {
        choice.Targets.clear();
        choice.TargetsPos.clear();
    }
    if (choice.BehaviorType == BattleActiveBehaviorType::UseItem) {
        if (!choice.ItemUsageData || !choice.ItemUsageData->Item || choice.ItemUsageData->Item->ChargeCount() < 1)
            choice.Clear();
    } else if (choice.BehaviorType == BattleActiveBehaviorType::UseSkill) {
        auto weapon = card ? card->MasterHandWeapon : nullptr;
        // A card without a weapon is never kept. A weapon that counts its charges needs at least
        // one left, and one that doesn't count them stays.
        if (!weapon || (weapon->IsExitCharge() && weapon->GetCharge(Hero->Data) < 1))
            choice.Clear();
    }
}
