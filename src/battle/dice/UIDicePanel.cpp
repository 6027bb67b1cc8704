/*
 * Carries a dice check from the request to the player's answer, for one roller or two against each
 * other. Roll and RollSkill store the check and await Run, which sets up the dials and calls
 * Throw; Throw settles a first result at once and starts the animation, whose moments call
 * SetPointToTarAngle and SetResultImage. Where a side has extra dice, ThrowExtraDice settles again
 * before the outcome appears. The tickets _opening and _throw let code that resumes after a wait
 * notice that its check or throw is over.
 */
#include "battle/dice/UIDicePanel.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/dice/UIDiceRewardElement.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/task/Busy.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "model/records/GameAchievement.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UIDicePanel);

// Another try costs 2, then 4, 8, 16, 32 and 64, and stays at 64. Close puts the price back to 2
// for the next check.
static constexpr int32_t FirstPrice = 2, HighestPrice = 64;
static constexpr float ExtraDieSeconds = 0.5f;

void UIDicePanel::Initialize()
{
    const Weak<UIDicePanel> self(this);
    Trans_Mask->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
    Anim_Content->Happened.Add([self](const std::string& moment) {
        if (moment == "SetPointToTarAngle")
            self->SetPointToTarAngle();
        else if (moment == "SetResultImage")
            self->SetResultImage();
    });
    Button_Continue->OnClick.Add([self] { self->Continue(); });
    Button_Again->OnClick.Add([self] { Forget(self->ThrowAgain()); });
}

Task<> UIDicePanel::Roll(EDiceShowType rollType, CheckDiceData check, bool isLoop, EDiceResult checkDiff, int setVaule)
{
    if (IsOpen || checkDiff == EDiceResult::None)
        co_return;
    // The members are written only after this wait: equipment may ask for a check of its own, and
    // that one uses the same _sides and _panelType.
    co_await Prepare({check});
    _panelType = rollType;
    _darkType = EDarkType::None;
    _checkDiff = checkDiff;
    _isLoopRoll = isLoop;
    _sides[0].Data = std::move(check);
    co_await Run({setVaule, 0});
}

Task<> UIDicePanel::RollSkill(EDiceShowType rollType, CheckDiceData atkRole, CheckDiceData defRole, bool isLoop,
                              EDarkType darkType, int setRoleVaule, int setNpcVaule)
{
    if (IsOpen)
        co_return;
    co_await Prepare({atkRole, defRole});
    _panelType = rollType;
    _darkType = darkType;
    _isLoopRoll = isLoop;
    _isSanCheck = false;
    _sides[0].Data = std::move(atkRole);
    _sides[1].Data = std::move(defRole);
    co_await Run({setRoleVaule, setNpcVaule});
}

Task<> UIDicePanel::UntilFree()
{
    // _isAwaited keeps the panel taken until the earlier Run has resumed and its caller can read
    // the results. While luck is being paid the panel is still open, so whatever the payment waits
    // for would hang here without the _isPaying exception.
    co_await Until([this] { return (!IsOpen && !_isAwaited) || _isPaying; }, Wait::AtEndOfFrame);
}

// What somebody wears may help him with this skill.
static Task<> UseEquipment(CheckDiceData check)
{
    auto role = check.Source.Lock();
    if (!role)
        role = BattleHelper::HeroInfo();
    if (!role || check.RollType != EDiceValueType::Skill)
        co_return;
    try {
        co_await role->TriggerEquipsSkillUsageEffect(check.RollId);
    } catch (const std::exception& failure) {
        Log::Exception(failure); // he rolls without it
    }
}

// Before there are any dice: what they wear may ask for a check of its own.
Task<> UIDicePanel::Prepare(std::vector<CheckDiceData> checks)
{
    for (auto& check : checks)
        co_await UseEquipment(check);
    if (IsOpen)
        co_await UntilFree();
}

