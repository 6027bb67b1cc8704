/*
 * Keeps the number of one mixer voice and passes calls on to it; 0 stands for nothing playing, and
 * the mixer ignores it.
 */
#include "engine/sound/AudioSource.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"

REGISTER_CLASS(AudioSource);

void AudioSource::Describe(Fields& f)
{
    Component::Describe(f);
    f("Clip", Clip);
    f("Loop", Loop);
    f("Group", Group);
    f("Volume", _volume);
}

void AudioSource::Play()
{
    Stop();
    // While it isn't running, the old sound still ends and _voice stays 0.
    if (IsRunning())
        _voice = Mixer::Play(Clip, Group, _volume, Loop);
}

void AudioSource::Stop()
{
    Mixer::Stop(_voice);
    _voice = 0;
}

void AudioSource::SetVolume(float volume)
{
    _volume = volume;
    Mixer::SetVolume(_voice, volume);
}

void AudioSource::OnEnabled()
{
    if (Loop && !IsPlaying())
        Play();
}
