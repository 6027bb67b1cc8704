/*
 * Finds listed words in a text and masks them, even if they are written in capitals or broken up
 * by signs. Words and texts are both reduced to small letters without the skipped characters, then
 * compared at each position. Init must have filled the shared list before; until then nothing is
 * found.
 */
#include "services/BadWordHelper.h"

#include "engine/base/Text.h"

#include <set>
#include <unordered_set>

#include <wctype.h>

namespace {

// The transparent comparison lets WordAt look up a view without building a string for each length.
std::set<std::u16string, std::less<>> words;
size_t longest = 0;

bool IsSkipped(char16_t character)
{
    static const std::u16string_view list =
        u" \t\r\n`~!@#$%^&*()_+-=[]\\;',./{}|:<>?\""
        u"·~！@#￥%……&*（）——+-=【】、；’，。、{}|：”《》？"
        u"αβγδεζηθικλμνξοπρστυφχψωΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ"
        u"。，、；：？！…—·ˉ¨‘’“”々～‖∶＂＇｀｜〃〔〕〈〉《》「」『』．〖〗【】（）［］｛｝"
        u"ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ"
        u"≈≡≠＝≤≥＜＞≮≯∷±＋－×÷／∫∮∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√"
        u"§№☆★○●◎◇◆□℃‰€■△▲※→←↑↓〓¤°＃＆＠＼︿＿￣―♂♀"
        u"┌┍┎┐┑┒┓─┄┈├┝┞┟┠┡┢┣│┆┊┬┭┮┯┰┱┲┳┼┽┾┿╀╁╂╃└┕┖┗┘┙┚┛━┅┉┤┥┦┧┨┩┪┫┃┇┋┴┵┶┷┸┹┺┻╋╊╉╈╇╆╅╄";
    // Built once, at the first call, as this is asked for each character.
    static const std::unordered_set<char16_t> skipped(list.begin(), list.end());
    return skipped.contains(character);
}

char16_t Lower(char16_t character)
{
    static const auto locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return static_cast<char16_t>(locale ? towlower_l(character, locale) : towlower(character));
}

// The letters alone, in small ones, and where in the text they stand.
struct Letters
{
    // Text[i] stands at Places[i] in the original: "a*B" gives "ab" with the places 0 and 2.
    std::u16string Text;
    std::vector<size_t> Places;

    explicit Letters(const std::u16string& text)
    {
        for (size_t i = 0; i < text.size(); ++i)
            if (!IsSkipped(text[i])) {
                Text += Lower(text[i]);
                Places.push_back(i);
            }
    }
    // Of the shortest word that begins here; 0 if none does.
    size_t WordAt(size_t start) const
    {
        auto rest = std::u16string_view(Text).substr(start);
        // No listed word is longer than longest, so further lengths can't match.
        for (size_t length = 1; length <= std::min(longest, rest.size()); ++length)
            if (words.contains(rest.substr(0, length)))
                return length;
        return 0;
    }
};

} // namespace

Task<> BadWordHelper::Init(std::vector<std::string> badWords)
{
    // An entry made up of skipped characters alone leaves no letters and is dropped.
    for (auto& word : badWords)
        if (Letters letters(ToUtf16(Trim(word))); !letters.Text.empty()) {
            longest = std::max(longest, letters.Text.size());
            words.insert(letters.Text);
        }
    if (!badWords.empty())
        co_await EndOfFrame();
}

bool BadWordHelper::IsExistBadWords(const std::string& text)
{
    Letters letters(ToUtf16(text));
    for (size_t i = 0; i < letters.Text.size(); ++i)
        if (letters.WordAt(i))
            return true;
    return false;
}

std::string BadWordHelper::Filter(const std::string& text, char16_t mask)
{
    auto result = ToUtf16(text);
    Letters letters(result);
    // Letters keeps its own copy, so masking doesn't disturb the search, and overlapping words are
    // both found: with "ab" and "bc" listed, "abc" is masked whole. Skipped characters inside a
    // word stay: "a*b" becomes "#*#" with the mask "#".
    for (size_t i = 0; i < letters.Text.size(); ++i)
        for (size_t end = i + letters.WordAt(i), at = i; at < end; ++at)
            result[letters.Places[at]] = mask;
    return FromUtf16(result);
}