Task<> UIDicePanel::Run(std::array<int32_t, 2> firstDice)
{
    IsOpen = true;
    const uint32_t opening = _opening.Begin();
    // The dials come first: IsContest asks the left one, and ShowCheck and Throw depend on its
    // answer.
    for (auto& side : _sides)
        side.Dial = DiceDial(_panelType, side.Data.CheckVaule);
    ShowCheck();
    Throw(firstDice, false);
    const Busy awaited(_isAwaited); // whoever rolled has yet to see the outcome
    // Looking at IsOpen alone could miss a close that is followed by a new opening before the next
    // look.
    co_await Until([this, opening] { return !IsOpen || !_opening.Is(opening); });
}

// These dice are the player's own, not the world's: a story that is loaded again rolls anew.
static int32_t RollDie()
{
    // A drawn 0 counts as 100, which leaves 0 free to mean that no value was set for the first
    // die.
    const int32_t value = Random::General().Range(0, 100);
    return value == 0 ? 100 : value;
}

void UIDicePanel::Throw(std::array<int32_t, 2> firstDice, bool isAgain)
{
    _throw.Begin();
    // Also of whoever rolled against him before.
    for (auto& side : _sides)
        for (auto& die : std::exchange(side.Elements, {}))
            side.Pool_RewardDice->Recycle(die->Trans());
    for (size_t i = Rollers().size(); i-- > 0;) {
        auto& side = _sides[i];
        side.FirstDie = side.Kept = firstDice[i] > 0 ? firstDice[i] : RollDie();
        side.Result = BattleDiceHelper::Judge(_panelType, side.FirstDie, side.Data.CheckVaule);
    }
    RollResultValue = _sides[0].FirstDie;

    bool hasExtraDice = false;
    for (auto& side : Rollers()) {
        // Reward and penalty dice cancel out: two of one kind and one of the other leave +1 or -1.
        side.ExtraDice = side.Data.GetRewardDiceCount() - side.Data.GetPunishDiceCount();
        hasExtraDice |= side.ExtraDice != 0;
    }
    // With extra dice this result is only provisional, so the record waits for ThrowExtraDice.
    Settle(!isAgain && !hasExtraDice);
    Trans_ButtonContent->SetActive(false);
    Trans_Result->Owner()->SetActive(false);
    ShowArcs(false);
    TurnPointersBack();
    _isTumbling = true;
    Anim_Content->Play("DiceCheckingBgStart");
    AudioManager::PlayFx(&SoundFxConfig::RollDice);
}

void UIDicePanel::Settle(bool isRecorded)
{
    CurrentResult = _sides[0].Result;
    // An equal level passes a single check, but the contest below needs a strictly higher one.
    if (!IsContest())
        IsCheckVec = BattleHelper::GetLevel(CurrentResult) >= BattleHelper::GetLevel(_checkDiff);
    else {
        DefResult = _sides[1].Result;
        IsCombatVec = BattleHelper::GetLevel(DefResult) < BattleHelper::GetLevel(CurrentResult);
    }
    if (isRecorded)
        for (auto& side : Rollers())
            GameAchievement::AddRecord(side.Data, CurrentResult, side.Data.Element.Lock());
}

void UIDicePanel::SetPointToTarAngle()
{
    // Cleared first, or OnFrame would go on writing running digits over the real ones.
    _isTumbling = false;
    for (auto& side : Rollers())
        ShowDigits(side);
    TurnPointers();
}

void UIDicePanel::SetResultImage()
{
    // One call throws for both sides, and it shows the outcome itself when it is done.
    for (auto& side : Rollers())
        if (side.ExtraDice != 0)
            return Forget(ThrowExtraDice(_throw.Current()));
    ShowOutcome();
}

