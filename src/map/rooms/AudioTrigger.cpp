#include "map/rooms/AudioTrigger.h"

#include "engine/data/Classes.h"
#include "events/BaseBranchCheck.h"

REGISTER_CLASS(AudioTrigger);

void AudioTrigger::PlayBgm() {}

void AudioTrigger::Conditional::Describe(Fields& f)
{
    f("Checks", Checks);
    f("Audio", Audio);
}

void AudioTrigger::Describe(Fields& f)
{
    f("DefaultAudio", DefaultAudio);
    f("AudioTriggers", AudioTriggers);
}
