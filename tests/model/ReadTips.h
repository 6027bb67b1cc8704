#pragma once

#include "ui_character/UIRoleChangeInfoTipPanel.h"

// What changed is told, and read at once.
class ReadTips final : public UIRoleChangeInfoTipPanel
{
public:
    Task<> Open(Ref<ChangeInfoData>, bool) override { return {}; }
    Task<> OpenOnceDefaultItemChange(int32_t) override { return {}; }
};
