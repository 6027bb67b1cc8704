/*
 * Registers the room's art component and describes its name, type, tags, sound, camera and walking
 * grid.
 */
#include "map/BaseArtRoom.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(BaseArtRoom);

void BaseArtRoom::Describe(Fields& f)
{
    Component::Describe(f);
    f("RoomName", RoomName);
    f("RoomType", RoomType);
    f("RoomTags", RoomTags);
    f("Auido", Auido);
    f("Cam", Cam);
    f("PathFind", PathFind);
}
