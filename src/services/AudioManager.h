#pragma once

#include "core/config/BattleConfig.h"
#include "core/objects/ObjectPool.h"
#include "core/objects/PrefabSingleton.h"
#include "engine/sound/AudioSource.h"

class Tween;

// Music, sounds and voices. Whatever is missing is silent, and a change of music may be asked for at any time: the latest
// wish counts. The launcher creates it; until then there is none, which PlayFx alone doesn't mind.
class AudioManager : public PrefabSingleton<AudioManager>
{
public:
    static constexpr const char* ResKey = "Sound/AudioManager";

    // One of the sounds that all screens share: PlayFx(&SoundFxConfig::NormalButton). Silent while there is no manager.
    static void PlayFx(AudioClipData SoundFxConfig::* sound);

    // The player's volumes, from 0 to 1, and whether people speak. All of them are remembered.
    float BgmVolume() const { return _bgmVolume; }
    void SetBgmVolume(float volume);
    float SoundVolume() const { return _soundVolume; }
    void SetSoundVolume(float volume);
    bool VoiceEnable() const;
    void SetVoiceEnable(bool isEnabled);
    static float VolumeToDb(float volume);

    // Switches all sounds, or the music, off and on again.
    bool AudioEnable() const;
    void SetAudioEnable(bool isEnabled);
    bool BgmEnable() const;
    void SetBgmEnable(bool isEnabled);

    // At once. An empty one is silence.
    void SetBgm(const AudioClipData& data);
    // From silence. The music that plays already goes on, as loud as it is wanted now.
    void SetBgmFadeIn(const AudioClipData& data, float seconds);
    void SetBgmFadeOut(float seconds);
    // First the old music fades, then the new one comes: twice the time.
    void SetBgmFadeInOut(const AudioClipData& data, float seconds);
    // How much of the music is heard, from 0 to 1, while something else plays in its place. Nothing of it is remembered.
    float BgmShare() const { return _bgmShare; }
    void FadeBgmShare(float share, float seconds);

    // The number of the sound, to stop it by; 0 for silence. It starts with the end of the frame.
    uint32_t PlaySound(const AudioClipData& data, bool loop = false);
    uint32_t PlaySound(const Ref<AudioClip>& clip, float volume, bool loop = false);
    // By its name in Sound/Audio/FX.
    void PlaySound(const std::string& name);
    void StopSound(uint32_t handleId);
    // But not what begins with this frame: the tap that ends a story is heard.
    void StopAllSound();
    void PauseAllSound();
    void UnPauseAllSound();

    // Says a line as it is shown, if somebody recorded it for this speaker. It takes the place of the last one.
    Task<> PlayVoice(ESpeakerRole role, std::string content);
    void StopVoice();
    bool IsPlayVoiceing() const { return CurrentPlayVoiceId != 0; }

    // The music that is heard, also while it fades; empty for none.
    std::string CurrentBgm;
    uint32_t CurrentPlayVoiceId = 0;
    // What somebody wanted to hear last.
    ESpeakerRole CurrentSpeakRole = ESpeakerRole::None;
    std::string CurrentContent;

    void Initialize() override;
    void Describe(Fields& f) override;
    void OnLate() override;

private:
    struct AudioHandle final : PoolObject
    {
        uint32_t HandleId = 0;
        Ref<AudioSource> Source;
        Ref<AudioClip> Clip; // until it starts
        bool Loop = false;
        double FinishTime = 0; // by the real clock

        void OnRecycle() override { Source = nullptr, Clip = nullptr; }
    };

    Ref<AudioSource> NewSource();
    void Start(AudioHandle& handle);
    void Free(const Ref<AudioHandle>& handle);
    void SetBgmShare(float share);
    void SetBgmLevel();
    bool GoesOn(const AudioClipData& data, float seconds);
    void FadeBgm(float volume, float seconds, std::function<void()> then = nullptr);

    Weak<SceneObject> AudioNode;
    Weak<AudioSource> BgmSource;

    float _bgmVolume = 0.6f, _soundVolume = 1;
    float _bgmShare = 1;
    AudioClipData _nextBgm; // what will be heard when all fades are over
    Ref<Tween> _volumeTween;

    std::vector<Ref<AudioSource>> _freeSoundSourceList;
    std::vector<Ref<AudioHandle>> _usingSoundList;
    uint32_t _soundHandleId = 0;
};
