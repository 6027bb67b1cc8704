#pragma once

#include "engine/base/Object.h"

namespace Singletons {

// Destroys every plain single instance that there is, the newest first: at the end of the program and of each test.
void DestroyAll();

void Remember(void (*destroy)());

} // namespace Singletons

// The one object of its class: a manager, the world, the hall.
//
//     class SaveManager final : public Singleton<SaveManager>
//     {
//     public:
//         static constexpr bool AutoCreate = true;
//
// With AutoCreate the first Instance() creates it; otherwise it is none until somebody calls CreateInstance().
template <class T>
class Singleton : public Object
{
public:
    static constexpr bool AutoCreate = false;

    static Ref<T> Instance()
    {
        if constexpr (T::AutoCreate)
            return CreateInstance();
        return _instance;
    }
    static bool HasInstance() { return bool(_instance); }
    // None as long as nobody has asked for it: if (auto panel = UIMapPanel::Existing())
    static Ref<T> Existing() { return _instance; }

    static Ref<T> CreateInstance()
    {
        if (!_instance) {
            _instance = Make<T>();
            Singletons::Remember(&DestroyInstance);
            // Only now: what it calls may already look for the instance.
            _instance->Initialize();
        }
        return _instance;
    }
    static void DestroyInstance()
    {
        if (auto instance = _instance) {
            instance->Uninitialize();
            _instance = nullptr;
        }
    }

    virtual void Initialize() {}
    virtual void Uninitialize() {}

private:
    inline static Ref<T> _instance;
};
