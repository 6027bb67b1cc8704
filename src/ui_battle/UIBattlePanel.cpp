/*
 * Runs the battle screen: the cards of both sides, the title, the tips and the row of choices,
 * with the rest left to the views bound in Describe. Initialize makes the cards once; Open and
 * Close fill and empty them for a battle. SwitchToSelection keeps in ShowType which choice is
 * open, and by it an overtaken call knows that it must stop. A wait for the player shows a button
 * that leads to Continue, which sets the ClickNext that the waiting coroutine polls. A tap to
 * choose or to end the phase first closes an open page about a role, and does nothing more.
 */
#include "ui_battle/UIBattlePanel.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/cards/UIBattleCharacterElement.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_battle/choice/BattlePositionBox.h"
#include "ui_battle/log/BattleLogView.h"
#include "ui_battle/log/BattleMessageView.h"
#include "ui_battle/things/BattleGearView.h"
#include "ui_battle/things/BattleItemView.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIBattlePanel);

static constexpr float TipSeconds = 1.15f;
// Cards are matched to PositionInBattle by their index, so positions 0 to 2 are shown; a role
// further back fights without a card.
static constexpr int CardsOfSide = 3;

void UIBattlePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_CharacterElementLeft, Pool_CharacterElementRight, Pool_BattleSkillElement, Pool_PointElement,
             Pool_CharacterDetailInfoElement, Pool_CharacterBuffInfoElement, Pool_ItemUsageButtonElement,
             Pool_SkillInfoElement, Pool_ItemSelectElement, Pool_CharacterPositionChooseElement,
             Pool_LogButtonChooseElement);

    f.Bind("Trans_Content", Trans_Content);
    // The same node is bound twice: Trans_Content switches it on and off, _choices plays the
    // animations that show and hide the row.
    f.Bind("Trans_Content", _choices);
    const std::string content = "Trans_Content/";
    f.Bind(content + "Trans_Title/Wave/Text_Wave", Text_Wave);
    f.Bind(content + "Trans_Title/Round/Text_Round", Text_Round);
    f.Bind(content + "Trans_Title/Text_Place", Text_Place);
    BIND_ALL(content, Trans_Left, Trans_Right, Button_BattleLog, Button_CloseSkillCompare);
    f.Bind(content + "Button_CloseSkillCompare/Image_DiceContinue", Image_DiceContinue);
    f.Bind(content + "Button_CloseSwitchSelect", Button_CloseSwitchSelect);
    f.Bind("Tip/Anim_RoundSwitch", Anim_RoundSwitch);
    f.Bind("Tip/Anim_RoundSwitch/Text_RoundTip", Text_RoundTip);

    f.Bind(content + "Trans_SwitchSelect", ChoiceRow);
    f.Bind(content + "BottomButtons", BottomBar);
    f.Bind(content + "Trans_DetailInfo", DetailBox);
    f.Bind(content + "Trans_CharacterInfo", RoleView);
    f.Bind(content + "Trans_ItemInfo", GearView);
    f.Bind(content + "Trans_ItemSelect", ItemView);
    f.Bind(content + "Trans_ChangePosition", PositionBox);
    f.Bind(content + "Trans_BattleMessage", MessageView);
    f.Bind(content + "Trans_BattleLog", LogView);
}

void UIBattlePanel::Initialize()
{
    ListenToButtons();
    // The cards are taken from the pools once and kept; later battles only install other roles in
    // them. They start out empty, since no fight is known yet.
    for (int i = 0; i < CardsOfSide; ++i) {
        _allyElements.push_back(Pool_CharacterElementLeft->Alloc<UIBattleCharacterElement>());
        _enemyElements.push_back(Pool_CharacterElementRight->Alloc<UIBattleCharacterElement>());
    }
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly))
            card->SetEmptyState(true);
}

// The registration from ListenToButtons is held by InputListenerManager under the element type,
// not by a button of this panel, so it has to be taken back here or its callback would outlast the
// panel.
void UIBattlePanel::Uninitialize() { InputListenerManager::UnInputRegister<UIBattleSkillElement>(); }

