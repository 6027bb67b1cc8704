/*
 * Marks on the cards of both sides what a role's current action aims at, and which cards can still
 * be picked. UpdateCharacterSelectState wipes all marks and then goes over the cards once: where
 * chance decides, it marks each possible target, otherwise it shows how often a card is chosen and
 * puts an arrow on those that can be tapped.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/cards/UIBattleCharacterElement.h"

#include <algorithm>

// How often the action aims at this card: at whoever stands there, or at the place itself.
static int32_t CountTargets(const BattleActiveBehaviorData& action, const UIBattleCharacterElement& card)
{
    if (action.IsSelectPosition)
        return static_cast<int32_t>(std::ranges::count(action.TargetsPos, TargetPositionData{card.Index, !card.IsEnemy}));
    // A role can be in the list more than once: A, B, A gives 2 for A. The test of card.Role keeps
    // a target that is gone, which locks to null, from matching an empty card.
    return static_cast<int32_t>(
        std::ranges::count_if(action.Targets, [&](auto& target) { return card.Role && target.Lock() == card.Role; }));
}

void UIBattlePanel::UpdateCharacterSelectState(const Ref<BattleRole>& role, bool playAnim)
{
    // Comes before the early return, so that a role without an action leaves the cards bare.
    HideAllCharacterSelectShow();
    auto action = role ? role->CurrentBehaviourData : nullptr;
    const bool isCard = action && action->BehaviorType == BattleActiveBehaviorType::UseSkill;
    if (!action || (isCard && !action->SkillData))
        return;
    using enum ETargetSelect;
    const auto kind = action->GetTargetSelectType();
    const bool isForEnemies = BattleHelper::CheckSelectEnemy(kind), isPlace = action->IsSelectPosition;
    const bool isRandom =
        kind == (isPlace ? Enemy_Random_Pos : Enemy_Random) || kind == (isPlace ? Self_Random_Pos : Self_Random);
    // Only a card can have several targets. With a maximum of 3, arrows stay until the third is
    // picked.
    const int32_t most = isCard ? action->SkillData->GetSkillMaxActionCount(BattleHelper::HeroInfo()->Data) : 1;
    const bool canPickMore = SelectState && action->TargetCount() < most;

    for (bool isAlly : {true, false}) {
        const bool isOwnSide = isAlly == role->IsAlly();
        for (auto& each : Cards(isAlly)) {
            auto card = each.Lock();
            // An empty card can't be aimed at as a role, but its place can.
            if (!isPlace && !card->Role)
                continue;
            if (isRandom) {
                // The two flags differ exactly on the side the action is meant for: the own side
                // when it isn't for enemies, the other side when it is.
                if (isOwnSide != isForEnemies && (isPlace || !card->Role->IsDeath())) {
                    card->SetTargetSelectState(true);
                    card->SetTargetSelectDetail(!isPlace, 0, isOwnSide, isPlace || playAnim, true);
                }
                continue;
            }
            const int32_t count = CountTargets(*action, *card);
            if (count > 0) {
                card->SetTargetSelectState(true);
                card->SetTargetSelectDetail(!isPlace, count, isOwnSide, playAnim, false);
            }
            const bool fits = !isCard || !card->Role || action->SkillData->Fits(*card->Role);
            // The side aimed at gets arrows. A card on the other side gets one only if its role is
            // already among the targets, so that it can be taken again.
            card->SetArrowState(canPickMore && fits && (isOwnSide != isForEnemies || (count > 0 && !isPlace)));
        }
    }
}

void UIBattlePanel::HideAllCharacterSelectShow()
{
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly)) {
            // The mark goes first, because SetArrowState keeps an empty place visible as long as
            // its mark is on.
            card->SetTargetSelectState(false);
            card->SetArrowState(false);
        }
}

Ref<BattleRole> UIBattlePanel::CheckSelectOnlyOneRole(int32_t maxSelect, ETargetSelect selectType) const
{
    using enum ETargetSelect;
    auto fight = BattleHelper::FightContent();
    if (!fight || maxSelect != 1)
        return nullptr;
    if (selectType == Enemy_Single || selectType == Enemy_Single_Pos)
        return fight->CurWaveEnemies.size() == 1 ? fight->CurWaveEnemies.front() : nullptr;
    if (selectType == Self_Single || selectType == Self_Single_Pos)
        return fight->Allies.size() == 1 ? fight->Allies.front() : nullptr;
    return nullptr;
}
