#pragma once

#include "core/objects/PrefabSingleton.h"

class HeroRoleData;

// What the investigator has found out.
class UIClueInfoPanel : public PrefabSingleton<UIClueInfoPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIClueInfoPanel/UIClueInfoPanel";

    bool IsOpen = false;

    virtual void Open(const Ref<HeroRoleData>& hero);
    virtual void Close();
};
