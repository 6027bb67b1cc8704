/*
 * Lists a random reward's name, icon and items for Fields.
 */
#include "model/RewardData.h"

#include "engine/data/Fields.h"
#include "model/ItemData.h"

void RandomRewardViewData::Describe(Fields& f)
{
    f("Name", Name);
    f("Icon", Icon);
    f("Items", Items);
}
