/*
 * Declares two ways to write bytes as text.
 */
#pragma once

#include <string>
#include <string_view>

// 32 lower-case hexadecimal digits.
std::string Md5(std::string_view bytes);
// Padded with = to a multiple of four characters.
std::string Base64(std::string_view bytes);
