#include "model/items/RewardData.h"

#include "engine/data/Fields.h"
#include "model/items/ItemData.h"

void RandomRewardViewData::Describe(Fields& f)
{
    f("Name", Name);
    f("Icon", Icon);
    f("Items", Items);
}
