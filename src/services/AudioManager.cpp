/*
 * Plays one music track on a source of its own, and sounds and voices on a pool of reused sources.
 * For music, _nextBgm holds what should be heard in the end and CurrentBgm what the source holds
 * now, while a single volume tween leads from one to the other. Sounds are only queued when asked
 * for: OnLate starts them and later takes back those that have run out. The player's music volume
 * and the share go to the mixer, a track's own volume to the source, so fades and settings don't
 * overwrite each other.
 */
#include "services/AudioManager.h"

#include "engine/base/Clock.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Preferences.h"
#include "engine/motion/Tween.h"
#include "services/TTSVoiceManager.h"

REGISTER_CLASS(AudioManager);

namespace {

// Counts every handle in _usingSoundList: waiting sounds, loops and voices too.
constexpr size_t MostSounds = 64;

// Everything from a "<" to the next ">" on the same line.
std::string WithoutTags(std::string text)
{
    // In "a<b>c" the tag from 1 to 3 goes and the search resumes at 1, leaving "ac". A "<" whose
    // line ends before a ">" stays as text, and stepping past it keeps the loop from finding it
    // forever.
    for (size_t start = text.find('<'); start != text.npos; start = text.find('<', start)) {
        auto end = text.find_first_of(">\n", start);
        if (end != text.npos && text[end] == '>')
            text.erase(start, end + 1 - start);
        else
            ++start;
    }
    return text;
}

} // namespace

void AudioManager::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", AudioNode, BgmSource);
}

void AudioManager::Initialize()
{
    // A stored value outside 0 to 1 is pulled back before it reaches the mixer.
    _bgmVolume = Clamp01(Preferences::GetFloat("BgmVolume", 0.6f));
    _soundVolume = Clamp01(Preferences::GetFloat("SFXVolume", 1));
    SetBgmLevel();
    Mixer::SetLevel("SFXVolume", VolumeToDb(_soundVolume));
}

// The settings

float AudioManager::VolumeToDb(float volume) { return volume == 0 ? -80 : 20 * volume - 20; }

void AudioManager::SetBgmVolume(float volume)
{
    _bgmVolume = volume;
    SetBgmLevel();
    Preferences::Set("BgmVolume", volume);
}

void AudioManager::SetSoundVolume(float volume)
{
    _soundVolume = volume;
    Mixer::SetLevel("SFXVolume", VolumeToDb(volume));
    Preferences::Set("SFXVolume", volume);
}

// Read from the preferences at each call, so there is no field to keep in step. Nothing stored
// counts as on.
bool AudioManager::VoiceEnable() const { return Preferences::GetInt("VoiceEnable", 1) == 1; }
void AudioManager::SetVoiceEnable(bool isEnabled) { Preferences::Set("VoiceEnable", isEnabled ? 1 : 0); }

// These switches are nothing but the active state of the nodes; unlike the volumes, they aren't
// written to the preferences.
bool AudioManager::AudioEnable() const { return AudioNode->IsActive(); }
void AudioManager::SetAudioEnable(bool isEnabled) { AudioNode->SetActive(isEnabled); }
bool AudioManager::BgmEnable() const { return BgmSource->Owner()->IsActive(); }
void AudioManager::SetBgmEnable(bool isEnabled) { BgmSource->Owner()->SetActive(isEnabled); }

// The music

void AudioManager::SetBgm(const AudioClipData& data)
{
    // A fade still under way would go on moving the volume that is set below.
    if (_volumeTween)
        _volumeTween->Kill();
    CurrentBgm = data.AudioRes;
    _nextBgm = data;
    BgmSource->Stop();
    BgmSource->Clip = data ? Resources::Load<AudioClip>(data.AudioRes) : nullptr;
    BgmSource->SetVolume(data.Volume);
    BgmSource->Play();
}

void AudioManager::SetBgmFadeIn(const AudioClipData& data, float seconds)
{
    if (!data || GoesOn(data, seconds))
        return;
    // Starts the track at volume 0, which also puts 0 into _nextBgm. The next line restores the
    // wanted volume, or GoesOn would compare later requests with 0.
    SetBgm({data.AudioRes, 0});
    _nextBgm = data;
    FadeBgm(data.Volume, seconds);
}

