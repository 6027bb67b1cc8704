/*
 * Reload has an empty body, so calling it changes nothing.
 */
#include "model/ShopItemResFactory.h"

void ShopItemResFactory::Reload() {}
