/*
 * Shows one extra die of a check, with a mark for its kind and its number. The component is reused
 * from a pool: Fresh must come first, as it sets value, kind and look anew, and the other calls
 * then change what it has shown.
 */
#include "battle/dice/UIDiceRewardElement.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/motion/Tween.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

REGISTER_CLASS(UIDiceRewardElement);

void UIDiceRewardElement::Look::Hide() const
{
    for (auto& mark : {RewardTrs, PunTrs, OrdinaryTrs})
        mark->SetActive(false);
    DiceResult->Owner()->SetActive(false);
}

void UIDiceRewardElement::Look::Show(RewardDiceType type, const std::string& value) const
{
    RewardTrs->SetActive(type == RewardDiceType::Reward);
    PunTrs->SetActive(type == RewardDiceType::Punishment);
    OrdinaryTrs->SetActive(type == RewardDiceType::Ordinary);
    // HideNumber may have switched it off on an earlier use.
    DiceResult->Owner()->SetActive(true);
    DiceResult->SetContent(value);
}

Ref<CanvasGroup> UIDiceRewardElement::DiceGroup() const { return Owner()->GetOrAdd<CanvasGroup>(); }

void UIDiceRewardElement::Fresh(int tarVaule, RewardDiceType diceType)
{
    // Asked only here, so the look stays the same until the next Fresh.
    const bool isBattle = BattleHelper::IsInBattle();
    TarDiceVaule = tarVaule;
    IsShowDice = false;
    // KeepOneDie or HideAnim may have faded a reused die.
    DiceGroup()->Alpha = 1;
    (isBattle ? _explore : _battle).Hide();
    (isBattle ? _battle : _explore).Show(diceType, ToText(tarVaule));
    Owner()->Rect()->SetSize(isBattle ? Vec2{10, 13} : Vec2{39, 49});
}

void UIDiceRewardElement::Conceal()
{
    // Writes both looks, so it needn't know which one is in use. TarDiceVaule stays as it was, and
    // the die still counts.
    for (auto& look : {_explore, _battle})
        look.DiceResult->SetContent("??");
}

void UIDiceRewardElement::HideNumber() { _battle.DiceResult->Owner()->SetActive(false); }

void UIDiceRewardElement::HideAnim()
{
    // IsShowDice must be set before this; the other dice are gone after 1.3 + 1 = 2.3 seconds.
    if (!IsShowDice)
        Tweens::Change(DiceGroup(), &CanvasGroup::Alpha, 0, 1)->After(1.3f);
}

void UIDiceRewardElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Trans_Reward", _explore.RewardTrs);
    f.Bind("Trans_Punish", _explore.PunTrs);
    f.Bind("Trans_Ordinary", _explore.OrdinaryTrs);
    f.Bind("Text_DiceResult", _explore.DiceResult);
    f.Bind("Trans_RewardBattle", _battle.RewardTrs);
    f.Bind("Trans_PunishBattle", _battle.PunTrs);
    f.Bind("Trans_OrdinaryBattle", _battle.OrdinaryTrs);
    f.Bind("Text_DiceResultBattle", _battle.DiceResult);
}
