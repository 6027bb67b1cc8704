/*
 * Reload has nothing to do here, so calling it changes nothing.
 */
#include "model/ItemResFactory.h"

void ItemResFactory::Reload() {}
