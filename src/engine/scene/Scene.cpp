/*
 * Keeps the root objects of the tree and the queues through which a frame reaches components.
 * Attaching a component enters it in one list per hook it has; OnStarted has a queue of its own,
 * and the frame hooks pass over a component until that has run. This state is shared by the whole
 * program, and hooks may add to it during a run, so the queues are walked by index.
 */
#include "engine/scene/Scene.h"

#include "engine/base/Log.h"
#include "engine/data/Template.h"

#include <algorithm>
#include <array>

namespace {

std::vector<Ref<SceneObject>> roots;
std::vector<Ref<SceneObject>> destroyedLater;
std::vector<Ref<Component>> starting;
std::array<std::vector<Ref<Component>>, static_cast<size_t>(EHook::Count)> hooked;
std::string currentName;
uint64_t version = 1;

// Indexed by EHook, and Enlist() uses the same numbers as bit positions, so the order must match
// the enumerators.
constexpr std::array hooks = {&Component::OnFixed, &Component::OnFrame, &Component::OnMotion, &Component::OnCamera,
                              &Component::OnLate};

void DestroyAll(bool survivorsToo)
{
    for (auto& root : std::vector(roots))
        if (survivorsToo || !root.Raw()->SurvivesScenes())
            root.Raw()->Destroy();
}

} // namespace

const std::vector<Ref<SceneObject>>& Scene::Roots() { return roots; }

Ref<SceneObject> Scene::Find(std::string_view path)
{
    auto end = path.find('/');
    // Roots may share a name: with two called "A", the path "A/B" goes on to the second if the
    // first has no B.
    for (auto& root : roots)
        if (root->Name() == path.substr(0, end))
            if (auto found = end == path.npos ? root : root->Find(path.substr(end + 1)))
                return found;
    return nullptr;
}

const std::string& Scene::CurrentName() { return currentName; }

Task<> Scene::Load(std::string name)
{
    DestroyAll(false);
    // One frame passes before anything new is built: whoever belonged to the old scene ends first.
    co_await NextFrame();
    currentName = name;
    if (auto scene = Template::Load("Scenes/" + name))
        scene->Create();
    else
        Log::Error("no such scene: " + name);
}

uint64_t Scene::Version() { return version; }

void Scene::Change() { ++version; }

void Scene::Enlist(const Ref<Component>& component)
{
    for (size_t hook = 0; hook < hooked.size(); ++hook)
        if (component->_hooks & (1 << hook))
            hooked[hook].push_back(component);
}

void Scene::QueueStart(const Ref<Component>& component) { starting.push_back(component); }

void Scene::RunStarts()
{
    // What starts may bring up others; they start in the same frame.
    for (size_t i = 0; i < starting.size(); ++i) {
        Ref<Component> component = std::move(starting[i]);
        if (component && component->_running && !std::exchange(component->_started, true))
            component->Call(&Component::OnStarted);
    }
    starting.clear();
}

void Scene::RunHooks(EHook hook)
{
    auto& list = hooked[static_cast<size_t>(hook)];
    auto function = hooks[static_cast<size_t>(hook)];
    // Gaps are closed along the way: of five entries with the second gone, the last three move up
    // by one and the fifth slot is erased. What hooks append lies beyond count, so it stays and
    // has its first turn in the next run.
    const size_t count = list.size();
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
        if (!list[i])
            continue;
        if (kept != i)
            list[kept] = std::move(list[i]);
        // The list may grow, and move, while the hook runs.
        auto* component = list[kept++].Raw();
        if (component->_running && component->_started)
            component->Call(function);
    }
    list.erase(list.begin() + kept, list.begin() + count);
}

void Scene::RunDestroyed()
{
    // Holds its own reference, since OnDestroyed may call DestroyLater() and make the list move.
    // What is added that way goes in the same pass.
    for (size_t i = 0; i < destroyedLater.size(); ++i)
        Ref<SceneObject>(destroyedLater[i]).Raw()->Destroy();
    destroyedLater.clear();
}

void SceneObject::DestroyLater() { destroyedLater.push_back(Ref<SceneObject>(this)); }

void Scene::Close()
{
    // Asks again after each one, because a hook may put something new at the root.
    while (!roots.empty())
        Ref<SceneObject>(roots.back()).Raw()->Destroy();
    destroyedLater.clear();
    starting.clear();
    for (auto& list : hooked)
        list.clear();
    currentName.clear();
}
