#pragma once

// What the player sees.
namespace Screen {

// Draws everything that the running cameras see. Showing it is the window's part.
void Draw();
// Whether anything moved so fast, or came or went, that half as many pictures would show it. Lamps may flicker, people
// breathe.
bool HasMoved();

} // namespace Screen
