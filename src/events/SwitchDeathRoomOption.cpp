/*
 * Lets code start the death step without an authored asset: DeathFunc makes a step, sets what
 * killed the investigator and starts it unawaited.
 */
#include "events/SwitchDeathRoomOption.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/units/MapUnitElement.h"

REGISTER_CLASS(SwitchDeathRoomOption);

void SwitchDeathRoomOption::DeathFunc(EDeathType type)
{
    auto option = Make<SwitchDeathRoomOption>();
    option->Type = type;
    // Calls Run directly, so nothing that Enter puts around a step happens here, and there is no
    // unit to pass.
    Forget(option->Run(nullptr));
}

void SwitchDeathRoomOption::Describe(Fields& f)
{
    BaseOption::Describe(f);
    f("Type", Type);
}
