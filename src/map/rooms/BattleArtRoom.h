/*
 * Declares two kinds of room art over one base, of which only the first moves a camera, changes
 * weather and switches plot nodes.
 */
#pragma once

#include "map/rooms/BaseArtRoom.h"

class MapNodeElement;

// A room to walk in.
class BattleArtRoom final : public BaseArtRoom
{
public:
    BattleArtRoom();

    ECameraRoomType CameraSizeType = ECameraRoomType::SmallRoom;
    float CameraSize_PC = 2.7f;
    // Read only when CameraSizeType is Custom; otherwise the config gives the size.
    float CameraSize_Phone = 2.7f;
    EWeatherType RoomWeathType = EWeatherType::Day;

    void SetRoomCameraSize();
    Task<> SetFollowCamera(Ref<Transform> target) override;
    void SwitchWeatherLight(EWeatherType weatherType, bool isShowAnim) override;
    void SetActivePlotNode(int32_t index, bool active);

    void Describe(Fields& f) override;
};

// A room to look at.
class BattleArtVisualRoom final : public BaseArtRoom
{
public:
    BattleArtVisualRoom();

    Weak<MapNodeElement> ExitNode; // the way out

    void Describe(Fields& f) override;
};
