#pragma once

#include "engine/base/Enum.h"
#include "engine/sound/AudioClip.h"

enum class ESoundGroup { Music, Effects };
BOOST_DESCRIBE_ENUM(ESoundGroup, Music, Effects);

// Everything that can be heard. Without a sound device all of it works the same and lasts as long, in silence, so that
// flows that wait for a sound go on.
namespace Mixer {

// The level of a group in decibels, by its name: "BgmVolume" or "SFXVolume".
void SetLevel(std::string_view name, float decibels);
// Holds the music back by a factor while somebody speaks; the volumes that were set stay as they are.
void SetMusicDuck(float factor);

// One sound that plays. 0 is none, and numbers are not used again.
using Voice = uint32_t;

// Music is read while it plays, and a new one takes the place of the last. Effects are kept ready in memory; beyond 72
// at once they are dropped.
Voice Play(const Ref<AudioClip>& clip, ESoundGroup group, float volume, bool loop);
void Stop(Voice voice);
void SetVolume(Voice voice, float volume);
void SetPaused(Voice voice, bool paused);
// Also while it is paused.
bool IsPlaying(Voice voice);

// For the end of the program.
void Close();

} // namespace Mixer
