#include "map/rooms/RoomPatrolWay.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(RoomPatrolWay);

void RoomPatrolWay::Describe(Fields& f)
{
    Component::Describe(f);
    f("Key", Key);
    f("Nodes", Nodes);
}
