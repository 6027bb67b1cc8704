/*
 * Keeps the buttons for the settings and the speed on the screen and checks in each frame whether
 * they may be seen. OnFrame shows or hides them, OnLate picks the sorting order of their canvas,
 * and taps change the time scale or open the settings. The settings button waits for a first
 * ActiveSetbtn(true), while the speed button follows IsShowSpeedBtn alone.
 */
#include "ui/settings/UISetAndTimeCtrlPanel.h"

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "services/AudioManager.h"
#include "story/UIModuleClearPanel.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/widgets/BackKey.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(UISetAndTimeCtrlPanel);

void UISetAndTimeCtrlPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Button_SpeedUp", Button_SpeedUp);
    // The same path as above: button and image switch sit on one object.
    f.Bind("Anim_Content/Button_SpeedUp", _speedSwitch);
    f.Bind("Anim_Content/Button_Setting", Button_Setting);
}

void UISetAndTimeCtrlPanel::Initialize()
{
    Anim_Content->SetActive(true);
    Button_SpeedUp->OnClick.Add([self = Weak<UISetAndTimeCtrlPanel>(this)] { self->OnClickSpeedUp(); });
    Button_Setting->OnClick.Add([self = Weak<UISetAndTimeCtrlPanel>(this)] { self->OnClickOpenSetPanel(); });
    Button_SpeedUp->Owner()->SetActive(false);
    Button_Setting->Owner()->SetActive(false);
}

// What covers the whole screen covers this, too. Whoever is left in the dark finds it again, and with it the way out.
void UISetAndTimeCtrlPanel::OnLate()
{
    constexpr int above = 600, below = 495;
    constexpr float lost = 20; // seconds
    const bool isDark = UIScreenTipPanel::HasInstance() && UIScreenTipPanel::Instance()->IsDark();
    // Counted in real time, so the chosen speed does not matter, and set back to 0 by one frame
    // without darkness. After 5 seconds of it the order is 495, from 20 seconds on it is 600
    // again.
    _darkTime = isDark ? _darkTime + Time::RealDelta() : 0;
    Owner()->Get<Canvas>()->SortingOrder = isDark && _darkTime < lost ? below : above;
}

void UISetAndTimeCtrlPanel::OnFrame()
{
    auto setting = Button_Setting->Owner();
    const bool isFree = IsShowSettingBtn();
    // Hiding needs no condition but showing needs _firstShow, so a free frame before the first
    // ActiveSetbtn(true) changes nothing.
    if (!isFree || (_firstShow && !setting->IsActive()))
        setting->SetActive(isFree);
    // Called in every frame: it closes by itself when the button may not be seen, and returns
    // early when already open.
    Open();
}

bool UISetAndTimeCtrlPanel::IsShowSpeedBtn() const
{
    // HasInstance comes first, so that Instance is not asked before there is a world.
    return GameWorld::HasInstance() && GameWorld::Instance()->PlotState() && !BattleHelper::IsInBattle() &&
           !IsAnyOpen<UICreateCharacterPanel, UIGameSetPanel>();
}

bool UISetAndTimeCtrlPanel::IsShowSettingBtn() const
{
    return !IsAnyOpen<UICharacterInfoPanel, UIGameSetPanel, UILoadingPanel, UIModuleClearPanel, UIClueInfoPanel,
                      UIDicePanel, UISkillDetailsPanel, UICreateCharacterPanel>() &&
           !BackKey::IsCoveredBy(*Button_Setting->Owner()->Rect());
}

void UISetAndTimeCtrlPanel::ActiveSetbtn(bool isActive)
{
    Button_Setting->Owner()->SetActive(isActive);
    // Stays true once set. From then on a later ActiveSetbtn(false) lasts only until the next free
    // frame.
    _firstShow |= isActive;
}

void UISetAndTimeCtrlPanel::Open()
{
    if (!IsShowSpeedBtn())
        return Close();
    if (IsOpen)
        return;
    Log::Info("查看加速面板");
    IsOpen = true;
    Button_SpeedUp->Owner()->SetActive(true);
    ShowSpeed();
}

void UISetAndTimeCtrlPanel::Close()
{
    if (!IsOpen)
        return;
    // Without the button the player could not slow the time down again. The test above leaves the
    // scale alone if the button was not open.
    Time::SetScale(1);
    IsOpen = false;
    Button_SpeedUp->Owner()->SetActive(false);
}

void UISetAndTimeCtrlPanel::ShowSpeed() { _speedSwitch->SetImage(Time::Scale() > 2 ? 1 : 0); }

void UISetAndTimeCtrlPanel::OnClickSpeedUp()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // From 1 it goes to 3; from there 9 would be above 4, so it returns to 1.
    const float faster = Time::Scale() * 3;
    Time::SetScale(faster > 4 ? 1 : faster);
    ShowSpeed();
    Touch(Button_SpeedUp);
}

void UISetAndTimeCtrlPanel::OnClickOpenSetPanel()
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    if (IsAnyOpen<UIModuleClearPanel>())
        return;
    Touch(Button_Setting);
    if (auto settings = UIGameSetPanel::Instance())
        Forget(settings->Open(false, 0));
}

// From the size that the player has chosen, and back to it.
void UISetAndTimeCtrlPanel::Touch(const Weak<Button>& button)
{
    // The new tween must start from the resting size: begun at 1.2 in the middle of a touch, it
    // would grow to 1.56 and return only to 1.2. Both buttons share this one tween.
    if (_touchTween)
        _touchTween->Complete();
    _touchTween = Tweens::Change(button->Trans(), &Transform::LocalScale, &Transform::SetLocalScale,
                                 button->Trans()->LocalScale() * 1.3f, 0.3f)
                      ->Ease(EEase::Linear)
                      ->Repeat(1, true);
}
