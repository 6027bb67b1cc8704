#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Whole files by their full path, from any thread. Failures throw std::runtime_error with the path and the reason.
namespace Files {

constexpr size_t DefaultLimit = 256 << 20;

// None if there is no such file. One that is larger than the limit is an error.
std::optional<std::string> Read(const std::string& path, size_t limit = DefaultLimit);

// The new file is there as a whole or, after any failure, the old one still is. Makes missing folders. When this
// returns the bytes are on the disk, which takes a while: write from a worker what a player may trigger often.
void Write(const std::string& path, std::string_view bytes);

// A file, or a folder with everything in it. If there is none, that is fine.
void Delete(const std::string& path);

} // namespace Files
