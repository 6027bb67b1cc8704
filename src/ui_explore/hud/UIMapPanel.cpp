/*
 * Runs the display over the map: the hero's values, the stick, the banner, the tips and the taps
 * in rooms that are only looked at. OnLate decides anew each time whether the panel shows and in
 * which form, and polls health and life state; the other values change when UpdataHeroInfoDisPlay
 * is called. SetActive is the one place where IsOpen follows the visibility, and it carries the
 * menu, the state display and the stick area along. Initialize needs the fields that Describe has
 * bound.
 */
#include "ui_explore/hud/UIMapPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/JoyStickControler.h"
#include "map/people/RoleInputControl.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapUnitElement.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_battle/UIBuffIconElement.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/hud/UIEnergyBarCtrl.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(UIMapPanel);

static constexpr float BannerSeconds = 2.5f;

void UIMapPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_BuffIcon, Anim_Content);
    const std::string main = "Anim_Content/Trans_MainContent/", info = main + "Trans_InfoDisplay";
    f.Bind(main + "Tip/Anim_Round", Anim_Round);
    f.Bind(main + "Tip/Anim_Round/Image/Text_RoundTip", Text_RoundTip);

    f.Bind(info, Trans_InfoDisplay);
    const std::string health = info + "/Trans_Tip/Trans_Left/HelthAndIcon/", tokens = info + "/Trans_Tip/Trans_TokenGroup/";
    f.Bind(health + "Image_IconArrow", Image_IconArrow);
    // The same image is bound twice: here as the switch for its picture, and below as the icon
    // that is pressed for a tip.
    f.Bind(health + "Trans_HealthInfo/Image_StateImg", _stateSwitch);
    f.Bind(health + "Trans_HealthInfo/Image_BloodClickImg/Text_BloodCount", Text_BloodCount);
    f.Bind(tokens + "Trans_GoldInfo/Text_GoldText", Text_GoldText);
    f.Bind(tokens + "Trans_BulletCountInfo/Text_BulletCount", Text_BulletCount);
    f.Bind(tokens + "Trans_PowerInfo/Text_PowerCount", Text_PowerCount);
    f.Bind(tokens + "Trans_LuckInfo/Text_LuckCount", Text_LuckCount);
    // At the edges of the screen the tips give way to the middle.
    _tokens = {{{"num_money", "num_money_des", {0, -5}},
                {"num_bullet", "num_bullet_des", {0, -5}},
                {"num_actionpoint", "num_actionpoint_des", {0, -5}},
                {"attr_luck", "attr_luck_des", {-8, -5}},
                {nullptr, "num_shengmingzhi_des", {8, -6}}}};
    // The icons are bound after the assignment above, because that replaces whole tokens and would
    // empty them again.
    f.Bind(tokens + "Trans_GoldInfo/Image_GoldBg", _tokens[0].Icon);
    f.Bind(tokens + "Trans_BulletCountInfo/Image_BulletBg", _tokens[1].Icon);
    f.Bind(tokens + "Trans_PowerInfo/Image_MovePowerBg", _tokens[2].Icon);
    f.Bind(tokens + "Trans_LuckInfo/Image_LuckBg", _tokens[3].Icon);
    f.Bind(health + "Trans_HealthInfo/Image_StateImg", _tokens[4].Icon);

    const std::string area = "Anim_Content/Trans_StickArea", stick = area + "/Trans_JoyStick";
    f.Bind(area, Trans_StickArea);
    f.Bind(stick, Trans_JoyStick);
    f.Bind(stick, JoySitck);
    f.Bind(stick + "/Button_SwitchMove", Button_SwitchMove);
    f.Bind(stick + "/Button_SwitchMove/Image_MoveType", MoveTypeImg);
    f.Bind("Anim_Content/Trans_EnergyBar", EnergyBarCtrl);
    DescribeMenu(f);
}

void UIMapPanel::Initialize()
{
    ListenToMenu();
    ListenToTokens();
    // Registered for the type, so one handler serves every MapUnitElement; which of them was
    // tapped is asked of CurSelectObject. Outside a visual room the tap is ignored here.
    InputListenerManager::RegisterInputEvent<MapUnitElement>(
        {.ClickCallBack =
             [self = Weak<UIMapPanel>(this)] {
                 auto record = BattleHelper::Record();
                 auto room = record ? record->CurrentActiveRoom() : nullptr;
                 auto tapped = InputListenerManager::CurSelectObject();
                 if (tapped && room && room->RoomArt && room->RoomArt->RoomType == EArtRoomType::VisualRoom)
                     self->OnVisualRoomClick(tapped->Get<MapUnitElement>());
             }},
        InputListenerManager::UI);
    Button_SwitchMove->OnClick.Add([self = Weak<UIMapPanel>(this)] { self->SwitchMoveType(); });
    EnergyBarCtrl->Init();
    Anim_Round->Owner()->SetActive(false);
    // SetActive returns at once if nothing changes. IsOpen is therefore set to true first, so that
    // the call below really goes through the closing and hides all the parts.
    IsOpen = true;
    SetActive(false);
}

