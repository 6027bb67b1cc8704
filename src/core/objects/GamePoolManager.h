#pragma once

#include "core/objects/Singleton.h"
#include "engine/data/Template.h"
#include "engine/scene/TemplatePool.h"
#include "engine/task/Task.h"

#include <functional>

// Copies of templates by their path. What appears often comes from here and goes back here; copies that nobody needs are
// destroyed after five seconds.
class GamePoolManager final : public Singleton<GamePoolManager>
{
public:
    static constexpr bool AutoCreate = true;
    using Receiver = std::function<void(Ref<SceneObject>)>;

    void Initialize() override;
    void Uninitialize() override;

    // A copy from the pool, or with isUseRes a fresh one that the pool never sees. At once if the template was used
    // before. For a path without a file the receiver gets none; for a file that is no template it is not called.
    Task<> Alloc(std::string path, Receiver receiver, bool isUseRes);
    // Puts a copy away, or with isClear destroys it at once, wherever it came from.
    void Recycle(Ref<Transform> copy, bool isClear);
    void ClearPoolCache();

    Weak<SceneObject> PoolObj;

private:
    Ref<SceneObject> Spawn(const Ref<Template>& element);

    Weak<TemplatePool> _pool;
};

namespace GameHelper {

namespace detail {

template <class T>
Ref<T> PartOf(const Ref<SceneObject>& object)
{
    if constexpr (std::is_same_v<T, SceneObject>)
        return object;
    else
        return object ? object->Get<T>() : nullptr;
}

} // namespace detail

// A fresh copy, as the object or as one of its components. None where there is no template.
template <class T>
Ref<T> Alloc(const std::string& path)
{
    auto element = Template::Load(path);
    return element ? detail::PartOf<T>(element->Create()) : nullptr;
}

// A copy from the pool, at once if its template was used before.
template <class T>
Task<> Alloc(std::string path, std::function<void(Ref<T>)> receiver)
{
    GamePoolManager::Receiver forward;
    if (receiver)
        forward = [receiver = std::move(receiver)](Ref<SceneObject> copy) { receiver(detail::PartOf<T>(copy)); };
    return GamePoolManager::Instance()->Alloc(std::move(path), std::move(forward), false);
}

// Gives a copy back to the pool, or with isClear destroys it.
void Recycle(const Ref<Transform>& copy, bool isClear = false);

// Under the parent, if there is one, with no offset, no turn and its natural size.
void RestTransform(const Ref<Transform>& transform, const Ref<Transform>& parent);

} // namespace GameHelper
