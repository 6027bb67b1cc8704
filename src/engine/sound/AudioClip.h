#pragma once

#include "engine/data/Asset.h"
#include "engine/task/Task.h"

#include <memory>

struct SoundFile;

// A sound that can be played: Ogg, MP3 or WAV. A missing or broken one is told in the log once and then simply none;
// nobody who plays sounds needs to check.
class AudioClip final : public Asset
{
public:
    explicit AudioClip(std::shared_ptr<SoundFile> file) : _file(std::move(file)) {}

    float Length() const; // seconds

    // For Resources::Load<AudioClip>("Sound/Audio/FX/Knock").
    static Ref<Object> Open(const std::string& path);
    // A file by its full path with the ending, read while the frames go on and not kept: voices come by the hundred.
    static Task<Ref<AudioClip>> LoadFile(std::string file);

    const std::shared_ptr<SoundFile>& File() const { return _file; }

private:
    std::shared_ptr<SoundFile> _file;
};
