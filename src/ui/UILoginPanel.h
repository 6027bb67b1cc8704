/*
 * Declares the singleton title panel; opening gives a task, closing does not.
 */
#pragma once

#include "core/PrefabSingleton.h"

// The title.
class UILoginPanel : public PrefabSingleton<UILoginPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoginPanel/UILoginPanel";

    virtual Task<> Open();
    virtual void Close();
};
