#include "ui_explore/shop/UIMapShopPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMapShopPanel);

Task<> UIMapShopPanel::Open(Ref<ShopData> shopData)
{
    return {};
}

void UIMapShopPanel::Close()
{
    IsOpen = false;
}

void UIMapShopPanel::BackToTitleClose()
{
    IsOpen = false;
}

Task<> UIMapShopPanel::PlayShopSpeak(std::string speckKey)
{
    return {};
}

void UIMapShopPanel::AddSelectBtn(const std::vector<Ref<OptionData>>& eventDatas) {}
void UIMapShopPanel::SetCloseTag() {}
void UIMapShopPanel::AddShopItems(const std::vector<Ref<BuyItemData>>& addData) {}
void UIMapShopPanel::UpdataShopItemList() {}
void UIMapShopPanel::SetItemPrice(int tarPrice) {}
void UIMapShopPanel::SetItemPrice(float DiscountVaule) {}
void UIMapShopPanel::SetAllItemPrice(float DiscountVaule) {}
void UIMapShopPanel::UpdateCurItemRightBtn() {}
void UIMapShopPanel::UpdataGoldText() {}
int32_t UIMapShopPanel::SelectedItemId() { return 0; }
