#pragma once

#include "engine/scene/SceneObject.h"

#include <typeinfo>

// "InputListenerManager" for the class of that name.
std::string ShortName(const std::type_info& type);

// The one component of its class, on a scene object of its own that survives scenes. Instance() creates it when it is
// missing. One that stands in a scene from the start is the instance as well.
template <class T>
class MonoSingleton : public Component
{
public:
    static Ref<T> Instance()
    {
        CreateInstance();
        return _instance.Lock();
    }
    static bool HasInstance() { return bool(_instance); }
    // None as long as nobody has asked for it: if (auto panel = UIMapPanel::Existing())
    static Ref<T> Existing() { return _instance.Lock(); }

    static void CreateInstance()
    {
        if (HasInstance())
            return;
        auto object = SceneObject::Create(ShortName(typeid(T)));
        object->SetSurvivesScenes();
        _instance = object->template Add<T>();
    }
    // At once, not with the end of the frame.
    static void DestroyInstance()
    {
        if (auto instance = _instance.Lock())
            instance->Owner()->Destroy();
    }

    virtual void Initialize() {}
    virtual void Uninitialize() {}

    void OnCreated() override
    {
        _instance = Weak<T>(static_cast<T*>(this));
        Initialize();
    }
    void OnDestroyed() override
    {
        // A second copy that goes changes nothing.
        if (_instance.Lock().Raw() != this)
            return;
        Uninitialize();
        _instance = nullptr;
    }

private:
    inline static Weak<T> _instance;
};
