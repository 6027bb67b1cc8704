#pragma once

#include "engine/base/Vectors.h"

#include <string>

struct Picture;
union SDL_Event;

// The one window of the game and its picture. Without one (tests, machines without a screen) everything works, drawn by
// the device that only counts, on a screen of the size asked for.
namespace Window {

struct Options
{
    std::string Title = "Hollowmere";
    int Width = 1280, Height = 720;
    bool IsFullScreen = false;
    bool IsHeadless = false; // no window at all
};

// False when there is no picture to be had; the log tells why, and the game runs headless.
bool Open(const Options& options);
void Close();
bool IsOpen();
// Minimised: nobody sees what is drawn.
bool IsPutAway();

// In pixels of the screen, which on fine displays are more than the window's own.
int Width();
int Height();
// From the system's coordinates of touches and the mouse to pixels from the lower left corner.
Vec2 ToPixels(float x, float y);
// Of the window, or of the screen that everything lays itself out for without one.
void Resize(int width, int height);

// What the system shows for it.
void SetIcon(const Picture& picture);

bool IsFullScreen();
void SetFullScreen(bool isFullScreen);

// The next event of the system, the only place that asks for them.
bool Poll(SDL_Event& event);
// Until there is one, or so many seconds are over.
void WaitForEvent(double seconds);

// The system took everything that was on the graphics card: makes the device anew. Pictures come back when they are drawn.
void RenewDevice();

// Shows what was drawn.
void Present();

} // namespace Window
