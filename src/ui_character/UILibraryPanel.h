#pragma once

#include "core/objects/PrefabSingleton.h"

class HeroRoleData;

// The investigators of the hall.
class UILibraryPanel : public PrefabSingleton<UILibraryPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILibraryPanel/UILibraryPanel";

    bool IsOpen = false;
    // The one who was chosen.
    Ref<HeroRoleData> CardData;

    virtual void Open(bool isEnterLib, bool IsContinue);
    virtual void Close();
};
