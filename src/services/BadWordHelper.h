#pragma once

#include "engine/task/Task.h"

#include <string>
#include <vector>

// Finds words that nobody should have to read, whatever case they are written in and whatever signs stand between their
// letters.
namespace BadWordHelper {

// Adds to what is known already. Done with the end of the frame.
Task<> Init(std::vector<std::string> badWords);
bool IsExistBadWords(const std::string& text);
// Covers every character of such a word; the signs between them stay.
std::string Filter(const std::string& text, char16_t mask);

} // namespace BadWordHelper
