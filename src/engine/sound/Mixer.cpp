/*
 * Plays one piece of music and up to 72 effects through SDL_mixer. Music is streamed from its
 * file; an effect takes a channel in Play and starts there if its samples are ready, otherwise the
 * worker starts it after decoding. Calls find a sound by its voice number, so one that has ended
 * is simply not found. The slots and channels are shared with the worker under guard, while the
 * worker's queue has a lock of its own.
 */
#include "engine/sound/Mixer.h"

#include "engine/base/Log.h"
#include "engine/base/Vectors.h"
#include "engine/sound/SoundFile.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

constexpr int Channels = 72;

// SDL finds out what the processor can do when it is first asked. Two threads that ask at once may leave it knowing
// nothing, and then no sound can be played until the program ends: so it is asked before there is a second one.
[[maybe_unused]] const bool isProcessorKnown = SDL_HasSSE2();

struct Playing
{
    Mixer::Voice Voice = 0;
    std::shared_ptr<SoundFile> File;
    float Volume = 1;
    bool IsLooping = false;
    bool IsPaused = false;
    bool IsWaiting = false; // for its samples
};

// Held by whoever looks at the state below: the worker starts sounds too, as soon as they are unpacked. Recursive, for
// whoever listens to the log may play a sound.
std::recursive_mutex guard;
// The index is the SDL channel number, so subtracting effects from a pointer to a slot gives back
// its channel.
Playing effects[Channels];
Playing music;
Mix_Music* musicFile = nullptr;
float gains[2] = {1, 1};
float duck = 1;
Mixer::Voice lastVoice = 0;
bool isOpen = false;

// Music is known by its address, so this needs the slot itself and not a copy of it. Volume 1 with
// a music gain of 0.5 and a duck of 0.5 gives 0.25 * 128 = 32.
int VolumeOf(const Playing& playing)
{
    float gain = &playing == &music ? gains[0] * duck : gains[1];
    return static_cast<int>(std::lround(Clamp01(playing.Volume * gain) * MIX_MAX_VOLUME));
}

void ApplyVolumes()
{
    Mix_VolumeMusic(VolumeOf(music));
    for (int i = 0; i < Channels; ++i)
        Mix_Volume(i, VolumeOf(effects[i]));
}

// Needs guard held and samples that are Ready. A pause that came while it waited takes effect
// here.
void StartEffect(int channel)
{
    auto& effect = effects[channel];
    effect.IsWaiting = false;
    Mix_Volume(channel, VolumeOf(effect));
    Mix_PlayChannel(channel, effect.File->Samples, effect.IsLooping ? -1 : 0);
    if (effect.IsPaused)
        Mix_Pause(channel);
}

// Unpacks sounds one after the other, for a frame has no time for it.
class Worker
{
public:
    ~Worker() { Stop(); }

    void Add(std::shared_ptr<SoundFile> file)
    {
        std::lock_guard lock(_guard);
        _files.push_back(std::move(file));
        if (!_thread.joinable())
            _thread = std::thread([this] {
                Run();
                // SDL did not create this thread, so its thread-local data has to be freed by
                // hand.
                SDL_TLSCleanup();
            });
        _wake.notify_one();
    }

    void Stop()
    {
        {
            std::lock_guard lock(_guard);
            _isStopping = true;
            // Back to Resting, so that a later Prepare can queue them again.
            for (auto& file : _files)
                file->State = SoundFile::Resting;
            _files.clear();
            _wake.notify_one();
        }
        // The lock is released by now, as the thread needs it to see _isStopping. A file in the
        // middle of Decode is finished first.
        if (_thread.joinable())
            _thread.join();
        _thread = {};
        _isStopping = false;
    }

private:
    void Run()
    {
        for (;;) {
            std::shared_ptr<SoundFile> file;
            {
                std::unique_lock lock(_guard);
                _wake.wait(lock, [this] { return _isStopping || !_files.empty(); });
                if (_isStopping)
                    return;
                file = std::move(_files.front());
                _files.pop_front();
            }
            // No lock is held here, so a long file doesn't block callers of the mixer.
            file->Decode();
            // Several channels may wait for the same file. One that was stopped meanwhile has been
            // cleared and stays silent.
            std::lock_guard lock(guard);
            for (int i = 0; i < Channels; ++i)
                if (effects[i].IsWaiting && effects[i].File == file) {
                    if (file->State == SoundFile::Ready)
                        StartEffect(i);
                    else
                        effects[i] = {};
                }
        }
    }

    std::mutex _guard;
    std::condition_variable _wake;
    std::deque<std::shared_ptr<SoundFile>> _files;
    std::thread _thread;
    bool _isStopping = false;
};

Worker& TheWorker()
{
    static Worker worker;
    return worker;
}

// None when it has ended.
Playing* Find(Mixer::Voice voice)
{
    // Free slots have voice 0 as well, so 0 would match one of them.
    if (!voice || !isOpen)
        return nullptr;
    if (music.Voice == voice)
        return Mix_PlayingMusic() ? &music : nullptr;
    for (int i = 0; i < Channels; ++i)
        if (effects[i].Voice == voice)
            return effects[i].IsWaiting || Mix_Playing(i) ? &effects[i] : nullptr;
    return nullptr;
}

