#pragma once

#include "engine/scene/Component.h"
#include "services/Kinds.h"

// The music of a room.
class AudioTrigger final : public Component
{
public:
    AudioClipData DefaultAudio;

    void Describe(Fields& f) override;
};
