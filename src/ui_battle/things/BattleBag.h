#pragma once

#include "engine/base/Object.h"

#include <functional>
#include <vector>

class ItemData;
class Transform;
class UIBattleItemElement;

// What the views of a battle share that show the investigator's bag.
namespace BattleBag {

using Slots = std::vector<Weak<UIBattleItemElement>>;
using Group = std::function<bool(const ItemData&)>;

// What lies in the bag and isn't hidden, group by group.
std::vector<Ref<ItemData>> List(const std::vector<Group>& groups);
// Places for the items and some more, in whole rows. A tap tells the item, or none if it was picked already.
void Fill(Slots& slots, const Ref<Transform>& root, const std::vector<Ref<ItemData>>& items,
          const std::function<void(Ref<ItemData>)>& onPick);

} // namespace BattleBag
