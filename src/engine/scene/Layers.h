#pragma once

#include <cstdint>
#include <string_view>

// What cameras show and overlap queries find is chosen by layer.
namespace Layers {

constexpr int Default = 0;
constexpr int UI = 5;

// -1 for an unknown name.
int Number(std::string_view name);
std::string_view Name(int layer);
// 0 for an unknown name.
uint32_t Mask(std::string_view name);

} // namespace Layers
