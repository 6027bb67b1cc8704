#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"

#include <vector>

class BaseOption;
class MapUnitElement;
class UnitRecordData;

// Some money that lies somewhere.
class GoldData final : public Object
{
public:
    // Taking it is remembered under this number, among those of the items: give it one that no item has.
    int32_t Id = 0;
    int32_t Num = 0;
    Ref<Sprite> Res;

    // Both find the same picture.
    void FreshPaperMoneyRes();
    void FreshCoinMoneyRes() { FreshPaperMoneyRes(); }

    void Describe(Fields& f) override;
};

// What lies in a drawer, a chest, a coat. The contents never change: the unit that they belong to remembers what was
// taken. It may have several containers, which `baseKey` tells apart.
class ItemStorageData final : public Object
{
public:
    std::vector<int32_t> Items; // an id for each copy
    std::vector<Ref<GoldData>> Golds;
    // Things that stand in the room and go when the item is taken: one, or one for each copy.
    OrderedMap<int32_t, int32_t> Item2NodeIndexMaps;
    OrderedMap<int32_t, std::vector<int32_t>> Item2NodeIndexsMaps;
    // Steps that run when the container is closed.
    std::vector<Ref<BaseOption>> GetCallback;
    std::string TakeOutId; // nobody reads it

    std::vector<int32_t> GetTakeOutItems(const Ref<UnitRecordData>& data, const std::string& baseKey) const;
    // What is left.
    std::vector<int32_t> GetAllItem(const Ref<UnitRecordData>& data, const std::string& baseKey) const;
    std::vector<Ref<GoldData>> GetAllGold(const Ref<UnitRecordData>& data, const std::string& baseKey) const;
    // Remembers that an item or some money is gone. Whoever calls it gives it to somebody.
    void TakeOutItem(const Ref<MapUnitElement>& element, int32_t id, const std::string& baseKey);

    void Describe(Fields& f) override;
};
