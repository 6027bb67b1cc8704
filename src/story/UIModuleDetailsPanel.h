#pragma once

#include "core/objects/PrefabSingleton.h"

// What a story is about, and the way into it.
class UIModuleDetailsPanel : public PrefabSingleton<UIModuleDetailsPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIModuleDetailsPanel/UIModuleDetailsPanel";

    bool IsOpen = false;
    // The screens of the investigators lead back here instead of to the hall.
    bool IsBackTo = false;

    virtual void Open();
    virtual void Close();
    // Shows the choice of stories again with this panel over it, or closes both.
    virtual void ActiveModuleDetailChoose(bool active);
};
