/*
 * Runs the card of one place in the battle. Install puts a role on it or leaves it empty, and from
 * then on OnLate reads the role's data and rewrites whatever has changed. The marks and the arrow
 * are set from outside, and CanSelect always follows the arrow. A tap ends in
 * OnClickShowInfoButton, where the state shared through UIBattlePanel decides whether it picks a
 * target, closes the open choice or opens the page about the role.
 */
#include "ui_battle/cards/UIBattleCharacterElement.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/OnTap.h"
#include "skills/buffs/BuffData.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/HUDElement.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_character/CharacterBuffStateElement.h"

REGISTER_CLASS(UIBattleCharacterElement);

void UIBattleCharacterElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("LifeStates", _lifeStates);
    // Both lists are indexed by digit, so they need a sprite for each from 0 to 9.
    f("PositiveNums", _positiveNums);
    f("NegativeNums", _negativeNums);
    f("CancelButtonSprites", _cancelButtonSprites);
    f("RandomSelectSprites", _randomSelectSprites);

    BIND_ALL("", Pool_StateElement, Trans_Empty, Trans_Content, Button_ShowInfo, Anim_Arrow);
    const std::string content = "Trans_Content/";
    f.Bind(content + "Trans_Bullet", Trans_Bullet);
    f.Bind(content + "Trans_Bullet/Text_Bullet", Text_Bullet);
    BIND_ALL(content, Trans_Selected, Text_ChaName);
    BIND_ALL(content + "Hp/", Text_HpTitle, Text_Hp);
    BIND_ALL(content + "Mp/", Text_MpTitle, Text_Mp);
    f.Bind(content + "LifeState/Button_LifeState", Button_LifeState);
    f.Bind(content + "Image_Dead", Image_Dead);

    f.Bind("Trans_TargetSelect", Trans_TargetSelect);
    const std::string mark = "Trans_TargetSelect/Anim_SelectType", count = "Trans_TargetSelect/SelectCount/";
    f.Bind(mark, Anim_SelectType);
    BIND_ALL(mark + "/", Image_Attack_SelectTarget, Image_Attack_SelectPlace, Image_Cure_SelectTarget,
             Image_Cure_SelectPlace);
    BIND_ALL(count, Image_CountFirst, Image_CountSecond);
    f.Bind("Trans_TargetSelect/Button_CancelSelect", Button_CancelSelect);
    DescribeDice(f);
}

void UIBattleCharacterElement::OnCreated()
{
    // The card and its arrow have a button each, and a tap means the same on both. The handlers
    // hold the card weakly, so they don't keep it alive.
    for (auto& button : {Button_ShowInfo, Weak(Anim_Arrow->Owner()->Get<Button>())})
        button->OnClick.Add([self = Weak(this)] { self->OnClickShowInfoButton(); });
    OnTap(Button_CancelSelect, this,
          [](auto& card) { UIBattlePanel::Instance()->ChoiceRow->OnCancelSelectTarget(Ref(&card)); });
    InputListenerManager::RegisterInputEvent(Button_LifeState.Lock(),
                                             {.ClickCallBack = [self = Weak(this)] { self->OnClickShowInfoButton(); },
                                              .LongPressCallBack = [self = Weak(this)] { self->OnLongPressLifeState(); },
                                              .CancelCallBack =
                                                  [self = Weak(this)](EPressState state) {
                                                      // Other presses can be cancelled too, but only a
                                                      // long one has opened the detail box.
                                                      if (state == EPressState::LongPress)
                                                          self->OnFinishLongPressLifeState();
                                                  }},
                                             InputListenerManager::UI);
}

// --- Who stands there ---

void UIBattleCharacterElement::Install(const Ref<BattleRole>& role, int32_t index, bool isEnemy, bool freshBuff)
{
    // Compared before Role is overwritten; further down it decides whether the buff icons must be
    // built anew.
    const bool isNew = role != Role;
    // Set before the calls below, since SetSelectState and SetArrowState go by it.
    Role = role;
    Index = index;
    IsEnemy = isEnemy;
    SetEmptyState(!role);
    SetSelectState(false);
    Trans_TargetSelect->SetActive(false);
    Trans_Bullet->SetActive(!isEnemy);
    Anim_SelectType->SetEnabled(false);
    SetArrowState(false);
    // Stands for nothing shown yet, so that the next OnLate writes all the numbers for whoever
    // stands here now.
    _cacheHp = _cacheMp = _cacheBullet = -1;
    if (!role)
        return;
    // A role that is installed must already have its Data.
    Text_ChaName->SetContent(role->Data->Name());
    if (freshBuff || isNew)
        UpdateBuffShow();
}

// Hiding the dice also ends a roll that is still being shown, so a waiting ShowDiceInfo returns.
// Without a Role, OnLate leaves the card alone.
void UIBattleCharacterElement::UnInstall()
{
    HideDiceInfo();
    Role = nullptr;
    Anim_SelectType->SetEnabled(false);
    RecycleBuffs();
}

