#pragma once

#include "core/objects/Singleton.h"
#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "services/Kinds.h"

#include <functional>

// Has lines spoken by a speech service, and keeps them where the game looks for its recorded ones. For authors: the game
// that ships knows nothing of it.
//
// Whose service it is stands in the environment: HOLLOWMERE_SPEECH_URL, with a slash at its end, HOLLOWMERE_SPEECH_APP and
// HOLLOWMERE_SPEECH_KEY.
class AudioHttpsCtrl final : public Singleton<AudioHttpsCtrl>
{
public:
    static constexpr bool AutoCreate = true;
    using Receiver = std::function<void(Ref<AudioClip>)>;

    // In the voice of this role. A line that was spoken before comes from its file; one that can't be had calls nobody.
    Task<> GetSpeakAudio(ESpeakerRole roleSpeak, std::string text, Receiver onGet);
    Task<> GetSpeakAudio(SpeakRoleParames voice, std::string text, Receiver onGet);

    // Whether there is anything to say in it: a Chinese character or a letter.
    static bool CanSynth(std::string_view text);

private:
    Task<> Speak(SpeakRoleParames voice, std::string text, Receiver onGet);
    // Asks until there is a file of it, or until it has tried often enough.
    Task<bool> Render(SpeakRoleParames voice, std::string text, std::string file);
    // These give nothing then.
    Task<std::string> GetToken();
    Task<std::string> Synthesize(SpeakRoleParames voice, std::string text, std::string token);

    std::string tokenStr;
    bool _isUseHttpLoad = false; // one line at a time
};

// One line to try: put it on an object, and call HttpAudioLoad.
class AudioHttpTest final : public Component
{
public:
    ESpeaker TarSpeaker = ESpeaker::x2_chongchong;
    bool SetAudioDiao = false; // nobody reads it
    int32_t Intonation = 50;
    int32_t Speed = 1;
    std::string SpeedStr; // what is said

    Task<> HttpAudioLoad();
    void Describe(Fields& f) override;
};