// The handler belongs to a type and not to an object of this panel, so it is taken back by hand.
void UIMapPanel::Uninitialize() { InputListenerManager::UnInputRegister<MapUnitElement>(); }

// --- Coming and going ---

bool UIMapPanel::IsActivePanel() const
{
    return BattleHelper::MapHero() && !BattleHelper::IsInBattle() &&
           !IsAnyOpen<UILoadingPanel, UIMapShopPanel, UIMapViewPanel>();
}

bool UIMapPanel::IsShowMainPanel() const
{
    auto hero = BattleHelper::MapHero();
    // An open page or the shop counts as the main form even while the hero can't be controlled;
    // otherwise opening one could switch the panel to the plot form.
    return hero && (CurrentPageType != MainPageType::None || IsAnyOpen<UIMapShopPanel>() || hero->IsEnableControl());
}

void UIMapPanel::OnLate()
{
    // Cheap to ask every time, as SetActive leaves early when the state is the same. With IsNoAuto
    // set, the visibility stays as the last caller left it.
    if (!IsNoAuto)
        SetActive(IsActivePanel());
    SwitchPanel(IsShowMainPanel() ? Type::Main : Type::Plot);
    UpdataHeroLifeState();
    UpdataHeroHpDisplay();
}

void UIMapPanel::SwitchPanel(Type tp)
{
    CurrentType = tp;
    // Plot gives 1 and the other types 0. An inactive animator is passed over, and the next OnLate
    // after it is switched on supplies the value.
    if (Anim_Content->Owner()->IsActive())
        Anim_Content->SetInt("ShowType", tp == Type::Plot);
}

void UIMapPanel::SetActive(bool isActive)
{
    // In a battle the panel can be hidden but not shown.
    if (isActive == IsOpen || (isActive && BattleHelper::IsInBattle()))
        return;
    IsOpen = isActive;
    // Has to come before ActiveInfoDisplay below: CloseMenu switches the state display on, and the
    // next call switches it off again.
    if (!isActive)
        CloseMenu();
    ActiveInfoDisplay(isActive);
    ActiveButtonMenu(isActive);
    // Comes before SetHide, which does nothing while this object is inactive.
    Anim_Content->Owner()->SetActive(isActive);
    // A dialogue that hid it may have ended with its story meanwhile.
    SetHide(IsAnyOpen<UIMapEventPanel>());
    Trans_StickArea->SetActive(isActive);
    // The values may have changed while the panel was hidden, so they are all read again.
    UpdataHeroInfoDisPlay();
}

void UIMapPanel::SetHide(bool isHide)
{
    if (Anim_Content->Owner()->IsActive())
        Anim_Content->SetBool("IsShow", !isHide);
}

Task<> UIMapPanel::ShowExploseTip(std::string des)
{
    // Marks this banner as the current one. If a second tip comes after 1 second, the first finds
    // at 2.5 seconds that it has been replaced and leaves the banner on; the second takes it off
    // at 3.5.
    const uint32_t banner = _banner.Begin();
    // Off first: one that takes the place of another appears, too.
    Anim_Round->Owner()->SetActive(false);
    Anim_Round->Owner()->SetActive(true);
    Anim_Round->SetTrigger("Show");
    Text_RoundTip->SetContent(Localized(des));
    co_await Seconds(BannerSeconds);
    if (_banner.Is(banner))
        Anim_Round->Owner()->SetActive(false);
}

void UIMapPanel::OnVisualRoomClick(const Ref<MapUnitElement>& element)
{
    auto hero = BattleHelper::MapHero();
    // A tap counts only when the hero is in no special state and no page or map view lies over the
    // room.
    if (!element || !hero || hero->CurrentPlayerState != EPlayerState::None ||
        IsAnyOpen<UIMapViewPanel, UICharacterInfoPanel, UISkillDetailsPanel, UIClueInfoPanel>())
        return;
    // Options still offered from an earlier tap are closed before the new trigger starts. Existing
    // avoids making the panel just to close it.
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->Close();
    Forget(BattleHelper::OnTrigger(element, ETriggerType::Reached));
}

// --- The stick ---

void UIMapPanel::SetJoyStickHide(bool isActive)
{
    // Despite the name, true shows the stick and false hides it. Showing is refused in a battle,
    // hiding isn't.
    if (isActive && BattleHelper::IsInBattle())
        return;
    // UIStickArea may ask for hiding in frame after frame, so the stick is reset only when the
    // state really changes.
    if (Trans_StickArea->IsActive() != isActive) {
        Trans_StickArea->SetActive(isActive);
        JoySitck->RestAreaVaule();
    }
    if (isActive)
        UpdataMoveTypeBtn();
}

