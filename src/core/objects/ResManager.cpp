/*
 * Makes the factories in the constructor and loads them in a second step.
 */
#include "core/objects/ResManager.h"

#include "model/items/ItemResFactory.h"
#include "model/items/ShopItemResFactory.h"
#include "skills/buffs/BuffResFactory.h"
#include "skills/cards/CardResFactory.h"
#include "skills/specialities/SpecialityData.h"

ResManager::ResManager()
    : BattleCardFactory(Make<CardResFactory>()), BattleItemFactory(Make<ItemResFactory>()),
      ShopFactory(Make<ShopItemResFactory>()), SpecialityFactory(Make<SpecialityResFactory>()),
      BuffFactory(Make<BuffResFactory>())
{
}

void ResManager::Initialize()
{
    // The instance is already stored when this runs. A factory that asks for
    // ResManager::Instance() in Reload gets it, whereas in the constructor the same call would
    // start a second creation.
    BattleCardFactory->Reload();
    BattleItemFactory->Reload();
    ShopFactory->Reload();
    SpecialityFactory->Reload();
    BuffFactory->Reload();
}
