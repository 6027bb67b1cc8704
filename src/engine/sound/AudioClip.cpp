#include "engine/sound/AudioClip.h"

#include "engine/base/Log.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundFile.h"

#include <unordered_set>

float AudioClip::Length() const { return _file->Length; }

Ref<Object> AudioClip::Open(const std::string& path)
{
    // Steps and clicks ask again and again; one line in the log is enough.
    static std::unordered_set<std::string> missing;
    if (missing.contains(path))
        return nullptr;
    for (auto* ending : {".ogg", ".mp3", ".wav"}) {
        if (!Resources::Exists(path + ending))
            continue;
        Mixer::Start();
        auto file = std::make_shared<SoundFile>();
        file->Path = Folders::Content(path + ending);
        if (file->Open())
            return Make<AudioClip>(std::move(file));
        missing.insert(path);
        return nullptr;
    }
    missing.insert(path);
    Log::Error("no sound " + path);
    return nullptr;
}

Task<Ref<AudioClip>> AudioClip::LoadFile(std::string path)
{
    auto file = std::make_shared<SoundFile>();
    file->Path = std::move(path);
    Mixer::Prepare(file);
    co_await Until([file] { return file->State == SoundFile::Ready || file->State == SoundFile::Broken; });
    if (file->State == SoundFile::Broken)
        co_return nullptr;
    co_return Make<AudioClip>(file);
}
