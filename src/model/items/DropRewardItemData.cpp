/*
 * Registers the scripted reward and lists FixedDrop as its field.
 */
#include "model/items/DropRewardItemData.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(DropRewardItemData);

RECORD_FIELDS_OF(DropRewardItemData, FixedDrop)
