#pragma once

#include "core/objects/PrefabSingleton.h"

// The list of stories in the hall.
class UIChooseModulePanel : public PrefabSingleton<UIChooseModulePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIChooseModulePanel/UIChooseModulePanel";

    bool IsOpen = false;

    // With IsReset it starts anew, without filters.
    virtual void Open(bool IsReset);
    virtual void Close();
};
