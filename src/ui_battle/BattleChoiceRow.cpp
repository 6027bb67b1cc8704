/*
 * Registers the choice row, its entry and the bottom bar as components, and binds the bar's five
 * buttons by name. The row's three Show methods hand back an empty task at once, and the remaining
 * calls of row and bar leave their arguments and the state untouched.
 */
#include "ui_battle/BattleChoiceRow.h"

#include "engine/data/Classes.h"
#include "engine/ui/Button.h"

REGISTER_CLASS(UIBattleSkillElement);
REGISTER_CLASS(BattleChoiceRow);
REGISTER_CLASS(BattleBottomBar);

void UIBattleSkillElement::Describe(Fields& f) { Component::Describe(f); }

Task<> BattleChoiceRow::ShowPlanSelections() { return {}; }
Task<> BattleChoiceRow::ShowActionSelections() { return {}; }
Task<> BattleChoiceRow::ShowDefenseSelections() { return {}; }
void BattleChoiceRow::OnSelect(const Ref<UIBattleSkillElement>&) {}
void BattleChoiceRow::OnSelectTarget(const Ref<UIBattleCharacterElement>&) {}
void BattleChoiceRow::OnCancelSelectTarget(const Ref<UIBattleCharacterElement>&) {}
void BattleChoiceRow::ClearActionBehaviorSelect() {}
void BattleChoiceRow::Describe(Fields& f) { Component::Describe(f); }

void BattleBottomBar::UpdateBottomButtons(const Ref<BattleRole>&) {}
void BattleBottomBar::ShowOpen(EShowType) {}
void BattleBottomBar::OnNextPhaseButtonClicked() {}
void BattleBottomBar::Describe(Fields& f)
{
    Component::Describe(f);
    // Name and member belong together: whoever renames a button's object must change the string
    // here, too.
    f.Bind("Button_ItemInfo", Button_ItemInfo);
    f.Bind("Button_PlanPhase", Button_PlanPhase);
    f.Bind("Button_ActionPhase", Button_ActionPhase);
    f.Bind("Button_DefensePhase", Button_DefensePhase);
    f.Bind("Button_NextPhase", Button_NextPhase);
}
