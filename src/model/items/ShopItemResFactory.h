#pragma once

#include "engine/base/Object.h"

#include <vector>

class ShopItemConfig;
class ShopItemData;
namespace sheets {
struct ShopSheet;
}

// Makes the services of shops by their id.
class ShopItemResFactory final : public Object
{
public:
    std::vector<Ref<ShopItemConfig>> Items;

    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
    void RefreshCard(const Ref<sheets::ShopSheet>& row);
    // None for an unknown id.
    Ref<ShopItemConfig> Find(int32_t id) const;
    Ref<ShopItemData> GetData(int32_t id) const;
};
