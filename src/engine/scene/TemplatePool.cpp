/*
 * Hands out copies of templates and keeps returned ones for reuse. Both Spawn versions find or add
 * a kind and leave the rest to Take, which moves a copy from Idle to Out or creates one; Despawn
 * moves it back, and OnFrame destroys what has lain too long. The lists are changed before a copy
 * is switched on, off or destroyed, since its hooks may call the pool again.
 */
#include "engine/scene/TemplatePool.h"

#include "engine/data/Classes.h"
#include "engine/task/Time.h"

#include <algorithm>

REGISTER_CLASS(TemplatePool);

namespace {

constexpr double IdleSeconds = 5;

} // namespace

Ref<SceneObject> TemplatePool::Spawn(const Ref<Template>& element)
{
    auto kind = std::find_if(_kinds.begin(), _kinds.end(), [&](Kind& each) { return each.Element == element; });
    if (kind == _kinds.end())
        kind = _kinds.insert(_kinds.end(), {element, nullptr, {}, {}});
    return Take(*kind);
}

Ref<SceneObject> TemplatePool::Spawn(const Ref<SceneObject>& element)
{
    auto kind = std::find_if(_kinds.begin(), _kinds.end(), [&](Kind& each) { return each.Live == element; });
    if (kind == _kinds.end())
        kind = _kinds.insert(_kinds.end(), {Template::Capture(element), element, {}, {}});
    return Take(*kind);
}

Ref<SceneObject> TemplatePool::Take(Kind& kind)
{
    std::erase_if(kind.Idle, [](Stored& stored) { return !stored.Copy; });
    std::erase_if(kind.Out, [](auto& copy) { return !copy; });
    Ref<SceneObject> copy;
    if (kind.Idle.empty())
        copy = kind.Element->Create(Owner());
    else {
        // The back was put away last; the older ones stay in front, where OnFrame looks.
        copy = std::move(kind.Idle.back().Copy);
        kind.Idle.pop_back();
        copy->SetAsLastSibling();
    }
    if (!copy)
        return nullptr;
    // It is out before it wakes up, so hooks that ask IsSpawned or Despawn it find it, and
    // ClearCache keeps its kind.
    kind.Out.push_back(copy);
    copy->SetActive(true);
    return copy;
}

bool TemplatePool::IsSpawned(const Ref<SceneObject>& copy) const
{
    return copy && std::any_of(_kinds.begin(), _kinds.end(), [&](const Kind& kind) {
               return std::find(kind.Out.begin(), kind.Out.end(), copy) != kind.Out.end();
           });
}

bool TemplatePool::Despawn(const Ref<SceneObject>& given)
{
    Ref<SceneObject> copy = given; // the caller's handle may stand in a list that changes now
    for (auto& kind : _kinds) {
        auto place = copy ? std::find(kind.Out.begin(), kind.Out.end(), copy) : kind.Out.end();
        if (place == kind.Out.end())
            continue;
        kind.Out.erase(place);
        kind.Idle.push_back({copy, Time::Now()});
        copy->SetActive(false);
        copy->EndTasks();
        copy->SetParent(Owner());
        return true;
    }
    return false;
}

void TemplatePool::ClearCache()
{
    // Each list is emptied before its copies are destroyed, so hooks that change Idle don't
    // disturb this loop.
    for (auto& kind : _kinds)
        for (auto& stored : std::exchange(kind.Idle, {}))
            stored.Copy.Raw()->Destroy();
    std::erase_if(_kinds, [](Kind& kind) { return kind.Out.empty(); });
}

// Despawn adds at the back, so the front is the oldest and one that is not due ends the search:
// put away at 10, a copy goes in the first frame after 15.
void TemplatePool::OnFrame()
{
    for (auto& kind : _kinds)
        while (!kind.Idle.empty() && kind.Idle.front().Since + IdleSeconds < Time::Now()) {
            // Its hooks may take others from here.
            auto copy = std::move(kind.Idle.front().Copy);
            kind.Idle.erase(kind.Idle.begin());
            copy.Raw()->Destroy();
        }
}

void TemplatePool::OnDestroyed() { _kinds.clear(); }
