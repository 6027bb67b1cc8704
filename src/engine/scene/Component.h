#pragma once

#include "engine/base/Object.h"

#include <string>

class Fields;
class SceneObject;
class Transform;

// A part of a scene object: what it shows, does or knows. Its tasks end when the object is destroyed or goes back to a
// pool.
//
// The hooks are public; a component that overrides none of the moving ones costs nothing in a frame. An exception in a
// hook is logged and costs the game nothing else.
class Component : public Object
{
public:
    static constexpr bool OwnsItsTasks = true;

    Component();
    ~Component() override;

    Ref<SceneObject> Owner() const;
    Ref<Transform> Trans() const;
    std::string Name() const;

    // Switches this component alone. It runs while it is enabled and its object active up to the root.
    bool Enabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool IsRunning() const { return _running; }

    void Describe(Fields& f) override;

    // Once, before anything else, even on an inactive object; fields are read and children bound by then.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    // Once, before the first frame in which it runs; see StartAnew.
    virtual void OnStarted() {}
    virtual void OnFixed() {}
    virtual void OnFrame() {}
    // Animators, sprite players and path followers, after the tasks.
    virtual void OnMotion() {}
    virtual void OnCamera() {}
    // After all of these, in the order in which components were created.
    virtual void OnLate() {}
    virtual void OnDisabled() {}
    // Takes away what it made elsewhere in the tree.
    virtual void OnDestroyed() {}
    // It has gone back to its pool, and will come from there as it is now.
    virtual void OnRecycled() {}

    // What cameras draw says so here: asking every component what it is would take too long.
    virtual class Renderer* AsRenderer() { return nullptr; }
    virtual class Standing* AsStanding() { return nullptr; }
    // The same for what counts for a whole part of the canvas, and for what arranges it.
    virtual class CanvasPart* AsCanvasPart() { return nullptr; }
    virtual class LayoutPart* AsLayoutPart() { return nullptr; }

protected:
    // OnStarted comes once more, when it runs again.
    void StartAnew() { _started = false; }

private:
    friend class SceneObject;
    friend class Scene;
    template <class T>
    friend uint8_t HooksOf();

    void Refresh();
    void Call(void (Component::*hook)());

    SceneObject* _owner = nullptr;
    uint8_t _hooks = 0;
    bool _enabled = true;
    bool _created = false;
    bool _running = false;
    bool _started = false;
};

enum class EHook : uint8_t { Fixed, Frame, Motion, Camera, Late, Count };

// Which of the moving hooks a class overrides, found out when it is compiled.
template <class T>
uint8_t HooksOf()
{
    using Idle = void (Component::*)();
    return (!std::is_same_v<decltype(&T::OnFixed), Idle> << int(EHook::Fixed)) |
           (!std::is_same_v<decltype(&T::OnFrame), Idle> << int(EHook::Frame)) |
           (!std::is_same_v<decltype(&T::OnMotion), Idle> << int(EHook::Motion)) |
           (!std::is_same_v<decltype(&T::OnCamera), Idle> << int(EHook::Camera)) |
           (!std::is_same_v<decltype(&T::OnLate), Idle> << int(EHook::Late));
}
