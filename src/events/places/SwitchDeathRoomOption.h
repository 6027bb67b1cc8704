#pragma once

#include "events/BaseOption.h"
#include "events/Kinds.h"

// Brings the investigator to the room where his story ends.
class SwitchDeathRoomOption final : public BaseOption
{
public:
    EDeathType Type = EDeathType::Health;
    FIELDS(BaseOption, Type)

    Task<> Run(Ref<MapUnitElement>) override { return JumpToDeathRoom(Type); }
    static Task<> JumpToDeathRoom(EDeathType deathType);
    // Beside whatever script goes on.
    static void DeathFunc(EDeathType type);
};
