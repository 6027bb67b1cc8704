/*
 * Makes clips in two ways: Open finds a resource by its path without ending and reads only its
 * length, while LoadFile has the worker unpack a file and waits for the result.
 */
#include "engine/sound/AudioClip.h"

#include "engine/base/Log.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundFile.h"

#include <SDL_mixer.h>

#include <unordered_set>

float AudioClip::Length() const { return _file->Length; }

Ref<Object> AudioClip::Open(const std::string& path)
{
    std::string problem = "no sound " + path;
    for (auto* ending : {".ogg", ".mp3", ".wav"}) {
        if (!Resources::Exists(path + ending))
            continue;
        Mixer::Start();
        auto file = std::make_shared<SoundFile>();
        file->Path = Folders::Content(path + ending);
        if (file->Open())
            return Make<AudioClip>(std::move(file));
        // The first ending that exists decides: a broken .ogg is not replaced by an .mp3 beside
        // it.
        problem = "can't play " + file->Path + ": " + Mix_GetError();
        break;
    }
    // Steps and clicks ask again and again; one line in the log is enough.
    static std::unordered_set<std::string> told;
    if (told.insert(path).second)
        Log::Error(problem);
    return nullptr;
}

Task<Ref<AudioClip>> AudioClip::LoadFile(std::string path)
{
    auto file = std::make_shared<SoundFile>();
    file->Path = std::move(path);
    Mixer::Prepare(file);
    // The worker sets the state on its own thread, so it is polled here. Open is not called, and
    // the length comes from Decode.
    co_await Until([file] { return file->State == SoundFile::Ready || file->State == SoundFile::Broken; });
    if (file->State == SoundFile::Broken)
        co_return nullptr;
    co_return Make<AudioClip>(file);
}
