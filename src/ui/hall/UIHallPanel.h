#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "services/Kinds.h"

class Animator;
class SceneObjectBindComponent;

// The hall, from which every story starts. Its buttons are things in the painted place behind it.
class UIHallPanel : public PrefabSingleton<UIHallPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoginPanel/UIHallPanel";

    std::vector<std::string> ScenePaths;
    AudioClipData BGM;
    bool IsOpen = false;

    virtual Task<> Open();
    virtual void Close();
    // Into the story that was chosen, with the investigator who was chosen.
    virtual void StartGame();
    // The things in the hall that can be pressed.
    virtual void ActiveButtons(bool active);
    // Another panel of the hall is open, or no more.
    virtual void ActiveMessageInfo(bool isOpen);

    // For buttons in templates.
    void CloseCreateScence();
    Task<> EnterChooseInfo();
    Task<> ContinueGame();

    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    Task<bool> LoadScene();
    Task<> GreetSoon();
    void RegisterButtons();
    void UnRegisterButtons();
    void ShowContinue();
    Task<> EnterGame();
    Task<> ShowStartTip();

    Weak<Animator> Anim_Content;
    Weak<SceneObject> Trans_Choose, Button_Continue;
    Weak<SceneObject> _cacheObj;
    Weak<SceneObjectBindComponent> _sceneSceneObjectBind;
    Opening _opening;
};
