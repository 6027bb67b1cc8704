/*
 * Turns what happens in a battle into sentences for the log. The recorder's methods pick a list of
 * text keys by dice result, target or item; Say takes one key from that list, localizes it and
 * fills in the arguments, and the sentence then goes to Record, RecordResult or RecordBuff. Some
 * items and states have words of their own, found under a key built from a name and an ending, and
 * these come before the general sentence. Arguments are passed in the order that the texts of a
 * list expect, so two lists in the same choice must agree on it.
 */
#include "battle/fight/BattleLogRecorder.h"
#include "battle/fight/BattleMessageLocalizationConfig.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/sheets/ItemSheets.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffResFactory.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"

REGISTER_CLASS(BattleMessageLocalizationConfig);

using Config = BattleMessageLocalizationConfig;
using Keys = Config::Keys;
using enum EDiceResult;

std::string Config::GetLocalization(const Keys& keys)
{
    // A list without keys makes an empty sentence instead of an error.
    if (keys.empty())
        return "";
    // A single key needs no draw. With three keys the call is RandomRange(0, 3), so the upper
    // bound must be one that is never drawn itself.
    return Localized(keys[keys.size() == 1 ? 0 : BattleHelper::RandomRange(0, static_cast<int32_t>(keys.size()))]);
}

template <class... A>
static std::string Say(Keys Config::* keys, const A&... arguments)
{
    // The list is named by a pointer to member, so callers write only &Config::Something and the
    // instance is looked up here, at the moment of speaking.
    return BeginSentences(Format(Config::GetLocalization((*Config::Instance()).*keys), arguments...));
}

// A sentence that only one thing, card or state has. Empty if the texts know none.
template <class... A>
static std::string OwnWords(const std::string& key, const A&... arguments)
{
    const std::string text = Localized(key);
    // A text that equals its key counts as missing. Callers take the empty result as the sign to
    // use the general sentence.
    return text == key ? "" : BeginSentences(Format(text, arguments...));
}

static std::string NameOf(const Ref<BattleRole>& role) { return role->Data->NameInSentence(); }

static std::string AimOf(const Ref<BattleRole>& source, const Ref<BattleRole>& target)
{
    // Whoever aims at himself is not named twice: a word for "himself" that fits his sex takes the
    // place of the name, with a neutral one for any other value of Sex.
    if (source != target)
        return NameOf(target);
    const auto sex = source->Data->Sex;
    return Localized(sex == ESex::Man     ? "battlelog_self_male"
                     : sex == ESex::Woman ? "battlelog_self_female"
                                          : "battlelog_self");
}

// --- Blows and cards ---

