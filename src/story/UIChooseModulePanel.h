#pragma once

#include "core/objects/PrefabSingleton.h"
#include "services/Kinds.h"

class Animator;
class Button;
class Image;
class RectTransform;
class ScrollView;
class StoryModuleData;
class Text;
class Toggle;

// The list of stories in the hall, a page for each, with their music. Which story the page shows is the hall's current
// one, and the one that was entered last comes first.
class UIChooseModulePanel : public PrefabSingleton<UIChooseModulePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIChooseModulePanel/UIChooseModulePanel";

    bool IsOpen = false;
    // Those that pass the filters. The first one is shown.
    std::vector<Ref<StoryModuleData>> ActiveModules;
    int32_t CurrentPage = 1;
    // What the player is looking for, in the order in which he chose it. An empty list lets everything pass.
    std::vector<int32_t> ProgressStates, Years, Freedoms, Durations;

    // Anew and without filters. The flag shows what turns the pages and leads away.
    virtual void Open(bool IsReset);
    virtual void Close();
    virtual void ActiveUI(bool active);

    void SiftActiceModules();
    void TurnThePage(bool right);
    void FreshModule();
    void FreshModuleMessage();
    void ModulesDisplayControl();
    void ResetDropValue();
    void ActiveModuleMessageInfo(bool active);
    void PlayOffModuleBgm(const AudioClipData& bgm, bool play);
    void SetModuleBgmOff();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void _InitModules();
    void _FreshModulesNum();
    void _FreshCondition();
    void _ActiveArrow();
    void TurnRight() { Turn(true); }
    void TurnLeft() { Turn(false); }
    void Turn(bool right);
    void OpenFilters();
    void CloseFilters();
    void Enter();
    void Return();

    Weak<Animator> Anim_Content;
    Weak<SceneObject> Trans_Message, Trans_Center, Trans_Arrow, Trans_ModuleMessage, Trans_Page, Trans_SwitchButtons,
        Trans_Screen;
    Weak<SceneObject> Trans_NoMap;
    Weak<Button> Button_EnterScreen, Button_Return, Button_Enter, Button_Left, Button_Right, Button_ScreenDetermine;
    Weak<Image> Image_ModuleAvatar;
    Weak<ScrollView> ScrollView_ModuleDes;
    Weak<RectTransform> Rect_Content;
    Weak<Text> Text_ScreeningCondition, Text_ModuleName, Text_ModuleDesc, Text_ModuleTimeDetail, Text_ModuleTypeDetail;
    Weak<Text> Text_Page, Text_ModuleNum;
    // Of the filters, in the order of their table.
    std::vector<Weak<Toggle>> Toggles;
};
