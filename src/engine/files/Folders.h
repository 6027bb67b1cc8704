#pragma once

#include <string>
#include <string_view>

// The three places of the game's files. Paths that authored files, saves and players name are relative to one of them,
// with "/" between their parts. One that is empty or absolute, or tries to leave its place, throws
// std::invalid_argument.
namespace Folders {

// Everything authored, as the build made it: read only. It lies beside the program; HOLLOWMERE_CONTENT names another.
std::string Content();
std::string Content(std::string_view path);
// Large files that are played while they are read, such as voices. Read only, a part of the content.
std::string Streaming();
// Saves, preferences, log: all that the game writes. HOLLOWMERE_HOME names another folder, for tests.
std::string Player();
// Here links are refused as well: a save from elsewhere must not lead out of the folder.
std::string Player(std::string_view path);

} // namespace Folders
