#include "engine/data/Operations.h"

#include "engine/base/Log.h"
#include "engine/data/Fields.h"

#include <map>

namespace {

// Made by whoever registers first: sources start in no particular order.
std::multimap<std::string, Operation, std::less<>>& Registered()
{
    static std::multimap<std::string, Operation, std::less<>> operations;
    return operations;
}

} // namespace

bool Operations::Register(Operation operation)
{
    auto name = operation.Name;
    Registered().emplace(std::move(name), std::move(operation));
    return true;
}

const Operation* Operations::Find(const Component& component, std::string_view name)
{
    auto [first, last] = Registered().equal_range(name);
    for (; first != last; ++first)
        if (first->second.IsOf(component))
            return &first->second;
    return nullptr;
}

std::vector<std::string> Operations::Of(const Component& component)
{
    std::vector<std::string> names;
    for (auto& [name, operation] : Registered())
        if (operation.IsOf(component))
            names.push_back(name);
    return names;
}

void Binding::Run(const void* argument) const
{
    // Whoever was bound may be gone by now, as the row of a list that was cleared.
    auto target = Target.Lock();
    if (!target)
        return;
    if (auto* operation = Operations::Find(*target, Operation))
        operation->Run(*target, argument);
}

RECORD_FIELDS_OF(Binding, Target, Operation)
