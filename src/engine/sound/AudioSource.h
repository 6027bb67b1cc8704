#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"

// Plays one clip at a time while its object is active. One that loops goes on by itself when its object is switched on
// again. Sound has no place: the game is heard as it is read, from the front.
class AudioSource final : public Component
{
public:
    Ref<AudioClip> Clip;
    bool Loop = false;
    ESoundGroup Group = ESoundGroup::Effects;

    // From the start. No clip is silence.
    void Play();
    void Stop();
    void Pause() { Mixer::SetPaused(_voice, true); }
    void UnPause() { Mixer::SetPaused(_voice, false); }
    // Also while it is paused.
    bool IsPlaying() const { return Mixer::IsPlaying(_voice); }

    float Volume() const { return _volume; }
    void SetVolume(float volume);

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

private:
    float _volume = 1;
    Mixer::Voice _voice = 0;
};
