#pragma once

#include "core/objects/PrefabSingleton.h"
#include "services/Kinds.h"

class Animator;
class Template;

// One such view: what is seen, where one may look, and how it sounds.
class UIFirstShowElement final : public Component
{
public:
    AudioClipData BGM;
    Weak<Animator> Anim;
    Weak<Transform> Trans_Move;
    std::vector<Weak<Transform>> MoveNodes; // begins at the first

    // Both take this time.
    Task<> SwitchPos(int32_t index, float time);
    Task<> EnterAnim(std::string name, float time);

    void OnCreated() override;
    void Describe(Fields& f) override;
};

// Something seen with the investigator's own eyes.
class UIFirstPersonPanel : public PrefabSingleton<UIFirstPersonPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIFirstPersonPanel/UIFirstPersonPanel";

    bool IsOpen = false;
    Weak<UIFirstShowElement> CurrentShowElement;

    virtual Task<> ShowPanel(Ref<Template> res);
    virtual Task<> ClosePanel();
    virtual void PlayBgm();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void RemoveView();

    Weak<SceneObject> Anim_Content, Trans_Content;
};
