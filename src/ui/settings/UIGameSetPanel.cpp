/*
 * Runs the settings panel: its tabs, sliders, switches and lists, and the ways back to the title.
 * Initialize reads the two switches from the preferences and connects the widgets to the setters.
 * A setter shows the new value, then passes it on to the preferences, the audio or the listeners,
 * so ResetValue and RestoreDefaults can go through the same setters as the player. Open and Close
 * share IsOpen and _opening, by which a waiting Open learns that it is over. Leaving and erasing
 * are static coroutines that don't need the panel once they run.
 */
#include "ui/settings/UIGameSetPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui/messages/UIMsgConfirmPanel.h"

REGISTER_CLASS(UIGameSetPanel);
REGISTER_OPERATION(UIGameSetPanel, Close);

namespace {

// The voice-type list: off, on.
constexpr int ElectronicVoice = 1;

// Silently, because the setters that call this are themselves called by the slider's OnChange. The
// fraction is cut off, not rounded: 0.5 shows "50%", and 0.559 shows "55%".
void ShowPercent(const Weak<Slider>& slider, const Weak<Text>& text, float value)
{
    slider->SetValueSilently(value);
    text->SetContent(ToText(static_cast<int>(value * 100)) + "%");
}

} // namespace

void UIGameSetPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Button_Close, Anim_Content);
    f.Bind("Anim_Content/Title/Text_Title", Text_Title);
    f.Bind("Anim_Content/Right/Button_Quit", Button_Quit);

    const std::string basic = "Anim_Content/Right/BG/Trans_BasicSetting", top = basic + "/Top/";
    f.Bind(basic, Trans_BasicSetting);
    BIND_ALL(top + "BgmVolume/Right/", Slider_BgmVolume, Text_BgmVolume);
    BIND_ALL(top + "LightSwitch/Right/", Image_LightOn, Image_LightOff, Button_Light);
    BIND_ALL(top + "EffectsVolume/Right/", Slider_EffectsVolume, Text_EffectsVolume);
    BIND_ALL(top + "FullScreenSwitch/Right/", Image_FullScreenSwitchOn, Image_FullScreenSwitchOff, Button_FullScreen);
    f.Bind(top + "Language/Right/Dropdown_Language", Dropdown_Language);
    BIND_ALL(top + "ScreenAdaptation/Right/", Slider_ScreenAdaptation, Text_ScreenAdaptation);
    f.Bind(top + "VoiceType/Right/Dropdown_VoiceType", Dropdown_VoiceType);
    BIND_ALL(top + "UISize/Right/", Slider_UISize, Text_UISize);
    BIND_ALL(basic + "/", Button_Initialization, Button_BackToTitle, Button_ResetData);

    const std::string tabs = "Anim_Content/Right/BG/ToggleGroup_Catalogue/";
    f.Bind(tabs + "Toggle_BasicSetting", Toggle_BasicSetting);
    BIND_ALL(tabs + "Toggle_BasicSetting/", Text_BasicSettingSelected, Text_BasicSettingUnselected);
    f.Bind(tabs + "Toggle_GameHelp", Toggle_GameHelp);
    BIND_ALL(tabs + "Toggle_GameHelp/", Text_GameHelpSelected, Text_GameHelpUnselected);
    DescribeHelp(f);
}

