#include "ui_battle/UIBattlePanel.h"

#include "battle/dice/CheckDiceData.h"
#include "engine/data/Classes.h"

REGISTER_CLASS(UIBattlePanel);

Task<> UIBattlePanel::Open()
{
    return {};
}

Task<> UIBattlePanel::Close()
{
    return {};
}

void UIBattlePanel::UpdateRoundTip(int round) {}
void UIBattlePanel::UpdateWaveTip(bool updateEnemyElements) {}

Task<> UIBattlePanel::ShowRoundTip(EFightPhase phase)
{
    return {};
}

void UIBattlePanel::SwitchSelectPanel(EShowType type) {}
void UIBattlePanel::ClearActionBehaviorSelect() {}
void UIBattlePanel::UpdateAllCharacterElements(bool freshBuff) {}
void UIBattlePanel::UpdateRoleBuffShow(const Ref<BattleRole>& role) {}

Task<> UIBattlePanel::ShowRoleSkillDice(std::vector<Ref<DiceResultData>> targets, bool ignoreGreat)
{
    for (auto& dice : targets)
        dice->Result = EDiceResult::Success;
    return {};
}

void UIBattlePanel::ShowBattleMessagePanel() {}
void UIBattlePanel::HideBattleMessagePanel() {}
void UIBattlePanel::ClearBattleMessageText() {}

Task<> UIBattlePanel::UpdateBattleMessageAfterActionEnd()
{
    return {};
}

void UIBattlePanel::AddLogButtonElement(const Ref<BattleLogData>& data) {}
void UIBattlePanel::OnClickItem(const Ref<ItemData>& item) {}
