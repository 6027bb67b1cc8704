#include "map/rooms/BaseArtRoom.h"

#include "engine/data/Classes.h"
#include "engine/draw/VirtualCamera.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "story/TimeLineControl.h"

REGISTER_CLASS(BaseArtRoom);

Ref<BattleArtRoom> BaseArtRoom::ExploreRoom()
{
    return Cast<BattleArtRoom>(Ref<BaseArtRoom>(this));
}

Ref<BattleArtVisualRoom> BaseArtRoom::VisualRoom()
{
    return Cast<BattleArtVisualRoom>(Ref<BaseArtRoom>(this));
}

void BaseArtRoom::Install() {}
void BaseArtRoom::ActiveBranch(int32_t) {}
void BaseArtRoom::Reload(const Ref<Template>&) {}
void BaseArtRoom::FreshRoom() {}
Task<> BaseArtRoom::SetFollowCamera(Ref<Transform>) { return {}; }
void BaseArtRoom::SwitchWeatherLight(EWeatherType, bool) {}
void BaseArtRoom::OpenVagueEffect() {}
void BaseArtRoom::CloseVagueEffect() {}

void BaseArtRoom::Describe(Fields& f)
{
    Component::Describe(f);
    f("RoomName", RoomName);
    f("RoomType", RoomType);
    f("RoomTags", RoomTags);
    f("Auido", Auido);
    f("Cam", Cam);
    f("PathFind", PathFind);
    f("ActiveBranchId", ActiveBranchId);
}
