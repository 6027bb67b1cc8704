/*
 * Drives the room art that the rest of the map talks to: the walkable kind sets its camera's size
 * and target, changes its weather light and shows plot nodes, while the other kind adds only its
 * exit to the base. A missing camera, light or node is passed over quietly.
 */
#include "map/rooms/BattleArtRoom.h"

#include "core/config/BattleConfig.h"
#include "engine/data/Classes.h"
#include "engine/draw/VirtualCamera.h"
#include "map/rooms/WeatherLightCtrl.h"
#include "map/units/MapNodeElement.h"

REGISTER_CLASS(BattleArtRoom);
REGISTER_CLASS(BattleArtVisualRoom);

BattleArtRoom::BattleArtRoom() { RoomType = EArtRoomType::ExploreRoom; }

void BattleArtRoom::SetRoomCameraSize()
{
    // Custom takes the room's own size. Other types are looked up in the config, and one that has
    // no entry there gets 2.7.
    if (VirtualCam)
        VirtualCam->OrthographicSize = CameraSizeType == ECameraRoomType::Custom
                                           ? CameraSize_Phone
                                           : BattleConfig::Instance()->CameraRoomSize_Phone.ValueOr(CameraSizeType, 2.7f);
}

Task<> BattleArtRoom::SetFollowCamera(Ref<Transform> target)
{
    if (VirtualCam)
        VirtualCam->Follow = target;
    co_await Seconds(0.7f);
}

void BattleArtRoom::SwitchWeatherLight(EWeatherType weatherType, bool isShowAnim)
{
    auto light = LightRoot ? LightRoot->Owner()->GetInChildren<WeatherLightCtrl>(true) : nullptr;
    // Without a light control RoomWeathType keeps its old value, so it names the weather last
    // handed to a light.
    if (!light)
        return;
    light->SwitchWeather(weatherType, isShowAnim);
    RoomWeathType = weatherType;
}

void BattleArtRoom::SetActivePlotNode(int32_t index, bool active)
{
    if (index >= 0 && index < static_cast<int32_t>(PlotNodes.size()) && PlotNodes[index])
        PlotNodes[index]->SetActive(active);
}

void BattleArtRoom::Describe(Fields& f)
{
    BaseArtRoom::Describe(f);
    f("CameraSizeType", CameraSizeType, Authored | Copied);
    f("CameraSize_PC", CameraSize_PC, Authored | Copied);
    f("CameraSize_Phone", CameraSize_Phone, Authored | Copied);
    f("RoomWeathType", RoomWeathType);
}

BattleArtVisualRoom::BattleArtVisualRoom() { RoomType = EArtRoomType::VisualRoom; }

void BattleArtVisualRoom::Describe(Fields& f)
{
    BaseArtRoom::Describe(f);
    f("ExitNode", ExitNode, Authored | Copied);
}
