#include "ui_explore/UICommonInfoPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UICommonInfoPanel);

void UICommonInfoPanel::Open(bool isPlayStartAnim) {}
void UICommonInfoPanel::Open(const Ref<ItemData>& item) {}
void UICommonInfoPanel::OpenInBattleOverPanel() {}

void UICommonInfoPanel::Close()
{
    IsOpen = false;
}

void UICommonInfoPanel::UpdateRightRegionShow(bool isWithoutButton) {}

Task<> UICommonInfoPanel::ShowItemInfo(Ref<ItemData> data)
{
    return {};
}

Task<> UICommonInfoPanel::ShowItemCraftInfo(Ref<ItemData> data)
{
    return {};
}

Task<> UICommonInfoPanel::ShowItemCraftResultInfo(std::vector<Ref<ItemData>> items)
{
    return {};
}

Task<> UICommonInfoPanel::ShowTokenInfo(int32_t attrId)
{
    return {};
}

Task<> UICommonInfoPanel::ShowSpecialityInfo(Ref<sheets::RoleSpecialitySheet> sheet)
{
    return {};
}

Task<> UICommonInfoPanel::ShowBuffInfo(std::vector<Ref<BuffData>> buffs)
{
    return {};
}
