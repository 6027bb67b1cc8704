/*
 * Reload has an empty body here, so calling it changes nothing.
 */
#include "skills/SpecialityResFactory.h"

void SpecialityResFactory::Reload() {}