void UIBattleCharacterElement::SetEmptyState(bool empty)
{
    // Hidden in either case; SetArrowState brings it back when the place itself matters.
    Trans_Empty->SetActive(false);
    Trans_Content->SetActive(!empty);
    HideDiceInfo();
    if (empty)
        RecycleBuffs();
}

void UIBattleCharacterElement::RecycleBuffs()
{
    // As the list is emptied first, no icon can go back to the pool twice.
    for (auto& icon : std::exchange(_buffElements, {}))
        Pool_StateElement->Recycle(icon->Trans());
}

void UIBattleCharacterElement::UpdateBuffShow()
{
    // Before the check, so that a card whose role has gone loses its icons too.
    RecycleBuffs();
    if (!Role || !Role->Data)
        return;
    for (auto& buff : Role->Data->BuffList)
        if (auto icon = buff->IsHide() ? nullptr : Pool_StateElement->Alloc<CharacterBuffStateElement>()) {
            icon->SetBuffElement(buff);
            // SetSelectState only reaches the icons that exist when it is called, so a new one has
            // to take over the present state.
            icon->SetSelectState(Trans_Selected->IsActive());
            _buffElements.push_back(icon);
        }
}

// --- How he is ---

static void ShowValue(const Weak<Text>& text, uint32_t value, uint32_t most, int64_t& shown)
{
    // Packs both numbers into one, so that a single comparison notices a change in either. 12 of
    // 15 is kept as 12 in the upper 32 bits and 15 in the lower; if only the maximum rises to 16,
    // the text is still rewritten.
    const int64_t both = int64_t{value} << 32 | most;
    if (std::exchange(shown, both) != both)
        text->SetContent(ToText(value) + "/" + ToText(most));
}

void UIBattleCharacterElement::OnLate()
{
    if (!Role || !Role->Data)
        return;
    auto& data = *Role->Data;
    const auto life = static_cast<int>(data.LifeState());
    // The lamp of the present state gets 1, those before it 2 and those after it 0. With three
    // lamps and state 1 that makes 2, 1, 0.
    for (int i = 0; i < static_cast<int>(_lifeStates.size()); ++i)
        _lifeStates[i]->SetInt("State", i == life ? 1 : life < i ? 0 : 2);
    ShowValue(Text_Hp, data.Hp, data.MaxHp, _cacheHp);
    ShowValue(Text_Mp, data.Mp, data.MaxMp, _cacheMp);
    if (std::exchange(_cacheBullet, data.Bullet) != data.Bullet)
        Text_Bullet->SetContent(ToText(data.Bullet));
    if (Image_Dead->IsActive() != Role->IsDeath())
        Image_Dead->SetActive(Role->IsDeath());
    // This ends the wait in ShowDiceInfo when nobody skips. The limit lies a little below 1, so
    // the end needn't be met exactly.
    if (DiceAnimPlaying && DiceRootAnimator->Progress() > 0.99f)
        DiceAnimPlaying = false;
}

void UIBattleCharacterElement::OnLongPressLifeState()
{
    auto fight = BattleHelper::FightContent();
    // The page is opened without waiting for it; outside the action stage a long press does
    // nothing.
    if (Role && fight && fight->CurrentPhase == EFightPhase::ActionStage)
        Forget(UIBattlePanel::Instance()->DetailBox->ShowDetailInfo(BattleHelper::GetName(Role->Data->LifeState()),
                                                                    BattleHelper::GetDesc(Role->Data->LifeState())));
}

void UIBattleCharacterElement::OnFinishLongPressLifeState()
{
    // Unlike the opening, this doesn't ask for the phase, which may have changed while the finger
    // was down.
    if (Role)
        UIBattlePanel::Instance()->DetailBox->HideDetailInfo();
}

// --- Choosing ---

void UIBattleCharacterElement::OnClickShowInfoButton()
{
    auto fight = BattleHelper::FightContent();
    if (!fight || (fight->CurrentPhase != EFightPhase::ActionStage && fight->CurrentPhase != EFightPhase::ResultStage))
        return;
    auto panel = UIBattlePanel::Instance();
    // While targets are being picked, CanSelect alone decides, so that an empty place can be
    // tapped as well. At other times somebody alive must stand here.
    if (panel->SelectState ? !CanSelect : !Role || Role->IsDeath())
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    if (panel->SelectState) {
        // Read without a check: while SelectState is set, the investigator must have a current
        // action.
        auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
        const bool isForItem = action->BehaviorType == BattleActiveBehaviorType::UseItem;
        // An action with an item that has neither the item nor a target yet doesn't take this
        // card. The tap goes on to the lines below and closes the choice.
        if (!isForItem || (action->ItemUsageData && action->ItemUsageData->Item) || action->TargetCount() > 0)
            return panel->ChoiceRow->OnSelectTarget(Ref(this));
    }
    // An open choice is closed first, so it takes another tap to see the role's details. Those
    // don't open while the dice are still rolling.
    if (panel->SelectState || panel->ShowType != EShowType::None)
        Forget(panel->SwitchToSelection(EShowType::None));
    else if (!DiceAnimPlaying)
        Forget(panel->RoleView->ShowCharacterDetailInfo(Role));
}

