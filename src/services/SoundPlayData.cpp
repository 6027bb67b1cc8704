/*
 * Plays a clip at intervals while Run is called each frame, until Rest stops it.
 */
#include "services/SoundPlayData.h"

#include "engine/task/Time.h"
#include "services/AudioManager.h"

#include <cmath>

void SoundPlayData::Run()
{
    if (_time >= IntervalTime) {
        if (auto audio = AudioManager::Existing())
            _handle = audio->PlaySound(AudioData);
        // With an interval of 0.5, a time of 0.53 leaves 0.03 for the next round. With 0, fmod
        // gives NaN, which fails the test above until Rest.
        _time = std::fmod(_time, IntervalTime);
    }
    _time += Time::Delta();
}

void SoundPlayData::Rest()
{
    _time = IntervalTime;
    if (auto audio = AudioManager::Existing(); _handle && audio)
        audio->StopSound(_handle);
    _handle = 0;
}

RECORD_FIELDS_OF(SoundPlayData, IntervalTime, AudioData)
