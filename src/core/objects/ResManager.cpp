#include "core/objects/ResManager.h"

#include "model/items/ItemResFactory.h"
#include "model/items/ShopItemResFactory.h"
#include "skills/BuffResFactory.h"
#include "skills/CardResFactory.h"
#include "skills/SpecialityData.h"

ResManager::ResManager()
    : BattleCardFactory(Make<CardResFactory>()), BattleItemFactory(Make<ItemResFactory>()),
      ShopFactory(Make<ShopItemResFactory>()), SpecialityFactory(Make<SpecialityResFactory>()),
      BuffFactory(Make<BuffResFactory>())
{
}

void ResManager::Initialize()
{
    BattleCardFactory->Reload();
    BattleItemFactory->Reload();
    ShopFactory->Reload();
    SpecialityFactory->Reload();
    BuffFactory->Reload();
}
