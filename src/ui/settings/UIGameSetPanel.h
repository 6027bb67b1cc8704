#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/task/Opening.h"
#include "ui/Kinds.h"

class Animator;
class Button;
class Dropdown;
class FastPrefabPool;
class Image;
class RectTransform;
class ScrollView;
class Slider;
class Text;
class Toggle;
class UIHelpToggleElement;
class UIPagePointElement;

// The player's settings, and the help. Every change counts and is stored at once.
class UIGameSetPanel : public PrefabSingleton<UIGameSetPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIGameSetPanel/UIGameSetPanel";

    bool IsOpen = false;
    bool IsFullScreen = true;
    // Lamps shine and cast shadows.
    bool IsLightEffectOn = true;
    Event<bool> OnLightEffectChange;
    // How far the interface keeps from the sides of the screen; from 0 to 1.
    float AdaptationValue = 0;
    Event<float> SetScreenAdaptation;

    // Opened for help, at one of the topics, it is done when the player closes it; else when it has appeared.
    virtual Task<> Open(bool isOpenHelp, int index);
    virtual void Close();
    // Applies what the player chose once.
    virtual void ResetValue();
    virtual void SetScreen();
    virtual void SetLight();
    virtual void BackToTitle();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    // --- The settings (UIGameSetPanel.cpp) ---
    void OnMove(const Weak<Slider>& slider, void (UIGameSetPanel::*set)(float value));
    void ListenToLists();
    void ShowSwitches();
    void ShowVoiceTypes();
    void ShowTab(bool isHelp, int topic = 0);
    void SetBgmVolume(float value);
    void SetEffectsVolume(float value);
    void SetAdaptation(float value);
    void SetUISize(float value);
    void SetVoiceType(int index);
    void RestoreDefaults();
    void AskToErase();
    static Task<> EraseAll();
    static Task<> SaveAndLeave();
    static void Leave();

    Weak<SceneObject> Button_Close, Trans_BasicSetting, Trans_GameHelp;
    Weak<Animator> Anim_Content;
    Weak<Text> Text_Title;
    Weak<Slider> Slider_BgmVolume, Slider_EffectsVolume, Slider_ScreenAdaptation, Slider_UISize;
    Weak<Text> Text_BgmVolume, Text_EffectsVolume, Text_ScreenAdaptation, Text_UISize;
    Weak<SceneObject> Image_LightOn, Image_LightOff, Image_FullScreenSwitchOn, Image_FullScreenSwitchOff;
    Weak<Button> Button_Light, Button_FullScreen, Button_Initialization, Button_BackToTitle, Button_ResetData, Button_Quit;
    Weak<Dropdown> Dropdown_Language, Dropdown_VoiceType;
    Weak<Toggle> Toggle_BasicSetting, Toggle_GameHelp;
    Weak<SceneObject> Text_BasicSettingSelected, Text_BasicSettingUnselected, Text_GameHelpSelected,
        Text_GameHelpUnselected;
    Opening _opening;

    // --- The help (GameHelp.cpp) ---
    void DescribeHelp(Fields& f);
    void ListenToHelp();
    void ReadTopics();
    void ShowTopics(int index);
    void ShowPages(const Ref<UIHelpToggleElement>& topic);
    void ShowPage();
    void ClearPage();
    void ShowPoints(size_t count);
    void Turn(int pages);
    void ShowArrows();

    // By the key of the topic's name, in the order of the table.
    OrderedMap<std::string, std::vector<ToggleData>> ExplainDictionary;
    std::vector<Weak<UIHelpToggleElement>> ListToggles;
    std::vector<Weak<UIPagePointElement>> ListPoints;
    std::vector<ToggleData> _currentData;
    int _page = 0;
    Weak<FastPrefabPool> Pool_Toggles, Pool_Points;
    Weak<ScrollView> ScrollView_HelpButtons;
    Weak<RectTransform> Rect_Viewport, ToggleGroup_Content;
    Weak<SceneObject> Trans_ButtomArrow, Trans_TopArrow;
    Weak<Text> Text_HelpTitle, Text_Explain;
    Weak<Image> Image_Help;
    Weak<Button> Button_Left, Button_Right;
};
