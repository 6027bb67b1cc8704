/*
 * Describes an item's dice, row id and place for reading and writing.
 */
#include "model/ItemData.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(ItemData);

void ItemData::Describe(Fields& f)
{
    DescribeDice(f);
    f("Id", Id);
    f("InState", InState);
}