void UIGameSetPanel::Initialize()
{
    // A preference that was never stored counts as 1, so both switches begin on.
    IsFullScreen = Preferences::GetInt("FullScreen", 1) == 1;
    Window::SetFullScreen(IsFullScreen);
    IsLightEffectOn = Preferences::GetInt("LightOn", 1) == 1;
    OnLightEffectChange.Raise(IsLightEffectOn);
    ShowSwitches();

    OnMove(Slider_BgmVolume, &UIGameSetPanel::SetBgmVolume);
    OnMove(Slider_EffectsVolume, &UIGameSetPanel::SetEffectsVolume);
    OnMove(Slider_ScreenAdaptation, &UIGameSetPanel::SetAdaptation);
    OnMove(Slider_UISize, &UIGameSetPanel::SetUISize);
    // Just shown, not set: going through SetAdaptation here would overwrite the stored preference
    // with the field's starting value.
    ShowPercent(Slider_ScreenAdaptation, Text_ScreenAdaptation, AdaptationValue);
    if (auto audio = AudioManager::Instance())
        ShowPercent(Slider_EffectsVolume, Text_EffectsVolume, audio->SoundVolume());

    OnTap(Button_FullScreen, this, &UIGameSetPanel::SetScreen);
    OnTap(Button_Light, this, &UIGameSetPanel::SetLight);
    OnTap(Button_Quit, this, &UIGameSetPanel::Close);
    OnTap(Button_BackToTitle, this, &UIGameSetPanel::BackToTitle);
    OnTap(Button_Initialization, this, &UIGameSetPanel::RestoreDefaults);
    OnTap(Button_ResetData, this, &UIGameSetPanel::AskToErase);
    for (auto [toggle, isHelp] : {std::pair(Toggle_BasicSetting, false), std::pair(Toggle_GameHelp, true)})
        toggle->OnChange.Add([self = Weak<UIGameSetPanel>(this), isHelp](bool isOn) {
            if (isOn)
                self->ShowTab(isHelp);
        });
    ListenToLists();
    ListenToHelp();
}

// Connects a slider to one of the setters. The slider's listener holds the panel weakly, and the
// setter is called on the panel by its member pointer.
void UIGameSetPanel::OnMove(const Weak<Slider>& slider, void (UIGameSetPanel::*set)(float value))
{
    slider->OnChange.Add([self = Weak<UIGameSetPanel>(this), set](float value) { (*self.Lock().*set)(value); });
}

void UIGameSetPanel::ListenToLists()
{
    auto texts = LocalizationManager::Instance();
    // Each in its own words, for whoever can't read the others.
    Dropdown_Language->SetOptions({"简体中文", "English"});
    // The index in the list is the number of the language, here and in the callback below, so the
    // options must stand in the order of ELanguageType.
    Dropdown_Language->SetValueSilently(static_cast<int>(texts->CurrentLanguage));
    Dropdown_Language->OnChange.Add([](int index) {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        LocalizationManager::Instance()->ChangeLanguege(static_cast<ELanguageType>(index));
    });

    ShowVoiceTypes();
    // The manager keeps this listener, not a widget of the panel, so it has to check whether the
    // panel still exists.
    texts->LanguageModifiers.Add([self = Weak<UIGameSetPanel>(this)] {
        if (auto panel = self.Lock())
            panel->ShowVoiceTypes();
    });
    Dropdown_VoiceType->OnChange.Add([self = Weak<UIGameSetPanel>(this)](int index) {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        self->SetVoiceType(index);
    });
}

void UIGameSetPanel::ShowVoiceTypes()
{
    // The index is what counts in SetVoiceType: 0 is off, and 1 is ElectronicVoice. Called again
    // after a change of language, as the options are plain texts that were translated when they
    // were set.
    Dropdown_VoiceType->SetOptions({Localized("common_set_voicetype_0"), Localized("common_set_voicetype_1")});
}

// --- Open and closed ---

Task<> UIGameSetPanel::Open(bool isOpenHelp, int index)
{
    // A later Open begins a new opening, so this call sees its own as over and doesn't wait for
    // the other's end.
    const uint32_t opening = _opening.Begin();
    IsOpen = true;
    Anim_Content->Owner()->SetActive(true);
    Button_Close->SetActive(true);
    (isOpenHelp ? Toggle_GameHelp : Toggle_BasicSetting)->SetOnSilently(true);
    // Called directly, because the toggle was switched silently and its listener didn't run. The
    // listener couldn't pass on the index, either.
    ShowTab(isOpenHelp, index);
    auto isClosed = [this, opening] { return !IsOpen || !_opening.Is(opening); };
    // Closing ends this wait too, or whoever awaits Open could be stuck with an animation that no
    // longer plays.
    co_await Until([this, isClosed] { return isClosed() || Anim_Content->IsOver(); }, Wait::AtEndOfFrame);
    if (isOpenHelp)
        co_await Until(isClosed, Wait::AtEndOfFrame);
}

