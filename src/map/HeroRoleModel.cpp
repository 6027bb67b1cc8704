#include "map/HeroRoleModel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(HeroRoleModel);
