#pragma once

#include "core/PrefabSingleton.h"

// A hint that goes by itself, or with a tap.
class UIMsgHintPanel : public PrefabSingleton<UIMsgHintPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMsgHintPanel/UIMsgHintPanel";

    bool IsOpen = false;

    virtual Task<> ShowPopup(std::string contentKey, bool needClick);
    virtual Task<> Close();
};
