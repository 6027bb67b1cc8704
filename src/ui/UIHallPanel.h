#pragma once

#include "core/PrefabSingleton.h"

// The hall, from which every story starts.
class UIHallPanel : public PrefabSingleton<UIHallPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoginPanel/UIHallPanel";

    bool IsOpen = false;

    virtual Task<> Open();
    virtual void Close();
    // Into the story that was chosen, with the investigator who was chosen.
    virtual void StartGame();
    // The things in the hall that can be pressed.
    virtual void ActiveButtons(bool active);
    // Another panel of the hall is open, or no more.
    virtual void ActiveMessageInfo(bool isOpen);
};
