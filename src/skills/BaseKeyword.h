#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "skills/Kinds.h"

#include <string>
#include <string_view>

// What a table says about effects is written in groups of pairs: "effect:attr,id:1,value:5". Keys and values count
// letter by letter, blanks too.
using KeywordParams = OrderedMap<std::string, std::string>;

// Who wrote a group: they differ in what they forgive.
enum class EKeywordFamily { Item, ItemInteraction, Buff, Speciality, Card, Shop };

// Items, interactions, buffs and specialities log a piece that is no pair and leave it out. Cards and the shop's goods
// throw instead, but read "a:b:c" as "a:b". A key that comes twice throws, except in the shop, where the first stays.
KeywordParams ParseKeywords(std::string_view group, EKeywordFamily family);

// Reads a row's groups. A fault in them, which ends the reading, names the row.
template <class F>
void InRow(const char* sheet, int32_t id, F read)
{
    try {
        read();
    } catch (const std::exception& fault) {
        throw std::invalid_argument(std::string(sheet) + " " + ToText(id) + ": " + fault.what());
    }
}

// One group as its readers see it. It belongs to a table row and is shared by everything that is made from that row.
class BaseKeyword : public Object
{
public:
    KeywordParams EffectParams;

    // "0" for a key that the group lacks.
    virtual std::string GetEffectParams(const std::string& key) const { return EffectParams.ValueOr(key, "0"); }
    virtual bool HaveEffectParams(const std::string& key) const { return EffectParams.Contains(key); }

    // "module" says "battle" or "map"; anything else is Any.
    ESkillModuleType ModuleType() const;
};

// None for an empty group.
template <class K>
Ref<K> ReadKeyword(std::string_view group, EKeywordFamily family)
{
    // A cell may hold nothing but the line breaks that its author left there.
    if (group.find_first_not_of('\n') == group.npos)
        return {};
    auto keyword = Make<K>();
    keyword->EffectParams = ParseKeywords(group, family);
    return keyword;
}
