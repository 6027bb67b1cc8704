/*
 * Looks up a key in the sheet of texts and fills in the tags that the found text carries. GetValue
 * picks the column of CurrentLanguage and passes it to GetFinalValue, which cuts out the tags and
 * has Expand turn them into coloured or bold text. Expand calls GetValue again for names, so texts
 * can nest, up to MaximumDepth. ChangeLanguege switches the language, raises the event and stores
 * the choice.
 */
#include "services/LocalizationManager.h"

#include "core/config/SheetManager.h"
#include "engine/base/Text.h"
#include "engine/files/Preferences.h"

namespace {

// Texts name texts, and an author's slip can make two of them name each other.
constexpr int MaximumDepth = 8;

constexpr const char* Bad = "<color=#A55554>";
constexpr const char* Good = "<color=#577C2F>";
constexpr const char* Plain = "<color=#CF752B>";
constexpr const char* Skill = "<color=#3F789A>";

std::string Colored(const char* color, const std::string& text) { return color + text + "</color>"; }

// "{...}" with something inside it and no line break.
std::string_view FindTag(std::string_view text, size_t from)
{
    // The search for the end skips one character, so "{}" is no tag. A "{" whose "}" lies beyond a
    // line break is passed over, and the next one is tried.
    for (auto start = text.find('{', from); start != text.npos; start = text.find('{', start + 1)) {
        auto end = text.find('}', start + 2);
        if (end != text.npos && text.substr(start, end - start).find('\n') == text.npos)
            return text.substr(start, end + 1 - start);
    }
    return {};
}

// Takes the sheet as a pointer to a member of the tables. Missing tables or an id that isn't a
// number give null.
template <class R>
Ref<R> FindRow(sheets::Sheet<R> sheets::Table::* sheet, const std::string& id)
{
    int32_t number;
    auto tables = SheetManager::Instance()->MainSheet;
    return tables && TryParse(id, number) ? ((*tables).*sheet).Find(number) : nullptr;
}

} // namespace

void LocalizationManager::Initialize()
{
    // One that this game never wrote leaves everything as it is.
    auto language = Preferences::GetInt("ELanguageType");
    if (language >= 0 && language < static_cast<int32_t>(ELanguageType::Max))
        ChangeLanguege(static_cast<ELanguageType>(language));
}

void LocalizationManager::ChangeLanguege(ELanguageType language)
{
    // Set before the event, because whoever writes his text anew there reads it through GetValue.
    CurrentLanguage = language;
    LanguageModifiers.Raise();
    Preferences::Set("ELanguageType", static_cast<int32_t>(language));
}

std::string LocalizationManager::GetValue(const std::string& key) const
{
    auto tables = SheetManager::Instance()->MainSheet;
    auto row = tables ? tables->LocalizationSheet.Find(key) : nullptr;
    if (!row)
        return key;
    switch (CurrentLanguage) {
    case ELanguageType::SimpleChinese: return GetFinalValue(row->Chinese);
    case ELanguageType::English: return GetFinalValue(row->English);
    default: return key;
    }
}

std::string Localized(const std::string& key) { return LocalizationManager::Instance()->GetValue(key); }

bool IsEnglish() { return LocalizationManager::Instance()->CurrentLanguage == ELanguageType::English; }

std::string LocalizationManager::GetFinalValue(const std::string& text) const
{
    // Shared by the nested calls through Expand and GetValue: eight levels are expanded, the ninth
    // returns its text with the tags in it.
    static int depth = 0;
    if (depth == MaximumDepth)
        return text;
    ++depth;
    std::string result = text;
    // Searches the unchanged text, not result, so inserted values aren't searched again and the
    // views stay valid.
    for (auto tag = FindTag(text, 0); !tag.empty(); tag = FindTag(text, tag.data() + tag.size() - text.data())) {
        auto parts = Split(ReplaceAll(ReplaceAll(std::string(tag), "{", ""), "}", ""), ":");
        // "{0}" has one part and yields nothing, and an empty value leaves the tag where it is.
        auto value = parts.size() == 2 ? Expand(parts[0], parts[1]) : "";
        if (!value.empty())
            result = ReplaceAll(std::move(result), tag, value);
    }
    --depth;
    return result;
}

std::string LocalizationManager::Bracketed(const std::string& name) const
{
    return CurrentLanguage == ELanguageType::English ? name : "【" + name + "】";
}

std::string LocalizationManager::Expand(const std::string& tag, const std::string& argument) const
{
    if (tag == "$REDUCE")
        return Colored(Bad, argument);
    if (tag == "$ADD")
        return Colored(Good, argument);
    if (tag == "$NEGATIVEKEY")
        return Colored(Bad, GetValue(argument));
    if (tag == "$NORMALKEY")
        return Colored(Plain, GetValue(argument));
    if (tag == "$PASSIVEKEY")
        return Colored(Good, GetValue(argument));
    if (tag == "$ATTRKEY" || tag == "$BOLDKEY")
        return "<b>" + Bracketed(GetValue(argument)) + "</b>";
    if (tag == "$BUFF") {
        auto row = FindRow(&sheets::Table::BuffStateSheet, argument);
        return row ? Colored(Good, Bracketed(GetValue(row->BuffName))) : "";
    }
    if (tag == "$ATTR") {
        auto row = FindRow(&sheets::Table::VoroSttrSheet, argument);
        return row ? "<b>" + Bracketed(GetValue(row->Name)) + "</b>" : "";
    }
    std::string names;
    // "301,302" gives two names on two lines; an id without a row adds no name. An unknown tag
    // falls through with an empty result.
    if (tag == "$SKILL") {
        auto ids = Split(argument, ",");
        for (size_t i = 0; i < ids.size(); ++i)
            if (auto row = FindRow(&sheets::Table::VoroSkillSheet, ids[i]))
                names += Colored(Skill, Bracketed(GetValue(row->SkillName))) + (i + 1 < ids.size() ? "\n" : "");
    }
    return names;
}

std::string BeginSentences(std::string text)
{
    bool begins = true;
    for (size_t i = 0; i < text.size(); ++i) {
        char& c = text[i];
        if (begins && c >= 'a' && c <= 'z')
            c = static_cast<char>(c - 'a' + 'A');
        // A blank begins a sentence after one of the three marks, so the point in "3.5" has no
        // effect; further blanks and quotes keep the state. In go. "stop" both words get a
        // capital.
        if (c == ' ')
            begins = begins || (i > 0 && std::string_view(".?!").find(text[i - 1]) != std::string_view::npos);
        else if (c != '"')
            begins = false;
    }
    return text;
}
