#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"
#include "ui_explore/ScreenTipData.h"

// Words on a dark screen, and the dark itself.
class UIScreenTipPanel : public PrefabSingleton<UIScreenTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIScreenTipPanel/UIScreenTipPanel";

    // A tip is running.
    bool IsRun = false;

    // Until this one and all that wait with it are told.
    virtual Task<> AutoShowTip(ScreenTipData data);
    // The colour comes, or goes, in so many seconds.
    virtual Task<> OpenScreen(float time, Color screenColor);
    virtual Task<> CloseScreen(float time);
    virtual Task<> AutoShowScreen(float time, Color screenColor);
};
