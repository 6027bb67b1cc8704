#pragma once

#include "engine/draw/Camera.h"
#include "engine/ways/GridGraphs.h"
#include "map/AudioTrigger.h"
#include "map/Kinds.h"

// How a room looks and sounds, and where everything in it stands.
class BaseArtRoom : public Component
{
public:
    std::string RoomName;
    EArtRoomType RoomType = EArtRoomType::None;
    std::vector<ERoomTagType> RoomTags;
    Weak<AudioTrigger> Auido;
    Weak<Camera> Cam;
    // Where one can walk.
    Weak<GridGraphs> PathFind;

    void SetFollowCamera(const Ref<Transform>&) {}
    void Describe(Fields& f) override;
};
