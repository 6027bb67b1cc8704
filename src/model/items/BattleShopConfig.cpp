/*
 * Turns a chapter number into a resource path, loads the chapter's shops from there, and finds one
 * of them by its key.
 */
#include "model/items/BattleShopConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"

REGISTER_CLASS(BattleShopConfig);

Ref<BattleShopConfig> BattleShopConfig::GetShopConfig(int32_t chaptId)
{
    return GetShopConfigByPath(Format("GameModule/Chapter{0}/Config/ShopView/ShopsConfig", chaptId));
}

Ref<BattleShopConfig> BattleShopConfig::GetShopConfigByPath(const std::string& chaptPath)
{
    return Resources::Load<BattleShopConfig>(chaptPath);
}

Ref<ShopData> BattleShopConfig::GetShopData(const std::string& shopKey) const
{
    // Null entries are skipped and the first match wins. An empty key gives no shop, even if one
    // has an empty ShopKey.
    auto found = std::ranges::find_if(ShopDatas, [&](auto& shop) { return shop && shop->ShopKey == shopKey; });
    return shopKey.empty() || found == ShopDatas.end() ? nullptr : *found;
}

RECORD_FIELDS_OF(BattleShopConfig, ShopKeys, ShopDatas)