// Who is named first depends on who has the better part in the sentence.
std::string BattleLogRecorder::DescribeBlow(const Ref<BattleRole>& source, const Ref<BattleRole>& target, EDiceResult blow,
                                            const Ref<DiceResultData>& answer) const
{
    const std::string attacker = NameOf(source), defender = NameOf(target);
    // Without an answer the blow alone decides. No result gives no sentence, and whatever is
    // neither None, GreatFail, Fail nor GreatSuccess is told as a plain success.
    if (!answer) {
        if (blow == GreatFail)
            return Say(&Config::AttackEmptyGreatFail, attacker, defender);
        return blow == None           ? ""
               : blow == GreatSuccess ? Say(&Config::AttackEmptyGreatSuccess, attacker, defender)
               : blow == Fail         ? Say(&Config::AttackEmptyFail, attacker, defender)
                                      : Say(&Config::AttackEmptySuccess, attacker, defender);
    }
    const auto& defence = *target->CurrentDefenseData;
    // A defender without an action for his defence gets no sentence, even though an answer was
    // rolled.
    if (defence.ActionCount < 1)
        return "";
    // Above zero the attacker has the better level, at zero they are equal. The two defences read
    // a tie differently: a dodge fails only above zero, so a tie saves the defender, while
    // striking back succeeds only below zero, so a tie doesn't help him.
    const int32_t ahead = BattleHelper::GetLevel(blow) - answer->GetLevel();
    const bool isPerfect = answer->Result == GreatSuccess;
    if (defence.Type == EDefenseActionType::Dodge) {
        if (ahead > 0)
            return Say(answer->Result == GreatFail ? &Config::AttackDodgeFailNGFToGF : &Config::AttackDodgeFailOther,
                       defender, attacker);
        // From here on the dodge has worked. Two great successes are a tie, which is why this case
        // stands after the failed dodges.
        if (isPerfect && blow == GreatSuccess)
            return Say(&Config::AttackDodgeSuccessGSToGS, attacker, defender);
        // A great failure is told from the attacker's side, unless the dodge was perfect: then the
        // sentence below praises the defender instead.
        if (!isPerfect && blow == GreatFail)
            return Say(answer->Result == GreatFail ? &Config::AttackDodgeSuccessGFToGF : &Config::AttackDodgeSuccessGFToNGF,
                       attacker, defender);
        return Say(isPerfect ? &Config::AttackDodgeSuccessNGSToGS : &Config::AttackDodgeSuccessOther, defender, attacker);
    }
    // Striking back also needs a skill to strike with. Other kinds of defence have no sentence
    // here.
    if (defence.Type != EDefenseActionType::StrikeBack || !target->Data->StrikeBackSkill)
        return "";
    if (ahead < 0) {
        // The same preference as for the dodge: the attacker's great failure is the story only if
        // the answer wasn't a great success.
        if (!isPerfect && blow == GreatFail)
            return Say(&Config::AttackStrickSuccessGFToNGF, attacker, defender);
        return Say(isPerfect ? &Config::AttackStrickSuccessNGSToGS : &Config::AttackStrickSuccessOther, defender, attacker);
    }
    // Both failed, so neither hits. This must be asked before the cases below, which tell of a
    // blow that gets through.
    if (blow == Fail && answer->Result == Fail)
        return Say(&Config::AttackStrickBothFail, defender, attacker);
    // A great success that wasn't beaten. If the answer was perfect too, it is a tie, and the
    // attacker still has the better of it.
    if (blow == GreatSuccess)
        return Say(isPerfect ? &Config::AttackStrickFailGSToGS : &Config::AttackStrickFailGSToOther, defender, attacker);
    return Say(answer->Result == GreatFail ? &Config::AttackStrickFailOtherToGF : &Config::AttackStrickFailOther, defender,
               attacker);
}

void BattleLogRecorder::AddActiveSkillLogForRole(const Ref<BattleRole>& source, const Ref<BattleRole>& target,
                                                 const Ref<BattleSkillData>& skill, const Ref<DiceResultData>& sourceDice,
                                                 const Ref<DiceResultData>& targetDice)
{
    // The target's dice may be missing: this is a case of its own further down, not a reason to
    // stay silent.
    if (!source || !skill || !sourceDice)
        return;
    // With nobody there, only an effect card is worth a line, and it borrows the sentence of an
    // item used on an empty place.
    if (!target) {
        if (skill->Type == ESkillType::Effect)
            Record(Say(&Config::UseItemEmptyPosition, NameOf(source), skill->Name()));
        return;
    }
    // Cards that aren't effects are told as blows, and only if a weapon in the master hand belongs
    // to them.
    if (skill->Type != ESkillType::Effect) {
        if (skill->MasterHandWeapon)
            Record(DescribeBlow(source, target, sourceDice->Result, targetDice));
        return;
    }
    const auto& row = *skill->Row();
    // There are three ways to judge the card. If the target has no dice, the card itself judges
    // the source's roll. If the row names a check, the source needs the higher level, so a tie
    // goes to the target. If it names none, the source's roll doesn't count and the card works
    // when the target's roll fails.
    const bool hasCheck = row.CheckSkill != 0;
    // Whoever can't oppose it is at its mercy.
    const bool works = !targetDice ? skill->Helps(*sourceDice)
                       : hasCheck  ? sourceDice->GetLevel() > targetDice->GetLevel()
                                   : !BattleHelper::IsSuccess(targetDice->Result);
    // Each card has its own words.
    const std::string aim = AimOf(source, target),
                      told = Format(Localized(row.Name + (works ? "_works" : "_fails")), NameOf(source), aim);
    // The card's own sentence is complete already and goes into the general one as its last
    // argument. It is looked up without a fallback, so a new effect card needs a text for both
    // endings, "_works" and "_fails".
    Record(Say(works ? &Config::EffectSkillSuccess : &Config::EffectSkillFail, NameOf(source), skill->Name(), aim, told));
}

