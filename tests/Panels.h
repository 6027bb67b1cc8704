#pragma once

#include "core/PrefabSingleton.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"

// Puts a class of the test in the place of a panel, so that it answers for the player:
//
//     class Refusing final : public UIMsgConfirmPanel { ... };
//     auto panel = StandIn<Refusing>();
//
// With the panel's own class it only opens that.
template <class T>
Ref<T> StandIn()
{
    static const Classes::Registration<T> registration(typeid(T).name());
    Resources::Give(std::string(T::ResKey) + ".json", "{\"" + std::string(typeid(T).name()) + "\": {}}");
    T::DestroyInstance();
    for (Forget(T::CreateInstance()); T::IsLoad();)
        Frame::Step(0.02f);
    return Cast<T>(T::Instance());
}