// --- Buttons ---

void UIBattlePanel::ListenToButtons()
{
    const Weak self(this);
    OpensChoice(BottomBar->Button_ItemInfo, EShowType::ItemInfo);
    OpensChoice(BottomBar->Button_PlanPhase, EShowType::Plan);
    OpensChoice(BottomBar->Button_ActionPhase, EShowType::Action);
    OpensChoice(BottomBar->Button_DefensePhase, EShowType::Defense);
    OnTap(BottomBar->Button_NextPhase, this, [](auto& panel) {
        if (!panel.CloseRoleView())
            panel.BottomBar->OnNextPhaseButtonClicked();
    });
    // This button lies behind the choices and has three outcomes. While a target is sought, a
    // figure near the finger that can be selected is chosen, and one that cannot leaves everything
    // as it is. With no figure near, or no target sought, the open choice is closed.
    OnTap(Button_CloseSwitchSelect, this, [](auto& panel) {
        auto card = panel.SelectState ? panel.TappedFigure() : nullptr;
        if (!card)
            Forget(panel.SwitchToSelection(EShowType::None));
        else if (card->CanSelect)
            panel.ChoiceRow->OnSelectTarget(card);
    });
    // Unlike the button for the next phase, this one does both in a single tap: it closes the page
    // about a role and opens the log.
    OnTap(Button_BattleLog, this, [](auto& panel) {
        panel.CloseRoleView();
        panel.LogView->ShowBattleLog();
    });
    Button_CloseSkillCompare->OnClick.Add([self] { self->Continue(); });
    // One callback serves every skill element, whichever is tapped, so elements that come later
    // need no listener of their own.
    InputListenerManager::RegisterInputEvent<UIBattleSkillElement>(
        {.ClickCallBack =
             [self] {
                 if (auto tapped = InputListenerManager::CurSelectObject())
                     self->ChoiceRow->OnSelect(tapped->Get<UIBattleSkillElement>());
             }},
        InputListenerManager::UI);
}

void UIBattlePanel::OpensChoice(const Weak<Button>& button, EShowType type)
{
    // The fight is looked up at the tap, not when the listener is added, because the buttons are
    // wired once and outlast a single battle.
    button->OnClick.Add([self = Weak(this), type] {
        auto fight = BattleHelper::FightContent();
        if (!fight || !fight->IsChoosing())
            return; // the bar takes a moment to go
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        if (!self->CloseRoleView())
            Forget(self->SwitchToSelection(type));
    });
}

// Tells whether there was a page to close, so callers can let that use up the tap: the first tap
// closes the page, the second does what the button is for.
bool UIBattlePanel::CloseRoleView()
{
    if (!RoleView->IsOpen())
        return false;
    RoleView->CloseCharacterInfoPanel();
    return true;
}

// --- Coming and going ---

// Where he was caught, unless the stage has a name of its own.
static std::string PlaceName()
{
    auto fight = BattleHelper::FightContent();
    auto mission = fight && fight->CreateInfo ? fight->CreateInfo->MissionCfg : nullptr;
    if (mission && !mission->Name.empty())
        return Localized(mission->Name);
    auto room = BattleHelper::Record() ? BattleHelper::Record()->CurrentActiveRoom() : nullptr;
    return room && room->RoomArt ? BeginSentences(Localized(room->RoomArt->RoomName)) : "";
}

Task<> UIBattlePanel::Open()
{
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->Close();
    if (auto panel = UIDetailedTipPanel::Existing())
        panel->Close();
    // Makes the first SwitchSelectPanel of this battle play "Show"; the later ones play
    // "ShowInBattle".
    _triggerPanelShowAnim = false;
    Trans_Content->SetActive(true);
    UpdateAllCharacterElements(true);
    co_await EndOfFrame();
    Trans_Left->SetActive(true);
    Trans_Right->SetActive(true);
    Text_Place->SetContent(PlaceName());
    // Close leaves the message text standing, so the lines of an earlier battle have to go here.
    ClearBattleMessageText();
    MessageView->HideContinue();
}

