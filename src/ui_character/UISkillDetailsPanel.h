#pragma once

#include "core/objects/PrefabSingleton.h"

class HeroRoleData;

// The skills of the investigator.
class UISkillDetailsPanel : public PrefabSingleton<UISkillDetailsPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISkillDetailsPanel/UISkillDetailsPanel";

    bool IsOpen = false;

    virtual void Open(const Ref<HeroRoleData>& hero);
    virtual void Close();
};