void BattleLogRecorder::AddActiveSkillLogForPosition(const Ref<BattleRole>& source, int32_t,
                                                     const Ref<BattleSkillData>& skill, const Ref<DiceResultData>& dice,
                                                     const Ref<BattleRole>& greatFailRole, bool isEmptyPosition)
{
    // Only attacks with a weapon in the master hand are told here; for other cards aimed at a
    // place nothing is written.
    if (!source || !skill || !dice || skill->Type != ESkillType::Attack || !skill->MasterHandWeapon)
        return;
    const std::string attacker = NameOf(source), place = Localized("battlelog_targetpos");
    // An empty place comes before any look at the dice. A great failure has two sentences: one
    // names whoever was hit by mistake, and the other, in the last branch, is reached only if
    // there was nobody.
    if (isEmptyPosition)
        Record(Say(&Config::AttackRangeEmptyPosition));
    else if (dice->Result == GreatFail && greatFailRole)
        Record(Say(&Config::AttackRangeGreatFail, attacker, place, AimOf(source, greatFailRole)));
    else if (dice->Result != None)
        Record(Say(dice->Result == GreatFail      ? &Config::AttackRangeGreatFailWithNoTarget
                   : dice->Result == Fail         ? &Config::AttackRangeFail
                   : dice->Result == GreatSuccess ? &Config::AttackRangeGreatSuccess
                                                  : &Config::AttackRangeSuccess,
                   attacker, place));
}

void BattleLogRecorder::AddStrayShotLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target,
                                        const Ref<BattleRole>& hit)
{
    if (!source || !target)
        return;
    // These are the sentences for shots at a place, with the target's name where the place would
    // stand. Nobody hit, the target hit after all, and somebody else hit are the three endings; if
    // the shot hits the shooter, AimOf gives the word for himself.
    const std::string attacker = NameOf(source), aim = NameOf(target);
    if (!hit)
        Record(Say(&Config::AttackRangeGreatFailWithNoTarget, attacker, aim));
    else if (hit == target)
        Record(Say(&Config::AttackRangeSuccess, attacker, aim));
    else
        Record(Say(&Config::AttackRangeGreatFail, attacker, aim, AimOf(source, hit)));
}

void BattleLogRecorder::AddDisarmSkillLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target,
                                          const Ref<ItemData>& item, EDiceResult result)
{
    if (!source || !target)
        return;
    // The item matters only after a success: without one, the sentence says that there was no
    // weapon to lose and names only the source.
    if (!BattleHelper::IsSuccess(result))
        Record(Say(&Config::DisarmFail, NameOf(source), NameOf(target)));
    else if (item)
        Record(Say(&Config::DisarmSuccessWithWeapon, NameOf(source), NameOf(target), item->Name()));
    else
        Record(Say(&Config::DisarmSuccessWithoutWeapon, NameOf(source)));
}

// --- Items ---

