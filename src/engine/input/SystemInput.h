#pragma once

union SDL_Event;

namespace SystemInput {

// Puts an event of the system into the game's stream; all others pass by.
void Handle(const SDL_Event& event);

} // namespace SystemInput
