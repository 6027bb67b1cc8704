/*
 * Describes the fields of shops and keeps what a save remembers of them. Visit ties an opened shop
 * to its record, after which both refer to one stock list, and SetPrice and Discount change a line
 * of it while noting the new price in the record.
 */
#include "model/items/ShopData.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "map/rooms/MapData.h"
#include "model/saves/GameWorldRecord.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(BuyItemData);
REGISTER_CLASS(ShopStock);
REGISTER_CLASS(BaseShopOptionData);
REGISTER_CLASS(ShopData);
REGISTER_CLASS(ShopViewRecord);

RECORD_FIELDS_OF(BuyItemData, itemId, itemNum, Price)

RECORD_FIELDS_OF(ShopStock, Lines)

RECORD_FIELDS_OF(BaseShopOptionData, ETriType, Chenck, Options)

ShopData::ShopData() : TagFunc(Make<TagsConfig>()) {}

RECORD_FIELDS_OF(ShopData, ShopKey, ShopItemData, ShopName, RoleSpr, ShopSpeakRole, ShopBgm, TagFunc, OptionDatas)

RECORD_FIELDS_OF(SetPriceItem, itemId, Price)

Ref<ShopViewRecord> ShopViewRecord::Visit(const Ref<ShopData>& shop)
{
    auto world = BattleHelper::Record();
    if (world)
        for (const auto& record : world->ShopViewRecords)
            if (record && record->ShopKey == shop->ShopKey) {
                // Swaps the list itself, so goods sold and prices changed on earlier visits show
                // up in this copy.
                shop->ShopItemData = record->ItemData;
                return record;
            }

    auto record = Make<ShopViewRecord>();
    record->ShopKey = shop->ShopKey;
    record->ItemData = shop->ShopItemData;
    record->RoleSprPath = shop->RoleSpr;
    // Without a running world the caller still gets a usable record, but nothing keeps it.
    if (world)
        world->ShopViewRecords.push_back(record);
    return record;
}

void ShopViewRecord::SetPrice(const Ref<BuyItemData>& line, float price)
{
    line->Price = price;
    DiscountItems.push_back({line->itemId, price});
}

void ShopViewRecord::Discount(const Ref<BuyItemData>& line, float factor)
{
    // A price of 12 with factor 0.8 gives 9.6 and becomes 10. Discounting again starts from that
    // 10.
    SetPrice(line, static_cast<float>(GameHelper::GetRoundInt(line->Price * factor)));
}

RECORD_FIELDS_OF(ShopViewRecord, ShopKey, ItemData, ShopRecord, RoleSprPath, DiscountItems)
