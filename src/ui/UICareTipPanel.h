#pragma once

#include "core/PrefabSingleton.h"

// What a player should know before the first start.
class UICareTipPanel : public PrefabSingleton<UICareTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICareTipPanel/UICareTipPanel";

    virtual Task<> Run();
};
