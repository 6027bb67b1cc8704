/*
 * Works out whether a component runs and calls its hooks so that an exception ends in the log.
 * Refresh compares the outcome with the last one, so OnEnabled and OnDisabled come in turns, once
 * per change.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/data/Fields.h"
#include "engine/scene/Scene.h"

#include <boost/core/demangle.hpp>

#include <typeinfo>

Component::Component() = default;
Component::~Component() = default;

Ref<SceneObject> Component::Owner() const { return Ref<SceneObject>(_owner); }

Ref<Transform> Component::Trans() const
{
    if (!_owner)
        return nullptr;
    return _owner->Trans();
}

std::string Component::Name() const { return _owner ? _owner->Name() : ""; }

void Component::SetEnabled(bool enabled)
{
    _enabled = enabled;
    Refresh();
}

void Component::Describe(Fields& f) { f("Enabled", _enabled); }

void Component::Refresh()
{
    bool running = _created && _enabled && !IsDestroyed() && _owner && _owner->IsActiveInTree();
    if (running == _running)
        return;
    // Set before the hook is called, so that a hook which switches its own component compares
    // against the new state.
    _running = running;
    Scene::Change();
    if (running && !_started)
        Scene::QueueStart(Ref<Component>(this));
    Call(running ? &Component::OnEnabled : &Component::OnDisabled);
}

void Component::Call(void (Component::*hook)())
{
    // Holds on to the component during the hook, because the handler still reads it afterwards.
    Ref<Component> self(this);
    try {
        (this->*hook)();
    } catch (...) {
        Log::CurrentException(boost::core::demangle(typeid(*this).name()) + " on " + (_owner ? _owner->Path() : "?"));
    }
}
