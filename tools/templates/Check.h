#pragma once

#include <string>
#include <vector>

// Reads every template and data asset of the content folder as the game does, without waking anything, and tells what is
// missing, unbound or unknown: one line each, with the file and the place in it.
std::vector<std::string> CheckContent();