void UIBattleCharacterElement::SetSelectState(bool select)
{
    Trans_Selected->SetActive(select);
    // The frame has been switched even on an empty card; the rest needs somebody. Install calls
    // this with false once the new role is set, which gives the texts their normal colour again.
    if (!Role)
        return;
    constexpr Color sepia{0.169f, 0.129f, 0.094f}, parchment{0.89f, 0.831f, 0.694f};
    for (auto& text : {Text_ChaName, Text_HpTitle, Text_Hp, Text_MpTitle, Text_Mp, Text_Bullet})
        text->Color = select ? sepia : parchment;
    for (auto& icon : _buffElements)
        icon->SetSelectState(select);
    // Lets the figure on the map show the same as its card, if it has a model with a HUD.
    if (Role->Model && Role->Model->Hud)
        Role->Model->Hud->SetTargetSelectState(select);
}

static void Highlight(const Ref<BattleRole>& role, bool isChosen)
{
    if (role && role->Model)
        role->Model->SetRender(isChosen);
}

void UIBattleCharacterElement::SetTargetSelectState(bool select)
{
    Trans_TargetSelect->SetActive(select);
    // Only taking the mark away touches the figure. Whether it lights up is settled in
    // SetTargetSelectDetail, which knows the count and whether chance decides.
    if (!select)
        Highlight(Role, false);
}

// Fills in the mark that SetTargetSelectState(true) has switched on. The side is seen from the
// acting role: for an enemy who aims at his own side, isAlly is true.
void UIBattleCharacterElement::SetTargetSelectDetail(bool selectRole, int32_t count, bool isAlly, bool playAnim,
                                                     bool randomSelect)
{
    // Role or place and own or other side make four cases, and exactly one of the four images is
    // on.
    Image_Attack_SelectTarget->Owner()->SetActive(selectRole && !isAlly);
    Image_Attack_SelectPlace->Owner()->SetActive(!selectRole && !isAlly);
    Image_Cure_SelectTarget->Owner()->SetActive(selectRole && isAlly);
    Image_Cure_SelectPlace->Owner()->SetActive(!selectRole && isAlly);
    // Without playAnim the animation starts at its end and its animator is switched off, so the
    // mark is simply there and doesn't move.
    Anim_SelectType->Play("Take", playAnim ? 0 : 1);
    Anim_SelectType->SetEnabled(playAnim);
    // Where chance decides, no figure lights up, as nobody has been chosen yet.
    Highlight(Role, !randomSelect && count > 0);

    // Only a target that the player has picked, and only while he is still picking, can be taken
    // back.
    const bool canCancel = !randomSelect && count > 0 && UIBattlePanel::Instance()->SelectState;
    Button_CancelSelect->Owner()->SetActive(canCancel);
    if (canCancel)
        Button_CancelSelect->Owner()->Get<Image>()->SetSprite(_cancelButtonSprites.at(!isAlly));
    if (!randomSelect)
        return ShowCount(count, isAlly ? _positiveNums : _negativeNums);
    // A random target has no count, so the first digit's image carries the sign for chance
    // instead.
    Image_CountFirst->Owner()->SetActive(true);
    Image_CountFirst->SetSprite(_randomSelectSprites.at(!isAlly));
    Image_CountSecond->Owner()->SetActive(false);
}

void UIBattleCharacterElement::ShowCount(int32_t count, const std::vector<Ref<Sprite>>& digits)
{
    Image_CountFirst->Owner()->SetActive(count > 0);
    Image_CountSecond->Owner()->SetActive(count > 9);
    // Up to 9 the first image holds the whole count: 7 shows 7 and the second stays hidden. From
    // 10 on it holds the tens, so 12 shows 1 and 2. The last % 10 keeps the index within the ten
    // digits.
    if (count > 0)
        Image_CountFirst->SetSprite(digits.at(count > 9 ? count / 10 % 10 : count));
    if (count > 9)
        Image_CountSecond->SetSprite(digits.at(count % 10));
}

// Goes by whether the target mark is on, so it has to be called after SetTargetSelectState.
void UIBattleCharacterElement::SetArrowState(bool active)
{
    Anim_Arrow->Owner()->SetActive(active);
    CanSelect = active;
    // A place where nobody stands matters only to those who aim at places.
    Trans_Empty->SetActive(!Role && (active || Trans_TargetSelect->IsActive()));
    // An empty place takes taps only while it has an arrow; a card with a role keeps its button,
    // for the details.
    Button_ShowInfo->Owner()->SetActive(Role || active);
}
