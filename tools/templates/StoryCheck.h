#pragma once

#include <set>
#include <string>

// What only shows when all files are looked at together: names that nobody has, doors that lead nowhere or can't be
// reached, things that saves couldn't tell apart, scripts that nothing runs. Each goes to the log with its file, its place
// and what helps.
void CheckStories(const std::set<std::string>& paths);
