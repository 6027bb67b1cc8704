#include "map/rooms/BattleArtRoom.h"

#include "engine/data/Classes.h"
#include "map/units/MapNodeElement.h"

REGISTER_CLASS(BattleArtRoom);
REGISTER_CLASS(BattleArtVisualRoom);

void BattleArtRoom::SetRoomCameraSize() {}
Task<> BattleArtRoom::SetFollowCamera(Ref<Transform>) { return {}; }
void BattleArtRoom::SwitchWeatherLight(EWeatherType, bool) {}
void BattleArtRoom::SetActivePlotNode(int32_t, bool) {}

void BattleArtRoom::Describe(Fields& f)
{
    BaseArtRoom::Describe(f);
    f("CameraSizeType", CameraSizeType);
    f("CameraSize_PC", CameraSize_PC);
    f("CameraSize_Phone", CameraSize_Phone);
    f("RoomWeathType", RoomWeathType);
}

void BattleArtVisualRoom::Describe(Fields& f)
{
    BaseArtRoom::Describe(f);
    f("ExitNode", ExitNode);
}
