#pragma once

#include "core/objects/PrefabSingleton.h"

class HeroRoleData;

// Makes an investigator.
class UICreateCharacterPanel : public PrefabSingleton<UICreateCharacterPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICreateCharacterPanel/UICreateCharacterPanel";

    bool IsOpen = false;
    // All is chosen.
    bool IsOver = false;
    // The page of skills has to be built anew.
    bool IsFreshSkillPage = false;
    // The investigator who is being made.
    Ref<HeroRoleData> CreateRoleData;

    // A new one for none.
    virtual void Open(const Ref<HeroRoleData>& data);
    virtual void Close();
};
