#pragma once

#include "engine/scene/Component.h"

// On whoever stands on the ground of a room, and on what one can walk around. All below it is drawn in one piece, after
// everything of the same order that doesn't stand; of those who do, the one lower on the screen covers the higher.
class Standing final : public Component
{
public:
    float Foot = 0; // how far above it the ground is where it stands

    // Grows towards the lower edge; never 0.
    uint32_t Line() const;

    Standing* AsStanding() override { return this; }
};
