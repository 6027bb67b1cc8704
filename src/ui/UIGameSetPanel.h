#pragma once

#include "core/PrefabSingleton.h"
#include "engine/base/Event.h"

// The player's settings, and the help.
class UIGameSetPanel : public PrefabSingleton<UIGameSetPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIGameSetPanel/UIGameSetPanel";

    bool IsOpen = false;
    // How far the interface keeps from the sides of the screen; from 0 to 1.
    float AdaptationValue = 0;
    Event<float> SetScreenAdaptation;

    // Opened for help, it is done when the player closes it.
    virtual Task<> Open(bool isOpenHelp, int index);
    virtual void Close();
    // Applies what the player chose once.
    virtual void ResetValue();
};
