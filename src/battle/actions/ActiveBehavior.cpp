/*
 * Carries out what one role has chosen for its turn in a battle. BattleActiveBehaviorData::Run
 * marks the action as running and hands it to an ActiveBehavior, which lets a confused role hurt
 * itself, passes an item use on to the item, or plays a card. A card goes to its targets one by
 * one, with a roll for each, or to all at once after a single roll. Both ways roll first, then
 * log, and then let UseSkillToTarget weigh the target's check or defence before the card takes
 * effect.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/ConfigureFactory.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/sheets/SkillSheets.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "story/UINarratorPanel.h"
#include "ui_battle/UIBattlePanel.h"

namespace {

using Roles = std::vector<Ref<BattleRole>>;

// One of those whom an action is for, and the check that opposes it. Nobody may stand where it was aimed.
struct Aim
{
    Ref<BattleRole> Role;
    // Null when nothing opposes the action.
    Ref<DiceResultData> Dice;
    // Filled in only when the action aims at places, or for those hit by a stray shot of
    // AllAtOnce.
    TargetPositionData Position;
};

// One role's turn: everything from the first throw to the last blow.
class ActiveBehavior final : public Object
{
public:
    // Self is weak in the action; locking it here keeps the role alive through all the waits of
    // the turn.
    ActiveBehavior(const Ref<BattleActiveBehaviorData>& action, const Ref<BattleFightContent>& fight)
        : _action(action), _self(action->Self.Lock()), _fight(fight)
    {
    }
    Task<> Run();

private:
    Task<> HurtSelf();
    Task<> UseItem();
    std::vector<Aim> TakeAim() const;
    Task<> OneByOne(std::vector<Aim> aims);
    Task<> AllAtOnce(std::vector<Aim> aims);
    Task<> UseSkillToTarget(Ref<BattleRole> target, Ref<DiceResultData> targetDice, bool isAOE);
    Task<> MeetDefence(Ref<BattleRole> target, Ref<DiceResultData> targetDice);
    Task<> MutiLevelAction(Ref<BattleRole> target);
    Task<> Attack();

    bool Shoots() const;
    void AddCircumstances(const Ref<BattleRole>& target);
    void PlayCard();
    Task<> SpendBullet();
    Task<Ref<BattleRole>> GetRemoteAttackSingleGreatFailureTarget();
    Task<Roles> GetRemoteAttackRangeGreatFailureTarget();
    int32_t DistanceTo(const BattleRole& role) const;

    // Read from the action each time, never kept: UnEquipSkill may set it to null while a step is
    // awaited.
    Ref<BattleSkillData> Card() const { return _action->SkillData; }
    Ref<DiceResultData> Dice() const { return _action->RollDice; }
    std::string Told(const DiceResultData& dice) const { return EnumText(dice.Result) + "|" + ToText(dice.ResultValue); }

    Ref<BattleActiveBehaviorData> _action;
    Ref<BattleRole> _self;
    Ref<BattleFightContent> _fight;
    // The shot goes where it shouldn't: whoever it hits never saw it coming.
    bool _remoteGreatFail = false;
};

Task<> Roll(std::vector<Ref<DiceResultData>> checks)
{
    // Callers may pass null for a check that nobody makes. The list is a copy, so theirs keeps its
    // length and order.
    std::erase(checks, nullptr);
    return UIBattlePanel::Instance()->ShowRoleSkillDice(checks, false);
}

Task<> ActiveBehavior::Run()
{
    if (_self->IsUnableAct())
        co_return;
    // Confusion comes before the choice is looked at, so it replaces an item use as well as a
    // card.
    if (BuffHelper::HaveBuff(_self, GameConstants::CONFUSE_BUFF_ID))
        co_return co_await HurtSelf();
    // Places become roles only now, so whoever stands there at this moment is meant. This has to
    // come before UseItem, which reads Targets; Turn empties the list again afterwards.
    if (_action->IsSelectPosition)
        for (auto& place : _action->TargetsPos)
            if (auto role = _fight->GetPositionRole(place.Index, place.SelectAlly))
                _action->Targets.push_back(role);
    if (_action->BehaviorType == BattleActiveBehaviorType::UseItem)
        co_return co_await UseItem();

    _action->ReloadWeapon();
    const auto aims = TakeAim();
    // An empty place still counts as an aim, so a card thrown at it is played. Only an action
    // without any aim, or without a card, ends here.
    if (aims.empty() || !Card())
        co_return;
    co_await (_action->IsAOEAction() ? AllAtOnce(aims) : OneByOne(aims));
}

Task<> ActiveBehavior::HurtSelf()
{
    const auto words =
        BeginSentences(Format(Localized(GameConstants::CONFUSE_BUFF_TIP_KEY), _self->Data->NameInSentence()));
    co_await UINarratorPanel::Instance()->Open(words, nullptr, ESpeakerRole::None);
    // Rolled anew each time from the configured dice. The role is both attacker and victim of the
    // hit that follows, with its base weapon.
    const int32_t damage = DiceValueData(ConfigureFactory::Instance()->ConfuseDamage).GetValue();
    co_await _self->OnHit(_self, damage, _self->Data->BaseWeapon);
}

Task<> ActiveBehavior::UseItem()
{
    const auto use = _action->ItemUsageData;
    const auto item = use ? use->Item : nullptr;
    if (!item)
        co_return;
    Roles targets;
    // Targets are weak: those that no longer exist are left out.
    for (auto& target : _action->Targets)
        if (target)
            targets.push_back(target.Lock());
    // Wasted means that places were chosen and nobody stands at any of them. With two places and
    // one role the item still works, on that role.
    const bool isWasted = _action->IsSelectPosition && !_action->TargetsPos.empty() && targets.empty();
    switch (use->UsageType) {
    case EItemUsageType::Attribute:
    case EItemUsageType::Skill: {
        // One signed difference becomes two counts, of which at least one is 0: 2 gives 2 and 0,
        // -1 gives 0 and 1.
        const int32_t extra = Dice()->GetRewardAndPunishDiceDiff();
        co_await item->SkillUsageProcess(_self, use->UsageType, use->Id, targets, isWasted, std::max(extra, 0),
                                         std::max(-extra, 0));
        break;
    }
    case EItemUsageType::Normal:
        co_await item->TriggerNormalUsageEffect(_self, use->NormalUsageIndex, targets, isWasted);
        break;
    case EItemUsageType::Repair: co_await item->RepairItem(_self); break;
    default: break;
    }
}

// --- Playing a card ---

std::vector<Aim> ActiveBehavior::TakeAim() const
{
    // One aim for each place or target, in the order chosen. Role stays null for an empty place,
    // so that the place can still be rolled for and logged.
    std::vector<Aim> aims;
    if (_action->IsSelectPosition)
        for (auto& place : _action->TargetsPos)
            aims.push_back({_fight->GetPositionRole(place.Index, place.SelectAlly), nullptr, place});
    else
        for (auto& target : _action->Targets)
            aims.push_back({target.Lock(), nullptr, {}});
    for (auto& aim : aims)
        aim.Dice = _action->GetTargetCompareSkill(aim.Role);
    return aims;
}

// False as well without a card or without a weapon in the master hand.
bool ActiveBehavior::Shoots() const
{
    auto weapon = Card() ? Card()->MasterHandWeapon : nullptr;
    return weapon && weapon->AttackType == EAttackType::Remote;
}

void ActiveBehavior::PlayCard()
{
    if (auto model = _self->Model.Lock(); model && Card())
        model->PlayBattleAnim(Card()->Row()->SpriteAnim, Card()->Row()->Anim);
}

Task<> ActiveBehavior::SpendBullet()
{
    // Takes one charge for each call. OneByOne calls it for every target it rolls for and
    // AllAtOnce once, so three targets cost three bullets there and one here.
    if (auto weapon = Card() ? Card()->MasterHandWeapon : nullptr; weapon && weapon->IsUseBullet())
        co_await weapon->SetCharge(_self, weapon->GetCharge(_self->Data) - 1);
}

// What makes this one target easier, or harder.
void ActiveBehavior::AddCircumstances(const Ref<BattleRole>& target)
{
    // One die at most, even if the target is in a coma and has no defence either.
    if (Card()->Type == ESkillType::Attack && (target->Data->AbnormalState == EAbnormalState::Coma ||
                                               target->CurrentDefenseData->Type == EDefenseActionType::None))
        Dice()->AddTempRewardDice(1, Localized("battle_enemyaction_none"));
    // Cover only hinders shooting; a blow at close range ignores it.
    if (auto* cover = target->Data->PlanStates.Find(EPlanState::FindCover); cover && Shoots())
        Dice()->AddTempPunishDice(1, BattlePlanActionData::OrginOf(EPlanActionType::SearchCover, *cover));
}

Task<> ActiveBehavior::OneByOne(std::vector<Aim> aims)
{
    for (auto& aim : aims) {
        // Asked again before each target, since the last one may have ended the battle, cost the
        // role its card or left it unable to act.
        if (_self->IsUnableAct() || _fight->CurrentResult != EFightResult::None || _fight->IsFightOver() || !Card())
            co_return;
        const bool isEmpty = _action->IsSelectPosition && !aim.Role;
        // Dead or vanished targets are passed over without a roll, a bullet or a punishment die.
        // An empty place is not: it goes on to the roll.
        if (!isEmpty && (!aim.Role || aim.Role->IsDeath()))
            continue;
        if (!isEmpty)
            AddCircumstances(aim.Role);
        // An earlier blow may have used up his defence, or left him lying there.
        if (aim.Dice && !_action->GetTargetCompareSkill(aim.Role))
            aim.Dice = nullptr;
        // The same dice object is rolled for every target, so its result holds only until the next
        // pass of the loop.
        co_await Roll({Dice(), aim.Dice});

        // Kept apart from aim.Role, because a stray shot changes who is hit while the log still
        // names who was meant.
        auto target = aim.Role;
        _remoteGreatFail = Shoots() && Dice()->Result == EDiceResult::GreatFail;
        // This may give null, when everybody was lucky. The shot is then logged and the bullet
        // spent, but nobody is hit.
        if (_remoteGreatFail)
            target = co_await GetRemoteAttackSingleGreatFailureTarget();
        // The log line comes before the blow, so that what the blow causes is told after it. An
        // Effect card is logged by role even when it aims at a place.
        if (_action->IsSelectPosition && Card()->Type != ESkillType::Effect)
            _fight->LogRecorder->AddActiveSkillLogForPosition(_self, aim.Position.Index, Card(), Dice(), target, isEmpty);
        else if (_remoteGreatFail)
            _fight->LogRecorder->AddStrayShotLog(_self, aim.Role, target);
        else
            _fight->LogRecorder->AddActiveSkillLogForRole(_self, aim.Role, Card(), Dice(), aim.Dice);
        PlayCard();
        // A stray shot goes on without an opposing check, so its victim gets no defence.
        if (target && !isEmpty)
            co_await UseSkillToTarget(target, _remoteGreatFail ? nullptr : aim.Dice, false);
        co_await SpendBullet();
        // Added after the blow, so the first target is met without this die, the second after one
        // and the third after two.
        Dice()->AddPunishDice(1, Localized("battle_diceorign_duocixingdong"));
        if (aims.size() > 1)
            co_await BattleHelper::ShowBattleLog();
    }
}

Task<> ActiveBehavior::AllAtOnce(std::vector<Aim> aims)
{
    // The role's own check and all opposing ones are rolled together, so one result of his is held
    // against every target.
    std::vector<Ref<DiceResultData>> checks{Dice()};
    for (auto& aim : aims)
        checks.push_back(aim.Dice);
    co_await Roll(checks);
    PlayCard();
    co_await SpendBullet();
    _remoteGreatFail = Shoots() && Dice()->Result == EDiceResult::GreatFail;
    // Noted before a stray shot clears the aims, as the log still has to name who was meant.
    const auto meant = aims.empty() ? nullptr : aims.front().Role;
    if (_remoteGreatFail) {
        // A shot that goes badly wrong misses everyone it was meant for; the unlucky on the
        // shooter's own side take their place, with no check against it.
        aims.clear();
        for (const auto& role : co_await GetRemoteAttackRangeGreatFailureTarget())
            aims.push_back({role, nullptr, {role->PositionInBattle, role->IsAlly()}});
    }
    // Once for the whole action, however many it hits. UseSkillToTarget leaves it out when isAOE
    // is true.
    if (Card() && Card()->Type == ESkillType::Attack)
        co_await Attack();
    if (_self->IsUnableAct())
        co_return;
    const auto log = _fight->LogRecorder;
    // The card is asked for on every pass, since a target's reaction may take it away.
    for (size_t i = 0; i < aims.size() && Card(); ++i) {
        const auto aim = aims[i];
        // An empty place has no role and stays in, for its log line.
        if (aim.Role && aim.Role->IsDeath())
            continue;
        log->ResetActionString();
        // Four cases: a stray shot at roles, a card logged by role, places hit as intended, and a
        // stray shot at places. In the last one aims lists the unlucky, who can outnumber the
        // places, hence the check of the index.
        if (!_action->IsSelectPosition && _remoteGreatFail)
            log->AddStrayShotLog(_self, meant, aim.Role);
        else if (!_action->IsSelectPosition || Card()->Type == ESkillType::Effect)
            log->AddActiveSkillLogForRole(_self, aim.Role, Card(), Dice(), aim.Dice);
        else if (!_remoteGreatFail)
            log->AddActiveSkillLogForPosition(_self, aim.Position.Index, Card(), Dice(), nullptr, !aim.Role);
        else if (i < _action->TargetsPos.size())
            log->AddActiveSkillLogForPosition(_self, _action->TargetsPos[i].Index, Card(), Dice(), aim.Role, false);
        if (aim.Role)
            co_await UseSkillToTarget(aim.Role, aim.Dice, true);
        co_await BattleHelper::ShowBattleLog();
    }
}

// What clothes, weapons and states do whenever their bearer attacks.
Task<> ActiveBehavior::Attack()
{
    // Either of these may hurt or kill the attacker himself, which is why both callers look at his
    // state afterwards.
    co_await _self->TriggerEquipsAttackEffect();
    co_await _self->TriggerBuffs(ESkillModuleType::Battle, EBuffTriggerType::Attack);
}

// --- One against one ---

Task<> ActiveBehavior::MutiLevelAction(Ref<BattleRole> target)
{
    // An empty task when the card is gone, so callers may await it without asking.
    return Card() ? Card()->UseAction(_self, target, _action) : Task<>();
}

Task<> ActiveBehavior::UseSkillToTarget(Ref<BattleRole> target, Ref<DiceResultData> targetDice, bool isAOE)
{
    // Rolling may have cost him the card.
    if (Card() && Card()->Type == ESkillType::Attack && !isAOE) {
        co_await Attack();
        if (_self->IsDeath())
            co_return;
    }
    // Asked after the attack effects, which may have killed the target or taken the card.
    if (target->IsDeath() || !Card())
        co_return;
    if (Card()->Type != ESkillType::Effect) {
        if (targetDice)
            co_return co_await MeetDefence(target, targetDice);
        GameHelper::MyDebug("直接攻击方：" + _self->Data->Name() + "," + Told(*Dice()) + "防守方：" + target->Data->Name(),
                            5);
        // With no check against it, a success is enough. A stray shot lands although its own roll
        // failed.
        if (Dice()->IsSuccess() || _remoteGreatFail)
            co_await MutiLevelAction(target);
        co_return;
    }
    bool works = true;
    if (targetDice) {
        GameHelper::MyDebug(
            _self->Data->Name() + "技能对抗" + EnumText(Dice()->Result) + "-PK-" + EnumText(targetDice->Result), 5);
        // A card with a CheckSkill has to reach a higher level than the target, so a tie goes to
        // the target. Without one only the target's roll counts, and the card works if that fails.
        works = Card()->Row()->CheckSkill != 0 ? Dice()->GetLevel() > targetDice->GetLevel() : !targetDice->IsSuccess();
    }
    if (works)
        co_await MutiLevelAction(target);
    else if (Card()->Id == GameConstants::DISARM_SKILL_ID)
        _fight->LogRecorder->AddDisarmSkillLog(_self, target, nullptr, EDiceResult::Fail);
}

Task<> ActiveBehavior::MeetDefence(Ref<BattleRole> target, Ref<DiceResultData> targetDice)
{
    const auto defence = target->CurrentDefenseData;
    // A defence that is used up, or was never chosen, leaves only the attacker's own roll to
    // decide.
    if (defence->ActionCount <= 0 || defence->Type == EDefenseActionType::None) {
        if (Dice()->IsSuccess())
            co_await MutiLevelAction(target);
        co_return;
    }
    // Each attack met costs one, whether or not the defence holds. With ActionCount 1 the second
    // attack of the round ends in the branch above.
    --defence->ActionCount;
    const bool strikesBack = defence->Type == EDefenseActionType::StrikeBack;
    GameHelper::MyDebug("攻击方：" + _self->Data->Name() + "," + Told(*Dice()) +
                            (strikesBack ? "防守反击方：" : "防守方：") + target->Data->Name() + "," + Told(*targetDice),
                        5);
    // Levels are compared, not the results themselves, because the enum's order doesn't rank the
    // outcomes.
    const int32_t attack = Dice()->GetLevel(), answer = targetDice->GetLevel();
    // Two plain failures are a tie as well, but this one doesn't let the attacker through against
    // somebody who strikes back.
    const bool bothFail = Dice()->Result == EDiceResult::Fail && targetDice->Result == EDiceResult::Fail;
    // Who dodges needs to be as good, who strikes back has to be better.
    if (attack > answer || (strikesBack && attack == answer && !bothFail))
        co_return co_await MutiLevelAction(target);
    // Shown whenever the attack didn't get through, for those who strike back too.
    if (auto model = target->Model.Lock())
        model->PlayModelAnim("Dodge");
    // Striking back takes a better roll. After two plain failures neither side is hurt.
    if (strikesBack && attack < answer)
        co_await defence->MutiLevelAction(_self);
}

// --- Shots that go badly wrong ---

// Those who were out of luck, of these.
Task<Roles> Unlucky(Roles roles)
{
    // The dead go first, so that roles and checks below have the same length and share their
    // indices.
    std::erase_if(roles, [](const Ref<BattleRole>& role) { return role->IsDeath(); });
    std::vector<Ref<DiceResultData>> checks;
    for (auto& role : roles)
        checks.push_back(BattleDiceHelper::NewAttributeCheck(EHeroAttribute::Luck, role));
    // The panel gets a copy of the list, but the same check objects, so the results can be read
    // from checks afterwards.
    co_await Roll(checks);
    Roles hit;
    for (size_t i = 0; i < roles.size(); ++i)
        if (checks[i]->Result == EDiceResult::Fail || checks[i]->Result == EDiceResult::GreatFail)
            hit.push_back(roles[i]);
    co_return hit;
}

int32_t ActiveBehavior::DistanceTo(const BattleRole& role) const
{
    // The two sides face each other with their slots 0: from slot 0 to the enemy's slot 0 is 1,
    // from slot 1 to his slot 2 is 4. On one side, slots 0 and 2 are 2 apart.
    if (role.IsAlly() != _self->IsAlly())
        return _self->PositionInBattle + role.PositionInBattle + 1;
    return std::abs(_self->PositionInBattle - role.PositionInBattle);
}

// Whoever stands in front of the shooter is in danger first, then everybody.
Task<Ref<BattleRole>> ActiveBehavior::GetRemoteAttackSingleGreatFailureTarget()
{
    const int32_t slot = _self->PositionInBattle;
    Ref<BattleRole> front;
    // Goes towards slot 0 and stops at the first role it finds, dead or alive: from slot 2 it
    // looks at 1, then at 0. From slot 0 there is nobody to find.
    for (int32_t before = slot - 1; before >= 0 && slot <= 2 && !front; --before)
        front = _fight->GetPositionRole(before, _self->IsAlly());
    // A living role in front is the only one in danger: if his luck holds, the shot hits nobody.
    // The rest are drawn in only when there is no such role.
    if (front && !front->IsDeath()) {
        const auto hit = co_await Unlucky({front});
        co_return hit.empty() ? nullptr : front;
    }
    // A copy, so the battle's own list stays as it is. The shooter isn't taken out, and at
    // distance 0 he comes first if he is listed and unlucky.
    auto everybody = _fight->Allies;
    everybody.insert(everybody.end(), _fight->CurWaveEnemies.begin(), _fight->CurWaveEnemies.end());
    const auto hit = co_await Unlucky(everybody);
    // At equal distance the first in the list is hit, so allies come before enemies. With nobody
    // unlucky this is the end of the list, and the result null.
    const auto nearest = std::ranges::min_element(hit, {}, [&](auto& role) { return DistanceTo(*role); });
    co_return nearest == hit.end() ? nullptr : *nearest;
}

Task<Roles> ActiveBehavior::GetRemoteAttackRangeGreatFailureTarget()
{
    // Only the shooter's own side is in danger here, the shooter included if he is listed.
    if (_self->IsAlly())
        return Unlucky(_fight->Allies);
    return Unlucky(Roles(_fight->CurWaveEnemies.begin(), _fight->CurWaveEnemies.end()));
}

} // namespace

Task<> BattleActiveBehaviorData::Run()
{
    auto fight = BattleHelper::FightContent();
    // Does nothing outside a battle, or once the role is gone. ActiveBehavior relies on both being
    // there.
    if (!fight || !Self)
        co_return;
    // However it ends, the next round begins with nothing left of this one.
    struct Turn
    {
        explicit Turn(const Ref<BattleActiveBehaviorData>& action) : Action(action) { Action->IsRunning = true; }
        // Being a destructor, it also runs when the turn ends early or by an exception.
        ~Turn()
        {
            Action->IsRunning = false;
            Action->RollDice->ClearDiceCount();
            // Only targets worked out from places are dropped; those chosen as roles stay in the
            // list.
            if (Action->IsSelectPosition)
                Action->Targets.clear();
        }
        Ref<BattleActiveBehaviorData> Action;
    };
    // Has to be a named local made before the await: it then lives until the turn is over, and
    // holds the action alive as long.
    const Turn turn(Ref<BattleActiveBehaviorData>(this));
    // The temporary object lasts until the awaited task is done, so its members stay valid while
    // the turn is suspended.
    co_await Make<ActiveBehavior>(Ref<BattleActiveBehaviorData>(this), fight)->Run();
}