void AudioManager::SetBgmFadeOut(float seconds)
{
    if (!BgmSource->Clip)
        return;
    // Cleared at once, not when the fade is over: if the same track is asked for meanwhile, GoesOn
    // must not take it for one that stays.
    _nextBgm = {};
    FadeBgm(0, seconds, [this] { SetBgm({}); });
}

void AudioManager::SetBgmFadeInOut(const AudioClipData& data, float seconds)
{
    if (!data || GoesOn(data, seconds))
        return;
    // With nothing to fade out, the new track rises at once and needs the time only once.
    if (!BgmSource->Clip)
        return SetBgmFadeIn(data, seconds);
    _nextBgm = data;
    // The source still holds this track, so it rises again without starting from its beginning.
    if (data.AudioRes == CurrentBgm) // it was on its way out
        return FadeBgm(data.Volume, seconds);
    FadeBgm(0, seconds, [this, seconds] {
        // Read only now, because GoesOn may have changed the wanted volume during the fade. The
        // copy is needed since SetBgm({}) empties _nextBgm.
        const auto next = _nextBgm;
        SetBgm({});
        SetBgmFadeIn(next, seconds);
    });
}

// The same music may be wanted louder in one room than in another.
bool AudioManager::GoesOn(const AudioClipData& data, float seconds)
{
    if (data.AudioRes != _nextBgm.AudioRes)
        return false;
    // The exchange stores the new volume and gives back the old one: going from 0.5 to 0.8 starts
    // a fade if the track is on the source. If it still waits for the old one to fade, storing is
    // enough, as its fade-in reads the volume from _nextBgm.
    if (std::exchange(_nextBgm.Volume, data.Volume) != data.Volume && data.AudioRes == CurrentBgm)
        FadeBgm(data.Volume, seconds);
    return true;
}

// The tween ends with the source, which is a part of this manager.
void AudioManager::FadeBgm(float volume, float seconds, std::function<void()> then)
{
    if (_volumeTween)
        _volumeTween->Kill();
    _volumeTween = Tweens::Change(BgmSource.Lock(), &AudioSource::Volume, &AudioSource::SetVolume, volume, seconds);
    if (then)
        _volumeTween->Then(std::move(then));
}

void AudioManager::FadeBgmShare(float share, float seconds)
{
    Tweens::Change(Ref<AudioManager>(this), &AudioManager::BgmShare, &AudioManager::SetBgmShare, share, seconds);
}

void AudioManager::SetBgmShare(float share)
{
    _bgmShare = share;
    SetBgmLevel();
}

// Blends in decibels: at volume 0.6 the ends are -80 and -8, so a share of 0.5 gives -44.
void AudioManager::SetBgmLevel() { Mixer::SetLevel("BgmVolume", Lerp(VolumeToDb(0), VolumeToDb(_bgmVolume), _bgmShare)); }

// The sounds

void AudioManager::PlayFx(AudioClipData SoundFxConfig::* sound)
{
    auto audio = Existing();
    if (!audio)
        return;
    // Several people may roll at once, and a tap may close one screen and open another: in one frame the same sound
    // would only be louder.
    const auto& data = BattleConfig::Instance()->SoundFxCfg.*sound;
    auto clip = Resources::Load<AudioClip>(data.AudioRes);
    // A handle keeps its Clip only until Start, so this finds just the sounds still waiting for
    // OnLate. One that already plays doesn't keep the same sound from being played again.
    if (std::ranges::none_of(audio->_usingSoundList, [&](auto& handle) { return clip && handle->Clip == clip; }))
        audio->PlaySound(data);
}

void AudioManager::PlaySound(const std::string& name)
{
    if (!name.empty())
        PlaySound(AudioClipData{"Sound/Audio/FX/" + name});
}

uint32_t AudioManager::PlaySound(const AudioClipData& data, bool loop)
{
    // While sounds are switched off, single ones are dropped, but a loop still gets a handle and a
    // number to stop it by.
    if (!data || (!loop && !AudioEnable()))
        return 0;
    return PlaySound(Resources::Load<AudioClip>(data.AudioRes), data.Volume, loop);
}

