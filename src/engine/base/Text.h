#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Numbers as players and files read them: no locale, and floats as the shortest text that reads back the same.
std::string ToText(int64_t value);
std::string ToText(float value);
inline std::string ToText(int32_t value) { return ToText(static_cast<int64_t>(value)); }
inline std::string ToText(uint32_t value) { return ToText(static_cast<int64_t>(value)); }
inline std::string ToText(size_t value) { return ToText(static_cast<int64_t>(value)); }
inline std::string ToText(bool value) { return value ? "True" : "False"; }
inline std::string ToText(std::string_view value) { return std::string(value); }
inline std::string ToText(const char* value) { return value; }
inline std::string ToText(const std::string& value) { return value; }

// The whole text must be a number; blanks around it and a sign are fine. The value stays untouched on failure.
bool TryParse(std::string_view text, int32_t& value);
bool TryParse(std::string_view text, int64_t& value);
bool TryParse(std::string_view text, float& value);
// The same, as an exception that tells the text.
int32_t ParseInt(std::string_view text);
float ParseFloat(std::string_view text);

// Empty pieces stay.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
// Takes blanks from both ends, the wide one of Chinese text too.
std::string_view Trim(std::string_view text);
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);

// Puts arguments in the places "{0}", "{1}", "{0:anything}". A place without an argument and a stray brace stay as they
// are: players' names and translations pass through here.
std::string FormatPlaces(std::string_view format, const std::vector<std::string>& arguments);
template <class... A>
std::string Format(std::string_view format, const A&... arguments)
{
    return FormatPlaces(format, {ToText(arguments)...});
}

// Broken bytes read as U+FFFD; nothing here fails on bad text.
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
// Reads the character at the start of a text that is not empty, and takes it away. A broken sequence goes as one.
char32_t TakeCharacter(std::string_view& text);
size_t CountCharacters(std::string_view text);
// The first so many characters, never half of one.
std::string_view FirstCharacters(std::string_view text, size_t count);
