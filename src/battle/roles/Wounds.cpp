/*
 * Turns blows, losses and recovery into changes of hit points, sanity and magic, and hit points
 * into wounds, coma and death. A hit runs from OnHit, which takes off the armour, to SetDamage,
 * which weighs the blow, and on to SetLiftState and SetAbnormalState. These two guard against
 * repeats, write the new state, and ask whether the fight is over. Recovery goes the other way
 * through Gain, and eases a wound by one step at full hit points. The map differs from a battle:
 * there is no coma there, and the last hit point is final.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/task/Busy.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

namespace {

using enum ELifeState;

Task<> CheckFightOver()
{
    auto fight = BattleHelper::FightContent();
    return fight ? fight->CheckFightOver(false) : Task<>();
}

// Some battles end when everybody lies down, and the story needs them alive.
bool IsSpared(const BattleRole& role)
{
    // The investigator's side is spared if the story needs the defeat, the others if it needs the
    // victory. Outside a fight nobody is.
    auto fight = BattleHelper::FightContent();
    auto info = fight ? fight->CreateInfo : nullptr;
    return info && (role.IsAlly() ? info->IsBattleFailForStory() : info->IsBattleVictoryForStory());
}

void LogState(const Ref<BattleRole>& role, ELifeState before)
{
    const auto now = role->Data->LifeState();
    // Higher states are worse, so the last argument is true when the role has got better.
    if (auto fight = BattleHelper::FightContent())
        fight->LogRecorder->AddLifeStateChangeLog(role, before != now, now, before > now);
}

void FreshSheet(const Ref<RoleData>& data)
{
    if (IsAnyOpen<UICharacterInfoPanel>())
        UICharacterInfoPanel::Instance()->FreshRoleMessage(data);
}

void ShowNumber(const Ref<RoleModel>& model, int32_t number, bool isHurt)
{
    if (model && model->Hud)
        Forget(model->Hud->ShowHudNum(number, model->Trans(), isHurt));
}

} // namespace

Task<> BattleRole::OnAttack(Ref<BattleRole>, int32_t)
{
    auto model = Model.Lock();
    // One shot at several goes on when the first of them has struck the shooter down.
    if (!model || IsUnableAct() || !model->CheckSpriteAnimExist("attack"))
        co_return;
    if (model->SpriteAnim->CurrentPlayAnimKey != "attack")
        co_await Seconds(model->PlaySpriteAnim("attack", false, 1));
    else // its card has begun the movement already
        while (model && model->SpriteAnim && model->SpriteAnim->CurrentPlayAnimKey == "attack")
            co_await NextFrame();
    // Asked again after the wait: whoever was struck down during his own attack must not stand up
    // into the idle pose.
    if (model && !IsUnableAct())
        model->PlayIdle(BattleHelper::IsInBattle());
}

Task<> BattleRole::OnHit(Ref<BattleRole>, int32_t damage, Ref<ItemData> weapon)
{
    // Damage 12 against armour 5 leaves 7, and against armour 15 it leaves 0, never a healing. The
    // sum is done in 64 bits so that extreme values can't overflow.
    const auto left = static_cast<int32_t>(std::clamp<int64_t>(int64_t{damage} - Data->Armor, 0, INT32_MAX));
    auto model = Model.Lock();
    if (model && weapon) {
        Forget(model->PlayHit(weapon->HitFx.FX_Path, weapon->HitFx.PosType));
        Forget(model->PlayFx(weapon->TargetFx.FX_Path, false, weapon->TargetFx.PosType));
    }
    // On the map the loss tells of itself, if there is one.
    if (left == 0 || BattleHelper::IsInBattle())
        ShowNumber(model, left, true);
    co_await Seconds(0.5f);
    if (left > 0)
        co_await SetDamage(static_cast<uint32_t>(left));
    FreshSheet(Data);
}

// A blow counts by its size: against all the hit points of a role, and against those that it had left.
Task<> BattleRole::SetDamage(uint32_t damage)
{
    if (damage == 0)
        co_return;
    // Kept from before the loss, since the comparisons below need what the role had, not what is
    // left.
    const uint32_t before = Data->Hp;
    const bool isOnMap = !BattleHelper::IsInBattle(); // where nobody outlives his last hit point
    // The life state is read at each call. The answer before the loss and the one after it can
    // differ if something changed the role in between.
    const auto isLast = [&] {
        return damage >= Data->MaxHp || (damage >= before && (isOnMap || Data->LifeState() == NearDeath));
    };
    // Made only for a last blow. Once made, it lives until this task ends, through all the waits
    // below.
    std::optional<Busy> dying;
    if (isLast())
        dying.emplace(IsDying);
    // Widened before the minus sign, because negating an unsigned number would wrap around to a
    // huge gain.
    co_await Data->ChangeRoleExtraAttribute(ERoleExtraAttribute::CurrentHp, ToText(-int64_t{damage}), "");
    const auto state = Data->LifeState();
    // A wound would be a step back into life.
    if (state == Death)
        co_return;
    if (isLast() && !isOnMap) { // there he was healed meanwhile, or he would be dead by now
        co_await SetLiftState(Death);
    } else if (damage >= before) {
        // With 6 of 10 hit points, a blow of 6 makes a healthy or slightly wounded role severely
        // wounded, and a severely wounded one near death. In battle the next such blow is the
        // last.
        co_await SetLiftState(state < SevereWound ? SevereWound : NearDeath);
        co_await SetAbnormalState(EAbnormalState::Coma);
    } else if (damage >= Data->MaxHp - damage) {
        // Near death is worse than a severe wound, so setting the latter would heal him.
        if (state != NearDeath)
            co_await SetLiftState(SevereWound);
        co_await SetAbnormalState(EAbnormalState::Coma);
    } else if (state == None)
        co_await SetLiftState(SlightWound);
}

Task<> BattleRole::SetLiftState(ELifeState state)
{
    const Ref<BattleRole> self(this);
    const auto before = Data->LifeState();
    // Also keeps death from running its course twice.
    if (state == before)
        co_return;
    // He stops at near death, in a coma. The fight is checked here as well, because
    // SetAbnormalState returns early if he was in a coma already.
    if (state == Death && IsSpared(*this)) {
        Data->SetLifeState(NearDeath);
        LogState(self, before);
        co_await SetAbnormalState(EAbnormalState::Coma);
        co_await CheckFightOver();
        co_return;
    }
    Data->SetLifeState(state);
    // Asked before the buffs are cleared, as the answer depends on one of them. A role that comes
    // back gets no log entry, no failed challenge and no check of the fight.
    const bool comesBack = state == Death && BuffHelper::HaveBuff(self, GameConstants::GOLDENFINGER_BUFF_ID);
    if (!comesBack)
        LogState(self, before);
    if (state != Death)
        co_return;
    auto model = Model.Lock();
    if (comesBack) {
        if (model)
            model->PlaySpriteAnim("death", false, 1);
        co_await BuffHelper::ClearBuffAfterDeath(self);
        co_await Seconds(1);
        co_return;
    }
    // The coma ends first, then the figure falls, and only then are the buffs cleared. The fight
    // is checked last, when all of this is settled.
    co_await SetAbnormalState(EAbnormalState::None);
    if (model)
        co_await model->PlayDeath();
    co_await BuffHelper::ClearBuffAfterDeath(self);
    if (IsHero)
        HallWorld::Instance()->ChallengeFailure();
    co_await CheckFightOver();
}

Task<> BattleRole::SetAbnormalState(EAbnormalState state)
{
    if (state == Data->AbnormalState || (state == EAbnormalState::Coma && !BattleHelper::IsInBattle()))
        co_return;
    // Set before the buff work, so a call with the same state from inside that work returns at
    // once.
    Data->AbnormalState = state;
    Ref<BattleRole> self(this);
    // Waking up can't end a fight, so this way skips the check below.
    if (state == EAbnormalState::None) {
        co_await BuffHelper::RemoveBuff(self, GameConstants::COMA_BUFF_ID);
        co_return;
    }
    if (state == EAbnormalState::Coma)
        co_await BuffHelper::AddBuff(self, self, GameConstants::COMA_BUFF_ID, "");
    co_await CheckFightOver();
}

Task<> BattleRole::RecoverSelf(int32_t value)
{
    co_await Gain(ERoleExtraAttribute::CurrentHp, value);
    // Read after the gain, which may have changed it. One call eases one step at most: a severely
    // wounded role healed from 8 to 10 of 10 needs another recovery for the next step. Death is
    // never undone here.
    const auto state = Data->LifeState();
    if (Data->Hp == Data->MaxHp && state != None && state != Death)
        co_await SetLiftState(static_cast<ELifeState>(static_cast<int>(state) - 1));
    FreshSheet(Data);
}

// --- Sanity and magic ---

Task<> BattleRole::Gain(ERoleExtraAttribute type, int32_t value)
{
    // On the map hit points tell of themselves.
    const bool isTold = type != ERoleExtraAttribute::CurrentHp || BattleHelper::IsInBattle();
    if (auto model = Model.Lock(); model && model->Hud && isTold) {
        model->PlayRecover();
        ShowNumber(model, value, false);
    }
    co_await Data->ChangeRoleExtraAttribute(type, ToText(value), "");
    FreshSheet(Data);
}

Task<> BattleRole::RecoverSan(int32_t value) { return Gain(ERoleExtraAttribute::CurrentSan, value); }
Task<> BattleRole::RecoverMp(int32_t value) { return Gain(ERoleExtraAttribute::CurrentMp, value); }

Task<> BattleRole::ReduceSan(int32_t value)
{
    // Losing sanity waits for the hit movement before anything is taken; losing magic has no such
    // movement.
    if (auto model = Model.Lock())
        co_await model->PlayHit("", ERolePointType::Center);
    co_await Lose(ERoleExtraAttribute::CurrentSan, value);
}

Task<> BattleRole::ReduceMp(int32_t value) { return Lose(ERoleExtraAttribute::CurrentMp, value); }

Task<> BattleRole::Lose(ERoleExtraAttribute type, int32_t value)
{
    // The sign doesn't matter: 5 and -5 both take 5 away. Widening comes first because the lowest
    // 32-bit number has no positive counterpart.
    const int64_t loss = std::abs(int64_t{value});
    auto change = Data->ChangeRoleExtraAttribute(type, ToText(-loss), "");
    ShowNumber(Model.Lock(), static_cast<int32_t>(loss), true);
    co_await change;
    FreshSheet(Data);
}
