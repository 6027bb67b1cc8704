#pragma once

#include "core/PrefabSingleton.h"

// The buttons for the settings and for the speed of the time.
class UISetAndTimeCtrlPanel : public PrefabSingleton<UISetAndTimeCtrlPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISetAndTimeCtrlPanel/UISetAndTimeCtrlPanel";

    bool IsOpen = false;

    virtual void Open();
    virtual void Close();
    virtual void ActiveSetbtn(bool isActive);
};
