#pragma once

#include "events/BaseOption.h"
#include "events/Kinds.h"

// Brings the investigator to the room where his story ends.
class SwitchDeathRoomOption final : public BaseOption
{
public:
    EDeathType Type = EDeathType::Health;
    FIELDS(BaseOption, Type)

    Task<> Run(Ref<MapUnitElement>) override { return JumpToDeathRoom(Type, _story); }
    // The story is what he died of, as the narrator tells it; none if it is plain.
    static Task<> JumpToDeathRoom(EDeathType deathType, std::string story = "");
    // After a battle: whoever comes back dead, or without his mind, goes there.
    static void CheckHero(const std::string& story = "");
    // Beside whatever script goes on.
    static void DeathFunc(EDeathType type, const std::string& story = "");

private:
    std::string _story;
};
