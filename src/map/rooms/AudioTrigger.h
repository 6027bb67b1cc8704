#pragma once

#include "engine/data/Fields.h"
#include "services/Kinds.h"

class BaseBranchCheck;

// The music of a room: the first whose conditions hold, or else the one that always does.
class AudioTrigger final : public Object
{
public:
    struct Conditional
    {
        std::vector<Ref<BaseBranchCheck>> Checks;
        AudioClipData Audio;

        void Describe(Fields& f);
    };

    AudioClipData DefaultAudio;
    std::vector<Conditional> AudioTriggers;

    // Changes the music, unless it is playing already.
    void PlayBgm(float fade = 3);

    void Describe(Fields& f) override;
};
