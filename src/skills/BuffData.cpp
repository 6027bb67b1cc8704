/*
 * Lists the fields of a buff by name, including its layers and whether it is active.
 */
#include "skills/BuffData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(BuffData);

void BuffData::Describe(Fields& f)
{
    f("Id", Id);
    f("OverlayType", OverlayType);
    f("BuffType", BuffType);
    f("CurLayer", CurLayer);
    f("Active", Active);
    f("BodyInjuryType", BodyInjuryType);
}
