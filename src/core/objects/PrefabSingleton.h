#pragma once

#include "core/objects/GamePoolManager.h"

namespace detail {

// Puts a new instance where its kind belongs: panels under the panel root, unless somebody chose another parent.
void PlaceInstance(const Ref<SceneObject>& object, const std::string& key, Ref<Transform> parent);
void ReportNoTemplate(const std::string& key);

} // namespace detail

// The one component of its class, on a copy of a template: every panel, the panel root, the sound.
//
//     class UIDicePanel : public PrefabSingleton<UIDicePanel>
//     {
//     public:
//         static constexpr const char* ResKey = "UI/Prefabs/UIDicePanel/UIDicePanel";
//
// The template must hold a T or something derived from it; that is how a test answers for the player. Instance() starts
// the creation and stays none until it is complete, so panels are created before the title opens.
template <class T>
class PrefabSingleton : public Component
{
public:
    static Ref<T> Instance()
    {
        if (!HasInstance())
            Forget(CreateInstance());
        return _instance.Lock();
    }
    static bool HasInstance() { return bool(_instance); }
    // None as long as nobody has asked for it: if (auto panel = UIMapPanel::Existing())
    static Ref<T> Existing() { return _instance.Lock(); }

    // While another creation runs, and when there is an instance already, this completes at once and calls nobody.
    static Task<> CreateInstance(Ref<Transform> parent = nullptr, std::function<void()> callback = nullptr)
    {
        if (_isLoad || HasInstance())
            return {};
        // It survives the world in which somebody asked for it first, and so does its creation.
        Span::Scope outside(nullptr);
        return Create(std::move(parent), std::move(callback));
    }
    // At once, not with the end of the frame.
    static void DestroyInstance()
    {
        if (auto instance = _instance.Lock())
            instance->Owner()->Destroy();
    }
    static bool IsLoad() { return _isLoad; }

    virtual void Initialize() {}
    virtual void Uninitialize() {}

    void OnDestroyed() override
    {
        // A second copy that goes changes nothing.
        if (_instance.Lock().Raw() != this)
            return;
        Uninitialize();
        _instance = nullptr;
    }

private:
    static Task<> Create(Ref<Transform> parent, std::function<void()> callback)
    {
        struct Guard
        {
            Guard() { _isLoad = true; }
            ~Guard() { _isLoad = false; }
        } guard;
        const std::string key = T::ResKey;
        auto created = std::make_shared<Ref<T>>();
        co_await GameHelper::Alloc<T>(key, [created](Ref<T> instance) { *created = std::move(instance); });
        if (!*created) {
            detail::ReportNoTemplate(key);
            co_return;
        }
        detail::PlaceInstance((*created)->Owner(), key, std::move(parent));
        _instance = *created;
        (*created)->Initialize();
        if (callback)
            callback();
    }

    inline static Weak<T> _instance;
    inline static bool _isLoad = false;
};

// Whether the player sees one of these panels.
template <class... P>
bool IsAnyOpen()
{
    return ((P::HasInstance() && P::Existing()->IsOpen) || ...);
}
