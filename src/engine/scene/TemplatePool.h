#pragma once

#include "engine/data/Template.h"

#include <list>

// Copies of templates that come and go: they are put away instead of destroyed, and destroyed after five seconds of idle
// waiting. A copy comes back in the state in which it left; only its tasks have ended.
class TemplatePool final : public Component
{
public:
    // Under this object, if nobody takes it elsewhere.
    Ref<SceneObject> Spawn(const Ref<Template>& element);
    // Copies of a live object, which is remembered as it was at the first call.
    Ref<SceneObject> Spawn(const Ref<SceneObject>& element);
    // Puts it away below this object, switched off. False if it is not out from this pool.
    bool Despawn(const Ref<SceneObject>& copy);
    bool IsSpawned(const Ref<SceneObject>& copy) const;
    // Destroys all that are put away, and forgets the templates of which no copy is out.
    void ClearCache();

    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Stored
    {
        Ref<SceneObject> Copy;
        double Since;
    };
    struct Kind
    {
        Ref<Template> Element;
        Ref<SceneObject> Live; // what it was captured from
        std::vector<Stored> Idle;
        std::vector<Ref<SceneObject>> Out;
    };

    Ref<SceneObject> Take(Kind& kind);

    std::list<Kind> _kinds; // one stays in its place while a copy that wakes up spawns others
};
