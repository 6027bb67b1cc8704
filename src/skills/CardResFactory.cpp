#include "skills/CardResFactory.h"

void CardResFactory::Reload() {}
