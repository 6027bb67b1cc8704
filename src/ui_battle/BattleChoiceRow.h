#pragma once

#include "battle/Kinds.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/Kinds.h"

class BattleRole;
class BattleSkillData;
class Button;
class ItemData;
class UIBattleCharacterElement;

// One entry of the row: a plan, a card, the use of an item, or a defence.
class UIBattleSkillElement final : public Component
{
public:
    void Describe(Fields& f) override;
};

// What can be chosen in the open choice, in a row that comes to rest with one entry in the middle.
class BattleChoiceRow final : public Component
{
public:
    // Each opens its choice, or closes it again.
    Task<> ShowPlanSelections();
    Task<> ShowActionSelections();
    Task<> ShowDefenseSelections();
    // An entry was tapped.
    void OnSelect(const Ref<UIBattleSkillElement>& element);
    // The player picks somebody, or a place, for the chosen action; or thinks better of it.
    void OnSelectTarget(const Ref<UIBattleCharacterElement>& card);
    void OnCancelSelectTarget(const Ref<UIBattleCharacterElement>& card);
    // Other weapons, another choice.
    void ClearActionBehaviorSelect();

    void Describe(Fields& f) override;
};

// The choices of the round, with what has been chosen, and the way to the next phase.
class BattleBottomBar final : public Component
{
public:
    Weak<Button> Button_ItemInfo, Button_PlanPhase, Button_ActionPhase, Button_DefensePhase, Button_NextPhase;

    void UpdateBottomButtons(const Ref<BattleRole>& role);
    // Which choice is open now.
    void ShowOpen(EShowType type);
    void OnNextPhaseButtonClicked();

    void Describe(Fields& f) override;
};
