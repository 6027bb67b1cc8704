/*
 * Reloading leaves nothing to do here: the factory keeps no rows.
 */
#include "skills/BuffResFactory.h"

void BuffResFactory::Reload() {}