void StopMusic()
{
    Mix_HaltMusic();
    if (musicFile)
        Mix_FreeMusic(musicFile);
    musicFile = nullptr;
    music = {};
}

Mixer::Voice PlayMusic(Playing next)
{
    // The last music ends even if the new one can't be loaded.
    StopMusic();
    musicFile = Mix_LoadMUS(next.File->Path.c_str());
    if (!musicFile) {
        Log::Error("can't play " + next.File->Path + ": " + Mix_GetError());
        return 0;
    }
    music = std::move(next);
    Mix_VolumeMusic(VolumeOf(music));
    Mix_PlayMusic(musicFile, music.IsLooping ? -1 : 0);
    return music.Voice;
}

} // namespace

void Mixer::Start()
{
    if (isOpen)
        return;
    // Set before the attempt, so that a failure isn't repeated at each call and a log listener
    // that plays a sound doesn't enter a second time.
    isOpen = true;
    auto open = [] { return Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0; };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || !open()) {
        Log::Info(std::string("playing in silence: ") + SDL_GetError());
        // SDL's own silent device keeps the time like a real one.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || !open())
            Log::Error(std::string("no sounds at all: ") + SDL_GetError());
    }
    Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);
    Mix_AllocateChannels(Channels);
    std::lock_guard lock(guard);
    ApplyVolumes();
}

void Mixer::Prepare(const std::shared_ptr<SoundFile>& file)
{
    Start();
    auto resting = SoundFile::Resting;
    // One caller gets it from Resting to Waiting, so a file is queued once; Ready and Broken ones
    // are left alone.
    if (file->State.compare_exchange_strong(resting, SoundFile::Waiting))
        TheWorker().Add(file);
}

void Mixer::SetLevel(std::string_view name, float decibels)
{
    Start();
    std::lock_guard lock(guard);
    if (name != "BgmVolume" && name != "SFXVolume")
        return Log::Error("no sound level " + std::string(name));
    // The comparison is the index: false is music, true is effects. 0 dB gives a factor of 1, and
    // -20 dB gives 0.1.
    gains[name == "SFXVolume"] = std::pow(10.0f, decibels / 20);
    ApplyVolumes();
}

void Mixer::SetMusicDuck(float factor)
{
    Start();
    std::lock_guard lock(guard);
    duck = factor;
    Mix_VolumeMusic(VolumeOf(music));
}

Mixer::Voice Mixer::Play(const Ref<AudioClip>& clip, ESoundGroup group, float volume, bool loop)
{
    if (!clip)
        return 0;
    Start();
    Playing next;
    next.File = clip->File();
    next.Volume = volume;
    next.IsLooping = loop;
    next.Voice = ++lastVoice;
    if (group == ESoundGroup::Music) {
        std::lock_guard lock(guard);
        return PlayMusic(std::move(next));
    }
    Prepare(next.File);
    std::lock_guard lock(guard);
    if (next.File->State == SoundFile::Broken)
        return 0;
    // A channel whose effect still waits is taken, although SDL has nothing playing on it.
    for (int i = 0; i < Channels; ++i)
        if (!effects[i].IsWaiting && !Mix_Playing(i)) {
            effects[i] = std::move(next);
            // The worker takes guard after Decode. If the file is ready by the check below, the
            // effect starts here; if it becomes ready later, the worker finds it waiting.
            effects[i].IsWaiting = true;
            if (effects[i].File->State == SoundFile::Ready)
                StartEffect(i);
            return effects[i].Voice;
        }
    return 0;
}

void Mixer::Stop(Voice voice)
{
    std::lock_guard lock(guard);
    auto* playing = Find(voice);
    if (playing == &music)
        return StopMusic();
    if (!playing)
        return;
    // Halted before the slot is cleared, which may release the last hold on the samples.
    Mix_HaltChannel(static_cast<int>(playing - effects));
    *playing = {};
}

void Mixer::SetVolume(Voice voice, float volume)
{
    std::lock_guard lock(guard);
    auto* playing = Find(voice);
    if (!playing || playing->Volume == volume)
        return;
    playing->Volume = volume;
    if (playing == &music)
        Mix_VolumeMusic(VolumeOf(music));
    else
        Mix_Volume(static_cast<int>(playing - effects), VolumeOf(*playing));
}

void Mixer::SetPaused(Voice voice, bool paused)
{
    std::lock_guard lock(guard);
    auto* playing = Find(voice);
    if (!playing || playing->IsPaused == paused)
        return;
    // For an effect that still waits the flag is enough; StartEffect reads it.
    playing->IsPaused = paused;
    if (playing == &music)
        paused ? Mix_PauseMusic() : Mix_ResumeMusic();
    else if (!playing->IsWaiting) {
        int channel = static_cast<int>(playing - effects);
        paused ? Mix_Pause(channel) : Mix_Resume(channel);
    }
}

bool Mixer::IsPlaying(Voice voice)
{
    std::lock_guard lock(guard);
    return Find(voice) != nullptr;
}

void Mixer::Close()
{
    if (!isOpen)
        return;
    // Before guard is taken: the worker needs it after decoding, and Stop waits for the worker.
    TheWorker().Stop();
    std::lock_guard lock(guard);
    StopMusic();
    Mix_HaltChannel(-1);
    for (auto& effect : effects)
        effect = {};
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    isOpen = false;
}
