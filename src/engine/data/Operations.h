#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Operations of components that templates may name, where nothing in code listens to an event:
//
//     "OnClick": "../Panel:Close"        the path of an object, and what one of its components does
//     "OnClick": ["Panel:Close", "Run"]  several, in order; without a path it is this object itself
//
// The source file of a class tells what may be named: REGISTER_OPERATION(UIHallPanel, ContinueGame);
// It takes no argument, or the one that the event has.
struct Operation
{
    std::string Name;
    bool (*IsOf)(const Component& component);
    void (*Run)(Component& component, const void* argument);
    const std::type_info* Argument; // none: it takes no argument
};

namespace Operations {

// None if the component has no such operation.
const Operation* Find(const Component& component, std::string_view name);
// The names of all that it has.
std::vector<std::string> Of(const Component& component);
bool Register(Operation operation);

template <class T, class R, class C, class... A>
void Call(Component& component, R (C::*function)(A...), const void* argument)
{
    static_assert(sizeof...(A) <= 1, "events have one argument at most");
    // A task that nobody awaits runs on.
    static_cast<void>((dynamic_cast<T&>(component).*function)(*static_cast<const std::remove_cvref_t<A>*>(argument)...));
}

template <class R, class C, class... A>
const std::type_info* ArgumentOf(R (C::*)(A...))
{
    const std::type_info* type = nullptr;
    ((type = &typeid(A)), ...);
    return type;
}

template <class T, auto Function>
bool Register(const char* name)
{
    return Register({name, [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; },
                     [](Component& component, const void* argument) { Call<T>(component, Function, argument); },
                     ArgumentOf(Function)});
}

} // namespace Operations

#define REGISTER_OPERATION(T, Name) static const bool registered##T##Name = Operations::Register<T, &T::Name>(#Name)

// What a template bound to an event.
struct Binding
{
    Weak<Component> Target;
    std::string Operation;

    void Run(const void* argument) const;
    void Describe(Fields& f);
};

struct Bindings
{
    std::vector<Binding> List;
    const std::type_info* Argument = nullptr; // of the event
};

// An event to which templates can bind, too: f("OnClick", OnClick). What they bound comes first.
template <class... A>
class BoundEvent : public Event<A...>
{
public:
    static_assert(sizeof...(A) <= 1);

    BoundEvent() { ((Bound.Argument = &typeid(A)), ...); }

    void Raise(A... arguments)
    {
        const void* argument = nullptr;
        ((argument = &arguments), ...);
        // One of them may destroy whoever owns this event, and with it the list.
        if (!Bound.List.empty())
            for (auto& binding : std::vector(Bound.List))
                binding.Run(argument);
        Event<A...>::Raise(arguments...);
    }
    void RemoveAll()
    {
        Bound.List.clear();
        Event<A...>::RemoveAll();
    }
    bool IsEmpty() const { return Bound.List.empty() && Event<A...>::IsEmpty(); }

    Bindings Bound;
};
