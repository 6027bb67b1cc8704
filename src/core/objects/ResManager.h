#pragma once

#include "core/objects/Singleton.h"

class BuffResFactory;
class CardResFactory;
class ItemResFactory;
class ShopItemResFactory;
class SpecialityResFactory;

// Everything that is made from rows of the tables is made by one of these.
class ResManager final : public Singleton<ResManager>
{
public:
    static constexpr bool AutoCreate = true;

    ResManager();
    void Initialize() override;

    Ref<CardResFactory> BattleCardFactory;
    Ref<ItemResFactory> BattleItemFactory;
    Ref<ShopItemResFactory> ShopFactory;
    Ref<SpecialityResFactory> SpecialityFactory;
    Ref<BuffResFactory> BuffFactory;
};
