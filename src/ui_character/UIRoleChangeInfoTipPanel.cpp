#include "ui_character/UIRoleChangeInfoTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIRoleChangeInfoTipPanel);

Task<> UIRoleChangeInfoTipPanel::Open(Ref<ChangeInfoData> showData, bool isSetCanvasOrder)
{
    return {};
}

Task<> UIRoleChangeInfoTipPanel::OpenOnceDefaultItemChange(int32_t itemId)
{
    return {};
}

void UIRoleChangeInfoTipPanel::Close()
{
    IsOpen = false;
}
