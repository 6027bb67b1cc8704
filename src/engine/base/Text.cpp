/*
 * Turns numbers into text and back, cuts and joins texts, and converts between UTF-8, UTF-16 and
 * single characters. All UTF-8 reading goes through TakeCharacter, which takes at least one byte
 * off its view, so the loops over it come to an end. All UTF-8 writing goes through Append, which
 * replaces what is no character. The TryParse overloads share one template, and the throwing forms
 * are built on them.
 */
#include "engine/base/Text.h"

#include <charconv>
#include <cmath>
#include <stdexcept>

namespace {

constexpr char32_t Broken = 0xFFFD;

bool IsSurrogate(char32_t c) { return c >= 0xD800 && c < 0xE000; }

void Append(std::string& text, char32_t c)
{
    // A lone half of a UTF-16 pair has no UTF-8 form, so it is replaced just as a value beyond the
    // last character is.
    if (c > 0x10FFFF || IsSurrogate(c))
        c = Broken;
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    // The number of bytes after the first. U+20AC needs 2: the first byte is 0xE0 | 0x2 = 0xE2,
    // then come 0x82 and 0xAC with six bits each.
    int rest = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    text += static_cast<char>((0xF00 >> (rest + 1) & 0xFF) | c >> (6 * rest));
    while (rest--)
        text += static_cast<char>(0x80 | (c >> (6 * rest) & 0x3F));
}

template <class T>
bool Parse(std::string_view text, T& value)
{
    text = Trim(text);
    // std::from_chars takes a minus but no plus, so the plus goes here. In "+-5" it stays, and the
    // text is refused.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    T result;
    auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), result);
    if (failure != std::errc{} || end != text.data() + text.size())
        return false;
    // std::from_chars also reads "inf" and "nan", which count as failures here.
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(result))
            return false;
    value = result;
    return true;
}

template <class T>
T ParseOrThrow(std::string_view text)
{
    T value;
    if (!TryParse(text, value))
        throw std::invalid_argument("not a number: \"" + std::string(text) + "\"");
    return value;
}

} // namespace

std::string ToText(int64_t value) { return std::to_string(value); }

std::string ToText(float value)
{
    // Catches minus zero too, which would come out as "-0".
    if (value == 0)
        return "0";
    char buffer[64];
    // Players read 100000, not 1e+05.
    float size = std::fabs(value);
    auto end = size >= 1e-5f && size < 1e15f
                   ? std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr
                   : std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
    return {buffer, end};
}

bool TryParse(std::string_view text, int32_t& value) { return Parse(text, value); }
bool TryParse(std::string_view text, int64_t& value) { return Parse(text, value); }
bool TryParse(std::string_view text, float& value) { return Parse(text, value); }
int32_t ParseInt(std::string_view text) { return ParseOrThrow<int32_t>(text); }
float ParseFloat(std::string_view text) { return ParseOrThrow<float>(text); }

std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    // An empty separator would be found at every place without the text getting shorter, so the
    // whole text becomes one piece. "a,,b" cut at "," gives "a", "" and "b".
    while (!separator.empty()) {
        auto end = text.find(separator);
        if (end == text.npos)
            break;
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator)
{
    std::string text;
    for (size_t i = 0; i < pieces.size(); ++i) {
        if (i)
            text += separator;
        text += pieces[i];
    }
    return text;
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\v\f", wide = "\u3000";
    // Each round takes one blank from one end, so wide and narrow ones may be mixed. The wide one
    // is longer than a byte and is compared as a whole, because its bytes also occur in other
    // characters.
    for (;;) {
        if (text.starts_with(wide))
            text.remove_prefix(wide.size());
        else if (text.ends_with(wide))
            text.remove_suffix(wide.size());
        else if (!text.empty() && blanks.find(text.front()) != blanks.npos)
            text.remove_prefix(1);
        else if (!text.empty() && blanks.find(text.back()) != blanks.npos)
            text.remove_suffix(1);
        else
            return text;
    }
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to)
{
    // The text is cut before anything is put in, so a replacement that contains the searched text
    // is not replaced again.
    if (from.empty() || text.find(from) == text.npos)
        return text;
    return Join(Split(text, from), to);
}

