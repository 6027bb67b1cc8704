#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"

#include <vector>

namespace sheets {
struct ShopSheet;
}

// A row of the services that shops can sell, such as filling a lighter. No shop offers them yet.
class ShopItemConfig final : public Object
{
public:
    Ref<sheets::ShopSheet> Cfg;
    OrderedMap<std::string, std::string> EffectParams;

    // "0" for a key that the row lacks.
    std::string GetEffectParams(const std::string& key) const { return EffectParams.ValueOr(key, "0"); }
};

class ShopItemData final : public Object
{
public:
    Ref<ShopItemConfig> Config;
    int32_t Price = 0;

    void Install(const Ref<ShopItemConfig>& config);
    // Does it, unless its limit is reached.
    Task<> Action();

private:
    Task<bool> Check();
    void AddCharge();
};
