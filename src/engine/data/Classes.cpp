/*
 * Keeps one table of classes by name, which owns the entries, and one by C++ type, which points
 * into it. Register fills both, and the lookups read them without a lock.
 */
#include "engine/data/Classes.h"

#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace {

struct Registry
{
    std::map<std::string, ClassEntry, std::less<>> ByName;
    // The pointers stay good because a std::map does not move its entries when others are added.
    std::unordered_map<std::type_index, const ClassEntry*> ByType;
};

// Made by whoever registers first: sources start in no particular order.
Registry& Registered()
{
    static Registry registry;
    return registry;
}

} // namespace

const ClassEntry* Classes::Find(std::string_view name)
{
    // Files may say to which family a class belongs: "GamePlayEvent.Record.SaveRecordOption".
    name.remove_prefix(name.rfind('.') + 1);
    auto& all = Registered().ByName;
    auto found = all.find(name);
    return found == all.end() ? nullptr : &found->second;
}

const ClassEntry* Classes::Of(const Object& object)
{
    auto& all = Registered().ByType;
    // typeid looks at the real class of the object, so a derived class that is not registered
    // itself is not found through its base.
    auto found = all.find(typeid(object));
    return found == all.end() ? nullptr : found->second;
}

std::vector<const ClassEntry*> Classes::All()
{
    std::vector<const ClassEntry*> result;
    for (auto& [name, entry] : Registered().ByName)
        result.push_back(&entry);
    return result;
}

void Classes::Register(ClassEntry entry, const std::type_info& type)
{
    auto& registry = Registered();
    // A copy, because the entry is moved away and the message below still needs the name.
    auto name = entry.Name;
    auto [place, isNew] = registry.ByName.emplace(name, std::move(entry));
    if (!isNew)
        throw std::logic_error("two classes are called " + name);
    registry.ByType[type] = &place->second;
}
