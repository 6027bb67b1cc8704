/*
 * Declares the asset with a chapter's shops, which is loaded by chapter number or path and then
 * searched by shop key.
 */
#pragma once

#include "model/items/ShopData.h"

// The shops of a chapter.
class BattleShopConfig final : public DataAsset
{
public:
    std::vector<std::string> ShopKeys;
    std::vector<Ref<ShopData>> ShopDatas;

    static Ref<BattleShopConfig> GetShopConfig(int32_t chaptId);
    static Ref<BattleShopConfig> GetShopConfigByPath(const std::string& chaptPath);
    Ref<ShopData> GetShopData(const std::string& shopKey) const;

    void Describe(Fields& f) override;
};
