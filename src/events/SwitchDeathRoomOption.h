#pragma once

#include "events/BaseOption.h"
#include "events/Kinds.h"

// Brings the investigator to the room where his story ends.
class SwitchDeathRoomOption final : public BaseOption
{
public:
    EDeathType Type = EDeathType::Health;

    // Beside whatever script goes on.
    static void DeathFunc(EDeathType type);

    void Describe(Fields& f) override;
};
