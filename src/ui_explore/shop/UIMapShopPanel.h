#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class BuyItemData;
class OptionData;
class ShopData;
class ShopViewRecord;
class UIMapShopItemElement;

// A shop with somebody behind the counter.
class UIMapShopPanel : public PrefabSingleton<UIMapShopPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapShopPanel/UIMapShopPanel";

    bool IsOpen = false;
    Weak<UIMapShopItemElement> CurItem;
    // Of the shop that is open, or was last.
    Ref<ShopViewRecord> ShopRecord;
    Ref<ShopData> CurShopData;
    // How much was bought since it opened.
    int32_t ShopItemNum = 0;
    Weak<SceneObject> Trans_ItemContent;

    // Until its first steps have run; the shop stays open.
    virtual Task<> Open(Ref<ShopData> shopData);
    virtual void Close();
    // At once, without any steps.
    virtual void BackToTitleClose();
    virtual Task<> PlayShopSpeak(std::string speckKey);
    virtual void AddSelectBtn(const std::vector<Ref<OptionData>>& eventDatas);
    // It closes after the next speech.
    virtual void SetCloseTag();
    // Copies of these lines: scripts keep theirs.
    virtual void AddShopItems(const std::vector<Ref<BuyItemData>>& addData);
    virtual void UpdataShopItemList();
    virtual void SetItemPrice(int tarPrice);
    virtual void SetItemPrice(float DiscountVaule);
    virtual void SetAllItemPrice(float DiscountVaule);
    virtual void UpdateCurItemRightBtn();
    virtual void UpdataGoldText();
    // The item that the player has chosen; 0 for none.
    virtual int32_t SelectedItemId();
};
