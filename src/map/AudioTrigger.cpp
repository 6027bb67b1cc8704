/*
 * Registers the component and adds its clip to the described fields.
 */
#include "map/AudioTrigger.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(AudioTrigger);

void AudioTrigger::Describe(Fields& f)
{
    Component::Describe(f);
    f("DefaultAudio", DefaultAudio);
}
