#pragma once

#include "services/Kinds.h"

// The sound of a movement, again and again while it lasts.
class SoundPlayData
{
public:
    float IntervalTime = 0; // seconds; without them it sounds once for each movement
    AudioClipData AudioData;

    // Every frame of the movement.
    void Run();
    // When it ends or changes; the next one is heard at once.
    void Rest();

    void Describe(Fields& f);

private:
    float _time = 0;
    uint32_t _handle = 0;
};
