#pragma once

#include "core/objects/PrefabSingleton.h"

// How a battle ended, and the way back to the map.
class UIBattleOverPanel : public PrefabSingleton<UIBattleOverPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIBattleOverPanel/UIBattleOverPanel";

    // Until the map is back. AutoCloseLoading: it opens the curtain itself.
    virtual Task<> Open(bool autoCloseLoading);
    virtual void Close();
};
