#pragma once

#include "core/objects/PrefabSingleton.h"

// The way out of a room that is only looked at.
class UIVisualExitPanel : public PrefabSingleton<UIVisualExitPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIVisualExitPanel/UIVisualExitPanel";

    virtual void Open();
    virtual void Close();
};
