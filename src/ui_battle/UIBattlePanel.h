#pragma once

#include "battle/Kinds.h"
#include "core/objects/PrefabSingleton.h"
#include "ui_battle/Kinds.h"

#include <vector>

class BattleLogData;
class BattleRole;
class DiceResultData;
class ItemData;

// All that the player sees and chooses in a battle.
class UIBattlePanel : public PrefabSingleton<UIBattlePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIBattlePanel/UIBattlePanel";

    virtual Task<> Open();
    virtual Task<> Close();
    virtual void UpdateRoundTip(int round);
    virtual void UpdateWaveTip(bool updateEnemyElements);
    // Until the tip of the new phase has gone.
    virtual Task<> ShowRoundTip(EFightPhase phase);
    virtual void SwitchSelectPanel(EShowType type);
    virtual void ClearActionBehaviorSelect();
    virtual void UpdateAllCharacterElements(bool freshBuff);
    virtual void UpdateRoleBuffShow(const Ref<BattleRole>& role);
    // Rolls each check on the card of its role, and waits until the player has seen them.
    virtual Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> targets, bool ignoreGreat);
    virtual void ShowBattleMessagePanel();
    virtual void HideBattleMessagePanel();
    virtual void ClearBattleMessageText();
    virtual Task<> UpdateBattleMessageAfterActionEnd();
    virtual void AddLogButtonElement(const Ref<BattleLogData>& data);
    virtual void OnClickItem(const Ref<ItemData>& item);
};
