#pragma once

#include "engine/draw/Camera.h"
#include "map/Kinds.h"
#include "services/Kinds.h"

// How a room looks and sounds, and where everything in it stands.
class BaseArtRoom : public Component
{
public:
    std::string RoomName;
    EArtRoomType RoomType = EArtRoomType::None;
    std::vector<ERoomTagType> RoomTags;
    Weak<Camera> Cam;

    void SetFollowCamera(const Ref<Transform>&) {}
};
