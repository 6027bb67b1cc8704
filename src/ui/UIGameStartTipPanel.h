#pragma once

#include "core/PrefabSingleton.h"

#include <functional>

// Tells how far the start has got, and the first player how to begin.
class UIGameStartTipPanel : public PrefabSingleton<UIGameStartTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIGameStartTipPanel/UIGameStartTipPanel";

    virtual void Open(float time);
    // In seconds.
    virtual Task<> Close(float time);
    virtual void SetProgress(const std::string& text);
    virtual void FreshNextTip(std::function<void()> callback);
};
