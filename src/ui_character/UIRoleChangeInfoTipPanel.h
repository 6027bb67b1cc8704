#pragma once

#include "core/objects/PrefabSingleton.h"

class ChangeInfoData;

// Tells how a role has changed.
class UIRoleChangeInfoTipPanel : public PrefabSingleton<UIRoleChangeInfoTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIRoleChangeInfoTipPanel/UIRoleChangeInfoTipPanel";

    bool IsOpen = false;

    // Until the player has read it; at once if it has to wait for something else on the screen.
    virtual Task<> Open(Ref<ChangeInfoData> showData, bool isSetCanvasOrder);
    // That one item was gained.
    virtual Task<> OpenOnceDefaultItemChange(int32_t itemId);
    virtual void Close();
};
