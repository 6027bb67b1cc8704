/*
 * Declares a singleton panel whose virtual opening and closing a subclass can replace.
 */
#pragma once

#include "core/PrefabSingleton.h"

// Who made this game.
class UIDevListPanel : public PrefabSingleton<UIDevListPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDevListPanel/UIDevListPanel";

    bool IsOpen = false;

    virtual void Open();
    virtual void Close();
};
