/*
 * Finds the recording of a line by working out its file name from the text and the speaker's
 * voice, and hands the loaded clip to a callback.
 */
#include "services/TTSVoiceManager.h"

#include "core/config/BattleConfig.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/files/Folders.h"
#include "services/LocalizationManager.h"

#include <filesystem>

const std::string& TTSVoiceManager::AudioPath()
{
    auto language = LocalizationManager::Instance()->CurrentLanguage;
    // Settled by the first call with a language below Max: English takes EN, the others CN.
    if (_audioPath.empty() && language < ELanguageType::Max)
        _audioPath = Folders::Streaming() + (language == ELanguageType::English ? "/Voice/EN" : "/Voice/CN");
    return _audioPath;
}

std::string TTSVoiceManager::AudioFileName(const std::string& text, const SpeakRoleParames& voice)
{
    return text.empty() ? "" : Md5(text + voice.ToString()) + ".mp3";
}

Task<> TTSVoiceManager::GetAudioClip(ESpeakerRole speaker, std::string text, std::function<void(Ref<AudioClip>)> onGet)
{
    if (speaker == ESpeakerRole::None)
        co_return;
    auto config = BattleConfig::Instance();
    auto* voice = config->RoleParams.Find(speaker);
    // Empty text or a speaker without a voice leaves just the folder, which the check for a
    // regular file turns away.
    const auto file = AudioPath() + "/" + (voice ? AudioFileName(text, *voice) : "");
    // With an error code the check answers false where it would otherwise throw.
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) {
        Log::Info("失败没有文件 路径： " + file);
        co_return;
    }
    onGet(co_await AudioClip::LoadFile(file));
}
