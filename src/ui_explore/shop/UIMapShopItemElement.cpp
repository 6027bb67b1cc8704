/*
 * Fills one slot of the counter from a line of goods and keeps its mark, its numbers and its
 * sold-out look in step. FreshData empties the slot, draws the new goods and ends with
 * SwitchSelectState and SwitchToNoneState, so that a filled slot starts unselected with one piece
 * wanted. Line is shared with the shop's list: when a purchase lowers itemNum, the slot shows it
 * once SwitchToNoneState runs again.
 */
#include "ui_explore/shop/UIMapShopItemElement.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/items/ShopData.h"
#include "model/records/UnitRecordData.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/UIImageSwitch.h"

REGISTER_CLASS(UIMapShopItemElement);

void UIMapShopItemElement::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    BIND_ALL("", Image_IconBg, Image_NoneImg, Image_Select, Image_Icon, Image_PowerBg);
    f.Bind("Image_PowerBg/Text_PowerText", Text_PowerText);
    BIND_ALL("", Text_Price, Text_Num, Image_ClearMask, Trans_ShopingMask);
    f.Bind("Trans_ShopingMask/Text_ShoppingCount", Text_ShoppingCount);
    f.Bind("Button_IconClick", Button_IconClick);
}

Ref<UnitRecordData> UIMapShopItemElement::ViewData() const
{
    auto hero = BattleHelper::MapHero();
    return hero ? hero->ViewData() : nullptr;
}

bool UIMapShopItemElement::IsNone() const { return !Line || Line->itemNum <= 0; }

Ref<ItemData> UIMapShopItemElement::GetItemData() const
{
    return Line ? ResManager::Instance()->BattleItemFactory->GetData(Line->itemId) : nullptr;
}

// --- What it shows ---

void UIMapShopItemElement::Clear()
{
    Line = nullptr;
    ItemConfig = nullptr;
    for (auto& part : {Image_PowerBg, Image_ClearMask, Trans_ShopingMask})
        part->SetActive(false);
    for (auto& mark : {Image_NoneImg, Image_Select})
        mark->Owner()->SetActive(false);
    Image_Icon->SetEnabled(false);
    Text_Price->SetContent("");
    Text_Num->SetContent("");
}

void UIMapShopItemElement::FreshData(const Ref<BuyItemData>& buyData)
{
    // Clearing comes first, so an id without a configuration leaves a null Line, which IsNone
    // reports as empty, and not the goods of the page before.
    Clear();
    auto config = ResManager::Instance()->BattleItemFactory->Find(buyData->itemId);
    if (!config)
        return Log::Error("未读取到道具配置。id: " + ToText(buyData->itemId));
    Line = buyData;
    ItemConfig = config;
    // A copy: a changed Line->Price reaches the tag and the purchase when the slot is filled
    // again.
    ItemMoney = Line->Price;
    const auto& tags = config->Sheet->Tag;
    const bool isWeapon = std::ranges::find(tags, "CanWeapon") != tags.end();
    for (auto& look : {Image_IconBg, Image_NoneImg, Image_Select})
        look->SetImage(isWeapon);
    Image_Icon->SetEnabled(true);
    Image_Icon->SetSprite(Resources::Load<Sprite>("UI/Textures/Icon/Item/" + config->Icon));
    Text_Price->SetContent(ToText(ItemMoney));
    Image_PowerBg->SetActive(config->Sheet->MaxChargeCount > 0);
    Text_PowerText->SetContent(ToText(config->Sheet->ChargeCount));
    SwitchSelectState(false);
    SwitchToNoneState();
}

void UIMapShopItemElement::SwitchToNoneState()
{
    const bool isNone = IsNone();
    Text_Num->SetContent(isNone ? Localized("common_shop_btntitle_02")
                                : Format(Localized("ui_mapshop_item_num_key"), Line->itemNum));
    Image_NoneImg->Owner()->SetActive(isNone);
    Image_ClearMask->SetActive(isNone);
    // The last piece can be sold while the slot is still selected, so its counter has to go here.
    if (isNone)
        Trans_ShopingMask->SetActive(false);
}

void UIMapShopItemElement::SwitchSelectState(bool isShow)
{
    constexpr Color dark{0, 0, 0, 1}, light{1, 1, 1, 1};
    Image_Select->Owner()->SetActive(isShow);
    Text_Num->Color = Text_Price->Color = isShow ? dark : light;
    SetShopingCount(1);
    // The number wanted takes the place of the number left. Sold-out goods can be marked, but keep
    // their sold-out text.
    const bool isCounting = isShow && !IsNone();
    Trans_ShopingMask->SetActive(isCounting);
    Text_Num->Owner()->SetActive(!isCounting);
}

void UIMapShopItemElement::SetShopingCount(int32_t count)
{
    // The outer max wins: with 3 left, a wish for 4 gives 3; with 0 left it still gives 1.
    _count = Line ? std::max(std::min(count, Line->itemNum), 1) : 1;
    Text_ShoppingCount->SetContent(ToText(_count));
}