Task<> UIBattlePanel::Close()
{
    Trans_Content->SetActive(false);
    // SwitchSelectPanel opens again whatever ShowType names, so a choice left over here would
    // appear in the next battle.
    ShowType = EShowType::None;
    SelectState = false;
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly))
            card->UnInstall();
    co_await EndOfFrame();
}

// --- Rounds, waves and phases ---

void UIBattlePanel::UpdateRoundTip(int round) { Text_Round->SetContent(ToText(round)); }

// The enemies stand by wave, so a new wave needs updateEnemyElements; without it only the text
// changes, for example to "2/3".
void UIBattlePanel::UpdateWaveTip(bool updateEnemyElements)
{
    auto fight = BattleHelper::FightContent();
    if (!fight)
        return;
    Text_Wave->SetContent(ToText(fight->CurWave) + "/" + ToText(fight->TotalWave));
    if (updateEnemyElements)
        InstallCards(false, true);
}

Task<> UIBattlePanel::ShowRoundTip(EFightPhase phase)
{
    // The old messages go and the number changes before the tip is shown, so the tip never stands
    // beside the last round's number. Phases other than the two named here get an empty task and
    // no tip.
    if (phase == EFightPhase::PreprepareStage) {
        HideBattleMessagePanel();
        if (auto fight = BattleHelper::FightContent())
            UpdateRoundTip(fight->Round);
        return ShowTip("battle_roundTip_newRound");
    }
    return phase == EFightPhase::ResultStage ? ShowTip("battle_roundTip_action") : Task<>();
}

Task<> UIBattlePanel::ShowTip(std::string key)
{
    Anim_RoundSwitch->Owner()->SetActive(true);
    Text_RoundTip->SetContent(Localized(key));
    // Whoever awaits the tip is held for these 1.15 seconds as well, so the phase does not run on
    // beneath it.
    co_await Seconds(TipSeconds);
    Anim_RoundSwitch->Owner()->SetActive(false);
}

// --- Choices ---

void UIBattlePanel::SwitchSelectPanel(EShowType type)
{
    // The argument only decides between hiding and showing. Which choice opens is taken from
    // ShowType, so the one open before comes back; hiding leaves ShowType as it is for that
    // purpose.
    if (type == EShowType::None)
        return _choices->Play("HideInBattle");
    auto fight = BattleHelper::FightContent();
    if (!fight || fight->CurrentPhase != EFightPhase::ActionStage)
        return;
    _choices->Play(std::exchange(_triggerPanelShowAnim, true) ? "ShowInBattle" : "Show");
    UpdateCharacterSelectState(BattleHelper::HeroInfo(), false);
    UnreadUntil = Time::Now() + Time::Scale(); // a second of the player's own time
    // Otherwise it would close what is open already.
    Forget(SwitchToSelection(std::exchange(ShowType, EShowType::None)));
}

Task<> UIBattlePanel::SwitchToSelection(EShowType type)
{
    // Asking for the open choice again means closing it: with Plan open, a second Plan becomes
    // None.
    if (type == ShowType)
        type = EShowType::None;
    auto hero = BattleHelper::HeroInfo();
    // Set before the first wait, because a call that comes in meanwhile compares with it, and so
    // does this one when it wakes up.
    ShowType = type;
    // Opening a choice drops the time that SwitchSelectPanel has set; closing one leaves it
    // running.
    if (type != EShowType::None)
        UnreadUntil = 0;
    SelectState = false;
    if (type != EShowType::ItemInfo)
        GearView->Owner()->SetActive(false);
    if (type == EShowType::ItemInfo)
        co_await GearView->ShowCharacterItemMenu(hero);
    else if (type == EShowType::Plan)
        co_await ChoiceRow->ShowPlanSelections();
    else if (type == EShowType::Action)
        co_await ChoiceRow->ShowActionSelections();
    else if (type == EShowType::Defense)
        co_await ChoiceRow->ShowDefenseSelections();
    // If Plan is still loading when Action is tapped, ShowType is Action by now. The call for Plan
    // stops here, or it would mark the wrong button and undo the state of the newer choice.
    if (ShowType != type)
        co_return; // the player was faster

    BottomBar->UpdateBottomButtons(hero);
    BottomBar->ShowOpen(type);
    // Only closing gets here. Changing from Plan to Action leaves the row and the boxes alone; the
    // gear has been dealt with above.
    if (type == EShowType::None) {
        Button_CloseSwitchSelect->Owner()->SetActive(false);
        ChoiceRow->Owner()->SetActive(false);
        DetailBox->HideDetailInfo();
        ItemView->HideItemSelectPanel();
        PositionBox->HideChangePositionPanel();
    }
    UpdateCharacterSelectState(hero, type == EShowType::Action);
}

