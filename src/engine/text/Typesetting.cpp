/*
 * Judges pairs of neighbouring characters: whether a line may end between them, and how far their
 * gap departs from the usual one. Both answers rest on the sets of marks and the ranges of code
 * points above them, and no state is kept, so calls may come in any order.
 */
#include "engine/text/Typesetting.h"

#include <string_view>

namespace {

constexpr std::u32string_view Opening = U"([{“‘（［｛〔「『【〖《〈￥$";
constexpr std::u32string_view Closing = U")]}”’）］｝〕」』】〗》〉、。，．：；！？,.:;!?%％‰℃…—～·";
// Those whose left or right half is blank when they are set in Chinese.
constexpr std::u32string_view BlankBefore = U"“‘（［｛〔「『【〖《〈";
constexpr std::u32string_view BlankAfter = U"”’）］｝〕」』】〗》〉、。，．：；！？";

bool Has(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

bool IsHan(char32_t c)
{
    return (c >= 0x2E80 && c < 0x3000) || c == U'々' || c == U'〇' || (c >= 0x3040 && c < 0xD800) ||
           (c >= 0xF900 && c < 0xFB00) || (c >= 0x20000 && c < 0x40000);
}

bool IsLetter(char32_t c)
{
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= 0xC0 && c < 0x530);
}

} // namespace

namespace Typesetting {

bool IsWide(char32_t c) { return IsHan(c) || (c >= 0x3000 && c < 0x3040) || (c >= 0xFF01 && c < 0xFF61); }

bool IsBlank(char32_t c) { return c <= ' ' || c == 0xA0 || c == 0x3000 || (c >= 0x2000 && c < 0x2010) || c == 0xFEFF; }

bool IsSharedMark(char32_t c) { return Has(U"“”‘’…", c); }

bool EndsClause(char32_t c) { return Has(BlankAfter, c) || Has(U",.:;!?", c); }

bool CanBreakBetween(char32_t left, char32_t right)
{
    constexpr char32_t unbreakableBlank = 0xA0;
    // The unbreakable blank must be caught here, since the next test takes it for an ordinary one.
    // In "a b" no line ends before the blank, but one may end after it.
    if (IsBlank(right) || left == unbreakableBlank)
        return false; // blanks hang over the end of their line
    if (IsBlank(left))
        return true;
    if (Has(Closing, right) || Has(Opening, left) || left == '"' || right == '"')
        return false;
    if (IsWide(left) || IsWide(right))
        return true;
    if (Has(U"—–", left))
        return true;
    // A hyphen holds on to a digit, so "-5" stays whole, while "well-known" may break after its
    // hyphen.
    return left == '-' && !(right >= '0' && right <= '9');
}

float ChineseSpacing(char32_t left, char32_t right)
{
    // Blank halves that meet, or follow each other in the same direction, lose half an em: "。"
    // before "」" gives -0.5. An opening mark before a closing one has no blank between them and
    // keeps its distance.
    if ((Has(BlankAfter, left) && (Has(BlankAfter, right) || Has(BlankBefore, right))) ||
        (Has(BlankBefore, left) && Has(BlankBefore, right)))
        return -0.5f;
    if (left == U'—' && right == U'—')
        return -0.1f; // one long stroke
    if ((IsHan(left) && IsLetter(right)) || (IsLetter(left) && IsHan(right)))
        return 0.125f;
    return 0;
}

} // namespace Typesetting
