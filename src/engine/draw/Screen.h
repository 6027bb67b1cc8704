#pragma once

// What the player sees.
namespace Screen {

// Draws everything that the running cameras see. Showing it is the window's part.
void Draw();

} // namespace Screen
