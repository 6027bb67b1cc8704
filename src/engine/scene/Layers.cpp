/*
 * Translates between layer names, numbers and masks. A number is the position in the table, and
 * saved trees store numbers, so existing entries must keep their places.
 */
#include "engine/scene/Layers.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array<std::string_view, 15> names = {
    "Default",       "",         "",      "",           "", "UI", "Actor", "Shelter", "Hide", "Light", "RoleBuff",
    "BattleTrigger", "Obstacle", "Floor", "RaisedFloor"};

} // namespace

int Layers::Number(std::string_view name)
{
    auto found = std::find(names.begin(), names.end(), name);
    return name.empty() || found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

std::string_view Layers::Name(int layer)
{
    return layer >= 0 && layer < static_cast<int>(names.size()) ? names[layer] : "";
}

uint32_t Layers::Mask(std::string_view name)
{
    int number = Number(name);
    // "Shelter" stands at 7, so its mask is 128.
    return number < 0 ? 0 : 1u << number;
}