void BattleLogRecorder::AddUseItemLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target,
                                      const Ref<ItemData>& item, EDiceResult result, const std::string& checkName,
                                      bool isEmptyPosition)
{
    if (!source || !item)
        return;
    // This comes before the test of the target, because an empty place has none and the use is
    // still worth a line.
    if (isEmptyPosition)
        return Record(Say(&Config::UseItemEmptyPosition, NameOf(source), item->Name()));
    if (!target)
        return;
    std::string aim = AimOf(source, target);
    // While the source's choice is for a place, the text speaks of the place, even though a target
    // was passed.
    if (source->CurrentBehaviourData->IsSelectPosition)
        aim = Localized("battlelog_targetpos");
    // No name of a check means that nothing was rolled, so the result is ignored.
    if (checkName.empty())
        return Record(Say(&Config::NormalUseItem, NameOf(source), aim, item->Name()));
    const std::string end = BattleHelper::IsSuccess(result) ? "_works" : "_fails";
    // An item called X in its sheet looks for "X_works" or "X_fails". If there is no such text, or
    // no configuration, the general sentence names the check and its result instead.
    const auto own = item->Config ? OwnWords(item->Config->Sheet->Name + end, NameOf(source), aim) : "";
    Record(own.empty() ? Say(&Config::SkillUseItem, NameOf(source), aim, item->Name(), checkName,
                             BattleHelper::GetLocalization(result))
                       : own);
}

void BattleLogRecorder::AddRepairItemLog(const Ref<BattleRole>&, const Ref<ItemData>& item, EDiceResult result)
{
    // The role is not used: the sentence is about the item alone.
    if (item)
        Record(Say(BattleHelper::IsSuccess(result) ? &Config::RepairItemSuccess : &Config::RepairItemFail, item->Name()));
}

void BattleLogRecorder::AddBreakItemLog(const Ref<BattleRole>& role, const Ref<ItemData>& item)
{
    // Neither argument is tested, so callers must pass both.
    Record(Say(&Config::BreakItem, NameOf(role), item->Name()));
}

// --- What changes ---

void BattleLogRecorder::AddValueChangeLog(const std::string& attrName, const std::string& preValue,
                                          const std::string& afterValue, const std::string& roleName, bool isCurHpChange)
{
    // An unknown value or one that stayed the same is no change, and nothing is recorded.
    if (preValue.empty() || afterValue.empty() || preValue == afterValue)
        return;
    if (isCurHpChange) {
        // From "7" to "10" the gain is 3, told with the words for recovery if there are some. From
        // "10" to "7" it is -3, told as a change by 3, since the sign is dropped. Both sentences
        // get the new value, not the old one.
        const int32_t gain = ParseInt(afterValue) - ParseInt(preValue);
        const bool hasOwnWords = gain > 0 && !Config::Instance()->HPRecover.empty();
        const auto keys = hasOwnWords ? &Config::HPRecover : &Config::HPChange;
        RecordResult(ActionResultType::HpChange, Say(keys, roleName, afterValue, std::abs(gain)), roleName);
    } else
        RecordResult(ActionResultType::OtherValueChange,
                     Say(&Config::ValueChange, attrName, preValue, afterValue, roleName), roleName + attrName);
}

void BattleLogRecorder::AddMendingLog(const Ref<BattleRole>& role) { Record(Say(&Config::Mending, NameOf(role))); }

std::string BattleLogRecorder::DescribeState(const Ref<BattleRole>& role, ELifeState state, bool isHeal)
{
    const auto keys = isHeal ? &Config::RecoverLifeStateChange : &Config::DamageLifeStateChange;
    auto& all = (*Config::Instance()).*keys;
    // An empty list silences these changes altogether, and front() below needs at least one key.
    if (all.empty())
        return "";
    // The first key of the list is also the stem for the words of a single state: the key, "_" and
    // the state's text. Another key at the front therefore changes where those words are looked
    // for.
    const auto own = OwnWords(all.front() + "_" + EnumText(state), NameOf(role));
    return own.empty() ? Say(keys, NameOf(role), BattleHelper::GetName(state)) : own;
}

