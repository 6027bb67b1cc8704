#pragma once

#include "engine/base/Vectors.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts may carry tags:
//
//   <color=#RRGGBB> <color=#RRGGBBAA>   <b>   <size=N> in canvas units   <a href=TARGET>a link</a>
//   <i> is accepted and changes nothing: slanted Chinese is hard to read.
//
// Players' names and translations pass through here, so no text is ever wrong. A tag that isn't closed holds to the
// end, a closing one without a beginning is left out, tags may cross, and a value that can't be read changes nothing.
// Whatever else stands between angle brackets is text and is shown.

// Shows nothing, and what it stands in is no tag.
inline constexpr std::string_view NoTag = "\u2060";

// Reads a text character by character, with what the tags say about each.
class MarkupReader
{
public:
    explicit MarkupReader(std::string_view text, bool hasMarkup = true) : _text(text), _rest(text), _hasMarkup(hasMarkup) {}

    // Goes to the next character that a player sees; blanks and line breaks count. False at the end.
    bool Next();

    char32_t Character = 0;
    std::optional<struct Color> Color;
    float Size = 0; // 0: that of the text
    bool IsBold = false;
    int Link = -1; // counted from 0; its target is in Links()

    const std::vector<std::string>& Links() const { return _links; }
    // How much of the text was read, in bytes.
    size_t Position() const { return _text.size() - _rest.size(); }

private:
    enum class ETag { Color, Bold, Italic, Size, Link };
    struct OpenTag
    {
        ETag Tag;
        std::optional<struct Color> Color;
        float Size = 0;
        int Link = -1;
    };
    bool TakeTag();
    bool TakeNoTag();
    void Open(ETag tag, std::string_view value);
    void Close(ETag tag);
    void Apply();

    std::string_view _text, _rest;
    bool _hasMarkup;
    std::vector<OpenTag> _open;
    std::vector<std::string> _links;
};

// "#RRGGBB" or "#RRGGBBAA"; none for anything else.
std::optional<Color> ParseColor(std::string_view text);

// What a player reads: the text without its tags.
std::string StripMarkup(std::string_view text);
size_t CountVisible(std::string_view text);
