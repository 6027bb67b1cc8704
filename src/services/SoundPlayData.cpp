#include "services/SoundPlayData.h"

#include "engine/task/Time.h"
#include "services/AudioManager.h"

#include <cmath>

void SoundPlayData::Run()
{
    if (_time >= IntervalTime) {
        if (AudioManager::HasInstance())
            _handle = AudioManager::Instance()->PlaySound(AudioData);
        _time = std::fmod(_time, IntervalTime);
    }
    _time += Time::Delta();
}

void SoundPlayData::Rest()
{
    _time = IntervalTime;
    if (_handle && AudioManager::HasInstance())
        AudioManager::Instance()->StopSound(_handle);
    _handle = 0;
}

RECORD_FIELDS_OF(SoundPlayData, IntervalTime, AudioData)
