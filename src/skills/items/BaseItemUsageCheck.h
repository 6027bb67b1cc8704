#pragma once

#include "engine/base/Object.h"

#include <vector>

class BaseKeyword;
class BattleRole;
class ItemData;

// Whether an effect of an item may work on those for whom the item is used.
class BaseItemUsageCheck : public Object
{
public:
    Ref<BaseKeyword> KeywordCfg;

    virtual bool Check(const Ref<ItemData>& item, const Ref<BattleRole>& unit, const std::vector<Ref<BattleRole>>& targets);
};

// "checkparam" 0 spares the investigator, 1 is for him alone.
class HeroCheck final : public BaseItemUsageCheck
{
public:
    bool Check(const Ref<ItemData>& item, const Ref<BattleRole>& unit,
               const std::vector<Ref<BattleRole>>& targets) override;
};