uint32_t AudioManager::PlaySound(const Ref<AudioClip>& clip, float volume, bool loop)
{
    if (!clip || _usingSoundList.size() >= MostSounds)
        return 0;
    auto handle = ObjectPool<AudioHandle>::DefaultAlloc();
    // Counted up before use, so the first number is 1 and 0 stays free to mean no sound.
    handle->HandleId = ++_soundHandleId;
    handle->Source = NewSource();
    handle->Source->SetVolume(volume);
    handle->Clip = clip;
    handle->Loop = loop;
    _usingSoundList.push_back(handle);
    return _soundHandleId;
}

Ref<AudioSource> AudioManager::NewSource()
{
    if (_freeSoundSourceList.empty())
        return AudioNode->Add<AudioSource>();
    auto source = _freeSoundSourceList.back();
    _freeSoundSourceList.pop_back();
    return source;
}

void AudioManager::OnLate()
{
    // Clip must be tested first: a handle from the pool may still carry the FinishTime of its last
    // use until Start sets a new one. A clip of 2 seconds started at 10 is taken back by the first
    // call at 12 or later; a loop stays until it is stopped.
    std::erase_if(_usingSoundList, [this](auto& handle) {
        if (handle->Clip)
            Start(*handle);
        else if (!handle->Loop && Clock::Seconds() >= handle->FinishTime) {
            Free(handle);
            return true;
        }
        return false;
    });
}

void AudioManager::Start(AudioHandle& handle)
{
    auto clip = std::exchange(handle.Clip, nullptr);
    handle.FinishTime = Clock::Seconds() + clip->Length();
    handle.Source->Clip = clip;
    handle.Source->Loop = handle.Loop;
    handle.Source->Play();
}

void AudioManager::Free(const Ref<AudioHandle>& handle)
{
    handle->Source->Stop();
    handle->Source->Clip = nullptr;
    handle->Source->Loop = false;
    // Must come before the recycling below, which clears Source in the handle.
    _freeSoundSourceList.push_back(handle->Source);
    // A voice that ends by itself passes here too, so IsPlayVoiceing turns false without a call to
    // StopVoice.
    if (handle->HandleId == CurrentPlayVoiceId)
        CurrentPlayVoiceId = 0;
    PoolObjectExt::RecycleToObjectPool(handle);
}

void AudioManager::StopSound(uint32_t handleId)
{
    // A number of 0, or of a sound that is over, matches nothing. StopVoice passes
    // CurrentPlayVoiceId by value, so Free may reset that field during the search.
    std::erase_if(_usingSoundList, [&](auto& handle) {
        if (handle->HandleId != handleId)
            return false;
        Free(handle);
        return true;
    });
}

void AudioManager::StopAllSound()
{
    // Has to be done apart: a voice that hasn't started yet looks like any other new sound and
    // would be spared below.
    StopVoice();
    std::erase_if(_usingSoundList, [this](auto& handle) {
        if (handle->Clip && !handle->Loop)
            return false;
        Free(handle);
        return true;
    });
}

void AudioManager::PauseAllSound()
{
    // The music goes on, since its source is never in this list.
    for (auto& handle : _usingSoundList)
        handle->Source->Pause();
}

void AudioManager::UnPauseAllSound()
{
    for (auto& handle : _usingSoundList)
        handle->Source->UnPause();
}

// The voices

Task<> AudioManager::PlayVoice(ESpeakerRole role, std::string content)
{
    if (!VoiceEnable())
        co_return;
    CurrentSpeakRole = role;
    CurrentContent = content;
    // Tags go first, while line breaks still mark where an unclosed one ends: "<b>Run!</b>\nNow"
    // becomes "Run!…Now".
    auto spoken = ReplaceAll(WithoutTags(content), "\n", "…");
    co_await TTSVoiceManager::Instance()->GetAudioClip(role, spoken,
                                                       [self = Weak<AudioManager>(this)](Ref<AudioClip> clip) {
                                                           // The clip may arrive after the manager is gone,
                                                           // hence the weak reference.
                                                           if (!self)
                                                               return;
                                                           // The last voice is cut off only when the answer is
                                                           // here, not while it is awaited. Without a clip
                                                           // PlaySound gives 0, which means that no voice
                                                           // plays.
                                                           self->StopVoice();
                                                           self->CurrentPlayVoiceId = self->PlaySound(clip, 1);
                                                       });
}

void AudioManager::StopVoice()
{
    StopSound(CurrentPlayVoiceId);
    CurrentPlayVoiceId = 0;
}
