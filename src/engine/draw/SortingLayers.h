#pragma once

#include <string_view>

// Sorting layers from the back to the front; within one, the order decides. Content and code name them by their names.
namespace SortingLayers {

// The place of a layer; an unknown name is logged once and counts as "Default".
int Find(std::string_view name);
std::string_view Name(int layer);

} // namespace SortingLayers
