#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the player chose, by key, for all games on this device. Reading costs a look-up, so do it every frame if you
// like. A change goes to the disk at once, on a worker; while one is being written, later ones gather for the next
// write. Main thread only.
namespace Preferences {

// A missing key, or a value of another kind, gives the other value.
int32_t GetInt(std::string_view key, int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetString(std::string_view key, std::string_view otherwise = "");
bool Has(std::string_view key);

void Set(std::string_view key, int32_t value);
void Set(std::string_view key, float value);
void Set(std::string_view key, std::string value);
void DeleteAll();

// Waits until everything is on the disk: when the game pauses, for it may never come back.
void Flush();
// The same at the end of the program. The next use reads the file again.
void Close();

} // namespace Preferences
