#pragma once

#include "engine/task/Task.h"
#include "model/Kinds.h"

#include <array>
#include <string>
#include <vector>

class BattleRole;
class ItemData;
struct ItemEffectData;

// What the investigator can do with something that he has: the buttons beside it. Equip takes worn things off.
struct ItemAction
{
    EItemUsageType Type = EItemUsageType::Normal;
    std::string Label; // text key
    int32_t Id = -1;   // of the skill or attribute that is rolled
    int32_t NormalUsageIndex = -1;
};

// The things that a pair may become: by a recipe that names both, one of them, or neither.
using CraftResults = std::array<std::vector<Ref<ItemData>>, 3>;

namespace ItemActions {

// Whether it is made for the place where he is now.
bool WorksHere(const ItemEffectData& effect);
// In the order of the buttons.
std::vector<ItemAction> Of(const ItemData& item);
// All that can be done on the spot: putting it on needs a hand to choose, making something a second thing.
Task<> Run(Ref<BattleRole> hero, Ref<ItemData> item, ItemAction action);

CraftResults ResultsOf(const Ref<ItemData>& first, const Ref<ItemData>& second);
// Rolls his sleight of hand: both become the result, or one of them is spoilt. Of several results he gets the first one,
// or any.
Task<> Craft(Ref<BattleRole> hero, std::vector<Ref<ItemData>> ingredients, std::vector<Ref<ItemData>> results, bool isAny);

} // namespace ItemActions
