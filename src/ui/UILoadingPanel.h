#pragma once

#include "core/PrefabSingleton.h"

// The curtain between two places.
class UILoadingPanel : public PrefabSingleton<UILoadingPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoadingPanel/UILoadingPanel";

    bool IsOpen = false;

    // Until it covers the screen.
    virtual Task<> OpenLoading();
    // After so many seconds, until it has gone.
    virtual Task<> CloseLoading(float delay);
};
