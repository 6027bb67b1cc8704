#pragma once

#include "engine/base/Object.h"

#include <string>
#include <string_view>
#include <vector>

class ItemConfig;
class ItemData;
namespace sheets {
struct ItemWeaponSheet;
}

// Makes items by their id.
class ItemResFactory final : public Object
{
public:
    // In the order of the table.
    std::vector<Ref<ItemConfig>> Items;

    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
    void RefreshCard(const Ref<sheets::ItemWeaponSheet>& sheet);

    // None for an unknown id.
    Ref<ItemConfig> Find(int32_t id) const;
    // A new item; none for an unknown id.
    Ref<ItemData> GetData(int32_t id) const;
    // New items of a list such as "1001,1002", without the unknown ones.
    std::vector<Ref<ItemData>> GetData(std::string_view ids) const;
    // All kinds that are made with this EItemAttr.
    std::vector<Ref<ItemConfig>> GetItemsByAttribute(int32_t id) const;

private:
    // Whether one item lives on charges of the other, through whatever stands between them. Two that live on each other
    // would never have any.
    bool UsesUp(int32_t id, int32_t other) const;
};
