#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

// The lasting numbers of authored objects: "$id". Saves remember by them what was used, opened or said.
class Identities
{
public:
    // What to put right in the file, after it was added: numbers that stood in some file before.
    std::vector<int32_t> Add(const std::string& text);
    // The text with a number for every object that needs one and has none; all else stays as it was written.
    std::string Complete(const std::string& text);

private:
    std::set<int32_t> _used;
};
