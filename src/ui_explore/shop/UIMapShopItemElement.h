#pragma once

#include "map/units/MapUnitElement.h"

class BuyItemData;
class Button;
class Image;
class ItemConfig;
class ItemData;
class Text;
class UIImageSwitch;

// A place on the counter with one kind of goods. The shop's scripts run on the first of them, as they run on a thing of a
// room elsewhere.
class UIMapShopItemElement final : public MapUnitElement
{
public:
    Ref<BuyItemData> Line; // none: nothing that anybody knows
    Ref<class ItemConfig> ItemConfig;
    float ItemMoney = 0; // for one piece
    Weak<Button> Button_IconClick;

    void FreshData(const Ref<BuyItemData>& buyData);
    bool IsNone() const;
    // A piece of it, to be explained; none for an empty place.
    Ref<class ItemData> GetItemData() const;
    // With the mark goes the number of pieces that the player wants.
    void SwitchSelectState(bool isShow);
    // What is left; a place where all is sold stays dark.
    void SwitchToNoneState();
    int32_t GetShoppingCount() const { return _count; }
    // Never more than there is.
    void SetShopingCount(int32_t count);

    // The counter goes with the shop; what its scripts have to remember, the investigator keeps.
    Ref<UnitRecordData> ViewData() const override;

    void Describe(Fields& f) override;

private:
    void Clear();

    int32_t _count = 1;
    Weak<UIImageSwitch> Image_IconBg, Image_NoneImg, Image_Select;
    Weak<Image> Image_Icon;
    Weak<SceneObject> Image_PowerBg, Image_ClearMask, Trans_ShopingMask;
    Weak<Text> Text_PowerText, Text_Price, Text_Num, Text_ShoppingCount;
};
