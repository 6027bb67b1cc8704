#pragma once

#include "battle/Kinds.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/Kinds.h"

#include <vector>

class Animator;
class BattleActiveBehaviorData;
class BattleItemUsageData;
class BattleRole;
class BattleSkillData;
class Button;
class ButtonPointElement;
class Image;
class ItemData;
class Sprite;
class Text;
class UIBattleCharacterElement;
class UICenterOnDrag;

// One entry of the row: a plan, a card, the use of an item, or a defence.
class UIBattleSkillElement final : public Component
{
public:
    // What it stands for; the others are None, or none.
    EPlanActionType CurrentPlanType = EPlanActionType::None;
    BattleActiveBehaviorType ActiveBehaviorType = BattleActiveBehaviorType::None;
    Ref<BattleSkillData> Data;
    Ref<BattleItemUsageData> ItemUsageData;
    EDefenseActionType CurrentDefense = EDefenseActionType::None;

    void FreshPlan(EPlanActionType type);
    void FreshData(const Ref<BattleRole>& role, const Ref<BattleSkillData>& data);
    // None: the player hasn't said yet which item.
    void FreshItem(const Ref<ItemData>& item);
    void FreshData(EDefenseActionType type);
    void SetSelectState(bool select);
    void SetUsageState(bool canuse);

    void Describe(Fields& f) override;

private:
    void Show(const std::string& name, const Ref<Sprite>& icon);

    Weak<Text> Text_Name;
    Weak<Image> Image_Icon;
    Weak<SceneObject> Trans_Mask;
    Weak<Animator> Anim_OnSelect;
};

// What can be chosen in the open choice, in a row that comes to rest with one entry in the middle. That one is
// explained (the cards and their targets are in ActionChoice.cpp).
class BattleChoiceRow final : public Component
{
public:
    Task<> ShowPlanSelections();
    Task<> ShowActionSelections();
    Task<> ShowDefenseSelections();
    // An entry was tapped: it is chosen, or not any more.
    void OnSelect(const Ref<UIBattleSkillElement>& element);
    // The entries look as the investigator's choice is now.
    void UpdateMarks();
    // The player picks somebody, or a place, for the chosen action; or thinks better of it.
    void OnSelectTarget(const Ref<UIBattleCharacterElement>& card);
    void OnCancelSelectTarget(const Ref<UIBattleCharacterElement>& card);
    // Other weapons, another choice.
    void ClearActionBehaviorSelect();

    // Chooses whom the action is for, as far as that needs no player. He picks up to so many otherwise, and the panel
    // then waits for him.
    static void ChooseTargets(BattleActiveBehaviorData& action, ETargetSelect kind, int32_t most);
    // Whoever can't play any card lets the round go by, unless he has something to use.
    static bool MayPass(const BattleActiveBehaviorData& action);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void Clear();
    Ref<UIBattleSkillElement> AddEntry();
    void Open();
    void Center(int32_t index);
    void UpdateInfoText();
    void ExplainCard(const Ref<BattleSkillData>& card);
    void OnSelectPlan(EPlanActionType plan);
    void OnSelectDefense(EDefenseActionType defense);
    bool OnSelectAction(const UIBattleSkillElement& element);
    void AfterTargets();

    Weak<RectTransform> Image_LineBG, Trans_PointContent;
    Weak<UICenterOnDrag> _centerDrag;
    std::vector<Weak<UIBattleSkillElement>> _entries;
    std::vector<Weak<ButtonPointElement>> PointElements; // one below each entry
    int32_t _curIndex = 0;
    bool _isMoving = false; // the player wants to change places, but hasn't said where to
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

private:
    // How a button tells what was chosen.
    struct Choice
    {
        Weak<Image> Image_NonSelect, Image_Select;
        Weak<Text> Text_Chosen, Text_NonSelect;

        // Empty: nothing yet.
        void Show(const std::string& chosen, const char* whatKey, const char* invitationKey, bool isPlayers) const;
    };

    Choice _plan, _action, _defense;
    Weak<Image> Image_ItemInfoOnSelect, Image_PlanOnSelect, Image_ActionOnSelect, Image_DefenceOnSelect;
    Weak<Image> Image_NextPhaseActive, Image_NextPhaseDeactive;
};
