/*
 * Peels tags off a text from front to back, so that callers get one visible character at a time
 * with the style in force there. Next takes tags from the front of _rest until none is left, then
 * one character. TakeTag hands a tag to Open or Close, which change the list of open tags, and
 * Apply works out the public fields anew from that list. StripMarkup and CountVisible run the same
 * reader, so they agree on what is visible.
 */
#include "engine/text/Markup.h"

#include "engine/base/Text.h"

#include <algorithm>

namespace {

std::string LowerCase(std::string_view text)
{
    std::string result(text);
    for (auto& c : result)
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    return result;
}

int HexDigit(char c)
{
    return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1;
}

// In the order of ETag: TakeTag casts a position in this list to the enumerator.
constexpr const char* TagNames[] = {"color", "b", "i", "size", "a"};
constexpr size_t DeepestNesting = 64;

} // namespace

std::optional<Color> ParseColor(std::string_view text)
{
    // The length check keeps text[0] valid and makes the digits come in pairs. In "#B18632", B1 is
    // 11 * 16 + 1 = 177, so red is 177 / 255; without a fourth pair, alpha stays 1.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return std::nullopt;
    float channels[4] = {0, 0, 0, 1};
    for (size_t i = 1; i < text.size(); i += 2) {
        int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
        if (high < 0 || low < 0)
            return std::nullopt;
        channels[i / 2] = static_cast<float>(high * 16 + low) / 255;
    }
    return Color{channels[0], channels[1], channels[2], channels[3]};
}

bool MarkupReader::Next()
{
    while (_hasMarkup && (TakeTag() || TakeNoTag())) {
    }
    if (_rest.empty())
        return false;
    Character = TakeCharacter(_rest);
    return true;
}

// Takes a tag away if one stands here.
bool MarkupReader::TakeTag()
{
    if (_rest.empty() || _rest[0] != '<')
        return false;
    // Tags are short and stay on one line; without this bound, a text full of brackets would be searched over and over.
    constexpr size_t longest = 256;
    auto end = _rest.substr(0, longest).find_first_of(">\n", 1);
    if (end == std::string_view::npos || _rest[end] != '>')
        return false;

    auto inside = _rest.substr(1, end - 1);
    bool isClosing = inside.starts_with('/');
    if (isClosing)
        inside.remove_prefix(1);
    auto equals = inside.find('=');
    auto name = inside.substr(0, inside.find_first_of("= "));
    auto known = std::find(std::begin(TagNames), std::end(TagNames), LowerCase(name));
    if (known == std::end(TagNames))
        return false;

    auto tag = static_cast<ETag>(known - std::begin(TagNames));
    bool hasValue = equals != std::string_view::npos;
    bool needsValue = !isClosing && tag != ETag::Bold && tag != ETag::Italic;
    // Turns down "<size>", "</b=1>" and "<b x>", which are then shown as text.
    if (hasValue != needsValue || (!hasValue && name != inside))
        return false;

    auto value = hasValue ? Trim(inside.substr(equals + 1)) : std::string_view();
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    isClosing ? Close(tag) : Open(tag, value);
    _rest.remove_prefix(end + 1);
    return true;
}

bool MarkupReader::TakeNoTag()
{
    if (!_rest.starts_with(NoTag))
        return false;
    _rest.remove_prefix(NoTag.size());
    return true;
}

void MarkupReader::Open(ETag tag, std::string_view value)
{
    // The outermost tag gives way to the new one; its closing tag may later find nothing to close.
    if (_open.size() == DeepestNesting)
        _open.erase(_open.begin());
    OpenTag entry{tag, {}, 0, -1};
    if (tag == ETag::Color)
        entry.Color = ParseColor(value);
    // A size of 0 is passed over by Apply. The tag is listed all the same, so that its closing tag
    // doesn't end an outer one.
    if (tag == ETag::Size && (!TryParse(value, entry.Size) || !(entry.Size > 0)))
        entry.Size = 0;
    if (tag == ETag::Link) {
        entry.Link = static_cast<int>(_links.size());
        _links.emplace_back(value);
    }
    _open.push_back(entry);
    Apply();
}

void MarkupReader::Close(ETag tag)
{
    auto last = std::find_if(_open.rbegin(), _open.rend(), [&](const OpenTag& entry) { return entry.Tag == tag; });
    if (last == _open.rend())
        return;
    // The base of a reverse iterator lies one element further on, hence the step to reach the
    // found entry itself.
    _open.erase(std::next(last).base());
    Apply();
}

// The innermost tag of each kind decides.
void MarkupReader::Apply()
{
    // Entries only add to these fields, so what a closed tag had set must be wiped first.
    Color.reset();
    Size = 0;
    IsBold = false;
    Link = -1;
    for (const auto& entry : _open) {
        if (entry.Color)
            Color = entry.Color;
        if (entry.Size > 0)
            Size = entry.Size;
        if (entry.Link >= 0)
            Link = entry.Link;
        IsBold |= entry.Tag == ETag::Bold;
    }
}

std::string StripMarkup(std::string_view text)
{
    std::u32string visible;
    for (MarkupReader reader(text); reader.Next();)
        visible += reader.Character;
    return FromCharacters(visible);
}

size_t CountVisible(std::string_view text)
{
    size_t count = 0;
    for (MarkupReader reader(text); reader.Next();)
        ++count;
    return count;
}