void UIBattlePanel::ClearActionBehaviorSelect() { ChoiceRow->ClearActionBehaviorSelect(); }
void UIBattlePanel::OnClickItem(const Ref<ItemData>& item) { GearView->OnClickItem(item); }

// --- Cards ---

template <class T>
static Ref<BattleRole> RoleAt(const std::vector<Ref<T>>& roles, int32_t position)
{
    // The dead are passed over, so a living role is found even if a dead one with the same
    // position comes first in the list. No match gives null, an empty place.
    for (auto& role : roles)
        if (role && role->PositionInBattle == position && !role->IsDeath())
            return role;
    return nullptr;
}

void UIBattlePanel::InstallCards(bool isAlly, bool freshBuff)
{
    auto fight = BattleHelper::FightContent();
    // Without a fight the loop does not run at all and the cards keep what they have.
    for (int32_t i = 0; fight && i < static_cast<int32_t>(Cards(isAlly).size()); ++i)
        Cards(isAlly)[i]->Install(isAlly ? RoleAt(fight->Allies, i) : RoleAt(fight->CurWaveEnemies, i), i, !isAlly,
                                  freshBuff);
}

// The flag counts for the allies only; the enemies are always installed with fresh buffs.
void UIBattlePanel::UpdateAllCharacterElements(bool freshBuff)
{
    InstallCards(true, freshBuff);
    InstallCards(false, true);
}

// Null is an ordinary answer: a role beyond the shown positions has no card, and ShowRoleSkillDice
// rolls for him without one.
Ref<UIBattleCharacterElement> UIBattlePanel::CardOf(const Ref<BattleRole>& role) const
{
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly))
            if (role && card->Role == role)
                return card.Lock();
    return nullptr;
}

Ref<UIBattleCharacterElement> UIBattlePanel::TappedFigure() const
{
    Ref<UIBattleCharacterElement> nearest;
    // Also the limit: a figure must be closer than 0.2, and each one found lowers the bar. With
    // distances of 0.12 and then 0.05 the second wins; at equal distances the first one stays, and
    // allies are asked first.
    float least = 0.2f; // fingers are broader than figures
    const Vec3 finger = BattleHelper::BattleCam()->ScreenToWorld(Vec3(InputListenerManager::CurrentPressPos()));
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly)) {
            auto figure = card->Role ? card->Role->Model.Lock() : nullptr;
            if (!figure || !figure->Collider)
                continue;
            const float hands = isAlly ? 0.15f : -0.15f; // held out to the other side
            // Shifting the finger shifts the reach of the figure the other way: for an ally a
            // touch at X 2.15 is measured as if at 2.00. Taking Z from the collider leaves only X
            // and Y to decide.
            const float distance =
                figure->Collider->Distance({finger.X - hands, finger.Y, figure->Collider->WorldCenter().Z});
            if (distance < least) {
                least = distance;
                nearest = card.Lock();
            }
        }
    return nearest;
}

void UIBattlePanel::UpdateRoleBuffShow(const Ref<BattleRole>& role)
{
    if (auto card = CardOf(role))
        card->UpdateBuffShow();
}

std::vector<Ref<BattleRole>> UIBattlePanel::LivingRoles(bool isAlly) const
{
    std::vector<Ref<BattleRole>> roles;
    // Goes by the cards, not by the lists of the fight, so the result is in the order of the
    // places and leaves out those without a card.
    for (auto& card : Cards(isAlly))
        if (card->Role && !card->Role->IsDeath())
            roles.push_back(card->Role);
    return roles;
}