// Arguments go straight to the result and are not searched for places, so a name such as "{1}"
// comes out as written.
std::string FormatPlaces(std::string_view format, const std::vector<std::string>& arguments)
{
    std::string result;
    for (;;) {
        auto open = format.find('{');
        result += format.substr(0, open);
        if (open == format.npos)
            return result;
        format.remove_prefix(open);
        size_t index;
        auto [end, failure] = std::from_chars(format.data() + 1, format.data() + format.size(), index);
        size_t length = end - format.data();
        // After the digits only "}" or ":" makes a place. With ":" everything up to the next "}"
        // is dropped.
        auto close = length < format.size() && (*end == '}' || *end == ':') ? format.find('}', length) : format.npos;
        // The failure is tested before index, which holds no number then. Only the brace is
        // copied, and the search goes on right behind it: with one argument "{7}{0}" keeps "{7}"
        // and still fills "{0}".
        if (failure != std::errc{} || close == format.npos || index >= arguments.size()) {
            result += '{';
            format.remove_prefix(1);
            continue;
        }
        result += arguments[index];
        format.remove_prefix(close + 1);
    }
}

char32_t TakeCharacter(std::string_view& text)
{
    auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned char first = byte(0);
    // Length 0 marks bytes that can't start a character: continuation bytes, 0xC0 and 0xC1, which
    // could only begin overlong forms, and all from 0xF5 on.
    size_t length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    if (length < 2) {
        text.remove_prefix(1);
        return length ? first : Broken;
    }
    // The second byte alone tells overlong forms, surrogates and what lies beyond the last character.
    unsigned char lowest = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    unsigned char highest = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    // Keeps the payload bits of the first byte: five for two bytes, four for three, three for
    // four.
    char32_t character = first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if (i >= text.size() || byte(i) < lowest || byte(i) > highest) {
            // The byte that did not fit stays, as it may start the next character: E2 82 41 reads
            // as U+FFFD and then "A".
            text.remove_prefix(i);
            return Broken;
        }
        character = character << 6 | (byte(i) & 0x3F);
        lowest = 0x80;
        highest = 0xBF;
    }
    text.remove_prefix(length);
    return character;
}

std::u32string ToCharacters(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty())
        characters += TakeCharacter(text);
    return characters;
}

std::string FromCharacters(std::u32string_view characters)
{
    std::string text;
    for (auto c : characters)
        Append(text, c);
    return text;
}

std::u16string ToUtf16(std::string_view text)
{
    std::u16string units;
    while (!text.empty()) {
        auto c = TakeCharacter(text);
        if (c < 0x10000) {
            units += static_cast<char16_t>(c);
            continue;
        }
        // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 leaves after the shift. U+1F600 gives 0xD83D
        // and 0xDE00.
        units += static_cast<char16_t>(0xD7C0 + (c >> 10));
        units += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
    }
    return units;
}

std::string FromUtf16(std::u16string_view units)
{
    std::string text;
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t c = units[i];
        // A half without its partner is no pair and goes on alone to Append, which writes U+FFFD
        // for it.
        bool pair = c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
        if (pair)
            c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
        Append(text, c);
    }
    return text;
}

size_t CountCharacters(std::string_view text)
{
    size_t count = 0;
    for (; !text.empty(); ++count)
        TakeCharacter(text);
    return count;
}

std::string_view FirstCharacters(std::string_view text, size_t count)
{
    auto rest = text;
    while (count-- && !rest.empty())
        TakeCharacter(rest);
    // The result is a view into the given text and lives no longer than that. A count beyond the
    // end gives the whole text.
    return text.substr(0, text.size() - rest.size());
}
