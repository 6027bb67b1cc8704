#pragma once

#include "core/objects/PrefabSingleton.h"

class Template;
class UIFirstShowElement;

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
};