void UIBattlePanel::SelectCard(const Ref<BattleRole>& role)
{
    // Every card is set, not just the chosen one, so the old mark goes with the same call; a null
    // role clears them all.
    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly))
            card->SetSelectState(role && card->Role == role);
}

// --- Dice, and the tap that goes on ---

Task<> UIBattlePanel::ShowRoleSkillDice(std::vector<Ref<DiceResultData>> targets, bool ignoreGreat)
{
    // The rolls on cards are collected here and awaited only after the loop, so they run side by
    // side instead of one after another.
    std::vector<Task<>> rolls;
    for (auto& dice : targets) {
        if (!dice || !BattleDiceHelper::IsRolled(*dice))
            continue;
        auto role = dice->Role.Lock();
        if (auto card = CardOf(role)) {
            AudioManager::PlayFx(&SoundFxConfig::RollDice);
            rolls.push_back(card->ShowDiceInfo(dice, ignoreGreat));
            continue;
        }
        // He stands behind those who are shown, and fights like them.
        if (dice->CheckType == EDiceValueType::Skill)
            co_await role->TriggerEquipsSkillUsageEffect(dice->CheckId);
        BattleDiceHelper::Roll(dice, ignoreGreat);
    }
    // If nobody on a card has rolled there is nothing to look at, so no tap is asked for.
    if (rolls.empty())
        co_return;
    // Lives to the end of the method, so the button is there both for skipping the animation and
    // for the tap that goes on.
    const TapWait wait(Ref(this), true);
    _playingDiceAnim = true;
    for (auto& roll : rolls)
        co_await roll;
    _playingDiceAnim = false;
    // An earlier tap may have left this true; the wait below would then end at once and the dice
    // would vanish unread.
    ClickNext = false;
    co_await Until([panel = Ref(this)] { return panel->ClickNext; }, Wait::AtEndOfFrame);

    for (bool isAlly : {true, false})
        for (auto& card : Cards(isAlly))
            card->HideDiceInfo();
}

// Dice and messages may wait at the same time.
void UIBattlePanel::TapWait::Count(int change)
{
    if (!_panel || !_panel->Button_CloseSkillCompare)
        return; // the battle is over
    // One marked and one unmarked wait make the counts 2 and 1, and both button and sign are
    // shown. When the marked one ends they are 1 and 0: the sign goes, the button stays for the
    // other.
    _panel->_waits += change;
    _panel->_markedWaits += _isMarked ? change : 0;
    _panel->Button_CloseSkillCompare->Owner()->SetActive(_panel->_waits > 0);
    _panel->Image_DiceContinue->SetActive(_panel->_markedWaits > 0);
}

void UIBattlePanel::Continue()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // A tap does one thing only. During the animation it skips to the result and does not set
    // ClickNext, so the result can still be read; after that it closes a page about a role; only
    // with neither in the way does it go on.
    if (_playingDiceAnim) {
        for (bool isAlly : {true, false})
            for (auto& card : Cards(isAlly))
                card->SkipDiceAnim();
    } else if (!CloseRoleView()) {
        // Ends the wait in ShowRoleSkillDice, which checks this at the end of the frame.
        ClickNext = true;
        MessageView->HideContinue();
    }
}

// --- Messages and log ---

void UIBattlePanel::ShowBattleMessagePanel() { MessageView->Owner()->SetActive(true); }
void UIBattlePanel::HideBattleMessagePanel() { MessageView->Owner()->SetActive(false); }
void UIBattlePanel::ClearBattleMessageText() { MessageView->ClearBattleMessageText(); }
// Hands on the view's own task, so whoever awaits the panel waits for the message view.
Task<> UIBattlePanel::UpdateBattleMessageAfterActionEnd() { return MessageView->UpdateBattleMessageAfterActionEnd(); }
void UIBattlePanel::AddLogButtonElement(const Ref<BattleLogData>& data) { LogView->AddLogButtonElement(data); }
