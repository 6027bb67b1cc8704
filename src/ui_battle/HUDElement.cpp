#include "ui_battle/HUDElement.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(HUDElement);
