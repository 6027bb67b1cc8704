/*
 * Plays one dice check on a card: it takes back the dice of the last check, rolls, fills the
 * texts, lays out the dice and then waits until their animation has ended or been skipped. While
 * ShowDiceInfo waits, HideDiceInfo or a newer roll can overtake it, so it keeps the number it got
 * from _roll and gives up once that is no longer the current one. DiceAnimPlaying is what the last
 * wait goes by: OnLate clears it when the animation has run out, SkipDiceAnim at once.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "battle/dice/UIDiceRewardElement.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Fields.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "ui_battle/cards/UIBattleCharacterElement.h"

void UIBattleCharacterElement::DescribeDice(Fields& f)
{
    f.Bind("Pool_AdditionalDiceElement", Pool_AdditionalDiceElement);
    const std::string root = "Trans_DiceContent", dice = root + "/Trans_DiceCheckContent/Trans_Dices",
                      words = root + "/Trans_DiceDescContent/", result = words + "Trans_ResultContent/";
    // One path for two fields: the object that is switched on and off, and the animator on it.
    f.Bind(root, Trans_DiceContent);
    f.Bind(root, DiceRootAnimator);
    f.Bind(dice, DicesAnimator);
    f.Bind(dice + "/Trans_Dice1/Text_DiceCount1", Text_DiceCount1);
    f.Bind(dice + "/Trans_Dice2/Text_DiceCount2", Text_DiceCount2);
    f.Bind(root + "/Trans_AdditionalDice", Trans_AdditionalDice);
    BIND_ALL(words, Text_SelfSkillName, Text_SelfSkillNum, Text_Result);
    BIND_ALL(result, Text_SelfSkillResult, Trans_UpLv);
    BIND_ALL(result + "Trans_UpLv/", Text_UpLvTitle, Text_UpLvNum);
    f.Bind(result + "Trans_DownLv", Trans_DownLv);
    BIND_ALL(result + "Trans_DownLv/", Text_DownLvTitle, Text_DownLvNum);
}

Task<> UIBattleCharacterElement::ShowDiceInfo(Ref<DiceResultData> data, bool ignoreGreat)
{
    // Has to come before Begin, because it ends whatever roll is current.
    HideDiceInfo();
    const uint32_t roll = _roll.Begin();
    _isSkipped = false;
    auto role = data->Role.Lock();
    if (data->CheckType == EDiceValueType::Skill)
        co_await role->TriggerEquipsSkillUsageEffect(data->CheckId);
    // It counts, whatever has become of the card by now.
    const auto rolled = BattleDiceHelper::Roll(data, ignoreGreat);
    // Without values there are no dice to lay out, and SpaceDice measures the first one.
    if (!_roll.Is(roll) || rolled.Values.empty())
        co_return;
    ShowRoll(*data, rolled);
    // The player may have skipped while the equipment effect was still running; then the short
    // pause falls away too.
    if (!_isSkipped)
        co_await Seconds(0.1f);
    if (!_roll.Is(roll))
        co_return;
    Trans_DiceContent->SetActive(true);
    DiceAnimPlaying = true;
    // A skip that came before anything was playing has only been remembered. It can be carried out
    // now that DiceAnimPlaying is set.
    if (_isSkipped)
        SkipDiceAnim();
    // The flag alone wouldn't do: a newer roll sets it again, and this wait would go on for dice
    // that aren't its own.
    co_await Until([card = Ref(this), roll] { return !card->DiceAnimPlaying || !card->_roll.Is(roll); });
}

void UIBattleCharacterElement::SkipDiceAnim()
{
    // Noted even when nothing plays yet, so that ShowDiceInfo finds it after its waits.
    _isSkipped = true;
    if (!DiceAnimPlaying)
        return;
    // Position 1 is the end of a state, so both animators jump to how the dice lie at last.
    for (auto& animator : {DiceRootAnimator, DicesAnimator})
        animator->Play(animator->State(), 1);
    DiceAnimPlaying = false;
}

void UIBattleCharacterElement::HideDiceInfo()
{
    _roll.End();
    DiceAnimPlaying = false;
    // The list is emptied before the dice go back, so a second call can't return the same die
    // twice.
    for (auto& die : std::exchange(_diceRewardElement, {}))
        Pool_AdditionalDiceElement->Recycle(die->Trans());
    Trans_DiceContent->SetActive(false);
}

// --- What it shows ---

static std::string NameOfCheck(const DiceResultData& data)
{
    // CheckId means a different enum for each kind of check; any other kind has no name.
    switch (data.CheckType) {
    case EDiceValueType::Skill: return BattleHelper::GetLocalization(static_cast<EExploreSkill>(data.CheckId));
    case EDiceValueType::Attr: return BattleHelper::GetLocalization(static_cast<EHeroAttribute>(data.CheckId));
    case EDiceValueType::ExtraAttr: return BattleHelper::GetLocalization(static_cast<ERoleExtraAttribute>(data.CheckId));
    default: return {};
    }
}

// Those that have no room beside each other stand closer together, and their numbers would lie on one another.
void UIBattleCharacterElement::SpaceDice()
{
    constexpr float Spacing = 8; // a hundred is wider than its die
    constexpr size_t MostWithNumbers = 3;
    const size_t count = _diceRewardElement.size();
    const bool isCrowd = count > MostWithNumbers;
    auto row = Trans_AdditionalDice->Get<HorizontalLayoutGroup>();
    const float width = _diceRewardElement[0]->Owner()->Rect()->Width();
    // The first die keeps to one edge and the last to the other. In a row 300 wide with 6 dice of
    // 60, this gives (300 - 60) / 5 - 60 = -12, so each lies 12 over the next. A crowd has at
    // least 4 dice, so the divisor is never 0.
    row->Spacing = isCrowd ? (row->Owner()->Rect()->Width() - width) / static_cast<float>(count - 1) - width : Spacing;
    if (isCrowd)
        for (auto& die : _diceRewardElement)
            die->HideNumber();
}

void UIBattleCharacterElement::ShowRoll(const DiceResultData& data, const BattleDiceHelper::Rolled& rolled)
{
    for (size_t i = 0; i < rolled.Values.size(); ++i)
        if (auto die = Pool_AdditionalDiceElement->Alloc<UIDiceRewardElement>()) {
            // The first value is the ordinary die, and the sign of ExtraDice tells what all the
            // others are. Three values with ExtraDice at 2 give one ordinary and two reward dice.
            die->Fresh(rolled.Values[i], i == 0                 ? RewardDiceType::Ordinary
                                         : rolled.ExtraDice > 0 ? RewardDiceType::Reward
                                                                : RewardDiceType::Punishment);
            _diceRewardElement.push_back(die);
        }
    // Only now, since the spacing depends on how many dice there are.
    SpaceDice();
    Text_SelfSkillName->SetContent(data.CheckName);
    Text_SelfSkillNum->SetContent(data.CheckType == EDiceValueType::None
                                      ? ToText(data.CheckValue)
                                      : NameOfCheck(data) + " " + ToText(data.CheckValue));
    Text_SelfSkillResult->SetContent(ToText(data.ResultValue));
    constexpr Color lamp{1, 0.831f, 0.541f}, wound{0.878f, 0.333f, 0.29f};
    Text_Result->SetContent(BattleHelper::GetLocalization(data.Result));
    Text_Result->Color = data.IsSuccess() ? lamp : wound;

    // Shows the result next to the one rolled, with the number where it begins for this check
    // value. Where there is none on that side, the whole object is hidden.
    auto showNeighbour = [&](EDiceResult band, auto& object, auto& title, auto& number) {
        object->SetActive(band != EDiceResult::None);
        title->SetContent(BattleHelper::GetLocalization(band));
        number->SetContent(ToText(BattleDiceHelper::GetBorderValue(band, data.CheckValue)));
    };
    showNeighbour(BattleDiceHelper::GetBetterResult(data.Result), Trans_UpLv, Text_UpLvTitle, Text_UpLvNum);
    showNeighbour(BattleDiceHelper::GetWorseResult(data.Result), Trans_DownLv, Text_DownLvTitle, Text_DownLvNum);

    // The cards of the two sides mirror each other.
    auto& tens = IsEnemy ? Text_DiceCount1 : Text_DiceCount2;
    auto& units = IsEnemy ? Text_DiceCount2 : Text_DiceCount1;
    // 47 becomes 4 and 7, 5 becomes 0 and 5, and 100 becomes 10 and 0.
    tens->SetContent(ToText(data.ResultValue / 10));
    units->SetContent(ToText(data.ResultValue % 10));
}
