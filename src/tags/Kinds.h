/*
 * Names the kinds of map tags, the states that ban a tag and who sets off an area.
 */
#pragma once

#include "engine/base/Enum.h"

enum class EMapTag {
    None,
    Steal,
    Move,
    Audio,
    Data,
    Waring,
    Speak,
    Negotiation,
    Occultism,
    Healthy,
    Repair,
    Stealth,
    Lock,
    Scout,
    TouchTrigger,
    Storage,
    OnlyTrigger,
    UseItem
};
// Boost.Describe knows just the members listed here, so a new one has to be added to the enum and
// to this list alike.
BOOST_DESCRIBE_ENUM(EMapTag, None, Steal, Move, Audio, Data, Waring, Speak, Negotiation, Occultism, Healthy, Repair,
                    Stealth, Lock, Scout, TouchTrigger, Storage, OnlyTrigger, UseItem)

// When a tag does not work.
enum class EBanTagType { None, Alert };
BOOST_DESCRIBE_ENUM(EBanTagType, None, Alert)

enum class EAreaTriggerType { None, Hero, Npc, HeroAndNpc };
BOOST_DESCRIBE_ENUM(EAreaTriggerType, None, Hero, Npc, HeroAndNpc)
