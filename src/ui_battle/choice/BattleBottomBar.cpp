/*
 * Shows for each choice of the round what a role has chosen, and lets the player go on once he is
 * done choosing. UpdateBottomButtons reads plan, action and defence from the role and passes them
 * to Choice::Show as text, where an empty one means that nothing is chosen. It also works out
 * whether the round can go on and keeps the answer only in the two images of the next-phase
 * button. OnNextPhaseButtonClicked goes by that image, so UpdateBottomButtons must run after each
 * change to the role's data.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"

REGISTER_CLASS(BattleBottomBar);

void BattleBottomBar::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Button_ItemInfo", Button_ItemInfo);
    f.Bind("Button_ItemInfo/Image_ItemInfoOnSelect", Image_ItemInfoOnSelect);
    // "Plan" binds Button_PlanPhase and below it Image_PlanNonSelect, Image_PlanSelect, Text_Plan
    // and Text_PlanNonSelect. The names must match the scene, so mind Image_DefenceOnSelect, which
    // is spelled with a c.
    auto bind = [&](const std::string& name, Weak<class Button>& button, Choice& choice) {
        const std::string path = "Button_" + name + "Phase";
        f.Bind(path, button);
        f.Bind(path + "/Image_" + name + "NonSelect", choice.Image_NonSelect);
        f.Bind(path + "/Image_" + name + "Select", choice.Image_Select);
        f.Bind(path + "/Text_" + name, choice.Text_Chosen);
        f.Bind(path + "/Text_" + name + "NonSelect", choice.Text_NonSelect);
    };
    bind("Plan", Button_PlanPhase, _plan);
    bind("Action", Button_ActionPhase, _action);
    bind("Defense", Button_DefensePhase, _defense);
    f.Bind("Button_PlanPhase/Image_PlanOnSelect", Image_PlanOnSelect);
    f.Bind("Button_ActionPhase/Image_ActionOnSelect", Image_ActionOnSelect);
    f.Bind("Button_DefensePhase/Image_DefenceOnSelect", Image_DefenceOnSelect);
    f.Bind("Button_NextPhase", Button_NextPhase);
    BIND_ALL("Button_NextPhase/", Image_NextPhaseActive, Image_NextPhaseDeactive);
}

void BattleBottomBar::Choice::Show(const std::string& chosen, const char* whatKey, const char* invitationKey,
                                   bool isPlayers) const
{
    // isPlayers decides only about the empty case: true invites to choose, false says none. In the
    // invitation a written backslash and n become a real line break.
    const bool isChosen = !chosen.empty();
    if (isChosen)
        Text_Chosen->SetContent(chosen + "\n" + Localized(whatKey));
    else
        Text_NonSelect->SetContent(isPlayers ? ReplaceAll(Localized(invitationKey), "\\n", "\n")
                                             : Localized("ui_battleui_none") + "\n" + Localized(whatKey));
    Image_Select->Owner()->SetActive(isChosen);
    Text_Chosen->Owner()->SetActive(isChosen);
    Image_NonSelect->Owner()->SetActive(!isChosen);
    Text_NonSelect->Owner()->SetActive(!isChosen);
}

// Without a target an action is as good as none.
static std::string NameOf(const BattleActiveBehaviorData& action)
{
    if (action.TargetCount() == 0)
        return "";
    if (action.BehaviorType == BattleActiveBehaviorType::UseItem && action.ItemUsageData && action.ItemUsageData->Item)
        return Localized("map_common_useitem");
    return action.BehaviorType == BattleActiveBehaviorType::UseSkill && action.SkillData ? action.SkillData->Name() : "";
}

void BattleBottomBar::UpdateBottomButtons(const Ref<BattleRole>& role)
{
    if (!role)
        return;
    const auto plan = role->CurrentPlanActionData->Type;
    const auto defense = role->CurrentDefenseData->Type;
    auto& action = *role->CurrentBehaviourData;
    _plan.Show(plan == EPlanActionType::None ? "" : BattleHelper::GetLocalization(plan), "ui_battleui_plan",
               "ui_battleui_nonselect_plan", role->IsHero);
    // MayPass looks at the investigator's cards, so it is asked for him alone. When he may pass,
    // the action reads as none instead of inviting him to a card he can't play.
    const bool mayPass = role->IsHero && BattleChoiceRow::MayPass(action);
    _action.Show(NameOf(action), "ui_battleui_action", "ui_battleui_nonselect_action", role->IsHero && !mayPass);
    _defense.Show(defense == EDefenseActionType::None ? "" : BattleHelper::GetLocalization(defense), "ui_battleui_defense",
                  "ui_battleui_nonselect_defense", role->IsHero);
    // Plan and defence may stay open. A card still waiting for its first target isn't ready; one
    // target out of three is enough.
    const bool isReady =
        mayPass || (role->IsHero && action.BehaviorType != BattleActiveBehaviorType::None && action.TargetCount() > 0);
    Image_NextPhaseActive->Owner()->SetActive(isReady);
    Image_NextPhaseDeactive->Owner()->SetActive(!isReady);
}

void BattleBottomBar::ShowOpen(EShowType type)
{
    // EShowType::None puts out all four.
    Image_ItemInfoOnSelect->Owner()->SetActive(type == EShowType::ItemInfo);
    Image_PlanOnSelect->Owner()->SetActive(type == EShowType::Plan);
    Image_ActionOnSelect->Owner()->SetActive(type == EShowType::Action);
    Image_DefenceOnSelect->Owner()->SetActive(type == EShowType::Defense);
}

// The battle itself says what is missing.
void BattleBottomBar::OnNextPhaseButtonClicked()
{
    auto fight = BattleHelper::FightContent();
    if (!fight || !fight->IsChoosing())
        return;
    auto panel = UIBattlePanel::Instance();
    // His last choice still holds. Whoever was only turning pages, or hasn't chosen, sees his cards first.
    const bool isChosen = Image_NextPhaseActive->Owner()->IsActive();
    // Two cases lead to the cards instead of on: a tap before UnreadUntil, even with a choice
    // made, and a tap with nothing ready while no choice is open. With one open and nothing ready,
    // the tap goes through to OnActionOver.
    if (Time::Now() < panel->UnreadUntil || (!isChosen && panel->ShowType == EShowType::None))
        return Forget(panel->SwitchToSelection(EShowType::Action));
    fight->OnActionOver();
    Forget(panel->SwitchToSelection(EShowType::None));
    panel->HideAllCharacterSelectShow();
}
