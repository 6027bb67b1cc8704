#pragma once

#include "core/objects/PrefabSingleton.h"
#include "model/Kinds.h"

class Animator;
class HallAIConfig;
class Text;

// What the guide of the hall says, letter by letter. One line at a time: who speaks already isn't interrupted.
class UIHallNpcDialogPanel : public PrefabSingleton<UIHallNpcDialogPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIHallNpcDialogPanel/UIHallNpcDialogPanel";

    Weak<Animator> Anim_Content;
    Ref<HallAIConfig> Data;

    virtual void Run(EHallNpcState state);
    virtual void Run(const std::string& text);
    // The key of what there is to say about it; empty for nothing.
    std::string LineAbout(EHallNpcState state) const;

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    Task<> TalkDisplay(std::string text);

    Weak<SceneObject> Trans_Content, Text_NextStepTip;
    Weak<Text> Text_Dialog;
    bool _isClickScreen = false, _isTalk = false;
};