Task<> UIDicePanel::ThrowExtraDice(uint32_t turn)
{
    ShowArcs(true);
    // Both sides' dice fall in the same rounds: +2 against -1 gives two rounds, the second for the
    // left side only.
    int32_t most = 0;
    for (auto& side : Rollers())
        most = std::max(most, std::abs(side.ExtraDice));
    for (int32_t i = 0; i < most; ++i) {
        for (auto& side : Rollers()) {
            if (i >= std::abs(side.ExtraDice))
                continue;
            auto die = side.Pool_RewardDice->Alloc<UIDiceRewardElement>();
            die->Fresh(RollDie(), side.ExtraDice > 0);
            // Fresh has just written the number and set the alpha to 1, which is why concealing
            // and fading in come after it.
            if (IsHidden(side))
                die->Conceal();
            die->DiceGroup()->Alpha = 0;
            Tweens::Change(die->DiceGroup(), &CanvasGroup::Alpha, 1, ExtraDieSeconds)->Ease(EEase::Linear);
            side.Elements.push_back(die);
        }
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        co_await Seconds(ExtraDieSeconds);
        if (!_throw.Is(turn))
            co_return;
    }
    for (auto& side : Rollers())
        KeepOneDie(side);
    Settle(true);
    TurnPointers();
    ShowOutcome();
}

void UIDicePanel::KeepOneDie(Side& side)
{
    std::vector<int32_t> rolls{side.FirstDie};
    for (auto& die : side.Elements)
        rolls.push_back(die->TarDiceVaule);
    side.Kept = BattleDiceHelper::KeepRoll(rolls, side.ExtraDice);
    side.Result = BattleDiceHelper::Judge(_panelType, side.Kept, side.Data.CheckVaule);
    // A hidden side gets its result but no fading, which would give away the die that counts.
    if (IsHidden(side))
        return;
    // At most one extra die is marked. With a first die of 40 and extras of 25 and 25, a kept 25
    // marks the first extra and fades the second; had the first die shown 25, both extras would
    // fade.
    bool isFound = side.Kept == side.FirstDie;
    for (auto& die : side.Elements) {
        die->IsShowDice = !isFound && die->TarDiceVaule == side.Kept;
        isFound |= die->IsShowDice;
        if (!die->IsShowDice)
            Tweens::Change(die->DiceGroup(), &CanvasGroup::Alpha, 0, RotaTime);
    }
    ShowDigits(side);
}

// --- Another try ---

void UIDicePanel::UpdataAgainCunsume() { _againConsume = std::min(HighestPrice, _againConsume * 2); }

Task<> UIDicePanel::ThrowAgain()
{
    auto hero = BattleHelper::HeroData();
    if (_consumeMode != EConsumeMode::None || _isPaying || !hero)
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    const uint32_t opening = _opening.Current();
    _isPaying = true;
    try {
        co_await hero->ChangeDataValue(ERoleExtraAttribute::None, EHeroAttribute::Luck, EExploreSkill::None,
                                       "-" + ToText(_againConsume), "");
    } catch (const std::exception& failure) {
        // Caught here so that _isPaying is cleared on this path too; left set, it would block
        // every later try.
        Log::Exception(failure);
    }
    _isPaying = false;
    if (!_opening.Is(opening))
        co_return;
    UpdataAgainCunsume();
    Throw({}, true);
}

// --- The end ---

void UIDicePanel::Continue()
{
    if (!IsOpen)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Close();
    AudioManager::PlayFx(&SoundFxConfig::EventLeaveTransform);
}

void UIDicePanel::Close()
{
    IsOpen = false;
    _isSanCheck = _isTumbling = false;
    _againConsume = FirstPrice;
    // Ending the tickets stops a ThrowExtraDice or ThrowAgain that is still waiting. The results
    // are left alone, because the caller of Run reads them after this.
    _opening.End();
    _throw.End();
    Trans_Mask->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
}

void UIDicePanel::OnFrame()
{
    if (!IsOpen)
        return;
    // A tip of the screen below would lie over the dice.
    if (IsAnyOpen<UIDetailedTipPanel>())
        UIDetailedTipPanel::Instance()->Close();
    if (_isTumbling)
        ShowTumbling();
}
