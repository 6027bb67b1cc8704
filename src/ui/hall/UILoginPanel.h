/*
 * Declares the title panel, in which Open, Start and Close share one opening and one scene.
 */
#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "services/Kinds.h"

class Animator;
class Button;
class Image;
class Text;

// The title.
class UILoginPanel : public PrefabSingleton<UILoginPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoginPanel/UILoginPanel";

    std::vector<std::string> ScenePaths;
    AudioClipData BGM;

    // Until it is seen.
    virtual Task<> Open();
    virtual void Close();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Task<> Start();

    Weak<Animator> Anim_Content;
    Weak<Button> Button_Start;
    Weak<Image> Veil;
    Weak<Text> Text_Edition;
    // Set only once the scene has come and the opening that asked for it still holds.
    Weak<SceneObject> _cacheObj;
    Opening _opening;
};
