/*
 * Reads the length of a sound in Open and its samples in Decode; the destructor frees the samples.
 */
#include "engine/sound/SoundFile.h"

#include "engine/base/Log.h"

#include <SDL_mixer.h>

SoundFile::~SoundFile()
{
    if (Samples)
        Mix_FreeChunk(Samples);
}

bool SoundFile::Open()
{
    auto* music = Mix_LoadMUS(Path.c_str());
    if (!music)
        return false;
    // SDL_mixer gives a negative number for an unknown length; the 0 makes Decode work it out.
    Length = static_cast<float>(std::max(Mix_MusicDuration(music), 0.0));
    Mix_FreeMusic(music);
    return true;
}

void SoundFile::Decode()
{
    Samples = Mix_LoadWAV(Path.c_str());
    if (!Samples) {
        Log::Error("can't play " + Path + ": " + Mix_GetError());
        State = Broken;
        return;
    }
    int rate = 0, channels = 0;
    Uint16 format = 0;
    // 176400 bytes at 44100 Hz, two channels and 16 bits are 1 second.
    if (Length == 0 && Mix_QuerySpec(&rate, &format, &channels))
        Length = static_cast<float>(Samples->alen) / (rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
    // Set last, since other threads may read Samples once they see it.
    State = Ready;
}
