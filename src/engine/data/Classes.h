#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// A class that files may name. Only these can be created from a file.
struct ClassEntry
{
    std::string Name;
    Ref<Object> (*Create)();
    uint8_t Hooks; // of a component
    bool IsComponent;
};

class Component;
template <class T>
uint8_t HooksOf();

namespace Classes {

// None for an unknown name.
const ClassEntry* Find(std::string_view name);
// None for a class that is not registered.
const ClassEntry* Of(const Object& object);
// In the order of their names.
std::vector<const ClassEntry*> All();

void Register(ClassEntry entry, const std::type_info& type);

template <class T>
struct Registration
{
    explicit Registration(const char* name)
    {
        constexpr bool isComponent = std::is_base_of_v<Component, T>;
        uint8_t hooks = 0;
        if constexpr (isComponent)
            hooks = HooksOf<T>();
        Register({name, []() -> Ref<Object> { return Make<T>(); }, hooks, isComponent}, typeid(T));
    }
};

} // namespace Classes

// Once in the source file of the class: REGISTER_CLASS(LampItem);
#define REGISTER_CLASS(T) static const Classes::Registration<T> registered##T(#T)