void UIMapPanel::SwitchMoveType()
{
    // UIEnergyBarCtrl clears this flag when the energy runs out and sets it again when the bar is
    // full.
    if (!IsCanSwitchMoveType)
        return;
    RoleInputControl::OnSwitchMoveType();
    UpdataMoveTypeBtn();
}

void UIMapPanel::UpdataMoveTypeBtn()
{
    auto hero = BattleHelper::MapHero();
    const auto type = hero ? hero->GetCurrentStateData() : ERoleMoveType::None;
    // Without a hero or a move type the last picture stays. Running picks image 1, anything else
    // image 0.
    if (type != ERoleMoveType::None)
        MoveTypeImg->SetImage(type == ERoleMoveType::Run);
}

// --- The investigator's state ---

void UIMapPanel::ActiveInfoDisplay(bool active) { Trans_InfoDisplay->SetActive(active); }
void UIMapPanel::FreshView() { UpdataHeroInfoDisPlay(); }

void UIMapPanel::UpdataHeroInfoDisPlay()
{
    auto hero = BattleHelper::HeroData();
    if (!hero)
        return;
    Text_BulletCount->SetContent(ToText(hero->Bullet));
    Text_GoldText->SetContent(ToText(hero->Gold));
    Text_PowerCount->SetContent(ToText(hero->StagePower));
    Text_LuckCount->SetContent(ToText(hero->Attribute.Luck()));
    UpdataHeroHpDisplay();
    UpdataHeroLifeState();
    UpdataHeroBuffList();
}

void UIMapPanel::UpdataHeroHpDisplay()
{
    auto hero = BattleHelper::HeroData();
    // Asked for in every frame.
    if (!hero || (hero->Hp == _shownHp && hero->MaxHp == _shownMaxHp))
        return;
    // Remembered so that the text is built only on a change; 7 of 9 reads "7/9".
    _shownHp = hero->Hp;
    _shownMaxHp = hero->MaxHp;
    Text_BloodCount->SetContent(ToText(_shownHp) + "/" + ToText(_shownMaxHp));
}

void UIMapPanel::UpdataHeroLifeState()
{
    auto hero = BattleHelper::Record() ? BattleHelper::HeroData() : nullptr;
    // The value of the life state is the number of its image. On death the last image stays.
    if (hero && hero->LifeState() != ELifeState::Death)
        _stateSwitch->SetImage(static_cast<int32_t>(hero->LifeState()));
}

void UIMapPanel::UpdataHeroBuffList()
{
    // The list is emptied before its icons go back to the pool, and those that no longer exist are
    // skipped.
    for (auto& icon : std::exchange(_buffIcons, {}))
        if (icon)
            Pool_BuffIcon->Recycle(icon->Trans());
    // Hidden buffs and those for which the pool yields no icon are left out, so _buffIcons holds
    // just the icons in use and the arrow below shows if there is at least one.
    if (auto hero = BattleHelper::HeroData())
        for (auto& buff : hero->BuffList)
            if (auto icon = buff->IsHide() ? nullptr : Pool_BuffIcon->Alloc<UIBuffIconElement>()) {
                icon->FreshData(buff);
                _buffIcons.push_back(icon);
            }
    Image_IconArrow->SetActive(!_buffIcons.empty());
}

// --- Tips ---

bool UIMapPanel::CheckShowTipsInfo()
{
    return IsActivePanel() && !IsAnyOpen<UIFirstPersonPanel>() &&
           !(UIScreenTipPanel::HasInstance() && UIScreenTipPanel::Instance()->IsRun);
}

void UIMapPanel::ListenToTokens()
{
    // The handler keeps the index and looks the token up when pressed, by way of a weak reference
    // to the panel. Letting go closes the tip if there is one.
    for (size_t i = 0; i < _tokens.size(); ++i)
        InputListenerManager::RegisterInputEvent(
            _tokens[i].Icon.Lock(),
            {.PressCallBack = [self = Weak<UIMapPanel>(this), i] { self->ShowTip(self->_tokens[i]); },
             .CancelCallBack =
                 [](EPressState) {
                     if (auto panel = UIDetailedTipPanel::Existing())
                         panel->Close();
                 }},
            InputListenerManager::UI);
}

void UIMapPanel::ShowTip(const Token& token)
{
    auto tip = UIDetailedTipPanel::Instance();
    if (!tip)
        return;
    // Closed before the checks, so that an old tip goes away even when a new one isn't allowed.
    tip->Close();
    auto hero = BattleHelper::HeroData();
    // The hero is needed for the title, too: the fifth token has none, and the name of his current
    // life state is used instead.
    if (hero && CheckShowTipsInfo())
        tip->Open(token.Icon->Trans()->Position() + token.Offset, token.Des,
                  token.Title ? token.Title : BattleHelper::GetName(hero->LifeState()), true);
}
