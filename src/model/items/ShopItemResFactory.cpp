/*
 * Turns the rows of the shop sheet into configs and hands out services made from them. Reload has
 * to run before Find or GetData can return anything.
 */
#include "model/items/ShopItemResFactory.h"

#include "core/config/SheetManager.h"
#include "model/items/ShopItemData.h"
#include "skills/BaseKeyword.h"

void ShopItemResFactory::Reload()
{
    Items.clear();
    for (const auto& row : SheetManager::Instance()->MainSheet->ShopSheet)
        RefreshCard(row);
}

void ShopItemResFactory::RefreshCard(const Ref<sheets::ShopSheet>& row)
{
    auto config = Make<ShopItemConfig>();
    config->Cfg = row;
    if (!row->EffectParam.empty())
        config->EffectParams = ParseKeywords(row->EffectParam, EKeywordFamily::Shop);
    // Appends without looking for the same id; Find would return the earlier entry.
    Items.push_back(config);
}

Ref<ShopItemConfig> ShopItemResFactory::Find(int32_t id) const
{
    for (const auto& item : Items)
        if (item->Cfg->Id == id)
            return item;
    return nullptr;
}

Ref<ShopItemData> ShopItemResFactory::GetData(int32_t id) const
{
    auto config = Find(id);
    if (!config)
        return nullptr;
    // Each call makes a new service, but all of one id share the config.
    auto item = Make<ShopItemData>();
    item->Install(config);
    return item;
}
