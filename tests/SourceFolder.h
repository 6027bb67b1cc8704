#pragma once
#include <string>

// The folder of the project, for tests that look at authored files.
std::string SourceFolder();