void BattleLogRecorder::AddLifeStateChangeLog(const Ref<BattleRole>& target, bool stateChanged, ELifeState afterState,
                                              bool isHeal)
{
    // The state is passed even if it is the same as before, so the flag decides whether there is
    // anything to tell.
    if (target && stateChanged)
        RecordResult(ActionResultType::LifeStateChange, DescribeState(target, afterState, isHeal), NameOf(target));
}

void BattleLogRecorder::AddArmorOffsetLog(const Ref<BattleRole>& role, int32_t offset)
{
    if (role)
        RecordResult(ActionResultType::ArmorChange, Say(&Config::ArmorChange, NameOf(role), offset), NameOf(role));
}

// --- States ---

// For its end ("_over") or for its work ("_works").
static std::string OwnWords(const BuffData& buff, const Ref<BattleRole>& role, const char* what)
{
    // A state without configuration has no words of its own, and the callers fall back on the
    // general sentence.
    return buff.Config ? OwnWords(buff.Config->Sheet->BuffName + what, NameOf(role)) : "";
}

// Hidden states never reach the log through the methods that ask here. Both pointers are tested
// too, so it has to be asked before either is used.
static bool IsShown(const Ref<BattleRole>& role, const Ref<BuffData>& buff) { return role && buff && !buff->IsHide(); }

void BattleLogRecorder::AddClearBuffLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff)
{
    // For the dead the end of a state isn't told. The order matters: IsShown has made sure of the
    // role before IsDeath is called.
    if (!IsShown(role, buff) || role->IsDeath())
        return;
    const auto own = OwnWords(*buff, role, "_over");
    RecordBuff(role, buff, own.empty() ? Say(&Config::ClearBuff, NameOf(role), buff->Name()) : own);
}

void BattleLogRecorder::AddBuffTriggeredLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff)
{
    if (!IsShown(role, buff))
        return;
    const auto own = OwnWords(*buff, role, "_works");
    RecordBuff(role, buff, own.empty() ? Say(&Config::TriggerBuff, NameOf(role), buff->Name()) : own);
}

static Keys Config::* EffectOf(const BuffData& buff)
{
    switch (buff.Id) {
    case GameConstants::COMA_BUFF_ID: return &Config::BuffComa;
    case GameConstants::BURN_BUFF_ID: return &Config::BuffBurn;
    case GameConstants::BLEED_BUFF_ID: return &Config::BuffBleed;
    case GameConstants::FRACTURE_BUFF_ID: return &Config::BuffFracture;
    case GameConstants::POISON_BUFF_ID:
        // Poison has three degrees by its layers: up to 3, from 4 to 6, and from 7 on. With 5
        // layers it is BuffPoison2.
        return buff.CurLayer <= 3 ? &Config::BuffPoison1 : buff.CurLayer <= 6 ? &Config::BuffPoison2 : &Config::BuffPoison3;
    default: return nullptr;
    }
}

void BattleLogRecorder::AddBuffEffectLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff)
{
    // There is no general sentence here: states that EffectOf doesn't know leave no line. The name
    // is passed twice because the texts have room for two arguments.
    if (auto keys = IsShown(role, buff) ? EffectOf(*buff) : nullptr)
        RecordBuff(role, buff, Say(keys, NameOf(role), NameOf(role)));
}

void BattleLogRecorder::AddCheckComaStateLog(const Ref<BattleRole>& role, EDiceResult result)
{
    // Without a result there was no check to tell of. What is left after the three named results
    // counts as a plain success.
    if (role && result != None)
        Record(Say(result == GreatSuccess ? &Config::ConCheckGreatSuccess
                   : result == GreatFail  ? &Config::ConCheckGreatFail
                   : result == Fail       ? &Config::ConCheckFail
                                          : &Config::ConCheckSuccess,
                   NameOf(role)));
}
