#pragma once

#include "battle/Kinds.h"
#include "core/objects/PrefabSingleton.h"
#include "ui_battle/Kinds.h"

#include <vector>

class Animator;
class BattleBottomBar;
class BattleChoiceRow;
class BattleDetailBox;
class BattleGearView;
class BattleItemView;
class BattleLogData;
class BattleLogView;
class BattleMessageView;
class BattlePositionBox;
class BattleRole;
class BattleRoleView;
class Button;
class DiceResultData;
class FastPrefabPool;
class ItemData;
class Text;
class UIBattleCharacterElement;

// All that the player sees and chooses in a battle; each battle has a new one. This is its frame: the cards of the six
// places, whose turn it is, and which choice is open. What can be opened stands in views of their own, which talk to each
// other by way of this panel. The player's choices go straight into the investigator's battle role.
class UIBattlePanel : public PrefabSingleton<UIBattlePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIBattlePanel/UIBattlePanel";

    // --- What the battle asks for ---

    virtual Task<> Open();
    virtual Task<> Close();
    virtual void UpdateRoundTip(int round);
    virtual void UpdateWaveTip(bool updateEnemyElements);
    // Until the tip of the new phase has gone.
    virtual Task<> ShowRoundTip(EFightPhase phase);
    // Opens the choices for the action stage, with the one that was open before; None takes them away.
    virtual void SwitchSelectPanel(EShowType type);
    virtual void ClearActionBehaviorSelect();
    virtual void UpdateAllCharacterElements(bool freshBuff);
    virtual void UpdateRoleBuffShow(const Ref<BattleRole>& role);
    // Rolls each check on the card of its role, and waits until the player has seen them. A role without a card rolls
    // unseen.
    virtual Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> targets, bool ignoreGreat);
    virtual void ShowBattleMessagePanel();
    virtual void HideBattleMessagePanel();
    virtual void ClearBattleMessageText();
    // Until the player has read what one action has brought.
    virtual Task<> UpdateBattleMessageAfterActionEnd();
    virtual void AddLogButtonElement(const Ref<BattleLogData>& data);
    virtual void OnClickItem(const Ref<ItemData>& item);

    // --- What its views share ---

    EShowType ShowType = EShowType::None;
    // The chosen action still waits for the player to pick targets on the cards.
    bool SelectState = false;
    // Until then a tap may still be meant for the messages before: he hasn't looked at his choices for this round yet.
    double UnreadUntil = 0;
    // The player has tapped to go on. Whoever waits for it takes it back first.
    bool ClickNext = false;

    // Opens a choice, or closes it if it is open already; None closes whatever is open.
    Task<> SwitchToSelection(EShowType type);
    // A tap anywhere while something waits for one.
    void Continue();
    // While one of these lives, the whole screen takes that tap. Marked: nothing else shows that it waits.
    class TapWait
    {
    public:
        TapWait(Ref<UIBattlePanel> panel, bool isMarked) : _panel(std::move(panel)), _isMarked(isMarked) { Count(1); }
        TapWait(const TapWait&) = delete;
        ~TapWait() { Count(-1); }

    private:
        void Count(int change);
        Ref<UIBattlePanel> _panel;
        bool _isMarked;
    };

    const std::vector<Weak<UIBattleCharacterElement>>& Cards(bool isAlly) const
    {
        return isAlly ? _allyElements : _enemyElements;
    }
    // Whoever has a card and lives, in the order of the cards.
    std::vector<Ref<BattleRole>> LivingRoles(bool isAlly) const;
    // The card of the role whose details are open looks chosen; none for none.
    void SelectCard(const Ref<BattleRole>& role);

    // --- Whom the chosen action is for (TargetMarks.cpp) ---

    // Marks whom or what place the role has chosen, and who can still be.
    void UpdateCharacterSelectState(const Ref<BattleRole>& role, bool playAnim);
    void HideAllCharacterSelectShow();
    // Where there is only one to choose the player needn't. None otherwise.
    Ref<BattleRole> CheckSelectOnlyOneRole(int32_t maxSelect, ETargetSelect selectType) const;

    // --- Its parts ---

    // The cards, plans or defences of the open choice; below them what is chosen, and the way to the next phase.
    Weak<BattleChoiceRow> ChoiceRow;
    Weak<BattleBottomBar> BottomBar;
    Weak<BattleDetailBox> DetailBox;
    Weak<BattleRoleView> RoleView;
    Weak<BattleGearView> GearView;
    Weak<BattleItemView> ItemView;
    Weak<BattlePositionBox> PositionBox;
    Weak<BattleMessageView> MessageView;
    Weak<BattleLogView> LogView;
    // Behind an open choice: a tap beside it closes it.
    Weak<Button> Button_CloseSwitchSelect;

    Weak<FastPrefabPool> Pool_BattleSkillElement, Pool_PointElement, Pool_CharacterDetailInfoElement,
        Pool_CharacterBuffInfoElement, Pool_ItemUsageButtonElement, Pool_SkillInfoElement, Pool_ItemSelectElement,
        Pool_CharacterPositionChooseElement, Pool_LogButtonChooseElement;

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    void ListenToButtons();
    // Its first tap only closes the page about a role, if that is open.
    void OpensChoice(const Weak<Button>& button, EShowType type);
    bool CloseRoleView();
    void InstallCards(bool isAlly, bool freshBuff);
    Ref<UIBattleCharacterElement> CardOf(const Ref<BattleRole>& role) const;
    // The card of whom the player has tapped where he stands.
    Ref<UIBattleCharacterElement> TappedFigure() const;
    Task<> ShowTip(std::string key);

    Weak<SceneObject> Trans_Content, Trans_Left, Trans_Right, Image_DiceContinue;
    Weak<Animator> _choices;
    Weak<Text> Text_Wave, Text_Round, Text_Place, Text_RoundTip;
    Weak<Animator> Anim_RoundSwitch;
    Weak<Button> Button_BattleLog, Button_CloseSkillCompare;
    Weak<FastPrefabPool> Pool_CharacterElementLeft, Pool_CharacterElementRight;

    std::vector<Weak<UIBattleCharacterElement>> _allyElements, _enemyElements;
    int _waits = 0, _markedWaits = 0;
    bool _playingDiceAnim = false;
    bool _triggerPanelShowAnim = false;
};
