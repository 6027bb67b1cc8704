#include "model/items/DropRewardItemData.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(DropRewardItemData);

void DropRewardItemData::Describe(Fields& f)
{
    f("FixedDrop", FixedDrop);
}
