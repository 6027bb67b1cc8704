#pragma once

#include <atomic>
#include <memory>
#include <string>

struct Mix_Chunk;

// The bytes behind a clip. The mixer holds on to them while they sound, whatever became of the clip.
struct SoundFile
{
    enum EState { Resting, Waiting, Ready, Broken };

    std::string Path;
    std::atomic<float> Length = 0; // seconds
    Mix_Chunk* Samples = nullptr;
    // Samples may be read once it is Ready.
    std::atomic<EState> State = Resting;

    ~SoundFile();

    // Reads only what tells the length. False for something that can't be played; Mix_GetError then says why.
    bool Open();
    // Unpacks all of it, which takes a while. A failure goes to the log.
    void Decode();
};

namespace Mixer {

// Opens the device if nobody did yet. Everything that touches sound files calls it first.
void Start();
// Has a file unpacked by the worker, unless it is already.
void Prepare(const std::shared_ptr<SoundFile>& file);

} // namespace Mixer