void UIGameSetPanel::Close()
{
    IsOpen = false;
    Anim_Content->Owner()->SetActive(false);
    Button_Close->SetActive(false);
}

void UIGameSetPanel::BackToTitle()
{
    Close();
    Forget(SaveAndLeave());
}

// Whoever can walk about can be saved, if he has done anything. Everybody else is asked, except the dead.
Task<> UIGameSetPanel::SaveAndLeave()
{
    auto saves = SaveManager::Instance();
    // A save under way, by hand or automatic, has to finish before its state can be judged.
    co_await Until([saves] { return !saves->IsSave && !saves->IsAutoSave; });
    // The hero is looked up only if there is a record to find him in.
    auto hero = BattleHelper::Record() ? BattleHelper::MapHero() : nullptr;
    const bool isOver = !hero || GameWorld::Instance()->GameworldState == EGameworldState::HeroDead;
    const bool canSave = SaveManager::CanSave();
    auto box = UIMsgConfirmPanel::Instance();
    // The order matters: AutoSave starts only when saving is possible and something has been done.
    // If it succeeds, or there was nothing to save, the game is left at once; if it fails, the
    // question below follows. Without a box nobody can be asked, so the game is left as well.
    if (isOver || !box || (canSave && (!saves->HasPlayed() || co_await saves->AutoSave())))
        co_return Leave();
    auto leave = [saves] {
        saves->SaveBeforeTheEnd();
        Leave();
    };
    // If canSave is true here, AutoSave has been tried and has failed, hence the other text.
    // Cancelling runs no action, and the game goes on with the settings closed.
    co_await box->ShowOpt(canSave ? "ui_set_leave_unsaved" : "ui_set_leave", "common_queren_name", "common_quxiao_name",
                          leave, nullptr);
}

void UIGameSetPanel::Leave()
{
    if (auto audio = AudioManager::Instance())
        audio->SetBgmFadeOut(1);
    Forget(Launcher::BackToTitle());
}

void UIGameSetPanel::ShowTab(bool isHelp, int topic)
{
    Trans_BasicSetting->SetActive(!isHelp);
    Text_BasicSettingSelected->SetActive(!isHelp);
    Text_BasicSettingUnselected->SetActive(isHelp);
    Trans_GameHelp->SetActive(isHelp);
    Text_GameHelpSelected->SetActive(isHelp);
    Text_GameHelpUnselected->SetActive(!isHelp);
    GameHelper::SetLocalization(Text_Title.Lock(), isHelp ? "ui_set_help" : "ui_set_title");
    // The topics are built anew each time the help is shown. A tap on the tab gives no topic, so
    // the default 0 chooses the first.
    if (isHelp)
        ShowTopics(topic);
}

// --- What can be set ---

void UIGameSetPanel::SetBgmVolume(float value)
{
    ShowPercent(Slider_BgmVolume, Text_BgmVolume, value);
    if (auto audio = AudioManager::Instance())
        audio->SetBgmVolume(value);
}

void UIGameSetPanel::SetEffectsVolume(float value)
{
    ShowPercent(Slider_EffectsVolume, Text_EffectsVolume, value);
    if (auto audio = AudioManager::Instance())
        audio->SetSoundVolume(value);
}

void UIGameSetPanel::SetAdaptation(float value)
{
    ShowPercent(Slider_ScreenAdaptation, Text_ScreenAdaptation, value);
    Preferences::Set("AdaptationValue", value);
    // Kept before the event is raised, so a listener that reads the field finds the new value.
    AdaptationValue = value;
    SetScreenAdaptation.Raise(value);
}

