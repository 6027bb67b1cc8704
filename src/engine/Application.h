#pragma once

#include "engine/base/Event.h"

#include <string>

// The program as the system sees it.
namespace Application {

struct Options
{
    std::string Scene;  // the first one, by name
    std::string Icon{}; // a PNG of the content, for the window
    bool IsFullScreen = false;
    bool IsHeadless = false;
};

// Before anything reads or writes the player's folder: takes it until Close. False if another copy of the game has it, for
// the two would overwrite each other's saves. The player has been told.
bool TakeFolder();
// Everything below the game: log, crash report, preferences, window. False if there can be no window, though one was
// asked for. The player has been told.
bool Start(const Options& options);
// Frames until somebody quits.
void Run();
// Ends every task without running it, destroys every object and writes what is left to write.
void Close();

// After the current frame.
void Quit();
bool IsQuitting();
// The system takes the screen away and perhaps never gives it back, or the game ends: save what must not be lost. What is
// not on its way to the disk when this returns may never come there.
Event<>& Paused();
Event<>& Resumed();

void SetFrameRate(int framesPerSecond);
// "1.2.3"
std::string Version();

} // namespace Application
