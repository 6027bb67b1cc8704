#include "map/rooms/RoomRoots.h"

#include "engine/data/Classes.h"
#include "engine/draw/Volume.h"

REGISTER_CLASS(MapRoomDesignRoot);
REGISTER_CLASS(MapRoomLightRoot);

void MapRoomDesignRoot::Describe(Fields& f)
{
    Component::Describe(f);
    f("Common", Common);
    f("Branchs", Branchs);
}

void ArtRoomBranchData::Describe(Fields& f)
{
    f("UseBranchIds", UseBranchIds);
    f("Node", Node);
}

void MapRoomLightRoot::FreshVolume() {}

void MapRoomLightRoot::Describe(Fields& f)
{
    Component::Describe(f);
    f("Branchs", Branchs);
    f("_backParamDict", _backParamDict, Saved);
}
