#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// All that stands at the root of the tree, and the hooks that run in a frame.
class Scene
{
public:
    static const std::vector<Ref<SceneObject>>& Roots();
    static Ref<SceneObject> Find(std::string_view path);

    // Destroys what does not survive scenes and creates the template "Scenes/" + name. Done when the new one stands.
    static Task<> Load(std::string name);
    static const std::string& CurrentName();
    // Grows whenever something in the tree is switched on or off or changes its place: lists made from it are good until
    // then.
    static uint64_t Version();

    // The frame calls these.
    static void RunStarts();
    static void RunHooks(EHook hook);
    static void RunDestroyed();
    // Destroys everything, for the end of the program.
    static void Close();

private:
    friend class Component;
    friend class SceneObject;

    static void Change();
    static void Enlist(const Ref<Component>& component);
    static void QueueStart(const Ref<Component>& component);
};
