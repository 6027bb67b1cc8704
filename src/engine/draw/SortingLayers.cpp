/*
 * Turns layer names into places in one fixed table and back; in both directions whatever isn't in
 * the table becomes the default layer.
 */
#include "engine/draw/SortingLayers.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <set>
#include <string>

namespace {

constexpr std::string_view Names[] = {"Default", "Front", "UI"};
constexpr int Default = 0;

} // namespace

int SortingLayers::Find(std::string_view name)
{
    auto found = std::find(std::begin(Names), std::end(Names), name);
    if (found != std::end(Names))
        return static_cast<int>(found - std::begin(Names));
    // With std::less<> the set can be searched by a string_view, without making a string first.
    static std::set<std::string, std::less<>> missed;
    if (!missed.contains(name)) {
        missed.emplace(name);
        Log::Error("Unknown sorting layer: " + std::string(name));
    }
    return Default;
}

std::string_view SortingLayers::Name(int layer)
{
    return layer >= 0 && layer < std::ssize(Names) ? Names[layer] : Names[Default];
}
