#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"

#include <fstream>

// Puts a class of the test in the place of a panel, so that it answers for the player:
//
//     class Refusing final : public UIMsgConfirmPanel { ... };
//     auto panel = StandIn<Refusing>();
//
// It stands in the panel's own template, so that what the panel binds is there. With the panel's own class this only
// opens it.
template <class T>
Ref<T> StandIn()
{
    // Classes of several tests may share their name.
    static int number;
    static const std::string name = typeid(T).name() + ToText(reinterpret_cast<int64_t>(&number));
    static const Classes::Registration<T> registration(name.c_str());
    const std::string key = T::ResKey, panel = key.substr(key.rfind('/') + 1);
    std::ifstream file(Folders::Content() + "/" + key + ".json");
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    Resources::Give(key + ".json", ReplaceAll(text, "\"" + panel + "\":", "\"" + name + "\":"));
    T::DestroyInstance();
    for (Forget(T::CreateInstance()); T::IsLoad();)
        Frame::Step(0.02f);
    return Cast<T>(T::Instance());
}
