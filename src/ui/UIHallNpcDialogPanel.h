#pragma once

#include "core/PrefabSingleton.h"
#include "model/Kinds.h"

// What the guide of the hall says.
class UIHallNpcDialogPanel : public PrefabSingleton<UIHallNpcDialogPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIHallNpcDialogPanel/UIHallNpcDialogPanel";

    virtual void Run(EHallNpcState state);
    virtual void Run(const std::string& text);
};
