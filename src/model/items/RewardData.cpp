/*
 * Names the fields by which a group of rewards is described.
 */
#include "model/items/RewardData.h"

#include "engine/data/Fields.h"
#include "model/items/ItemData.h"

RECORD_FIELDS_OF(RandomRewardViewData, Name, Icon, Items)