void UIGameSetPanel::SetUISize(float value)
{
    ShowPercent(Slider_UISize, Text_UISize, value);
    Preferences::Set("MapPanelSize", value);
}

void UIGameSetPanel::SetVoiceType(int index)
{
    // Silently, or the list's listener would call this method again, with a click sound.
    Dropdown_VoiceType->SetValueSilently(index);
    if (auto audio = AudioManager::Instance())
        audio->SetVoiceEnable(index == ElectronicVoice);
}

void UIGameSetPanel::SetScreen()
{
    IsFullScreen = !IsFullScreen;
    Window::SetFullScreen(IsFullScreen);
    Preferences::Set("FullScreen", static_cast<int32_t>(IsFullScreen));
    // The pictures follow the field, so they are refreshed after it has been flipped.
    ShowSwitches();
}

void UIGameSetPanel::SetLight()
{
    IsLightEffectOn = !IsLightEffectOn;
    Preferences::Set("LightOn", static_cast<int32_t>(IsLightEffectOn));
    ShowSwitches();
    OnLightEffectChange.Raise(IsLightEffectOn);
}

// The pictures are named after what a press does: "off" is seen while it is on.
void UIGameSetPanel::ShowSwitches()
{
    Image_FullScreenSwitchOff->SetActive(IsFullScreen);
    Image_FullScreenSwitchOn->SetActive(!IsFullScreen);
    Image_LightOff->SetActive(IsLightEffectOn);
    Image_LightOn->SetActive(!IsLightEffectOn);
}

void UIGameSetPanel::ResetValue()
{
    // The flag is stored the first time, so the values below are given once and later calls take
    // the stored ones. EraseAll deletes the flag with everything else, and then the next call
    // counts as the first again.
    if (Preferences::GetFloat("IsFirstStart") != 1) {
        Preferences::Set("IsFirstStart", 1.0f);
        SetVoiceType(ElectronicVoice);
        SetBgmVolume(0.5f);
        return SetUISize(1);
    }
    // Whoever edits the file by hand must still find the way back here.
    SetAdaptation(Clamp01(Preferences::GetFloat("AdaptationValue")));
    SetVoiceType(Preferences::GetInt("VoiceEnable"));
    // A stored 3 becomes 1, and a stored -0.5 becomes 0.
    SetBgmVolume(Clamp01(Preferences::GetFloat("BgmVolume")));
    SetUISize(Clamp01(Preferences::GetFloat("MapPanelSize")));
}

// The language stays, or the player might not find his way any more.
void UIGameSetPanel::RestoreDefaults()
{
    SetAdaptation(1);
    SetEffectsVolume(1);
    SetBgmVolume(0.5f);
    // SetScreen and SetLight flip their switch, so they may be called only while it is off;
    // otherwise they would turn it off.
    if (!IsFullScreen)
        SetScreen();
    if (!IsLightEffectOn)
        SetLight();
}

void UIGameSetPanel::AskToErase()
{
    if (auto box = UIMsgConfirmPanel::Instance())
        Forget(
            box->ShowOpt("ui_set_erase", "common_queren_name", "common_quxiao_name", [] { Forget(EraseAll()); }, nullptr));
}

// What is in effect now stays so until the next start or the next visit to the hall. Whoever is in a story, or looks at
// investigators who are gone, comes back there: nothing of it could ever be saved.
Task<> UIGameSetPanel::EraseAll()
{
    auto saves = SaveManager::Instance();
    // A save that is still being written could otherwise bring data back after the erasing.
    co_await Until([saves] { return !saves->IsSave && !saves->IsAutoSave; });
    // This comes before the return to the title, so whatever reads preferences from then on finds
    // the defaults.
    Preferences::DeleteAll();
    saves->ResetHallData();
    co_await Launcher::BackToTitle();
}
