/*
 * Turns a table's text into key and value pairs, with the family deciding which faults are logged
 * and which throw, and reads from them the module an effect belongs to.
 */
#include "skills/BaseKeyword.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <stdexcept>

// The words with which a family complains about a bad piece; none for those that don't check.
static const char* ComplaintOf(EKeywordFamily family)
{
    switch (family) {
    case EKeywordFamily::Item: return "错误道具效果：";
    case EKeywordFamily::ItemInteraction: return "错误道具交互效果：";
    case EKeywordFamily::Buff: return "错误buff效果：";
    case EKeywordFamily::Speciality: return "错误特质效果：";
    default: return nullptr;
    }
}

KeywordParams ParseKeywords(std::string_view group, EKeywordFamily family)
{
    // These two keep line breaks as part of their keys and values; for the others a group may run
    // over several lines.
    const bool keepsLineBreaks = family == EKeywordFamily::ItemInteraction || family == EKeywordFamily::Shop;
    const std::string text = keepsLineBreaks ? std::string(group) : ReplaceAll(std::string(group), "\n", "");
    const char* complaint = ComplaintOf(family);

    KeywordParams result;
    for (const auto& piece : Split(text, ",")) {
        const auto pair = Split(piece, ":");
        // Only families with a complaint skip a bad piece; cards and the shop go on to the checks
        // below.
        if (complaint && pair.size() != 2) {
            Log::Error(complaint + text + "," + piece);
            continue;
        }
        // In "id:1,id:2" the shop keeps 1, and any other family throws. This comes before the
        // check for a value, so the shop also passes over a repeated key without one.
        if (result.Contains(pair[0])) {
            if (family == EKeywordFamily::Shop)
                continue;
            throw std::invalid_argument("\"" + pair[0] + "\" comes twice in \"" + text + "\"");
        }
        if (pair.size() < 2)
            throw std::invalid_argument("\"" + piece + "\" lacks a value in \"" + text + "\"");
        result[pair[0]] = pair[1];
    }
    return result;
}

ESkillModuleType BaseKeyword::ModuleType() const
{
    // A missing key reads as "0", which ends as Any.
    const std::string module = GetEffectParams("module");
    if (module == "battle")
        return ESkillModuleType::Battle;
    return module == "map" ? ESkillModuleType::Map : ESkillModuleType::Any;
}
