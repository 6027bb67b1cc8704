#pragma once

#include "core/objects/Singleton.h"
#include "engine/sound/AudioClip.h"
#include "services/Kinds.h"

#include <functional>

// Finds the recorded lines. A file is named after what is said and how, so nobody has to keep a list of them.
class TTSVoiceManager final : public Singleton<TTSVoiceManager>
{
public:
    static constexpr bool AutoCreate = true;

    // Of the language in which the first line is spoken; another one counts from the next start on. Empty if nobody
    // speaks it.
    const std::string& AudioPath();
    static std::string AudioFileName(const std::string& text, const SpeakRoleParames& voice);

    // Gives the clip, or none for a file that can't be read. Without a file nobody is called.
    Task<> GetAudioClip(ESpeakerRole speaker, std::string text, std::function<void(Ref<AudioClip>)> onGet);

private:
    std::string _audioPath;
};
